/*
 * Numbers the ways to pay for a talent, with -1 for unknown.
 */
namespace Tallgrove.Progress;

public enum ETalentCost { Unknown = -1, Meat = 10, Amber = 20, Gem = 30, Claw = 40, RV = 10000 }
