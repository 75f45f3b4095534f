/*
 * Groups the reward rows by level, so that LevelUpRewardManager can fetch them with GetRewards and
 * pay each according to its type. AddDef adds a row to the list of its level, and OnGenerateFields
 * empties the lists so that filling the table again does not double them.
 */
namespace Tallgrove.World;

/// <summary>What a row of a new level's presents is. Its number means something else in each.</summary>
public enum ELevelUpReward
{
    Unknown = -1,
    GameCurrency = 10,
    Treasure = 20,
    Egg = 21,
    AllyCard = 22,
    Zone = 30,
}

public sealed class LevelUpRewardDef(LevelUpRewardData rawData) : DefBase<LevelUpRewardData>(rawData)
{
    public int Level => _rawData.level;
    public ELevelUpReward RewardType { get; } = EnumExtension.Parse<ELevelUpReward>(rawData.reward_type);
    /// <summary>
    /// LevelUpRewardManager reads it as a currency number for GameCurrency and as an ally's id for
    /// AllyCard. For Treasure it passes on only the level.
    /// </summary>
    public int RewardID => _rawData.reward_id;
    public int Amount => _rawData.amount;
}

public sealed class StaticsLevelUpReward : StaticsBase<StaticsLevelUpReward, LevelUpRewardDef, LevelUpRewardData>
{
    private readonly Dictionary<int, List<LevelUpRewardDef>> _byLevel = [];

    /// <summary>Empty for a level that brings nothing.</summary>
    public static IReadOnlyList<LevelUpRewardDef> GetRewards(int level) => Instance._byLevel.GetValueOrDefault(level) ?? [];

    protected override LevelUpRewardDef GenerateDef(LevelUpRewardData rawData) => new(rawData);

    protected override void OnGenerateFields() => _byLevel.Clear();

    protected override void AddDef(LevelUpRewardDef def)
    {
        base.AddDef(def);
        _byLevel.AddTo(def.Level, def);
    }
}
