namespace Tallgrove.Developer;

/// <summary>The groups of the menu, in its order.</summary>
public enum ECheatGroup
{
    BuildInfo, OneButtonCheat, Preset, RemoteConfig, StaticDefine, Currency, RefillCurrency, Ability, Quest, Ally, GlobalEvent, Coupon, PlayerStat,
    Building, Bot, Codex, Radiation, SevenDayCarnival, LiveOps, Pass, StatusEffect, Cutscene, View, Attend, MissionCenter,
    Quillon = 26, Expedition, Enemy, Ext = 999,
}
