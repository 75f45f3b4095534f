namespace Tallgrove.Desktop.StandIns;

/// <summary>One made-up player for each kind of account, the same on every device.</summary>
internal sealed class LocalAccounts(Mood mood) : IAccountService
{
    private const string Key = "desktop.account.";

    private static readonly Dictionary<string, string[]> s_texts = new()
    {
        ["en"] = ["Trial account", "On a phone you would choose your account now. Here you are {0}, on every device that shares the folder of games.", "Log in", "Cancel"],
        ["ko"] = ["체험 계정", "휴대전화라면 지금 계정을 골라요. 여기서 쓰는 이름: {0}. 저장 폴더를 함께 쓰는 모든 기기에서 같아요.", "로그인", "취소"],
    };

    private static readonly Dictionary<EAccountType, string> s_names = new() { [EAccountType.Google] = "Sprout", [EAccountType.Apple] = "Pebble" };

    public void Start(Action<bool> done) => LocalService.Answer(mood, done, true, false);

    public void SignIn(EAccountType type, bool isQuiet, Action<SignedInPlayer?> done)
    {
        if (!s_names.TryGetValue(type, out var name) || isQuiet && !Preferences.Has(Key + name) || !isQuiet && !LocalPanel.TryAsk(s_texts, name, Answer))
            done(null);
        else if (isQuiet)
            Answer(true);

        void Answer(bool isWanted)
        {
            if (isWanted)
                Preferences.Set(Key + name, 1);
            LocalService.Answer(mood, done, isWanted ? new SignedInPlayer("player-" + name, "trial-" + name) : null, null);
        }
    }

    public void SignOut(EAccountType type, bool isForGood, Action<bool> done)
    {
        if (mood != Mood.Failing && s_names.TryGetValue(type, out var name))
            Preferences.Delete(Key + name);
        LocalService.Answer(mood, done, true, false);
    }
}
