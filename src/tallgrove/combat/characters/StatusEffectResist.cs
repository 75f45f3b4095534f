/*
 * Tells how strongly a character resists each effect type, as the number that
 * StatusEffectController compares with its roll. A def reads the values from its raw data, and the
 * provider adds scaled shares of other defs to those of one base def. The base def has to be set
 * first: without it the provider answers 0, whatever shares it holds.
 */
namespace Tallgrove.Combat;

/// <summary>In thousandths: 1000 lets nothing through.</summary>
public interface IStatusEffectResistProvider
{
    int GetResistValue(EStatusEffectType type);
}

public sealed class StatusEffectResistDef(StatusEffectResistData rawData)
    : DefBase<StatusEffectResistData>(rawData),
        IStatusEffectResistProvider
{
    public int BurnResist => _rawData.burn_resist;
    public int KnockbackResist => _rawData.knockback_resist;
    public int PoisonResist => _rawData.poison_resist;
    public int RootResist => _rawData.root_resist;
    public int StunResist => _rawData.stun_resist;

    /// <summary>
    /// None and types without an arm give 0, so a new type is not resisted until it has its own arm
    /// here.
    /// </summary>
    public int GetResistValue(EStatusEffectType type) =>
        type switch
        {
            EStatusEffectType.Poison => PoisonResist,
            EStatusEffectType.Burn => BurnResist,
            EStatusEffectType.Stun => StunResist,
            EStatusEffectType.Knockback => KnockbackResist,
            EStatusEffectType.Root => RootResist,
            _ => 0,
        };
}

public sealed class StaticsStatusEffectResist : StaticsBase<StaticsStatusEffectResist, StatusEffectResistDef, StatusEffectResistData>
{
    protected override StatusEffectResistDef GenerateDef(StatusEffectResistData rawData) => new(rawData);
}

/// <summary>A character's own resistance, and shares of others that it has for a while.</summary>
public sealed class StatusEffectResistProvider : IStatusEffectResistProvider
{
    private readonly record struct StatusEffectResistAddData(StatusEffectResistDef Def, float Factor);

    private readonly List<StatusEffectResistAddData> _addDataList = [];
    private StatusEffectResistDef? _baseDef;
    /// <summary>
    /// Once set it is not cleared again, and AddDef ignores what it is given.
    /// </summary>
    private bool _isReleased;

    public void SetBaseDef(StatusEffectResistDef? def) => _baseDef = def;

    public void AddDef(StatusEffectResistDef? def, float factor)
    {
        if (def is not null && !_isReleased)
            _addDataList.Add(new StatusEffectResistAddData(def, factor));
    }

    public int GetResistValue(EStatusEffectType type)
    {
        if (_baseDef is null)
            return 0;
        var value = _baseDef.GetResistValue(type);
        // Each share is cut to a whole number before it is added: 155 at a factor of 0.5 adds 77,
        // and two of them 154. The sum has no upper limit and can pass 1000.
        foreach (var added in _addDataList)
            value += (int)(added.Def.GetResistValue(type) * added.Factor);
        return value;
    }

    /// <summary>
    /// Shares go together with the base def, so whoever calls this to change the base must add the
    /// shares again.
    /// </summary>
    public void ClearAll()
    {
        _baseDef = null;
        _addDataList.Clear();
    }

    public void Release()
    {
        ClearAll();
        _isReleased = true;
    }
}
