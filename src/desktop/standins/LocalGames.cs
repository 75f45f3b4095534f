using System.Collections;

namespace Tallgrove.Desktop.StandIns;

/// <summary>Knows its one player without asking, keeps the medals, and shows each in the corner.</summary>
internal sealed class LocalGames(Mood mood) : IGamesService
{
    private const string IdKey = "desktop.games", MedalsKey = "desktop.medals";
    private const char Separator = ' ';
    private const float UNTIL_CELEBRATED = 1;

    public bool IsAuthenticated { get; private set; }
    public string UserId => Preferences.GetText(IdKey);
    public string UserName => Environment.UserName;

    private static HashSet<string> Medals => [.. Preferences.GetText(MedalsKey).Split(Separator, StringSplitOptions.RemoveEmptyEntries)];

    public void SignIn(bool isSilent, Action<GamesSignInResult> done)
    {
        if (!Preferences.Has(IdKey))
            Preferences.Set(IdKey, Guid.NewGuid().ToString("N"));
        LocalService.Answer(mood, result =>
        {
            IsAuthenticated = result == GamesSignInResult.Success;
            done(result);
        }, GamesSignInResult.Success, GamesSignInResult.Failed);
    }

    public void UnlockAchievement(string id, Action<bool> done)
    {
        var medals = Medals;
        if (medals.Add(id))
        {
            Preferences.Set(MedalsKey, string.Join(Separator, medals));
            if (AchievementService.Find(id) is { } medal)
                App.Coroutine(Co_Tell(medal.Name, medal.Desc));
        }
        done(true);
    }

    /// <summary>What earns a medal is mostly celebrated by the game itself: that comes first.</summary>
    private IEnumerator Co_Tell(string name, string deed)
    {
        yield return CoroutineUtil.WaitForSeconds(UNTIL_CELEBRATED);
        while (GameManager.CurrentStateKey != GameManagerStateType.InGame || !FieldAttention.IsFree || CombatStatToastViewManager.IsShowing)
            yield return null;
        Corner.Show(name, deed, "Icons/Settings/Achievements", () => ShowAchievements(static () => { }));
    }

    /// <summary>Its medals are whole ones.</summary>
    public void SetStepsAtLeast(string id, int steps, Action<bool> done)
    {
        if (AchievementService.Find(id) is { Steps: var needed } && steps >= needed)
            UnlockAchievement(id, done);
        else
            done(true);
    }

    public void ShowAchievements(Action done) => AchievementsPopup.Open(Medals, done);
}
