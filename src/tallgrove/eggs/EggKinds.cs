/*
 * Lists the kinds of egg by numbers that also rank them: the egg collector prefers the highest and
 * skips Tutorial.
 */
namespace Tallgrove.Eggs;

public enum EEggType
{
    Unknown = -1,
    Bronze = 1,
    Silver = 2,
    Gold = 3,
    Platinum = 4,
    Diamond = 5,
    Rainbow = 6,
    Emerald = 7,
    Sapphire = 8,
    Cosmic = 9,
    Easter_1 = 100,
    Easter_2 = 101,
    Easter_3 = 102,
    Meteor_1 = 110,
    Meteor_2 = 111,
    Meteor_3 = 112,
    Christmas_1 = 120,
    Christmas_2 = 121,
    Christmas_3 = 122,
    Tutorial = 10000,
}
