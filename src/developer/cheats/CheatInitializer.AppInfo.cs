using System.Globalization;
using System.Runtime.InteropServices;

namespace Tallgrove.Developer;

using static ECheatGroup;

public sealed partial class CheatInitializer
{
    private static void RegistCheat_AppInfo(CheatManager<ECheatGroup> cheats)
    {
        void Label(string name, string description, Func<string?> text) => cheats.RegisterLabel(BuildInfo, name, description, text);

        Label("Product Name", "Product Name", static () => "Tallgrove");
        Label("Session Play Time", "Session Play Time", static () => ((float)Time.Now).ToTimerString(true, true, true, true, true));
        Label("Build Version", "Build Version", static () => Application.Version);
        Label("campaign_name1", "유저 프로퍼티 campaign_name1 (유입 캠페인 0~35자)", UserManager.GetCampaignName1ForProperty);
        Label("UTC Time", "Current UTC Time", static () => Time.UtcNow.ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture));
        Label("Operating System", "Operating System", static () => RuntimeInformation.OSDescription);
        Label("Resolution", "Resolution", static () => $"{Interface.Size.X:0} x {Interface.Size.Y:0}");
        Label("Interstitial No Ads Enabled", "Interstitial No Ads", static () => User.NoAds.ToString());
        Label("Treasure Box Next Spawn Time", "Treasure Box Next Spawn Time KST", static () => TreasureBoxManager.NextSpawnTime.ToString(CultureInfo.InvariantCulture));
        Label("Treasure Box Is Playing CoolTime", "true is Playing, false is Stop", static () => TreasureBoxManager.IsCooltimeSpawn.ToString());
        Label("Tier Level", "Tier Level", static () => AbilityManager.GetGradeLevel(EAbilityCategory.Special).ToString(CultureInfo.InvariantCulture));
        cheats.RegisterButton(BuildInfo, "Enable Auto Play", "enable auto-play (우측 상단 AutoPlayView 버튼 표시 토글)", static () => SetAutoPlayEnabled(!EnableAutoPlay));
        cheats.RegisterCheckBox(BuildInfo, "Screen Debug Log", "화면 디버그 로그(FPS, DI 등) 표시.", SetScreenDebugLogVisible, isFirstCall: true);
    }
}
