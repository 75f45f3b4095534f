/*
 * Compares what upgrades promise in their texts with what they do to the player's figures and in
 * play. The constructor raises the user's level, the stage and three basic abilities, so that
 * percentages have something to act on. The tests that walk through the ability table set levels,
 * read StatOf, FigureOf or SaidOf, and collect mismatches in a list, so that one run reports them
 * together. WhatThePageSaysIsWhatHeHas takes a source from StatSourceTests instead and holds the
 * stats page against what Measure finds by biting, being hurt and being paid.
 */
using System.Globalization;
using System.Numerics;

namespace Tallgrove.Tests.Combat;

/// <summary>
/// What makes the player stronger, measured where it counts: on somebody who is bitten, in a blow that is taken, at home.
/// </summary>
public sealed class GainTests : Progress.GrowthFixture
{
    private const int BASE_LEVEL = 300;
    private const int LEVEL = 10;
    private const int LOAD = 10000;

    private readonly PlayableCharacter _player;

    public GainTests()
    {
        UserManager.DEV_SetLevel(12);
        User.Stage = StageHelper.GetFirstZoneIdOfChapter(StageHelper.LAST_CHAPTER);
        foreach (var type in (EAbilityType[])[EAbilityType.Power, EAbilityType.HP, EAbilityType.Capacity])
            AbilityManager.DEV_SetLevel(EAbilityCategory.Normal, type, BASE_LEVEL); // something to multiply
        _player = Templates.Copy(Assets.Load<PlayableCharacter>("Player/PlayableCharacter")!);
        _player.Init();
    }

    /// <summary>The rows of the table are the cases: whoever adds one finds it here.</summary>
    [Fact]
    public void EachUpgradeGivesWhatItsRowSays()
    {
        var wrong = new List<string>();
        // False sorts before true, so Ancient_AreaDamage comes last and its forced grade cannot
        // change the figures of other rows.
        foreach (var def in StaticsAbility.GetAll().OrderBy(static def => StatOf(def) == EStatType.Ancient_AreaDamage))
        {
            if (StatOf(def) == EStatType.Ancient_AreaDamage)
                AbilityManager.DEV_GradeUpForced(EAbilityCategory.Ancient, 2); // before, nothing burns; and it multiplies much else
            // Put back at the end of the row, as a level left behind would multiply into the
            // figures of the next rows.
            var former = AbilityManager.Of(def.Category)!.GetLevel(def.AbilityType);
            // Level 0 is the zero point. Figure and text are read here and again at level 10, or
            // at MaxLevel if that is lower, and only the differences are compared, so shares from
            // other sources drop out.
            AbilityManager.DEV_SetLevel(def.Category, def.AbilityType, 0);
            var (before, saidBefore) = (FigureOf(def), SaidOf(def));
            AbilityManager.DEV_SetLevel(def.Category, def.AbilityType, Math.Min(LEVEL, def.MaxLevel));
            var (now, said) = (FigureOf(def), SaidOf(def));
            AbilityManager.DEV_SetLevel(def.Category, def.AbilityType, former);
            var weight = def.AbilityType == EAbilityType.Purple_Intelligence_Enhancement ? 0.5f : 1; // the only one that counts half
            // A percentage passes in two ways: a gain of 10 is right if the figure rises by about
            // 0.1, or if it grows to about 1.1 times what it was, as from 20 to 22.
            // Damage_Reduction goes the way of plain points even with a percent sign, where any
            // rise that ends between 0 and 1 is accepted.
            if (!IsSo(before, now, (said.Value - saidBefore.Value) * weight, said.IsPercent && StatOf(def) != EStatType.Damage_Reduction))
                wrong.Add(
                    $"{def.AbilityType} says {saidBefore.Value} and then {said.Value}{(said.IsPercent ? "%" : "")}, and the "
                        + $"player's figure goes from {before} to {now}"
                );
        }
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }

    /// <summary>Armour counts as points on a curve.</summary>
    private static bool IsSo(float before, float now, float gain, bool isPercent) =>
        !isPercent
            ? MathF.Abs(now - before - gain) <= 1 + gain * 0.01f || now is > 0 and < 1 && now > before
            : MathF.Abs(now - before - gain / 100) < 0.006f
                || before > 0 && MathF.Abs(now / before - 1 - gain / 100) < 0.006f + gain / 100 * 0.1f;

