using System.Numerics;

namespace Tallgrove.Allies;

public abstract partial class SkillInst
{
    private const int MOST_COLLIDERS = 128;
    private const int LAST_GROWING_LEVEL = 3;

    protected static readonly LayerMask LAYER_ENEMY = LayerMask.Of("Enemy");
    protected static readonly LayerMask LAYER_PLAYER = LayerMask.Of("Player");
    protected static readonly LayerMask LAYER_GROUND = LayerMask.Of("Ground");

    /// <summary>Some effects are made to be seen from the other side.</summary>
    protected static readonly Quaternion s_back = Angles.ToRotation(new Vector3(0, 180, 0));

    private static readonly Collider[] s_colliders = new Collider[MOST_COLLIDERS];

    /// <summary>Of this skill alone: the owner's bites have their own.</summary>
    private readonly AttackData _attackData = new();
    private readonly List<CharacterBase> _found = [];

    /// <summary>What the owner's blow was worth at the last hit; every strike of the skill is a share of it.</summary>
    private int _hitDamage;

    static SkillInst() => Restart.Register(static () => Array.Clear(s_colliders));

    /// <summary>How large friends are in this zone.</summary>
    protected static float AllyScale =>
        (Chapter.CurrentChapter < 0 ? null : StaticsChapterPlayerView.GetCurrentDef())?.AllyModelScaleFactor ?? 1;

    protected float SkillDamage => DamageOf(ESkillEffectType.Damage);

    protected float DamageOf(ESkillEffectType type) => GetTotalValue(type, _hitDamage);

    // ---- whom it hits

    protected void Hit(ICharacter? target, float damage)
    {
        if (!_owner.Exists(out var owner) || !target.Exists() || target.IsDead)
            return;
        _attackData.SetDamage(damage);
        target.TakeDamage(_attackData, owner);
    }

    protected void HitTarget() => Hit(_owner.Alive()?.Target, SkillDamage);

    protected void HitSphere(Vector3 centre, float radius, float damage) => HitAll(FindEnemies(centre, radius), damage);

    /// <param name="size">Wide, high and long. Its middle lies so far ahead of the owner.</param>
    protected void HitBox(Vector3 size, float ahead, float damage)
    {
        if (_owner.Alive()?.Transform is not { } tf)
            return;
        var count = Physics.OverlapBox(tf.Position + tf.Forward * ahead, size / 2, tf.Rotation, LAYER_ENEMY, s_colliders);
        HitAll(Find(count, ECharacterType.Enemy), damage);
    }

    protected void HitBoxAt(Vector3 centre, Vector3 halfSize, float damage) =>
        HitAll(Find(Physics.OverlapBox(centre, halfSize, Quaternion.Identity, LAYER_ENEMY, s_colliders), ECharacterType.Enemy), damage);

    /// <param name="angle">Of the whole opening, in degrees. Who stands on its edge is not hit.</param>
    protected void HitCone(Vector3 apex, float radius, float angle, float damage)
    {
        if (!_owner.Exists(out var owner))
            return;
        var enemies = FindEnemies(apex, radius);
        for (var i = enemies.Count - 1; i >= 0; i--)
            if (Angles.Between(owner.Transform.Forward, enemies[i].Object.Position - apex) >= angle / 2)
                enemies.RemoveAt(i);
        HitAll(enemies, damage);
    }

    protected void HitAll(List<CharacterBase> enemies, float damage)
    {
        for (var i = 0; i < enemies.Count; i++)
            Hit(enemies[i], damage);
    }

    /// <summary>Everybody alive, once each. The list is the skill's own and holds until the next search.</summary>
    protected List<CharacterBase> FindEnemies(Vector3 centre, float radius) =>
        Find(Physics.OverlapSphere(centre, radius, LAYER_ENEMY, s_colliders), ECharacterType.Enemy);

