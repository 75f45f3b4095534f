/*
 * Numbers the kinds of enemy in one enum with no logic. The values are explicit, so moving a
 * member does not change its number, while renumbering one changes what a stored number refers to.
 * Blocks start at each hundred from 100 to 700, with unused numbers between them; pick a free one
 * for a new member, since C# lets two names share a value without an error.
 */
namespace Corvane.Statics;

public enum EEnemyType
{
    /// <summary>
    /// With Unknown at -1, an unset int of 0 casts to EEnemyType without an exception but equals no
    /// member; Enum.IsDefined detects that case.
    /// </summary>
    Unknown = -1, Armadilo = 100, Lizard = 101, ComodoDragon = 102, Protoceratops = 103, Parasaurolophus = 104, Galimimus = 105, Stegosaurus = 106, Triceratops = 107,
    T_Rex = 108, Pachycephalosaurus = 109, Styracosaurus = 110, Spinosaurus = 111, Dilophosaurus = 112, Ouranosaurus = 113, Baryonyx = 114, Protoceratops_2 = 115,
    Stegosaurus_2 = 116, Iguanodon = 117, Brachiosaurus = 118, Compsognathus = 119, Ammonite = 120, Xenacanthus = 121, Onchopristis = 122, Galimimus_Rider = 123,
    Triceratops_Rider = 124, Lava_ComodoDragon = 125, Ankylosaurus = 126, Baryonyx_2 = 127, Lava_T_Rex = 128, Normal_Pachycephalosaurus = 129, Forest_Lizard = 130,
    Snapping_Turtle = 131, Troodon = 132, Dimetrodon = 133, Dessert_Styracosaurus = 134, Oviraptor = 135, Kentrosaurus = 136, Dessert_Armadilo = 137, Frog = 138,
    Leopard = 139, Oryctes = 140, Forest_Dilophosaurus = 141, Ice_Lizard = 142, Ice_Tiger = 143, Ice_T_Rex = 144, Dessert_ComodoDragon = 145, Robot_Stego = 146,
    Robot_Brachio = 147, Robot_T_Rex = 148, Robot_Red_Compy = 149, Robot_Half_Compy = 150, Robot_Blue_Compy = 151, Evolution_Stone_Armadilo_1 = 152,
    Evolution_Stone_Armadilo_2 = 153, Cave_Styracosaurus = 154, Cave_Ammonite = 155, Cave_Beaver = 156, Ice_Tiger_King = 157, Leopard_King = 158, Griffin = 159,
    Cave_Bat = 160, Cave_Lizard = 161, Robot_Galimimus = 162, Robot_Baryonyx = 163, Robot_Ankylosaurus = 164, Robot_Triceratops = 165, Robot_Sarcosuchus = 166,
    /// <summary>
    /// The first block ends at 166 and this one runs from 200 to 229, so 167 to 199 name nothing.
    /// </summary>
    Human_Doctor = 200, Human_Police_Gun = 201, Human_SWAT = 202, Human_Tourist_Male_1 = 203, Human_Tourist_Male_2 = 204, Human_Tourist_Male_3 = 205,
    Human_Tourist_Female_1 = 206, Human_Tourist_Female_2 = 207, Human_Tourist_Female_3 = 208, Human_Stomer = 209, Human_Bodyguard = 210, Human_Heavily_Armed_Man = 211,
    Human_Strong_Man = 212, Human_Green_Monster = 213, Human_Mad_Scientist = 214, Human_Police_Truncheon = 215, National_Guard = 216, City_Woman_1 = 217,
    City_Woman_2 = 218, City_Woman_3 = 219, City_Woman_4 = 220, Android_Silver = 221, Andorid_White = 222, Helicopter = 223, Zuvi_Ballon_Blue = 224,
    /// <summary>
    /// The Special_ prefix does not cover the whole 300 block: it ends at 312, and 313 to 315 are
    /// Kong, Ice_Kong and Robot_Mosa. Select the block by number, not by name.
    /// </summary>
    Zuvi_Ballon_Brown = 225, Human_Musician = 226, City_Man_1 = 227, City_Man_2 = 228, City_Man_3 = 229, Special_Stegosaurus = 300, Special_Triceratops = 301,
    Special_Human_Doctor = 302, Special_Human_Rabbit = 303, Special_Pachycephalosaurus = 304, Special_T_Rex = 305, Special_Plesiosaurus = 306, Special_Mosasaurus = 307,
    Special_Modified_T_Rex = 308, Special_Tank = 309, Special_Pteranodon = 310, Special_Spinosaurus = 311, Special_Carnotarus = 312, Kong = 313, Ice_Kong = 314,
    Robot_Mosa = 315, Fire_Dragon = 400, Godzila = 401, Champion_Plesiosaurus = 402, Ice_Dragon = 403, Cave_Styracosaurus_King = 404, Indominus = 405,
    Chimera_Dragon = 406, Bot_Shop_Barrier = 500, Sudden_Stegosaurus = 600, Sudden_Triceratops = 601, Sudden_Brachiosaurus = 602, Hunted_Animal = 700,
}
