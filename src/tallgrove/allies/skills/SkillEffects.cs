/*
 * Runs two pooled effects, each with a clock that sends it back through EffectPool.Return when its
 * time is up. EffectObject_DeadlyBloom counts from OnPlay and stops counting in OnStop, while
 * EffectObject_TrickyGift counts from OnGet, so its time runs even before it is played. The gift
 * also moves its own ornaments: ThrowOrnament records a flight, OnUpdate carries each flight along
 * an arc, and ResetOrnaments hides them.
 */
using System.Numerics;

namespace Tallgrove.Allies;

/// <summary>A flower that opens, hurts and closes. If nobody closes it, it goes by itself.</summary>
public sealed class EffectObject_DeadlyBloom : EffectObject
{
    private const double FORCED_RETURN_TIME = 10;
    private const string ANIM_TRIGGER_FINISH = "Finish";

    [Set]
    private Animator? _skillAnimator = null;

    [Set]
    private Particles? _appearParticle = null;

    [Set]
    private Particles? _sustainParticle = null;
    /// <summary>
    /// Below zero means that no time runs, so OnUpdate tests the sign before it compares the time.
    /// </summary>
    private double _playStartTime = -1;

    public void PlaySustainParticle() => _sustainParticle.Alive()?.Play();

    public void TriggerAniFinish() => _skillAnimator.Alive()?.SetTrigger(ANIM_TRIGGER_FINISH);

    public override void OnGet() => _playStartTime = -1;

    protected override void _OnReturn() => _playStartTime = -1;

    protected override void _OnTerminate() { }

    protected override void OnPlay()
    {
        _appearParticle.Alive()?.Play();
        _playStartTime = Time.Now;
    }

    protected override void OnStop()
    {
        _appearParticle.Alive()?.Stop();
        _sustainParticle.Alive()?.Stop();
        _playStartTime = -1;
    }

    protected override void OnUpdate()
    {
        if (_playStartTime >= 0 && Time.Now - _playStartTime >= FORCED_RETURN_TIME)
            EffectPool.Return(Type, this);
    }
}

/// <summary>A present that shakes while ornaments fly to it, and then goes off.</summary>
public sealed class EffectObject_TrickyGift : EffectObject
{
    public const float ORNAMENT_THROWING_TIME = 0.8f;

    private const float PARABOLA_HEIGHT = 10;
    private const double FORCED_RETURN_TIME = 5;

    [Set]
    private List<SceneObject> _ornamentGOs = [];

    [Set]
    private Particles? _particle = null;
    private readonly List<(SceneObject Ornament, Vector3 From, Vector3 To)> _throws = [];
    private double _takenAt;

    /// <summary>Any of those that still lie in it. Nothing more flies when all are in the air.</summary>
    public void ThrowOrnament(Vector3 from, Vector3 to)
    {
        if (_throws.Count >= _ornamentGOs.Count)
            return;
        // The first _throws.Count entries are in the air already, so the draw begins behind them.
        // With two of five flying, entry 2 trades places with a drawn one and entries 0 and 1
        // stay.
        var (next, drawn) = (_throws.Count, Dice.Range(_throws.Count, _ornamentGOs.Count));
        (_ornamentGOs[next], _ornamentGOs[drawn]) = (_ornamentGOs[drawn], _ornamentGOs[next]);
        var ornament = _ornamentGOs[next];
        _throws.Add((ornament, from, to));
        ornament.Position = from;
        ornament.SetActive(true);
    }

    public override void OnGet() => _takenAt = Time.Now;

    protected override void _OnReturn() => ResetOrnaments();

    protected override void _OnTerminate() => ResetOrnaments();

    protected override void OnPlay() => _particle.Alive()?.Play();

    protected override void OnStop() => _particle.Alive()?.Stop();

    protected override void OnUpdate()
    {
        // Counted from OnGet, not from the throw: an ornament thrown 0.2 seconds later starts a
        // quarter of the way along. At 0.4 seconds the share is 0.5, the sine is 1 and the arc is
        // 10 high.
        var share = (float)(Time.Now - _takenAt) / ORNAMENT_THROWING_TIME;
        if (share < 1)
            foreach (var (ornament, from, to) in _throws)
                ornament.Position = Vector3.Lerp(from, to, share) + Vector3.UnitY * (PARABOLA_HEIGHT * MathF.Sin(MathF.PI * share));
        else
            ResetOrnaments();
        if (Time.Now - _takenAt >= FORCED_RETURN_TIME)
            EffectPool.Return(Type, this);
    }

    private void ResetOrnaments()
    {
        foreach (var (ornament, _, _) in _throws)
            if (ornament.Exists())
                ornament.SetActive(false);
        // Emptying the list frees the ornaments to be drawn again.
        _throws.Clear();
    }
}
