namespace Tallgrove.Tests.Long;

/// <summary>What the player says to the phone, and to the pages of the account.</summary>
internal static class Answers
{
    /// <summary>Yes to everything, and the way into an account.</summary>
    public static void Say()
    {
        Press<ConsentView>(static view => view.BTN_Yes);
        Press<LoginView>(static view => view.BTN_GoogleLogin);
        Press<AgreementView>(static view => view.BTN_Agree);
        Press<LogoutView>(static view => view.BTN_Close);
    }

    /// <summary>No, and back to the game.</summary>
    public static void Leave()
    {
        Press<ConsentView>(static view => view.BTN_No);
        Press<ReviewView>(static view => view.BTN_No);
        Press<AdvertView>(static view => view.BTN_Close);
        Press<LoginView>(static view => view.BTN_Close);
        Press<AgreementView>(static view => view.BTN_NotAgree);
        Press<LoadAccountView>(static view => view.BTN_Cancel);
        Press<DeleteAccountView>(static view => view.BTN_Cancel);
        Press<LogoutView>(static view => view.BTN_Close);
    }

    private static void Press<T>(Func<T, Button> button)
        where T : UIBase
    {
        if (SceneObject.Find<T>() is { Object.ActiveInHierarchy: true } view && button(view) is { Object.ActiveInHierarchy: true } answer)
            answer.Press();
    }
}
