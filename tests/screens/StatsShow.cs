/*
 * Photographs the player's figures, the details of one of them, and the notes of changed figures.
 * Two damage buffs, one of 3 and one of 25 percent, are added before the view opens, so that its
 * details have something to list.
 */
using System.Collections;

namespace Tallgrove.Screens;

/// <summary>All of the player's figures, and what one of them is made of.</summary>
internal static class StatsShow
{
    public static IEnumerator Play(Studio studio)
    {
        Tables.Load();
        yield return ProgramLoader.Co_Load();
        AllyBuffManagementDataModel.AddBuff(EBuffType.Damage, 1, EValueUnit.Value, 3, 0);
        AllyBuffManagementDataModel.AddBuff(EBuffType.Damage, 2, EValueUnit.Percent, 0.25f, 0);
        PlayerStatsManager.TryShowStatsView();
        yield return studio.Shoot("stats", 40);
        // The number of the enum value serves as the index, so the first group must keep its
        // details in the order of EStatType.
        var power = PlayerStatsManager.GetStatsGroups()[0].StatDetails[(int)EStatType.Damage];
        PlayerStatsManager.TryShowStatsDetailView(power.LocaleName, power.StatInfos);
        yield return studio.Shoot("stats-power", 40);
        PlayerStatsManager.Release();
        var changes = Templates.Copy(Assets.Load<PlayerStatView>("Character/PlayerStatView")!);
        changes.Init();
        // Before, after and difference are all given by hand and must agree: 15 - 12 = 3.
        changes.Show(new StatInfo(EStatType.Damage, 12, 15, 3, EValueUnit.Value, IsShow: true));
        changes.Show(new StatInfo(EStatType.Move_Speed, 6, 5.5f, -.5f, EValueUnit.Value, IsShow: true));
        changes.Show(new StatInfo(EStatType.Critical_Chance, .15f, .2f, .05f, EValueUnit.Percent, IsShow: true));
        yield return CoroutineUtil.WaitForSeconds(1.4);
        yield return studio.Shoot("stats-changed", 1);
        changes.Object.Destroy();
    }
}
