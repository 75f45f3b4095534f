using System.Collections;

namespace Tallgrove.Desktop.StandIns;

/// <summary>Knows its one player without asking, keeps the medals, and tells of each.</summary>
internal sealed class LocalGames(Mood mood) : IGamesService
{
    private const string IdKey = "desktop.games";
    private const string MedalsKey = "desktop.medals";
    private const char Separator = ' ';
    private const float UNTIL_CELEBRATED = 2;

    private AchievementEntry? _news;

    /// <summary>Several that come while the game starts were earned long ago, on another device perhaps: none of them is news.</summary>
    private int _atStart;
    private Routine? _telling;

    public bool IsAuthenticated { get; private set; }
    public string UserId => Preferences.GetText(IdKey);
    public string UserName => Environment.UserName;

    private static HashSet<string> Medals => [.. Preferences.GetText(MedalsKey).Split(Separator, StringSplitOptions.RemoveEmptyEntries)];

    public void SignIn(bool isSilent, Action<GamesSignInResult> done)
    {
        if (!Preferences.Has(IdKey))
            Preferences.Set(IdKey, Guid.NewGuid().ToString("N"));
        LocalService.Answer(
            mood,
            result =>
            {
                IsAuthenticated = result == GamesSignInResult.Success;
                done(result);
            },
            GamesSignInResult.Success,
            GamesSignInResult.Failed
        );
    }

    public void UnlockAchievement(string id, Action<bool> done)
    {
        var medals = Medals;
        if (medals.Add(id))
        {
            Preferences.Set(MedalsKey, string.Join(Separator, medals));
            _atStart = GameManager.CurrentStateKey == GameManagerStateType.InGame ? 0 : _atStart + 1;
            _news = _atStart > 1 ? null : AchievementService.Find(id) ?? _news;
            if (_telling is null or { IsOver: true })
                _telling = App.Coroutine(Co_Tell());
        }
        done(true);
    }

    /// <summary>
    /// What earns a medal is mostly celebrated by the game itself: that comes first. Of several medals the last one is told.
    /// </summary>
    private IEnumerator Co_Tell()
    {
        for (var quiet = 0f; quiet < UNTIL_CELEBRATED; quiet = IsQuiet ? quiet + Time.Delta : 0)
            yield return null;
        if (_news is { } medal)
            Corner.Show(medal.Name, medal.Desc, "UI/MedalNote", () => ShowAchievements(static () => { }));
    }

    private static bool IsQuiet =>
        GameManager.CurrentStateKey == GameManagerStateType.InGame
        && FieldAttention.IsFree
        && !FieldAttention.HasFilm
        && !CombatStatToastViewManager.IsShowing
        && !Corner.IsShowing;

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
