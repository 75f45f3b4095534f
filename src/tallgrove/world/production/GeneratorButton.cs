/*
 * Shows on a station's button what the station waits for. Refresh takes the station from a
 * GeneratorButtonInfo, switches the four panels off, and hands over to ShowRest, ShowComplete or
 * ShowProgress, which switches one panel on and writes its text. The station's state is read anew
 * at each Refresh, so the view itself remembers nothing of it.
 */
namespace Tallgrove.World;

public sealed class GeneratorButtonInfo(SceneObject followingTf, Action onClick, GeneratorBuildingInfo buildingInfo)
    : BuildingButtonInfo(followingTf, onClick)
{
    public GeneratorBuildingInfo BuildingInfo => buildingInfo;
}

/// <summary>Says what a station waits for.</summary>
public sealed partial class BuildingInteractionButtonView_Generator : BuildingInteractionButtonView
{
    protected override void Refresh()
    {
        // With another sort of button info the panels stay as they are.
        if (_buttonInfo is not GeneratorButtonInfo { BuildingInfo: var info })
            return;
        foreach (var group in (ReadOnlySpan<SceneObject>)[CLS_Info.GO_Self, CLS_Progress.GO_Self, CLS_Complete.GO_Self, CLS_Quest.GO_Self])
            group.SetActive(false);
        // This test has to come first. A rewarded station is neither refining nor rewardable and
        // has no open collection, so further down it would be offered a new refining.
        if (!info.IsActivated || info.IsRewarded)
            ShowRest(isLocked: !info.IsActivated, info.IsActivated ? LocaleKey.STATION_COMPLETE : LocaleKey.STATION_PREVIOUS);
        else if (info.IsRewardable)
            ShowComplete(LocaleKey.STATION_COMPLETE_REFINING);
        else if (info.IsRefining)
            ShowProgress(isRunning: true, LocaleKey.STATION_REFINING);
        else if (info.CurrentCollection is not { } quest)
            ShowProgress(isRunning: false, LocaleKey.STATION_START_REFINE);
        else if (quest.IsRewardable)
            ShowComplete(HuntOf(quest));
        else
            ShowProgress(GeneratorQuestManager.IsStartQuest(quest), HuntOf(quest));
    }

    /// <summary>
    /// A quest without a target creature gets the dragonfly text, since null == true is false.
    /// </summary>
    private static string HuntOf(GeneratorCollectionQuestInfo quest) =>
        quest.Def.TargetEnemyDef?.EnemyTypeEnum.IsSpino() == true ? LocaleKey.STATION_HUNT_THE_SPINO : LocaleKey.STATION_HUNT_THE_DRAGONFLY;

    private void ShowRest(bool isLocked, string text)
    {
        CLS_Quest.GO_Self.SetActive(true);
        CLS_Quest.GO_Lock.SetActive(isLocked);
        CLS_Quest.GO_Check.SetActive(!isLocked);
        CLS_Quest.TMP_Desc.Text = text.Locale();
    }

    private void ShowComplete(string text)
    {
        CLS_Complete.GO_Self.SetActive(true);
        CLS_Complete.GO_Question.SetActive(false);
        CLS_Complete.GO_Exclamation.SetActive(false);
        CLS_Complete.GO_Check.SetActive(true);
        CLS_Complete.TMP_Desc.Text = text.Locale();
    }

    private void ShowProgress(bool isRunning, string text)
    {
        CLS_Progress.GO_Self.SetActive(true);
        CLS_Progress.GO_Question.SetActive(!isRunning);
        CLS_Progress.GO_Exclamation.SetActive(isRunning);
        CLS_Progress.GO_Check.SetActive(false);
        CLS_Progress.TMP_Desc.Text = text.Locale();
    }
}
