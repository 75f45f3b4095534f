/*
 * Runs a creature on its health: above zero, OnUpdate fades the flash, feeds the walking speed to
 * the animator and lets Think choose between biting, chasing and wandering; at zero it only waits
 * for Recover. Hero hurts it through Suffer, and its own bite reaches Hero through OnTriggerHit.
 * OnStart has to come first, since it fetches the components and notes the home that the rest
 * relies on.
 */
using System.Numerics;

namespace Tallgrove.Proving;

/// <summary>Wanders about its home, chases who comes near, bites, falls, drops meat and comes back.</summary>
public sealed class Beast : SceneComponent
{
    private const float Sight = 11;
    private const float Tether = 16;
    private const float Absence = 5;

    private static readonly int s_moveSpeed = Animator.Hash("MoveSpeed");
    private static readonly int s_attack = Animator.Hash("Attack");
    private static readonly int s_die = Animator.Hash("Die");
    private static readonly int s_alive = Animator.Hash("Alive");
    private static readonly int s_damaged = Animator.Hash("Damaged");

    private Model _model = null!;
    private Animator _animator = null!;
    private NavAgent _agent = null!;
    private Hero? _hero;
    private Vector3 _home;
    private double _thinksAt;
    private double _returnsAt;
    private int _health;

    [Set]
    private int _mostHealth = 3;

    [Set]
    private float _reach = 3.5f;

    [Set]
    private Particles? _hit;

    [Set]
    private Image? _bar;

    public bool IsAlive => _health > 0;
    public bool IsChasing { get; private set; }

    protected override void OnStart()
    {
        (_model, _animator, _agent) = (Get<Model>()!, Get<Animator>()!, Get<NavAgent>()!);
        _hero = SceneObject.Find<Hero>();
        _home = Object.Position;
        // A random first delay keeps beasts that start together from all thinking in the same
        // frame.
        _thinksAt = Time.Now + Dice.Share * 3;
        Recover();
    }

    protected override void OnUpdate()
    {
        if (!IsAlive)
        {
            if (Time.Now >= _returnsAt)
                Recover();
            return;
        }
        _model.Flash = MathF.Max(0, _model.Flash - Time.Delta * 6);
        _animator.SetFloat(s_moveSpeed, _agent.Velocity.Length() / _agent.Speed * 1.2f);
        if (Time.Now < _thinksAt)
            return;
        _thinksAt = Time.Now + .25;
        Think();
    }

    private void Think()
    {
        if (!_hero.Exists())
            return;
        var (place, goal) = (Object.Position, _hero.Object.Position);
        var distance = Vector3.Distance(place, goal);
        // The tether runs from home to the hero, not to the beast, so a chase ends once the hero
        // is 16 or more from its home. SideOf stands last because it claims a place in the pack,
        // which a beast out of range must not take.
        IsChasing = distance < Sight && Vector3.Distance(_home, goal) < Tether && _hero.SideOf(this) is not null;
        var isNear = IsChasing && distance < _reach;
        _animator.SetBool(s_attack, isNear);
        if (isNear)
        {
            _agent.ResetPath();
            Object.LookAt(goal with { Y = place.Y });
        }
        else if (IsChasing)
            _agent.SetDestination(goal + _hero.SideOf(this)!.Value * (_reach - .5f));
        else if (!_agent.HasPath)
        {
            _agent.SetDestination(_home + new Vector3(Dice.Range(-5f, 5), 0, Dice.Range(-5f, 5)));
            // Replaces the quarter second that OnUpdate has just set, so a wanderer pauses longer
            // between strolls.
            _thinksAt = Time.Now + 1 + Dice.Share * 3;
        }
    }

    /// <summary>By the bite's clip, when the jaw closes.</summary>
    public void OnTriggerHit()
    {
        // Measured again because the hero may have moved since the bite began; the extra 1
        // forgives a small step away.
        if (_hero.Exists() && Vector3.Distance(Object.Position, _hero.Object.Position) < _reach + 1)
            _hero.Suffer();
    }

    public void Suffer(Vector3 from)
    {
        // IsAlive follows from this count, so it must drop before the trigger is chosen below:
        // with 3 health, the first two hits play the damaged clip and the third the death.
        _health--;
        _model.Flash = 1;
        _hit.Alive()?.Play();
        if (_bar.Exists())
            _bar.FillAmount = (float)_health / _mostHealth;
        _agent.Move((Object.Position - from).Normalised() * .7f);
        _animator.SetTrigger(IsAlive ? s_damaged : s_die);
        if (IsAlive)
            return;
        _returnsAt = Time.Now + Absence;
        _agent.ResetPath();
        Meat.Scatter(Object.Position + new Vector3(0, 1.5f, 0), 3);
    }

    /// <summary>
    /// Also called by OnStart, so a first life and a later one begin alike: full health, full bar,
    /// at home.
    /// </summary>
    private void Recover()
    {
        _health = _mostHealth;
        if (_bar.Exists())
            _bar.FillAmount = 1;
        _agent.Warp(_home);
        _animator.SetTrigger(s_alive);
    }
}
