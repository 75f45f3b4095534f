namespace Tallgrove.Services;

/// <summary>Whose sign-in keeps the game.</summary>
[Flags]
public enum EAccountType
{
    None = 0,
    Editor = 1,
    Google = 2,
    Apple = 4,
    Guest = 8,
    EditorGuest = 16,
}

public enum EDataServerType
{
    Firestore = 0,
    CVGameServer = 1,
}

/// <summary>"Empty" is an answer, too: there is nothing. "Failed" says nothing about what there is.</summary>
public enum EFetchResult
{
    Failed = 0,
    EmptyData = 1,
    HasData = 2,
}

/// <summary>A step on the way into an account or out of it.</summary>
public enum EFlowAction
{
    None = 0,
    Shown_Login = 1,
    Clicked_LoginGoogle = 2,
    Clicked_LoginApple = 3,
    Clicked_LoginClose = 4,
    Shown_Policy = 5,
    Clicked_PolicyAgree = 6,
    Clicked_PolicyDisagree = 7,
    Shown_Load = 8,
    Clicked_LoadConfirm = 9,
    Clicked_LoadCancel = 10,
    Sended_Email = 11,
    Shown_Logout = 12,
    Clicked_Logout = 13,
    Clicked_Delete = 14,
    Shown_Delete = 15,
    Clicked_DeleteConfirm = 16,
    Clicked_DeleteCancel = 17,
}

/// <summary>Which way into an account or out of it a step belongs to. The names are part of the events.</summary>
public enum EFunnelAction
{
    Init = 0,
    AutoLogin = 1,
    TryLogin = 2,
    TryLogout = 3,
    TryAutoLogin = 4,
    TryGuestLogin = 5,
}

public enum EMigrateAppleIdFailReason
{
    LoginFailed = 0,
    UserCancelled = 1,
    CredentialAlreadyInUse = 2,
    UnknownError = 3,
}
