namespace Tallgrove.Services;

/// <summary>The player's account. What their devices share is kept in <see cref="CloudValues"/> until they can log in.</summary>
public static partial class AccountManager
{
    public static bool IsLoggedIn { get => CloudValues.IsOpen; internal set => CloudValues.IsOpen = value; }

    /// <summary>Whether accounts are offered at all. If not, nothing speaks of them.</summary>
    public static bool IsEnabled => false;

    /// <summary>What the button "save account" in the options does: it leads to the sign-in, or to the account.</summary>
    /// <param name="hideOptions">Before the game begins again, and before the player gets his present.</param>
    /// <param name="rebootGame">Another game has taken the place of this one.</param>
    public static void OpenAccountPage(Action hideOptions, Action rebootGame) { }

    /// <summary>The present for whoever links a new account, to be shown on that button until <see cref="IsLoggedIn"/>.</summary>
    public static RewardInfo LinkReward =>
        new(ERewardType.Currency, DefineHelper.GetDefineInt(StaticDefine.ACC_REW_CUR_TYPE), DefineHelper.GetDefineInt(StaticDefine.ACC_REW_CUR_AMT));

    public static void UpdateData(string category, string value) => CloudValues.Update(category, value);
    public static void UpdateData(string category, int value) => CloudValues.Update(category, value);
    public static void UpdateData(string category, List<int> value) => CloudValues.Update(category, value);

    /// <summary>Asks for an upload as soon as possible.</summary>
    public static void TryUpdateDataToServerImmediate() { }

    public static void RegisterFetchListener<T>(string category, Action<T> listener) => CloudValues.AddListener(category, listener);
    public static void UnregisterFetchListener<T>(string category, Action<T> listener) => CloudValues.RemoveListener(category, listener);
}
