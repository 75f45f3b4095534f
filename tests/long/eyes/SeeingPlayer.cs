using System.Numerics;
using Tallgrove.Tests.Game;

namespace Tallgrove.Tests.Long.Eyes;

/// <summary>
/// Has eyes and a hand, and nothing else: goes where the screen points, else to what he sees, presses what he is shown, and now
/// and then lets go of everything.
/// </summary>
internal sealed class SeeingPlayer
{
    private const double SECONDS_BETWEEN_LOOKS = 0.25;
    private const double SECONDS_BETWEEN_PRESSES = 12;
    private const double SECONDS_BETWEEN_TRIES = 1.5;
    private const double SECONDS_TO_TAKE = 2.5;
    private const double SECONDS_ASTRAY = 5;
    private const double SECONDS_WITHOUT_A_STEP = 1;
    private const double CALM = 2;
    private const float HURT = 0.4f;
    private const float WELL = 0.9f;
    private const float NEAR = 14;
    private const float A_STEP = 0.5f;

    private readonly Random _random;
    private readonly Finger _finger;
    private readonly Presses _presses;
    private readonly Reader _reader;
    private readonly Report _report;
    private readonly Pauses _pauses;
    private readonly Memory _memory = new();
    private readonly Errand _errand = new();

    private Vector2? _way;
    private Trip? _trip;
    private SceneObject? _home;
    private Vector3 _place;
    private double _looksAt;
    private double _pressesAt;
    private double _movedAt;
    private bool _isHurt;

    /// <summary>Lets go of everything.</summary>
    public bool IsResting => _pauses.IsOn;

    public SeeingPlayer(Stage stage, Report report, Random random)
    {
        (_random, _report, _finger, _pauses) = (random, report, new Finger(stage), new Pauses(random));
        _presses = new Presses(_finger, report);
        _reader = new Reader(_finger, _presses, report, random);
    }

    /// <summary>Each frame.</summary>
    /// <param name="seconds">How long it is.</param>
    public void Step(float seconds)
    {
        if (!FieldAttention.IsFree || !Finger.HasGround || StageHelper.GetPlayer() is not { IsDead: false } player)
        {
            _finger.LetGo();
            _reader.Step();
            return;
        }
        _reader.Forget();
        if (Time.Now >= _looksAt)
        {
            _looksAt = Time.Now + SECONDS_BETWEEN_LOOKS;
            _way = Look(player, player.Object.Position);
        }
        if (_way is { } way && !IsStandingStill(player.Object.Position))
            Walk(way, seconds);
        else
            _finger.LetGo();
    }

    private void Walk(Vector2 way, float seconds)
    {
        _finger.Push(_errand.Goal is null && _trip?.Sign.Read() is { } pointed ? pointed : way);
        _trip?.Walk(seconds);
    }

    /// <summary>The stick may have slipped out of his hand.</summary>
    private bool IsStandingStill(Vector3 place)
    {
        var isStill = Time.Now > _movedAt + SECONDS_WITHOUT_A_STEP;
        if (isStill || Trip.Distance(place, _place) > A_STEP)
            (_place, _movedAt) = (place, Time.Now);
        return isStill;
    }

    /// <returns>Where to push the stick. None: he lets go of it.</returns>
    private Vector2? Look(PlayableCharacter player, Vector3 place)
    {
        _pauses.Look(player);
        if (IsResting)
            return null;
        if (Marks.FindWayOut(place) is { } safe)
            return Sight.ToStick(safe - place);
        _home = Sight.Nearest<EggHatcher>(place) ?? _home;
        _memory.NoteLoot();
        // coming home heals, staying there does not
        _isHurt = !RadiationManager.IsStayingEggHatcher && player.RemainHPRatio < (_isHurt ? WELL : HURT);
        if (_isHurt)
            return Recover(place);
        if (_errand.Goal is not null)
            return DoErrand(place);
        if (Time.Now - player.LastDealDamageTime > CALM && Time.Now > _pressesAt && ChooseButton() is { } button)
        {
            Press(button);
            return null;
        }
        return Fetch(place) ?? Follow(place) ?? Seek(place);
    }

