/*
 * Brings in the lent helpers, sees them off and clears them away. With a film, the steps go to
 * Film, which raises IsShowingTrialSequence and waits for the scheduler; Co_Film then plays them
 * at the home, lowers the flag and calls back. Without a film, Co_Begin only creates the helpers
 * and calls back. These paths share _trialBots and _coTrialSequence, and ReleaseTrial ends what is
 * under way.
 */
using System.Collections;

namespace Tallgrove.World;

/// <summary>Those who are only lent: they are introduced, and say goodbye.</summary>
public sealed partial class BotChapterResource
{
    /// <summary>Their cargo and labels are kept beside those of the player's own.</summary>
    public const int FIRST_TRIAL_INDEX = 100;

    private const float REST = 2;
    private const float LEAVING_SPEED = 3;

    private readonly List<Bot> _trialBots = [];
    private ScheduleTicket? _filmTicket;
    private Routine? _coTrialSequence;
    private bool _isSayingGoodbye;

    public bool IsShowingTrialSequence { get; private set; }

    /// <param name="onStarted">All of them have come.</param>
    public void ShowTrialStart(BotSharedContext context, bool withFilm, Action onStarted)
    {
        _isSayingGoodbye = false;
        if (withFilm)
            Film(Co_Arrive(context), onStarted);
        else
            this.SwapCoroutine(ref _coTrialSequence, Co_Begin(context, onStarted));
    }

    public void ShowTrialEnd(BotSharedContext context, Action onDone)
    {
        _isSayingGoodbye = true;
        Film(Co_Leave(context), onDone);
    }

    private void ReleaseTrial()
    {
        // The ticket goes first, so that a waiting film cannot start after the rest is cleared. A
        // stopped Co_Film no longer lowers the flag, so that is done here.
        _filmTicket?.Cancel();
        this.ReleaseCoroutine(ref _coTrialSequence);
        IsShowingTrialSequence = false;
        RemoveTrialBots();
    }

    private IEnumerator Co_Begin(BotSharedContext context, Action onStarted)
    {
        yield return Co_GenerateBots(_trialBots, context, FIRST_TRIAL_INDEX);
        onStarted();
    }

    private IEnumerator Co_Arrive(BotSharedContext context)
    {
        yield return Co_GenerateBots(_trialBots, context, FIRST_TRIAL_INDEX);
        yield return CoroutineUtil.WaitForSeconds(REST);
    }

    private IEnumerator Co_Leave(BotSharedContext context)
    {
        if (_trialBots.Count == 0) // the game was closed in between
            yield return Co_GenerateBots(_trialBots, context, FIRST_TRIAL_INDEX);
        var leaving = new List<Routine?>();
        for (var i = 0; i < _trialBots.Count && FindHome().Exists(out var home); i++)
        {
            var bot = _trialBots[i];
            // Ends the helper's own decisions, which could otherwise send it elsewhere during the
            // walk.
            bot.Release();
            bot.Object.SetActive(true);
            leaving.Add(bot.StartRoutine(bot.Co_Leave(FindPlace(i), home.Position, LEAVING_SPEED, LocaleKey.BOT_CHAT_TRIAL_END)));
        }
        // They walk at the same time, so this waits for the slowest. A routine that is null counts
        // as over, and an empty list ends the wait at once.
        yield return CoroutineUtil.WaitUntil(() => leaving.TrueForAll(static walk => walk is not { IsOver: false }));
        RemoveTrialBots();
    }

    private void RemoveTrialBots()
    {
        foreach (var bot in _trialBots)
        {
            if (bot.IsLabelled)
                SetLabel(bot, false);
            Remove(bot);
        }
        // Co_Leave takes an empty list as the sign that helpers must be made first.
        _trialBots.Clear();
    }

    /// <summary>Waits for its turn.</summary>
    private void Film(IEnumerator steps, Action onDone)
    {
        // The flag is up from the request on, also while the film still waits. The steps are an
        // iterator, so none of their code runs before the film plays them.
        IsShowingTrialSequence = true;
        _filmTicket = GlobalScheduler.ScheduleLook(
            () => this.SwapCoroutine(ref _coTrialSequence, Co_Film(steps, onDone)),
            () => !IsShowingTrialSequence,
            ESchedulePriority.Medium
        );
    }

    private IEnumerator Co_Film(IEnumerator steps, Action onDone)
    {
        if (FindHome().Exists(out var home))
            yield return FieldFilm.Co_Play(home, steps);
        IsShowingTrialSequence = false;
        onDone();
    }
}
