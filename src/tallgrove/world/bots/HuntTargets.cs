/*
 * Picks one enemy for a hunter through a reusable query. Find stores the asker's room and the
 * player's zone in s_hunt and collects the zones promised to quests; the query then filters with
 * IsPrey, which reads both. This state is static and shared by all who ask, so it has to be filled
 * anew before each query.
 */
using System.Numerics;

namespace Tallgrove.World;

/// <summary>Whom hunters go for: ordinary prey in the zones around the player that drops nothing but meat.</summary>
internal static class HuntTargets
{
    /// <summary>
    /// The comparison is turned round, so the larger total sorts first: 5 pieces come before 3.
    /// </summary>
    private static readonly EnemyQueryCriteria s_criteria = new(
        IsPrey,
        static (a, b) => GetTotalDropCount(b).CompareTo(GetTotalDropCount(a)),
        includeQuestTarget: false
    );

    /// <summary>Where a quest wants snacks, whichever: only the player's bites count.</summary>
    private static readonly HashSet<int> s_promisedZones = Restart.Emptied(new HashSet<int>());

    /// <summary>Of the one who asks.</summary>
    private static (float Room, int PlayerZone, ZoneDef? PlayerZoneDef) s_hunt;

    static HuntTargets() => Restart.Register(static () => s_hunt = default);

    /// <summary>The fattest that fits into the belly; of several such the nearest.</summary>
    public static ICharacter? Find(float room, Vector3 origin)
    {
        // With less than one free place not even a single piece would fit, so the search is
        // spared.
        if (room < 1 || StageHelper.GetDataProvider<IEnemyDataProvider>() is not { } enemies)
            return null;
        s_hunt = (room, ZoneManager.GetCurStage(), StageHelper.GetZoneDef(ZoneManager.GetCurStage()));
        s_promisedZones.Clear();
        foreach (var quest in QuestManager.GetActiveQuestInsts(EGlobalEventType.Kill_EnemyInZone) ?? [])
            s_promisedZones.Add(quest.CompletionParam);
        return enemies.TryGetNearestFilteredCharacter(s_criteria, origin);
    }

    /// <summary>
    /// The whole drop has to fit: with room for 7.5, prey worth 7 passes and prey worth 8 does not.
    /// </summary>
    private static bool IsPrey(EnemySnapshot enemy) =>
        enemy is { IsDead: false, IsOfflineRegen: false, EnemyRarityType: EEnemyRarityType.Normal }
        && StageHelper.IsAtLeastZoneId(enemy.BelongZoneID)
        && IsHuntableZone(enemy.BelongZoneID)
        && IsOnlyMeat(enemy.DropItems)
        && GetTotalDropCount(enemy) <= s_hunt.Room;

    /// <summary>
    /// Without a definition for the player's zone, the promised zones are the one limit. With it,
    /// the zone must be the player's own or a near one, and unlocked in either case.
    /// </summary>
    private static bool IsHuntableZone(int zoneID) =>
        !s_promisedZones.Contains(zoneID)
        && (
            s_hunt.PlayerZoneDef is null
            || (zoneID == s_hunt.PlayerZone || s_hunt.PlayerZoneDef.IsNearZoneId(zoneID)) && ZoneManager.GetUnlockSpecificZone(zoneID)
        );

    private static bool IsOnlyMeat(IReadOnlyList<DropItemInfo> drops)
    {
        for (var i = 0; i < drops.Count; i++)
            if (CurrencyTypeConvertHelper.ConvertFromDropItemType(drops[i].Type) is not (ECurrencyType.Meat or ECurrencyType.MutantMeat))
                return false;
        return true;
    }

    private static int GetTotalDropCount(EnemySnapshot enemy)
    {
        var sum = 0;
        for (var i = 0; i < enemy.DropItems.Count; i++)
            sum += enemy.DropItems[i].TotalValue;
        return sum;
    }
}
