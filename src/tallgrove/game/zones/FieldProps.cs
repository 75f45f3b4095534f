/*
 * Holds three props of the field that react to whoever touches them. LavaGround notes visitors as
 * its trigger reports them and deals damage from OnUpdate, each visitor on a clock of their own.
 * ChapterObstacle shows a message on contact, and AnimateObject passes its trigger's state on to
 * an animator.
 */
namespace Tallgrove.Game;

/// <summary>Burns whoever stands in it, once a second.</summary>
public sealed class LavaGround : BehaviourBase
{
    private const int DAMAGE = 150;
    private const float INTEVAL = 1;

    /// <summary>Younger players are spared.</summary>
    [Set]
    private int _damageLevel = 1;

    /// <summary>
    /// Must be set in the scene, as OnStart uses it without a check.
    /// </summary>
    [Set]
    private TriggerReceiver _triggerReceiver = null!;

    /// <summary>
    /// When each visitor last burned or, before the first burn, when they came in. The first damage
    /// therefore falls a second after entering.
    /// </summary>
    private readonly Dictionary<ICharacter, double> _lastDamageTimes = [];
    private readonly List<ICharacter> _burning = [];
    private readonly AttackData _attackData = new();

    protected override void OnStart()
    {
        _triggerReceiver.Init();
        _triggerReceiver.OnReceiveTriggerEnter += OnEnter;
        _triggerReceiver.OnReceiveTriggerStay += OnEnter; // whoever has fallen here may get up here
        _triggerReceiver.OnReceiveTriggerExit += OnExit;
    }

    protected override void OnDestroy() => _triggerReceiver.Alive()?.Release();

    protected override void OnUpdate()
    {
        // Below the level nobody here burns, not only the player. The times are kept, so visitors
        // already due burn as soon as the level is reached.
        if (_lastDamageTimes.Count == 0 || UserManager.Level < _damageLevel)
            return;
        // Those due are gathered first because Burn changes this dictionary, which must not happen
        // while it is being walked through.
        foreach (var (character, time) in _lastDamageTimes)
            if (Time.Now - time >= INTEVAL)
                _burning.Add(character);
        foreach (var character in _burning)
            Burn(character);
        _burning.Clear();
    }

    private void OnEnter(Collider visitor)
    {
        // TryAdd keeps the first time. Stay events come here too, and overwriting would restart
        // the second again and again, so nobody would burn.
        if (CharacterBase.Identify(visitor) is { IsDestroyed: false, IsDead: false } character)
            _lastDamageTimes.TryAdd(character, Time.Now);
    }

    private void OnExit(Collider visitor)
    {
        if (CharacterBase.Identify(visitor) is { } character)
            _lastDamageTimes.Remove(character);
    }

    private void Burn(ICharacter character)
    {
        _lastDamageTimes[character] = Time.Now;
        if (!character.Exists() || character.IsDead)
        {
            _lastDamageTimes.Remove(character);
            return;
        }
        var resistance =
            character is PlayableCharacter
                ? StatCalculator.CalculatePlayerStat(EPlayerStatCalculateCategory.Player, (int)EStatType.Purple_Lava_Resistance)
                : 0;
        // Resistance is subtracted but cannot turn damage into healing: 40 leaves 110, 200 leaves
        // 0.
        _attackData.SetDamage(MathF.Max(DAMAGE - resistance, 0));
        character.TakeDamage(_attackData, null);
        // Whoever dies of this gets no flame, and their entry goes at the next burn.
        if (character.IsDead || !EffectPool.Get(EEffectType.FireDamage).Exists(out var effect))
            return;
        effect.Object.Position = character.Transform.Position;
        effect.Play();
    }
}

/// <summary>A way that is not built yet. Whoever tries it is told so.</summary>
public sealed class ChapterObstacle : BehaviourBase
{
    protected override void OnTriggerEnter(Collider own, Collider other) =>
        IntervalToastMessage.Show($"<color=#FFFFFF>{LocaleKey.TOAST_COMING_SOON.Locale()}</color>");
}

/// <summary>Moves while somebody stands beside it.</summary>
public sealed class AnimateObject : BehaviourBase
{
    private static readonly int STR_ENTERED_ANIMATE = Animator.Hash("IsEntered");

    [Set]
    private Animator? _anim = null;

    [Set]
    private TriggerReceiver? _triggerReceiver = null;

    protected override void OnStart()
    {
        if (!_triggerReceiver.Exists())
            return;
        _triggerReceiver.Init();
        _triggerReceiver.OnReceiveTriggerEnter += Refresh;
        _triggerReceiver.OnReceiveTriggerExit += Refresh;
    }

    /// <summary>
    /// Serves both entering and leaving, so it asks the receiver for its state instead of relying
    /// on which event came.
    /// </summary>
    private void Refresh(Collider col) => _anim.Alive()?.SetBool(STR_ENTERED_ANIMATE, _triggerReceiver!.IsIn);
}
