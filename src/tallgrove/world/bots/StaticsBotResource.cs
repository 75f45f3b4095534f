/*
 * Maps a resource key and a chapter index to the row that holds the prefab path, by walking
 * through the table until one matches.
 */
namespace Tallgrove.World;

public enum EResourceKey
{
    Unknown = -1,
    ChapterResource = 1,
    HunterBot = 100,
    CargoBot = 101,
    Sound_HuntBot_Attack = 200,
}

/// <summary>Where the helpers of a chapter are found.</summary>
public sealed class BotResourceDef(BotResourceData rawData) : DefBase<BotResourceData>(rawData)
{
    /// <summary>
    /// Converted once at construction; Unknown is the fallback for a number without a key.
    /// </summary>
    public EResourceKey ResourceKeyEnum { get; } = EnumExtension.Find(rawData.resource_key, EResourceKey.Unknown);

    /// <summary>One less than the chapter.</summary>
    public int Index => _rawData.index;
    public string PrefabPath => _rawData.prefab_path;
}

public sealed class StaticsBotResource : StaticsBase<StaticsBotResource, BotResourceDef, BotResourceData>
{
    /// <summary>
    /// Expects the index, not the chapter: chapter 3 is asked for as 2. Null when no row has both.
    /// </summary>
    public static BotResourceDef? GetDefByIndex(EResourceKey key, int index)
    {
        foreach (var def in GetAll())
            if (def.ResourceKeyEnum == key && def.Index == index)
                return def;
        return null;
    }

    protected override BotResourceDef GenerateDef(BotResourceData rawData) => new(rawData);
}