    /// <summary>In the thickest air that there is.</summary>
    [Fact]
    public void EachLevelOfTheLungsIsFelt()
    {
        const int THICKEST = 60;
        var breathed = new List<float>();
        for (var level = 0; level <= StaticsAbility.GetDef(EAbilityType.Mutant_Radiation_Adaptation)!.MaxLevel; level++)
        {
            AbilityManager.DEV_SetLevel(EAbilityCategory.Mutant, EAbilityType.Mutant_Radiation_Adaptation, level);
            // A new exposure for each level, breathing the same air for one second, so that only
            // the resistance differs between the values.
            var exposure = new RadiationExposure([.. StaticsRadiationDebuff.GetAll()]);
            exposure.Breathe(THICKEST, Stat(EStatType.Mutant_Radiation_Adaptation), seconds: 1);
            breathed.Add(exposure.Value);
        }
        // Passes only if each level takes in strictly less than the one before: 5, 4, 4 would be
        // compared with 5, 4 and fail.
        Assert.Equal(breathed.Distinct().OrderDescending(), breathed);
    }

    /// <summary>By whoever has the thickest skin. More pierces nobody better.</summary>
    [Fact]
    public void EachLevelOfTheTeethIsFelt()
    {
        var armour = StaticsEnemyUnit.GetAll().Max(static def => def.Defense);
        var pierced = new List<int>();
        for (var level = 0; level <= StaticsAbility.GetDef(EAbilityType.Ancient_Sharpness_Legacy)!.MaxLevel; level++)
        {
            AbilityManager.DEV_SetLevel(EAbilityCategory.Ancient, EAbilityType.Ancient_Sharpness_Legacy, level);
            // The raw damage is this large so that a small step in penetration still moves the
            // whole number that comes out.
            pierced.Add(DefensePenetrationHelper.CalcDamage(rawDamage: 1_000_000, armour));
        }
        Assert.Equal(pierced.Distinct().Order(), pierced);
    }

    /// <summary>Whoever buys "+26% to +27%" reads "+1%".</summary>
    [Fact]
    public void EachGainIsToldAsItWasSold()
    {
        AbilityManager.DEV_GradeUpForced(EAbilityCategory.Ancient, 2);
        var wrong = new List<string>();
        foreach (var def in StaticsAbility.GetAll())
        {
            // Integer division: a MaxLevel of 25 tests the step from 2 to 3, and one below 10 the
            // step from 0 to 1.
            AbilityManager.DEV_SetLevel(def.Category, def.AbilityType, def.MaxLevel / 10);
            var (before, sold) = (CombatStatToastViewManager.ReadStats(), SaidOf(def));
            AbilityManager.DEV_SetLevel(def.Category, def.AbilityType, def.MaxLevel / 10 + 1);
            if (!before.TryGetValue((int)StatOf(def), out var former))
                continue; // friends' figures have no notes
            var gain = SaidOf(def).Value - sold.Value;
            var note = CombatStatToastView
                .TextsOf(CombatStatToastViewManager.ReadStats()[(int)StatOf(def)] - former, isIncrease: true)
                .LastOrDefault();
            // The note works on the stat's own scale, where one percent is 0.01, so a gain read
            // from a percent text is divided by 100 before both are formatted alike.
            if (note != CombatStatToastView.FormatStatDifference(sold.IsPercent ? gain / 100 : gain, sold.IsPercent))
                wrong.Add($"{def.AbilityType} sells {gain}{(sold.IsPercent ? "%" : "")}, and the note says {note}");
        }
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
    }

    /// <summary>Among millions nobody sees it on the page of his figures.</summary>
    [Fact]
    public void TheStrongAreToldOfSmallGains()
    {
        // One level of another MaxHP source is a tiny share of such health, yet Compare has to
        // return exactly one entry for it.
        AbilityManager.DEV_SetLevel(EAbilityCategory.Normal, EAbilityType.HP, int.MaxValue);
        var trick = StaticsAbility.GetAll().First(static def => StatOf(def) == EStatType.MaxHP && def.Category != EAbilityCategory.Normal);
        var before = CombatStatToastViewManager.ReadStats();
        AbilityManager.DEV_SetLevel(trick.Category, trick.AbilityType, 1);
        Assert.Single(CombatStatToastViewManager.Compare(before, CombatStatToastViewManager.ReadStats()));
    }

    /// <summary>
    /// Searches the category's map backwards, from ability to stat. First throws when no stat
    /// belongs to the ability, so an unmapped row fails the test instead of being passed over.
    /// </summary>
    private static EStatType StatOf(AbilityDef def) =>
        AbilityCategoryKind.All[def.Category].Stats.First(pair => pair.Value == def.AbilityType).Key;

