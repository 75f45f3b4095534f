/*
 * Fills the BuildInfo group with labels on the build, the player, the device and the treasure box,
 * then with tests of notifications, game services and the account. Labels are given functions
 * instead of finished texts, so a value is read when the menu asks for it and not when the menu is
 * filled. Dates and numbers are mostly written in the invariant culture, to read alike on each
 * device. RegistPhone adds its rows to the same group, after the others.
 */
using System.Globalization;
using System.Runtime.InteropServices;

namespace Tallgrove.Developer;

public sealed partial class CheatInitializer
{
    private void RegistCheat_AppInfo(CheatManager<ECheatGroup> cheats)
    {
        var menu = new CheatGroup(cheats, ECheatGroup.BuildInfo);
        menu.Label("Product Name", "Product Name", static () => "Tallgrove");
        menu.Label(
            "Total Play Time",
            "Total Play Time",
            static () => ((float)UserManager.GetPlaytime()).ToTimerString(true, true, true, true, true)
        );
        menu.Label("Session Play Time", "Session Play Time", static () => ((float)Time.Now).ToTimerString(true, true, true, true, true));
        menu.Label("Build Version", "Build Version", static () => Application.Version);
        // The pattern fails for null as well as for an empty id, so both show "-".
        menu.Label("FID", "플랫폼 설치 ID(FID)", static () => DeviceInstallationInfo.InstallationsId is { Length: > 0 } id ? id : "-");
        menu.Button(
            "FID 복사",
            "설치 ID를 클립보드에 복사합니다.",
            static () =>
            {
                // Null is turned into an empty text, so that one test of the length decides both
                // the copy and the toast. Without an id the clipboard keeps what it had.
                var id = DeviceInstallationInfo.InstallationsId ?? "";
                if (id.Length > 0)
                    Input.Clipboard = id;
                SimpleToastMessage.Show(id.Length > 0 ? "FID copied to clipboard" : "FID not ready");
            }
        );
        // By their descriptions these two rows are one campaign name cut in pieces of 36
        // characters: 0 to 35 here, 36 to 71 in the next.
        menu.Label("campaign_name1", "유저 프로퍼티 campaign_name1 (유입 캠페인 0~35자)", UserManager.GetCampaignName1ForProperty);
        menu.Label("campaign_name2", "유저 프로퍼티 campaign_name2 (유입 캠페인 36~71자)", UserManager.GetCampaignName2ForProperty);
        // The pattern alone would not fix the output: a device's culture could still bring its own
        // calendar and time separator.
        menu.Label("UTC Time", "Current UTC Time", static () => Time.UtcNow.ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture));
        menu.Label("Device Model", "Device Model", static () => Device.Figures.Model);
        menu.Label("Graphics Device Name", "Graphics Device Name", static () => Graphics.DeviceName);
        menu.Label("Operating System", "Operating System", static () => RuntimeInformation.OSDescription);
        menu.Label("System Memory Size", "System Memory Size", static () => $"{OptionManager.GetNominalMemoryString()} GB");
        // Reads like "8 x Arm64"; the count is of logical processors available to the process,
        // which need not equal the physical cores.
        menu.Label(
            "Processor Type",
            "Processor Type",
            static () => $"{Environment.ProcessorCount} x {RuntimeInformation.ProcessArchitecture}"
        );
        // The interface's size is multiplied by its sharpness, so 400 x 800 at 2.5 reads "1000 x
        // 2000"; the format rounds off fractions.
        menu.Label(
            "Resolution",
            "Resolution",
            static () => $"{Interface.Size.X * Interface.Sharpness:0} x {Interface.Size.Y * Interface.Sharpness:0}"
        );
        menu.Label("Is Paid User", "Paid User", static () => IsPaidUser.ToString());
        menu.Label("Interstitial No Ads Enabled", "Interstitial No Ads", static () => User.NoAds.ToString());
        menu.Label(
            "Mobile Notification Is Initialized",
            "Mobile Notification Is Initialized",
            static () => MobileNotificationRegister.isInitialized.ToString()
        );
        menu.Label(
            "Mobile Notification Is Granted",
            "Mobile Notification Is Granted",
            static () => MobileNotificationRegister.IsGranted.ToString()
        );
        menu.Label(
            "Treasure Box Next Spawn Time",
            "Treasure Box Next Spawn Time KST",
            static () => TreasureBoxManager.NextSpawnTime.ToString(CultureInfo.InvariantCulture)
        );
        menu.Label(
            "Treasure Box Is Playing CoolTime",
            "true is Playing, false is Stop",
            static () => TreasureBoxManager.IsCooltimeSpawn.ToString()
        );
        // The lambda returns a number, which only the IFormattable overload of Label accepts; that
        // overload does the conversion to text.
        menu.Label("Tier Level", "Tier Level", static () => AbilityManager.GetGradeLevel(EAbilityCategory.Special));
        // The flag is read at the click, so each click turns the present state round, even if
        // something else changed it in between.
        menu.Button(
            "Enable Auto Play",
            "enable auto-play (우측 상단 AutoPlayView 버튼 표시 토글)",
            static () => SetAutoPlayEnabled(!EnableAutoPlay)
        );
        // Restored by default, so the choice is applied again when the next chapter begins.
        menu.CheckBox("Screen Debug Log", "화면 디버그 로그(FPS, DI 등) 표시.", SetScreenDebugLogVisible);
        RegistPhone(menu);
    }

    /// <summary>What the game can ask of the phone, though no feature does.</summary>
    private static void RegistPhone(CheatGroup menu)
    {
        menu.Button(
            "Send All Push Messages",
            "예약된 모든 푸시 메시지를 1분 뒤에 표시합니다. 이번 실행에서는 더 이상 예약하지 않습니다.",
            LocalPushManager.Cheat_ForcedRegistPushMsgs
        );
        // The typed text goes out as it stands, and the ten seconds count from the moment it is
        // entered.
        menu.Field(
            "Send One Notification",
            "입력한 문구를 10초 뒤에 알림으로 표시합니다.",
            static text =>
                MobileNotificationRegister.RegisterExternalNotification("cheat", "Tallgrove", text, DateTimeHelper.Now.AddSeconds(10))
        );
        menu.Button(
            "Cancel External Notifications",
            "따로 예약한 알림을 모두 취소합니다.",
            MobileNotificationRegister.CancelAllExternalNotifications
        );
        // The name is asked for only once a player is logged in; until then the row shows "-".
        menu.Label(
            "Games Service Player",
            "게임 서비스에 로그인한 플레이어",
            static () => GPGSManager.IsAuthenticated ? GPGSManager.UserDisplayName : "-"
        );
        // Text that is no number is not held back: it is sent as progress 0.
        menu.Number("Log Progress", "게임 서비스에 진행도 이벤트를 보냅니다.", static progress => GameStatsService.LogProgress(progress));
        menu.Button(
            "Show Refund Help",
            "스토어 환불 안내 팝업을 표시합니다.",
            static () => CustomerServiceManager.TryOpenAppleRefundHelpPopup()
        );
        // The options are the enum's own names, so Enum.Parse finds each of them. The choice is
        // not restored, as that would change the stored account again at the next chapter.
        menu.Dropdown(
            "Change Account Type",
            "저장된 계정 종류를 바꿉니다. 다음 실행에서 다시 로그인해야 합니다.",
            Enum.GetNames<EAccountType>(),
            static type => AccountManager.DEV_CHEAT_ChangeAccountType(Enum.Parse<EAccountType>(type)),
            isRestored: false
        );
    }
}
