/*
 * Walks through the upgrade pages and then the talent board, buying by the same handlers that the
 * buttons use and taking a picture at each stage. Levels and currencies are set beforehand, so
 * that the pictures don't depend on earlier play. The order matters: PlayTalents begins by closing
 * the page that PlayUpgrades leaves open. PlayGrade runs inside the round for the Special
 * category, while its page is showing.
 */
using System.Collections;

namespace Tallgrove.Screens;

/// <summary>What the player buys every minute: five trees of upgrades, and the talent board.</summary>
internal static class AbilityShow
{
    public static IEnumerator Play(Studio studio)
    {
        yield return PlayerShow.Load();
        yield return Application.StartRoutine(PlayUpgrades(studio));
        yield return Application.StartRoutine(PlayTalents(studio));
    }

    private static IEnumerator PlayUpgrades(Studio studio)
    {
        UserManager.DEV_SetLevel(4);
        // Emptied first, so that the 60 meat is all there is to spend.
        CurrencyManager.DEV_ResetAllCurrency();
        Give(ECurrencyType.Meat, 60);
        AbilityManager.ShowAbilityPopup(EAbilityCategory.Normal);
        yield return studio.Shoot("abilities-begin", 40);
        // First throws if no such row is there, so the page must be open and its rows built by
        // now.
        var power = SceneObject.FindAll<AbilityListElement>().First(static row => row.Type == EAbilityType.Power);
        for (var i = 0; i < 3; i++)
            power.GetOnboardinginfo().OnClick();
        yield return studio.Shoot("abilities-bought", 6);

        foreach (var category in AbilityManager.ABILITY_CATEGORIES.Skip(1))
        {
            // The page of the round before is still open, the first time the one for Normal. The
            // currencies are given before the next page opens, so it shows them from the start.
            yield return Close();
            Give(AbilityCategoryKind.All[category].Main, 12345);
            Give(ECurrencyType.EvolutionStone, 3);
            AbilityManager.ShowAbilityPopup(category);
            yield return studio.Shoot($"abilities-{category}", 40);
            if (category == EAbilityCategory.Special)
                yield return Application.StartRoutine(PlayGrade(studio));
        }
    }

    /// <summary>Everything that the first grade allows is bought, and then the next grade.</summary>
    private static IEnumerator PlayGrade(Studio studio)
    {
        // On top of the 3 stones given for this category, to pay for the rows and then the grade.
        Give(ECurrencyType.EvolutionStone, 50);
        foreach (var row in SceneObject.FindAll<AbilityListElement>())
        {
            // Two clicks in each row, which is what the first grade allows; the button for the
            // next grade is pressed only after that.
            for (var i = 0; i < 2; i++)
                row.GetOnboardinginfo().OnClick();
        }
        yield return studio.Shoot("abilities-grade", 60);
        SceneObject.Find<GradeProgressView>()!.OnButtonEvent(null!);
        // Several lists can bear this name, so the active one is taken. The default is zero, which
        // moves it to one end.
        SceneObject
            .FindAll<ScrollView>()
            .First(static list => list.Name == "SR_Scroll_Items" && list.Object.ActiveInHierarchy)
            .NormalisedPosition = default;
        yield return studio.Shoot("abilities-next-grade", 60);
    }

    private static IEnumerator PlayTalents(Studio studio)
    {
        yield return Close();
        TalentManager.ShowView();
        yield return studio.Shoot("talents", 50);
        // The card is found by its ID, not its place on the board, so a changed layout doesn't
        // matter; First throws if the ID is missing.
        SceneObject.FindAll<TalentCardView>().First(static card => card.Inst.ID == 31).OnButtonEvent(null!);
        yield return studio.Shoot("talents-offer", 30);
        SceneObject.Find<TalentPurchaseView>()!.OnButtonEvent(null!);
        yield return studio.Shoot("talents-bought", 20);
        yield return studio.Shoot("talents-next", 90);
        PopupManager.HideAllPopup();

        // The language is set for the whole game, so it is put back to English at the end;
        // otherwise whatever is shown next would be in Korean.
        FontManager.ChangeLanguage(SystemLanguage.Korean);
        UserManager.DEV_SetLevel(12);
        // Opened directly, without paying, and before ShowView, so the board is already well
        // filled when it appears.
        foreach (var talent in StaticsTalent.GetAll().Where(static talent => talent.Level < 10))
            TalentManager.DEV_Open(talent.ID);
        TalentManager.ShowView();
        yield return studio.Shoot("talents-Korean", 60);
        PopupManager.HideAllPopup();
        AbilityManager.ShowAbilityPopup(EAbilityCategory.Special);
        yield return studio.Shoot("abilities-Korean", 60);
        FontManager.ChangeLanguage(SystemLanguage.English);
    }

    /// <summary>By the strip, as players do.</summary>
    private static IEnumerator Close()
    {
        // This is no iterator: the click happens as soon as Close is called, and only the wait is
        // left to the caller. A page with the strip must be open, or Find gives null and this
        // throws.
        SceneObject.Find<TabView>()!.Onboarding_CloseButton.OnClick();
        return CoroutineUtil.WaitUntil(static () => !PopupManager.HasShowing);
    }

    private static void Give(ECurrencyType currency, int amount) =>
        CurrencyManager.Get(currency, amount, default, isSaveImmediately: false);
}