    /// <summary>
    /// The two ally stats belong to the friends and are calculated in their category; the others
    /// are the player's own.
    /// </summary>
    private static float FigureOf(AbilityDef def) =>
        StatOf(def) is var stat && stat is EStatType.Ally_Damage or EStatType.Ally_Attack_Speed
            ? StatCalculator.CalculatePlayerStat(EPlayerStatCalculateCategory.Ally, (int)stat)
            : Stat(stat);

    private static (float Value, bool IsPercent) SaidOf(AbilityDef def)
    {
        // Reads the text that the player sees: "12%" becomes 12 and true. Anything but a number
        // before the percent sign makes Parse throw.
        var text = AbilityManager.Of(def.Category)!.GetElementViewData(def.AbilityType)!.CurrValueText;
        return (float.Parse(text.TrimEnd('%'), CultureInfo.InvariantCulture), text.EndsWith('%'));
    }

    public static TheoryData<string> Sources => StatSourceTests.Sources;

    [Theory]
    [MemberData(nameof(Sources))]
    public void WhatThePageSaysIsWhatHeHas(string source)
    {
        StatSourceTests.Take(source);
        // The living player has to catch up with the source before Measure uses him, and his
        // health must be full for the blow that is measured there.
        _player.RefreshAbility();
        _player.RestoreHPAll();
        var page = PlayerStatsManager.GetStatsGroups()[0].StatDetails;
        foreach (var (stat, measured) in Measure())
        {
            var said = page.TryGetValue((int)stat, out var figure) ? figure.FinalStat : 0;
            // The margin is 1% of the measured value, plus 1 above 10 and 0.005 otherwise: 3 for a
            // measured 200, 0.01 for 0.5. A stat that is missing from the page counts as 0.
            Assert.True(
                MathF.Abs(said - measured) <= measured * 0.01f + (measured > 10 ? 1 : 0.005f),
                $"{stat}: the page says {said}, measured {measured}"
            );
        }
    }

    /// <summary>
    /// Runs lazily: each step acts on the game only when the loop asks for the next value, after
    /// the page has been read.
    /// </summary>
    private IEnumerable<(EStatType Stat, float Value)> Measure()
    {
        yield return (EStatType.MaxHP, _player.MaxHP);
        yield return (EStatType.Capacity, UserManager.GetCargoCapacity(ECurrencyType.Meat));
        yield return (EStatType.Damage, Bite());

        var blow = new AttackData();
        blow.SetDamage(_player.MaxHP / 2);
        _player.TakeDamage(blow, null);
        // The blow is half of the full health. Without reduction the ratio falls to 0.5, which
        // gives 0; with a quarter taken off it stays at 0.625, which gives 0.25.
        yield return (EStatType.Damage_Reduction, 1 - (1 - _player.RemainHPRatio) * 2);

        var balance = Has(ECurrencyType.Meat);
        // The cargo is emptied so that only LOAD is converted, and useLimit: false lets it go
        // beyond the capacity. If the balance then grows by 12000, the figure is 1.2.
        UserManager.ClearCargoAll();
        UserManager.AddCargoAmount(ECurrencyType.Meat, LOAD, useLimit: false);
        UserManager.ConvertResource(saveIfChanged: false);
        yield return (EStatType.Meat_Acquisition_Up, (float)(Has(ECurrencyType.Meat) - balance) / LOAD);
        yield return (EStatType.Exp_Up, EnemyManager.PayExperience(100) / 100f);
    }

    /// <summary>The smallest of many: lucky ones are larger.</summary>
    private float Bite()
    {
        var victim = Fighter.Stand(new Vector3(0, 0, 2));
        (victim.Stats[EStatType.Radius], victim.Stats[EStatType.MaxHP], _player.Object.Position) = (3, 1e9f, default);
        // MaxHP was raised after Init had filled the health to 100, and with so little the victim
        // might not outlast the bites.
        victim.RestoreHPAll();
        var bite = float.MaxValue;
        // The event is static and tells of everybody's damage, so other victims are filtered out.
        // If no bite lands, float.MaxValue is returned and the comparison with the page fails.
        CharacterBase.OnDamagedEvent += (who, blow, _) => bite = who == victim.Object ? MathF.Min(bite, blow.Damage) : bite;
        Stage.Play(4);
        victim.Object.Destroy();
        return bite;
    }
}