    /// <summary>A share of the largest health for everybody on the player's side who is near.</summary>
    protected void HealAround()
    {
        const float HEAL_RADIUS = 40;
        if (!_owner.Exists(out var owner) || GetTotalValue(ESkillEffectType.Heal, 1) is not (> 0 and var share))
            return;
        foreach (var friend in Find(Physics.OverlapSphere(owner.Transform.Position, HEAL_RADIUS, LAYER_PLAYER, s_colliders), null))
        {
            var amount = (int)MathF.Ceiling(share * friend.MaxHP);
            if (friend is PlayableCharacter player)
                player.RestoreHPWithFX(amount, isPlayFX: true);
            else
                friend.RestoreHP((int)(friend.RemainHPRatio * friend.MaxHP) + amount);
        }
    }

    private List<CharacterBase> Find(int count, ECharacterType? type)
    {
        _found.Clear();
        for (var i = 0; i < count; i++)
            if (
                CharacterBase.Identify(s_colliders[i]) is { IsDead: false } character
                && (type is null || character.CharacterType == type)
                && !_found.Contains(character)
            )
                _found.Add(character);
        return _found;
    }

    // ---- what one sees

    /// <summary>Where on the owner's body an effect belongs.</summary>
    protected SceneObject? AnchorOf(EEffectType type) => _onGetEffectTf?.Invoke(type).Alive();

    /// <summary>Goes with the owner's body.</summary>
    protected EffectObject? PlayAttached(EEffectType type, bool growsWithLevel = false) =>
        PlayAnchored(type, isLeftBehind: false, growsWithLevel);

    /// <summary>Begins on the owner's body and stays where it began.</summary>
    protected EffectObject? PlayLeftBehind(EEffectType type, bool growsWithLevel = false) =>
        PlayAnchored(type, isLeftBehind: true, growsWithLevel);

    private EffectObject? PlayAnchored(EEffectType type, bool isLeftBehind, bool growsWithLevel)
    {
        if (AnchorOf(type) is not { } anchor || !EffectPool.Get(type).Exists(out var effect))
            return null;
        effect.Object.SetParent(anchor);
        ResetTf(effect.Object);
        if (growsWithLevel)
            effect.SetScaleFixedFactor(Math.Min(UserManager.Level, LAST_GROWING_LEVEL) - 1);
        if (isLeftBehind)
            effect.Object.SetParent(null);
        effect.Play();
        return effect;
    }

    protected static EffectObject? PlayAt(EEffectType type, Vector3 position, Quaternion rotation)
    {
        if (!EffectPool.Get(type).Exists(out var effect))
            return null;
        effect.Object.SetParent(null);
        (effect.Object.Position, effect.Object.Rotation) = (position, rotation);
        effect.Play();
        return effect;
    }

    /// <summary>So far ahead of the owner, or at its target if that stands nearer.</summary>
    protected static Vector3 PlaceAhead(ICharacter owner, float distance)
    {
        var tf = owner.Transform;
        return tf.Position
            + tf.Forward
                * (owner.Target is { } target ? MathF.Min(distance, Vector3.Distance(tf.Position, target.Transform.Position)) : distance);
    }

    protected EffectObject? PlayAtOwner(EEffectType type) =>
        _owner.Alive()?.Transform is { } tf ? PlayAt(type, tf.Position, tf.Rotation) : null;

    protected static void ResetTf(SceneObject tf) =>
        (tf.LocalPosition, tf.LocalRotation, tf.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);

    /// <summary>It fades away and goes back to its pool by itself.</summary>
    protected static void Forget(ref HeldEffect held)
    {
        if (held.Exists(out var effect))
        {
            effect.Object.SetParent(null);
            effect.Stop();
        }
        held = default;
    }

    /// <summary>Where a look from the body, tilted down, meets the ground; in the air where there is none.</summary>
    protected Vector3? FindGroundAhead(EEffectType anchor, float tilt, out Vector3 direction)
    {
        const float MAX_RAYCAST_DISTANCE = 200;
        const float FALLBACK_DISTANCE = 50;
        direction = default;
        if (_owner.Alive()?.Transform is not { } tf || AnchorOf(anchor).Alive()?.Position is not { } from)
            return null;
        direction = Vector3.Transform(tf.Forward, Quaternion.CreateFromAxisAngle(tf.Right, float.DegreesToRadians(tilt)));
        return Physics.RayCast(from, direction, MAX_RAYCAST_DISTANCE, LAYER_GROUND, out var hit)
            ? hit.Point
            : from + direction * FALLBACK_DISTANCE;
    }
}
