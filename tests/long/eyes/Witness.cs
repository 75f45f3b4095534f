using System.Numerics;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Long.Eyes;

/// <summary>Notes what happens unseen or by itself, as somebody would who looks over the player's shoulder.</summary>
internal sealed class Witness
{
    private const double SECONDS_BETWEEN_LOOKS = 0.5;
    private const double SECONDS_TO_SHOW = 15;
    private const double LONGEST_WITHOUT_AIM = 60;
    private const float A_STEP = 1;

    private readonly Report _report;
    private double _looksAt;
    private double _secondsUnseen = double.NaN;
    private double _aimAt;
    private int _eggs = OpenedEggs;
    private bool _isFighting;
    private Vector3? _start;

    private static int OpenedEggs => EventCollector.GetEventCount(EGlobalEventType.OpenFieldEgg);

    public Witness(Report report) => _report = report;

    /// <summary>Each frame.</summary>
    public void Step()
    {
        if (Time.Real < _looksAt || StageHelper.GetPlayer() is not { } dinosaur)
            return;
        _looksAt = Time.Real + SECONDS_BETWEEN_LOOKS;
        WatchEggs();
        WatchFight(dinosaur);
        WatchHand(dinosaur.Object.Position);
        WatchAim();
    }

    /// <summary>Whoever has brought one home wants to see who is in it: in a film. Those that are presents open unseen.</summary>
    private void WatchEggs()
    {
        if (OpenedEggs != _eggs)
            (_eggs, _secondsUnseen) = (OpenedEggs, 0);
        if (PopupManager.GetShowingAutoPlayables().Any(static page => page is GachaEggPopup))
            _secondsUnseen = double.NaN;
        if (FieldAttention.IsFree) // else the film may wait for what he reads
            _secondsUnseen += SECONDS_BETWEEN_LOOKS;
        if (!(_secondsUnseen > SECONDS_TO_SHOW))
            return;
        _report.Complain("an egg was opened, and nobody saw it");
        _secondsUnseen = double.NaN;
    }

    /// <summary>Whoever lets go of the stick there wants to see how it ends. His dinosaur must not look for other prey.</summary>
    private void WatchFight(PlayableCharacter dinosaur)
    {
        var (wasFighting, isHunting) = (_isFighting, SceneObject.Find<AutoHuntBadgeView>().Exists());
        _isFighting = dinosaur.IsInGreatFight && !isHunting;
        if (wasFighting && isHunting && dinosaur.IsInGreatFight)
            _report.Complain($"let go in a great fight, and his dinosaur went hunting at {dinosaur.Object.Position:0}");
    }

    /// <summary>The hand that teaches walking stays until somebody has walked.</summary>
    private void WatchHand(Vector3 place)
    {
        var isShown = RenewOnboardingManager.GuideHands is { IsShowing: true } && FieldAttention.IsFree;
        if (isShown)
            _start ??= place;
        else if (_start is { } start && FieldAttention.IsFree)
        {
            if (Trip.Distance(start, place) < A_STEP)
                _report.Complain("the hand that teaches walking has gone, and nobody has walked");
            _start = null;
        }
    }

    private void WatchAim()
    {
        if (GuidedPlayer.IsTold || !FieldAttention.IsFree)
        {
            _aimAt = Time.Real;
            return;
        }
        _report.SecondsWithoutAim += SECONDS_BETWEEN_LOOKS;
        if (Time.Real < _aimAt + LONGEST_WITHOUT_AIM)
            return;
        _report.Complain($"nothing to do for {LONGEST_WITHOUT_AIM} s; {FirstHour.Where}");
        _aimAt = double.PositiveInfinity; // told once
    }
}
