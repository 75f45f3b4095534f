namespace Tallgrove.Desktop.StandIns;

/// <summary>Knows its one player without asking, keeps the medals, and shows each in the corner.</summary>
internal sealed class LocalGames(Mood mood) : IGamesService
{
    private const string IdKey = "desktop.games", MedalsKey = "desktop.medals";
    private const char Separator = ' ';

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
                Corner.Show(medal.Name, medal.Desc, "Icons/Settings/Achievements", () => ShowAchievements(static () => { }));
        }
        done(true);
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
