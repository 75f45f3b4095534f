/*
 * Plays the whole life of an account: a game earns gems, is linked, logs out to an empty game,
 * signs in again and loads what was kept. Expect checks the gems after both restarts, and pictures
 * are taken on the way. SignIn and OpenPage end with a press and don't wait for its result, so the
 * caller waits for the page it expects. The cloud is a folder beside the data, used by both
 * sign-ins and deleted at the end.
 */
using System.Collections;
using Tallgrove.Desktop.StandIns;

namespace Tallgrove.Screens;

/// <summary>Into an account, out of it, and back to the game that it has kept.</summary>
internal static class AccountShow
{
    public static IEnumerator Play(Studio studio)
    {
        var cloud = Files.DataFolder + "-cloud";
        Files.ClaimDataFolder();
        // The phone, its cloud folder and the consent are all set up before the game begins, so
        // that it starts with them.
        LocalPhone.Install(new Moods(), cloudFolder: cloud);
        Preferences.Set("desktop.consent", 1);
        GameStart.Begin();
        yield return WaitForChapter();
        // Saved at once, since these gems are what the account has to give back later.
        CurrencyManager.Get(ECurrencyType.Gem, 70, default, isSaveImmediately: true);

        yield return SignIn(studio, "account");
        yield return Appears<LogoutView>();
        yield return studio.Shoot("account-linked", 40);
        yield return studio.Press(Page<LogoutView>().BTN_Close.Object.Rect!);
        yield return studio.Shoot("account-present", 90);
        yield return studio.Tap(new(0.5f, 0.1f));
        yield return CoroutineUtil.WaitForSecondsUnscaled(2);

        // Signed in, the same button leads to LogoutView, where SignIn gets LoginView. Deletion is
        // only shown and cancelled, since the account is still needed.
        yield return OpenPage(studio);
        yield return Appears<LogoutView>();
        yield return CoroutineUtil.WaitForSecondsUnscaled(0.5f);
        yield return studio.Press(Page<LogoutView>().BTN_DeleteAccount.Object.Rect!);
        yield return Appears<DeleteAccountView>();
        yield return studio.Shoot("account-delete", 40);
        yield return studio.Press(Page<DeleteAccountView>().BTN_Cancel.Object.Rect!);
        yield return CoroutineUtil.WaitForSecondsUnscaled(0.5f);
        yield return studio.Press(Page<LogoutView>().BTN_LogOut.Object.Rect!);
        // The old chapter still counts as loaded just after the press. Without waiting for it to
        // go, WaitForChapter would be satisfied at once and the gems of the old game would be
        // counted.
        yield return CoroutineUtil.WaitUntil(static () => !ProgramLoader.IsLoaded);
        yield return studio.Shoot("account-leaving", 1);
        yield return WaitForChapter();
        yield return studio.Shoot("account-afresh", 60);
        // Nothing of the 70 may be left, which shows that logging out began a new game.
        Expect(0);

        yield return SignIn(studio, "account-again");
        // The account holds a game by now, so a choice follows here instead of the LogoutView of
        // the first time.
        yield return Appears<LoadAccountView>();
        yield return studio.Shoot("account-choice", 40);
        yield return studio.Press(Page<LoadAccountView>().BTN_LoadData.Object.Rect!);
        yield return CoroutineUtil.WaitUntil(static () => !ProgramLoader.IsLoaded);
        yield return WaitForChapter();
        yield return studio.Shoot("account-back", 60);
        // 50 more than were given at the start. The game just left had 0, so they can only have
        // come back with the account.
        Expect(120);
        yield return ShowRenewal(studio);
        // A folder left behind would give the next run an account that already holds a game.
        Directory.Delete(cloud, recursive: true);
    }

    private static IEnumerator SignIn(Studio studio, string name)
    {
        yield return OpenPage(studio);
        yield return Appears<LoginView>();
        yield return studio.Shoot(name + "-login", 40);
        yield return studio.Press(Page<LoginView>().BTN_GoogleLogin.Object.Rect!);
        yield return Appears<AgreementView>();
        yield return studio.Shoot(name + "-agreement", 40);
        yield return studio.Press(Page<AgreementView>().BTN_Agree.Object.Rect!);
        yield return CoroutineUtil.WaitUntil(static () => SceneObject.Find<ConsentView>().Exists());
        yield return studio.Shoot(name + "-panel", 40);
        // The panel is no AccountView, so it is found directly and not through Page.
        yield return studio.Press(SceneObject.Find<ConsentView>()!.BTN_Yes.Object.Rect!);
    }

    private static IEnumerator OpenPage(Studio studio)
    {
        OptionManager.ShowOptionPopup(static () => SceneSelector.ChangeScene(SceneSelector.EScene.Restart));
        yield return studio.Shoot("account-options", 50);
        yield return studio.Press(SceneObject.Find<OptionPopupView>()!.BTN_SaveAccount.Object.Rect!);
    }

    /// <summary>When the phone has forgotten its player.</summary>
    private static IEnumerator ShowRenewal(Studio studio)
    {
        // These three pages are copied from their templates and given callbacks that do nothing,
        // so no real renewal is needed. Each is destroyed before the next, or they would lie over
        // each other in the pictures.
        var ask = Copy<MigrateAppleIdView>();
        ask.Show(static () => { });
        yield return studio.Shoot("account-renew", 40);
        ask.Object.Destroy();
        var thank = Copy<MigrateAppleIdSuccessView>();
        thank.Show(static () => { });
        yield return studio.Shoot("account-renewed", 40);
        thank.Object.Destroy();
        var fail = Copy<MigrateAppleIdFailView>();
        fail.Show(EMigrateAppleIdFailReason.CredentialAlreadyInUse, static _ => { });
        yield return studio.Shoot("account-not-renewed", 40);
        fail.Object.Destroy();
    }

    /// <summary>
    /// The asset bears the name of its type: LoginView would be looked for at CVAccount/LoginView.
    /// </summary>
    private static T Copy<T>()
        where T : AccountView => Templates.Copy(Assets.Load<T>("CVAccount/" + typeof(T).Name)!);

    private static T Page<T>()
        where T : AccountView => SceneObject.Find<T>()!;

    /// <summary>
    /// The pattern also fails on null, so a page that doesn't exist yet just keeps the wait going,
    /// as does one that is switched off.
    /// </summary>
    private static IEnumerator Appears<T>()
        where T : AccountView => CoroutineUtil.WaitUntil(static () => SceneObject.Find<T>() is { Object.ActiveInHierarchy: true });

    /// <summary>
    /// The scene's name alone isn't enough: the loading screen may still cover it, or the game's
    /// data may not be ready.
    /// </summary>
    private static IEnumerator WaitForChapter() =>
        CoroutineUtil.WaitUntil(static () => Scenes.Active.Name == "stage" && !Loading.IsShowing && ProgramLoader.IsLoaded);

    /// <summary>
    /// A wrong number is logged as an error and the show goes on, so the later pictures are still
    /// taken.
    /// </summary>
    private static void Expect(int gems)
    {
        if (CurrencyManager.GetCurrencyAmount(ECurrencyType.Gem) is var found && found != gems)
            Log.Error($"There should be {gems} gems, not {found}");
    }
}
