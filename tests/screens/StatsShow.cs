using System.Collections;

namespace Tallgrove.Screens;

/// <summary>All of the player's figures, and what one of them is made of.</summary>
internal static class StatsShow
{
    public static IEnumerator Play(Studio studio)
    {
        Files.DataFolder = Directory.CreateTempSubdirectory("tallgrove-show-").FullName;
        Tables.Load();
        yield return ProgramLoader.Co_Load();
        AllyBuffManagementDataModel.AddBuff(EBuffType.Damage, 1, EValueUnit.Value, 3, 0);
        AllyBuffManagementDataModel.AddBuff(EBuffType.Damage, 2, EValueUnit.Percent, 0.25f, 0);
        PlayerStatsManager.TryShowStatsView();
        yield return studio.Shoot("stats", 40);
        var power = PlayerStatsManager.GetStatsGroups()[0].StatDetails[(int)EStatType.Damage];
        PlayerStatsManager.TryShowStatsDetailView(power.LocaleName, power.StatInfos);
        yield return studio.Shoot("stats-power", 40);
        PlayerStatsManager.Release();
    }
}
