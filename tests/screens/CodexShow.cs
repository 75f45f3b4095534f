/*
 * Fills the codex with kills, opens it twice while timing the slowest frame, then works it through
 * its own buttons. It visits one entry that has kills and a reward to claim and one that was given
 * none here, and ends with the button that claims everything. Each step presses something on the
 * page the step before left open, so the order can't be changed freely.
 */
using System.Collections;

namespace Tallgrove.Screens;

/// <summary>The book of bites, somebody's page, and the chest.</summary>
internal static class CodexShow
{
    public static IEnumerator Play(Studio studio)
    {
        yield return Studio.Load();
        foreach (var (kind, kills) in ((int, int)[])[(100, 300), (101, 4), (102, 12), (103, 60), (104, 260)])
            EventCollector.AddEventCount(EGlobalEventType.Kill_SpecificEnemy, kills, kind);
        GlobalScheduler.SetEnable(true);
        for (var i = 0; i < 2; i++)
        {
            PopupManager.HideAllPopup();
            yield return CoroutineUtil.WaitForSeconds(0.5);
            CodexManager.ShowCodexView();
            // Taken after ShowCodexView has returned: the figure covers the frames of the next two
            // seconds, not the call itself.
            var (longest, last) = (0.0, Time.Real);
            for (var end = Time.Real + 2; Time.Real < end; last = Time.Real)
            {
                yield return null;
                longest = Math.Max(longest, Time.Real - last);
            }
            Console.WriteLine($"opened; the longest frame took {longest:0.000} s");
        }
        yield return studio.Shoot("codex");
        var scroll = SceneObject.Find<CodexMainView>()!.GetInChildren<ScrollView>()!;
        scroll.NormalisedPosition = new(0, 0.5f);
        yield return studio.Shoot("codex-middle");
        foreach (var (name, known) in ((string, bool)[])[("codex-page", true), ("codex-stranger", false)])
        {
            // Entry 100, with its 300 kills, is sought at position 1, a stranger above 104 at 0.5.
            // Two frames pass before the cards are searched.
            scroll.NormalisedPosition = new(0, known ? 1 : 0.5f);
            yield return null;
            yield return null;
            SceneObject
                .FindAll<CodexEntryView>()
                .Find(card => known ? card.ItemId == 100 : card.ItemId > 104)!
                .GetInChildren<Button>()!
                .Press();
            yield return studio.Shoot(name, 60);
            if (known)
            {
                SceneObject.FindAll<Button>().Find(static button => button.Name == "BTN_ClaimReward")!.Press();
                yield return studio.Shoot("codex-claimed", 20);
            }
            SceneObject.Find<CodexDetailPopupView>()!.BTN_Close.Press();
            yield return CoroutineUtil.WaitForSeconds(0.5);
        }
        // Raises the entries at positions 10 to 29 by one step, to give the claim-all button
        // something to collect.
        foreach (var entry in CodexManager.Entries.Skip(10).Take(20))
            entry.IncreaseStep();
        SceneObject.Find<CodexMainView>()!.BTN_ClaimAll.Press();
        yield return studio.Shoot("codex-all", 60);
        SceneObject.Find<RewardResultView>()!.GetInChildren<Button>()!.Press();
        yield return studio.Shoot("codex-after", 60);
        PopupManager.HideAllPopup();
    }
}
