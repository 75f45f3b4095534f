namespace Tallgrove.Combat;

public enum EAttackType
{
    Unknown = -1,
    Normal_Attack = 0,
    Critical_Attack = 1,
}

/// <summary>What one blow does. A fighter keeps one and fills it anew each time.</summary>
public sealed class AttackData
{
    private static AttackData? s_idle;

    private EAttackType _type = EAttackType.Normal_Attack;
    private int _damage;

    public int Damage => _damage;
    public EAttackType Type => _type;

    /// <summary>For many small hits, which would make the victim flicker.</summary>
    public bool SuppressHitFlash { get; set; }

    static AttackData() => Restart.Register(() => s_idle = null);

    /// <summary>
    /// For blows that belong to no fighter, who gives it back afterwards. Whoever falls may strike others meanwhile: they get another one.
    /// </summary>
    public static AttackData Borrow(float damage)
    {
        var data = s_idle ?? new AttackData();
        s_idle = null;
        data.SetDamage(damage);
        return data;
    }

    public void GiveBack() => s_idle = this;

    /// <summary>A fraction counts as a whole point.</summary>
    public void SetDamage(float damage) => _damage = (int)MathF.Ceiling(damage);

    public void Cal_Critical(float rate, float critValue)
    {
        var isCritical = rate > Dice.Share;
        _type = isCritical ? EAttackType.Critical_Attack : EAttackType.Normal_Attack;
        if (isCritical)
            SetDamage(_damage * critValue);
    }

    public void PlayEffects(Action? OnCriticalDone)
    {
        var isCritical = _type == EAttackType.Critical_Attack;
        AudioHelper.PlaySFX(isCritical ? SoundData.Attack_Critical : SoundData.Attack_Normal, pitch: RandomPitch);
        HapticHelper.PlayOneshot(isCritical ? HapticPreset.MediumImpact : HapticPreset.LightImpact);
        if (isCritical)
            Guard.TellAll(OnCriticalDone);
    }

    internal static float RandomPitch => Dice.Range(0.8f, 1.5f);
}
