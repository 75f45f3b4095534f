namespace Tallgrove.Combat;

public abstract partial class CharacterBase
{
    private const double DEAL_DAMAGE_AUDIO_INTERVAL = 0.5;
    private const float ABSOLUTE_DAMAGE_SHARE = 0.4f;

    private static SimpleRefCounter? _canDamageRefCounter;
    private static SimpleRefCounter? _zeroDamageRefCounter;

    [Set]
    private List<string> _dealDamageAudios = [];

    [Set]
    private List<string> _dieAudios = [];
    private string? _playedDealDamageAudioKey;
    private string? _playedDieAudioKey;
    private double _lastPlayDealDamageAudio = double.MinValue;

    /// <summary>Who was hit, how, and how large that is written. The damage is the final one, and holds only while this is told.</summary>
    public static event Action<SceneObject, AttackData, float>? OnDamagedEvent;

    static CharacterBase() =>
        Restart.Register(() =>
            (_canDamageRefCounter, _zeroDamageRefCounter, OnDamagedEvent, DEV_AbsoluteDamage) = (null, null, null, false)
        );

    /// <summary>False while anybody holds a unit of <see cref="DisableDamage"/>.</summary>
    public static bool CanDamage => _canDamageRefCounter is not { HasRef: true };

    /// <summary>A developer's switch: everybody fights on, and nobody loses anything.</summary>
    public static bool IsZeroDamage => _zeroDamageRefCounter is { HasRef: true };

    /// <summary>Each of the player's hits takes two fifths of a whole health.</summary>
    public static bool DEV_AbsoluteDamage
    {
        get => BuildSetting.IS_DEV && field;
        set;
    }

    /// <summary>Nobody is hurt until the unit expires.</summary>
    public static SimpleRefCounter.Unit DisableDamage() => TakeRef(ref _canDamageRefCounter);

    public static SimpleRefCounter.Unit EnableZeroDamage() => TakeRef(ref _zeroDamageRefCounter);

    private static SimpleRefCounter.Unit TakeRef(ref SimpleRefCounter? counter)
    {
        if (counter is null)
        {
            counter = new SimpleRefCounter();
            counter.Init();
        }
        return counter.GenerateRef()!;
    }

    /// <summary>One record may go from one victim to the next: afterwards it is as it was.</summary>
    public bool TakeDamage(AttackData data, ICharacter? target)
    {
        if (!CanDamage)
            return false;
        var rawDamage = data.Damage;
        try
        {
            if (!IsDead && !TrySuffer(data, target))
                return false;
            if (!_isAttacking && _model.Exists())
                _model.SetAnimationParams(AnimData.CreateTrigger(EAnimType.Damaged));
            return true;
        }
        finally
        {
            data.SetDamage(rawDamage);
        }
    }

    private bool TrySuffer(AttackData data, ICharacter? target)
    {
        if (target is { CharacterType: ECharacterType.Player or ECharacterType.Ally } && Defense > 0)
            data.SetDamage(DefensePenetrationHelper.CalcDamage(data.Damage, Defense));
        if (!OnTakeDamage(data.Damage, target))
            return false;
        if (Time.Now - _lastPlayDealDamageAudio >= DEAL_DAMAGE_AUDIO_INTERVAL && PlayAny(_dealDamageAudios, ref _playedDealDamageAudioKey))
            _lastPlayDealDamageAudio = Time.Now;
        Cal_HP(data, target);
        OnDamagedEvent?.Invoke(Object, data, 1);
        if (!IsDead)
            return true;
        OnDie(target);
        PlayAny(_dieAudios, ref _playedDieAudioKey);
        _statusEffectController?.EndAll();
        return true;
    }

    /// <summary>Takes the damage that is left after the character's own reduction. Never gives health.</summary>
    protected virtual void Cal_HP(AttackData data, ICharacter? target)
    {
        var reduction = _stat is null ? 0 : GetFinalStat(EStatType.Damage_Reduction) * data.Damage;
        var isAbsolute = DEV_AbsoluteDamage && target is { CharacterType: ECharacterType.Player } && _stat is not null;
        data.SetDamage(
            IsZeroDamage ? 0
            : isAbsolute ? GetFinalStat(EStatType.MaxHP) * ABSOLUTE_DAMAGE_SHARE
            : MathF.Max(data.Damage - reduction, 0)
        );
        _hp -= data.Damage;
    }

    /// <summary>Never the same one twice in a row, if there are several.</summary>
    private static bool PlayAny(List<string> audios, ref string? played)
    {
        if (audios.Count == 0)
            return false;
        var key = audios[Dice.Range(0, audios.Count)];
        AudioHelper.PlaySFX(key);
        if (audios.Count > 1 || played is not null)
        {
            audios.Remove(key);
            if (played is not null)
                audios.Add(played);
            played = key;
        }
        return true;
    }
}
