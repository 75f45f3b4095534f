/*
 * Reads the egg table into definitions that lead on to the reward, pity and odds groups. An egg
 * keeps only the ids and looks a group up at each access. Those tables must therefore be ready
 * when a group is asked for, not when the eggs are built.
 */
namespace Tallgrove.Eggs;

/// <summary>What an egg is: its kind, what it holds, and how it looks while it opens.</summary>
public sealed class GachaEggDef(GachaEggData rawData) : DefBase<GachaEggData>(rawData)
{
    public EEggType EggType { get; } = ReadType(rawData);
    public int InfoGroupID => _rawData.gacha_info_group;
    public GachaRewardGroup? InfoGroup => StaticsGachaReward.GetGroup(_rawData.gacha_info_group);
    /// <summary>
    /// An id of -1 means that the egg has no pity, and the table is not asked.
    /// </summary>
    public GachaPityGroup? PityGroup => _rawData.pity_group_id == -1 ? null : StaticsGachaPity.GetGroup(_rawData.pity_group_id);
    public GachaProbGroup? ProbGroup => _rawData.prob_group_id == -1 ? null : StaticsGachaProb.GetGroup(_rawData.prob_group_id);
    public string EggNameLocale => _rawData.name_locale;
    public string NonOutlineSpritePath => _rawData.non_outline_sprite_path;
    public string OutlineSpritePath => _rawData.outline_sprite_path;
    public string GachaModelPath => _rawData.gacha_model_path;

    private static EEggType ReadType(GachaEggData row)
    {
        // A kind that cannot be read is logged, and the egg is still made.
        if (!EnumExtension.TryParse<EEggType>(row.type, out var type))
            Log.Error($"[GachaEggDef] Failed to parse type. ID: {row.id}, type: {row.type}");
        return type;
    }
}

public sealed class StaticsGachaEgg : StaticsBase<StaticsGachaEgg, GachaEggDef, GachaEggData>
{
    protected override GachaEggDef GenerateDef(GachaEggData rawData) => new(rawData);
}