    /// <summary>Home, where one gets well. Who has never seen it runs from whoever bites.</summary>
    private Vector2? Recover(Vector3 place)
    {
        _trip = null;
        _errand.Drop();
        if (_home.Exists(out var home))
            return _errand.GoTo(home.Position, place);
        return Sight.Nearest<EnemyCharacter>(place, static enemy => !enemy.IsDead) is { } foe && Trip.Distance(foe.Position, place) < NEAR
            ? Sight.ToStick(place - foe.Position)
            : null;
    }

    /// <summary>Loot, also what he had to leave, unless he is on his way to something else.</summary>
    private Vector2? Fetch(Vector3 place)
    {
        if (_trip is not null || _memory.FindLoot(place) is not { } loot)
            return null;
        _errand.Begin(loot);
        return DoErrand(place);
    }

    /// <summary>Where something on the screen points.</summary>
    private Vector2? Follow(Vector3 place)
    {
        if (_trip is { IsOver: true } trip)
            return End(trip, place);
        if (_trip is null or { IsLost: true })
            _trip = Sign.Seen.FirstOrDefault(sign => sign.IsUrgent || _memory.IsFresh(sign.Goal)) is { } sign ? new Trip(sign) : null;
        return _trip is null ? null : _trip.Sign.Read() ?? _errand.GoTo(_trip.Sign.Goal.Position, place);
    }

    private Vector2? End(Trip trip, Vector3 place)
    {
        _trip = null;
        _report.Add(trip);
        _memory.Note(trip.Sign.Goal);
        if (!trip.IsThere)
            return Stray(SECONDS_ASTRAY);
        _errand.Begin(trip.Sign.Goal);
        return DoErrand(place);
    }

    /// <summary>What he sees and likes.</summary>
    private Vector2? Seek(Vector3 place)
    {
        if (Wishes.Find(_memory, place) is not { } thing)
            return Stray(SECONDS_BETWEEN_LOOKS * 8);
        _errand.Begin(thing);
        return DoErrand(place);
    }

    private Vector2? DoErrand(Vector3 place)
    {
        var goal = _errand.Goal!;
        if (_errand.Step(place) is { } way)
            return way;
        _memory.Note(goal);
        if (_errand.IsToWaitThere)
            _pauses.Begin(SECONDS_TO_TAKE);
        return null;
    }

    private Vector2 Stray(double seconds)
    {
        _looksAt = Time.Now + seconds;
        return new Vector2(_random.NextSingle() - 0.5f, _random.NextSingle() - 0.5f);
    }

    private void Press(Button button)
    {
        _pressesAt = Time.Now + SECONDS_BETWEEN_PRESSES;
        _reader.IsCurious = !IsCalling(button);
        if (_presses.Press(button))
            _memory.Note(button);
        else
            _pressesAt = Time.Now + SECONDS_BETWEEN_TRIES; // once more, but not like one who taps on: he means what has just gone
    }

    /// <summary>A present, what he has not tried yet, then what calls for it.</summary>
    private Button? ChooseButton()
    {
        var buttons = Sight.Buttons;
        return buttons.Find(static button => button.Object.GetInParents<QuestCard>() is { IsClaimable: true })
            ?? buttons.Find(button => !_memory.Knows(button))
            ?? buttons.Find(button => IsCalling(button) && _memory.IsFresh(button));
    }

    /// <summary>A card, a hand or a red dot says so.</summary>
    private static bool IsCalling(Button button) =>
        button.Object.GetInParents<QuestCard>() is not null
        || button.Object.GetInParents<IngameButtonMono>() is { } place
            && (place.RedDot is { ActiveInHierarchy: true } || place.GuideHand is { ActiveInHierarchy: true });
}
