/*
 * Checks when things that open unasked may open, and what becomes of requests to show them. One
 * test runs through a table of moments that close the gate, beginning and ending each in turn and
 * asking UnaskedGate before and after its time is up. The other queues requests through
 * GlobalScheduler while the main screen is hidden, then lets the screen go. Both settle until the
 * gate is open first, so that nothing left from before can close it.
 */
namespace Tallgrove.Tests.Game;

/// <summary>What opens by itself waits for a moment that is nobody's.</summary>
public sealed class UnaskedGateTests : ChapterFixture
{
    private readonly List<string> _shown = [];

    /// <summary>What happens, how it ends, and for how long the gate stays closed afterwards.</summary>
    private List<(string Name, Func<Action> Begin, float Afterwards)> Moments => [
        ("a popup", static () =>
        {
            IngameRVManager.ShowBotTrialOffer(StaticsAdSupplyEtc.GetDef(ERewardType.BotTrial), 1);
            return PopupManager.HideAllPopup;
        }, 0),
        ("a film", static () => MainScreen.Hide().Expire, 0),
        ("a presentation", static () => GlobalScheduler.Schedule(null, static () => false, ESchedulePriority.Low)!.Cancel, 0),
        ("an egg in the arms", static () =>
        {
            var egg = MakeEgg();
            Assert.True(Player.TryCarryEgg(egg));
            return () => Player.PullEgg()!.Object.Destroy();
        }, 0),
        ("a bite", static () =>
        {
            Assert.True(Player.TakeDamage(new AttackData(), Player));
            return static () => { };
        }, 5),
        ("a defeat", () =>
        {
            var blow = new AttackData();
            blow.SetDamage(100000);
            Assert.True(Player.TakeDamage(blow, null));
            return () => Settle();
        }, 120),
        ("something else that has opened", static () =>
        {
            UnaskedGate.CountShown();
            return static () => { };
        }, 15 * 60),
    ];

    /// <summary>
    /// The name is noted whenever the show callback runs, even with opens false; the last delegate
    /// then tells the scheduler that nothing came of it. The result is null when the request is
    /// refused outright.
    /// </summary>
    private ScheduleTicket? Ask(string name, bool isWanted = true, bool opens = true) =>
        GlobalScheduler.ScheduleUnasked(() => isWanted, () => _shown.Add(name), () => !opens);

    [Fact]
    public void ItIsClosedWhileThePlayerIsBusyAndForAWhileAfterwards()
    {
        foreach (var (name, begin, afterwards) in Moments)
        {
            Settle(static () => UnaskedGate.IsOpen);
            var end = begin();
            var begun = Time.Real;
            Stage.Play(0.1);
            Assert.False(UnaskedGate.IsOpen, name);
            end();
            if (afterwards > 0)
            {
                // The time counts from the beginning of the moment, so what has already passed is
                // taken off. A bite has 5 seconds: about 5 - 0.1 - 1 = 3.9 are played and the gate
                // must still be closed, then 1.5 more lead past the end.
                var left = afterwards - (float)(Time.Real - begun) - 1;
                if (left > 60)
                    Stage.Frame(left); // in one leap: there is nobody to fight
                else
                    Stage.Play(left);
                Assert.False(UnaskedGate.IsOpen, $"{name} is forgotten too soon");
                Stage.Play(1.5);
            }
            Assert.True(UnaskedGate.IsOpen, $"after {name}: {UnaskedGate.WhyClosed}");
        }
    }

    [Fact]
    public void OneIsShownAndTheOthersKeepToTheirButtons()
    {
        Settle(static () => UnaskedGate.IsOpen);
        var hold = MainScreen.Hide();
        var unwanted = Ask("unwanted", isWanted: false)!;
        Ask("has nothing to show", opens: false);
        var shown = Ask("shown")!;
        var dropped = Ask("dropped")!;
        // Waiting requests keep valid tickets without counting as a schedule, so they do not hold
        // up whoever waits for an empty queue.
        Assert.True(shown.IsValid && dropped.IsValid && !GlobalScheduler.HasSchedule);
        Stage.Play(1);
        Assert.Empty(_shown);

        hold.Expire();
        Stage.Play(0.1);
        // The unwanted one is passed over, the one that opens nothing lets the next have its turn,
        // and the first that really opens ends the round for the rest.
        Assert.Equal(["has nothing to show", "shown"], _shown);
        Assert.Equal((true, false, false), (shown.IsValid, unwanted.IsValid, dropped.IsValid));
        shown.Cancel();
        // Cancelling the ticket does not undo that something was shown, so a new request is
        // refused at once.
        Assert.Null(Ask("too soon"));

        // Five minutes without focus are enough here, though the quarter of an hour after the last
        // showing is not over.
        Application.SetFocus(false);
        Stage.Frame(5 * 60);
        Application.SetFocus(true);
        Assert.NotNull(Ask("after a while away"));
    }
}
