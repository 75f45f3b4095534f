/*
 * Numbers bot abilities so that integer division by 100 gives the category: 201 / 100 is 2,
 * CargoBot.
 */
namespace Corvane.Statics;

public enum EBotAbilityCategory
{
    Unknown = 0,
    HunterBot = 1,
    CargoBot = 2,
}

public enum EBotAbilityType
{
    Unknown = 0,
    HunterBot_Count = 100,
    HunterBot_Power = 101,
    HunterBot_Capacity = 102,
    HunterBot_Speed = 103,
    CargoBot_Count = 200,
    CargoBot_Capacity = 201,
    CargoBot_Speed = 202,
}
