/*
 * Turns an egg definition into an egg object in the scene, and an egg type into the localized name
 * of its rarity. Generate copies a model below the parent, for Nest to lay and for NestManager to
 * hand back a carried egg; null means that none was made.
 */
namespace Tallgrove.Eggs;

/// <summary>Makes eggs that lie in the field.</summary>
public static class EggGenerator
{
    private const string MODEL_FOLDER = "Egg/Model";

    private static readonly LogClassPrinter _printer = new(nameof(EggGenerator), "7568F6");

    public static Egg? Generate(GachaEggDef? eggDef, SceneObject parent)
    {
        if (eggDef is null)
            return null;
        // The type's name is part of the asset path: Bronze loads Egg/Model/Egg_Bronze, so
        // renaming a type needs its model renamed too.
        if (!Assets.Load<Egg>($"{MODEL_FOLDER}/Egg_{eggDef.EggType}").Exists(out var template))
        {
            _printer.Error(nameof(Generate), $"egg {eggDef.ID} has no model");
            return null;
        }
        var egg = template.Object.Copy(parent).Get<Egg>()!;
        egg.Init(eggDef.ID, eggDef.EggType);
        return egg;
    }

    /// <summary>"Bronze" of "Bronze egg".</summary>
    public static string GetEggRarityText(EEggType type)
    {
        // The ranges compare the enum's numbers, so a type numbered between Easter_1 and Easter_3
        // reads as Easter too.
        var key = type switch
        {
            EEggType.Bronze => LocaleKey.EGG_RARITY_BRONZE,
            EEggType.Silver => LocaleKey.EGG_RARITY_SILVER,
            EEggType.Gold => LocaleKey.EGG_RARITY_GOLD,
            EEggType.Emerald => LocaleKey.EGG_RARITY_EMERALD,
            EEggType.Sapphire => LocaleKey.EGG_RARITY_SAPPHIRE,
            >= EEggType.Easter_1 and <= EEggType.Easter_3 => LocaleKey.EGG_RARITY_EASTER,
            >= EEggType.Meteor_1 and <= EEggType.Meteor_3 => LocaleKey.EGG_RARITY_METEOR,
            >= EEggType.Christmas_1 and <= EEggType.Christmas_3 => LocaleKey.EGG_RARITY_CHRISTMAS,
            EEggType.Tutorial => LocaleKey.EGG_RARITY_TUTORIAL,
            _ => "",
        };
        return key.Locale();
    }
}
