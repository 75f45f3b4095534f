using System.Numerics;
using System.Runtime.CompilerServices;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Long.Eyes;

/// <summary>Notes what happens unseen or by itself, as somebody would who looks over the player's shoulder.</summary>
internal sealed class Witness(Report report, SeeingPlayer player)
{
    private const double SECONDS_BETWEEN_LOOKS = 0.5, SECONDS_TO_SHOW = 15, LONGEST_WITHOUT_AIM = 60;
    private const float A_STEP = 1, AWAY = 12;

    private double _looksAt, _eggAt = double.NaN, _filmAt = double.MinValue, _aimAt;
    private int? _eggs;
    private EnemyBase? _foe;
    private Vector3 _post;
    private Vector3? _start;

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

    /// <summary>Whoever gets one wants to see who is in it.</summary>
    private void WatchEggs()
    {
        if (PopupManager.GetShowingAutoPlayables().Any(static page => page is GachaEggPopup))
            _filmAt = Time.Real;
        if (EventCollector.GetEventCount(EGlobalEventType.OpenEgg) is var eggs && eggs != _eggs)
            (_eggs, _eggAt) = (eggs, _eggs is null ? double.NaN : Time.Real);
        if (!(Time.Real > _eggAt + SECONDS_TO_SHOW))
            return;
        if (_filmAt < _eggAt - SECONDS_TO_SHOW)
            report.Complain("an egg was opened, and nobody saw it");
        _eggAt = double.NaN;
    }

    /// <summary>Whoever lets go of the stick there stays with his foe, unless that one runs away.</summary>
    private void WatchFight(PlayableCharacter dinosaur)
    {
        if (!player.IsResting || dinosaur.IsDead || _foe is { IsDead: true } or { IsDestroyed: true })
            _foe = null;
        else if (_foe is null && dinosaur.IsInGreatFight)
            (_foe, _post) = (RivalOf(dinosaur), dinosaur.Object.Position);
        else if (_foe is { } foe && Trip.Distance(_post, foe.Object.Position) < AWAY && Trip.Distance(foe.Object.Position, dinosaur.Object.Position) > AWAY)
        {
            report.Complain($"let go in a fight with {foe.Object.Path}, and was led away from {_post:0} to {dinosaur.Object.Position:0}");
            _post = Vector3.One * float.NaN; // told once
        }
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
                report.Complain("the hand that teaches walking has gone, and nobody has walked");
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
        report.SecondsWithoutAim += SECONDS_BETWEEN_LOOKS;
        if (Time.Real < _aimAt + LONGEST_WITHOUT_AIM)
            return;
        report.Complain($"nothing to do for {LONGEST_WITHOUT_AIM} s; {FirstHour.Where}");
        _aimAt = double.PositiveInfinity; // told once
    }

    [UnsafeAccessor(UnsafeAccessorKind.Field, Name = "_rival")]
    private static extern ref EnemyBase? RivalOf(PlayableCharacter player);
}
