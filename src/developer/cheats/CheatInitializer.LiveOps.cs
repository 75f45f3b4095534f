/*
 * Fills the debug menu for timed events: it starts sales, reserves ally trials, drives the hunting
 * event and shifts the event clock. Sales work through remote config overrides and need a restart
 * to show, while the hunting buttons act at once on the running event that FindHunt returns. The
 * clock fields read and write the one shared DateTimeHelper.Adjustment, which the day button of
 * another menu also moves through Cheat_AddLiveOpsAdjustDays.
 */
using System.Globalization;

namespace Tallgrove.Developer;

public sealed partial class CheatInitializer
{
    private const string KEY_EASTER_EVENT_ID = "dev_easter_event_id";
    private const string FIRST_EASTER_EVENT_ID = "2001";

    private void RegistCheat_LiveOps(CheatManager<ECheatGroup> cheats)
    {
        var menu = new CheatGroup(cheats, ECheatGroup.LiveOps);
        // Clearing the field stores 2001 instead of an empty text, and the getter falls back to
        // the same ID while nothing is stored.
        menu.Field(
            "EasterEvent ID",
            "임시 이스터 이벤트 ID를 설정합니다.",
            static text => Preferences.Set(KEY_EASTER_EVENT_ID, text.Length == 0 ? FIRST_EASTER_EVENT_ID : text),
            static () => Preferences.GetText(KEY_EASTER_EVENT_ID, FIRST_EASTER_EVENT_ID)
        );
        menu.Button(
            "Start EasterEvent",
            "임시 이스터 이벤트 ID를 기준으로 7일간 이벤트를 시작합니다.",
            static () => SayAbsent("egg feast")
        );
        menu.Button("5Q 상품 이벤트 시작", "5Q 상품 이벤트(ID: 10001)를 7일간 시작합니다.", () => StartSale(10001));
        menu.Button("신화 공룡 이벤트 시작", "신화 공룡 이벤트(ID: 10010)를 7일간 시작합니다.", () => StartSale(10010));
        menu.Button(
            "신화의 각성 이벤트 시작",
            "신화의 각성 이벤트(ID: 1)를 오늘부터 7일간 시작합니다. 플레이어 레벨을 약 8로 맞춘 뒤 재시작합니다.",
            static () => SayAbsent("awakening")
        );
        menu.Button(
            "신화의 각성 일일 부화 시도 초기화",
            "신화의 각성 이벤트의 일일 부화 시도 횟수 및 RV 시청 횟수를 초기화합니다.",
            static () => SayAbsent("awakening")
        );
        menu.Number(
            "신화의 각성\n온도 지정",
            "원하는 온도를 입력하면 해당 온도로 설정됩니다. 최대 온도 이상 입력 시 (최대 온도 - 1)로 설정됩니다.",
            static _ => SayAbsent("awakening"),
            static () => "0"
        );
        // One button per table row. The loop variable is new on each pass, so each button keeps
        // its own id.
        foreach (var id in DataBase.GetIds<AllyTrialData>())
            menu.Button($"AllyTrial Reserve {id}", $"동료 체험({id})을 예약합니다.", () => ReserveAllyTrial(id));
        menu.Button(
            "헌팅 Field Rush 시작(치트)",
            "광고·발판·팝업 없이 RV 성공과 동일하게 러시를 시작합니다. 헌팅 챕터 리소스(LoadChapterResources)가 되어 있어야 합니다.",
            static () =>
            {
                // FindHunt has already logged the reason when it returns null, so this leaves
                // silently.
                if (FindHunt() is not { } hunt)
                    return;
                if (hunt.TryGetRushController() is { } rush)
                    rush.StartRush();
                else
                    Log.Warning("[Cheat] FieldRushController가 null입니다. 헌팅 필드가 로드됐는지 확인하세요.");
            }
        );
        menu.Button(
            "황금 몬스터 즉시 리스폰",
            "황금 일반/보스 몬스터의 스폰 쿨타임을 즉시 초기화합니다. 헌팅 챕터 리소스가 로드되어 있어야 합니다.",
            static () =>
            {
                if (FindHunt() is not { } hunt)
                    return;
                hunt.DEV_ResetGoldEnemySpawnCooltime();
                Log.Info("[Cheat] 황금 몬스터 스폰 쿨타임이 초기화되었습니다.");
            }
        );
        // The clock fields go into the Ext group, not into LiveOps like the buttons above.
        RegistClock(new CheatGroup(cheats, ECheatGroup.Ext));
    }

    // ---- the clock

    private static void RegistClock(CheatGroup menu)
    {
        // Adjust takes days, hours and minutes together, so each setter passes the other two back
        // as they stand at the time of the call. Leaving that out would reset them.
        Regist(
            "Day",
            static value => DateTimeHelper.Adjust(value, DateTimeHelper.Adjustment.Hours, DateTimeHelper.Adjustment.Mins),
            static () => DateTimeHelper.Adjustment.Days
        );
        Regist(
            "Hour",
            static value => DateTimeHelper.Adjust(DateTimeHelper.Adjustment.Days, value, DateTimeHelper.Adjustment.Mins),
            static () => DateTimeHelper.Adjustment.Hours
        );
        Regist(
            "Min",
            static value => DateTimeHelper.Adjust(DateTimeHelper.Adjustment.Days, DateTimeHelper.Adjustment.Hours, value),
            static () => DateTimeHelper.Adjustment.Mins
        );

        // The invariant culture keeps a fraction written as "1.5" on devices whose language would
        // write "1,5".
        void Regist(string unit, Action<int> set, Func<float> get) =>
            menu.Number(
                $"LiveOpsEvent\nAdjust {unit}s",
                $"라이브 옵스 이벤트에 한해서 해당 값에 해당하는 {unit}만큼 시간이 흐른 것으로 간주합니다.",
                set,
                () => get().ToString(CultureInfo.InvariantCulture)
            );
    }

    private static void Cheat_AddLiveOpsAdjustDays(float days)
    {
        // Adds to the current shift instead of replacing it: 2 days and 3 hours with days = 1
        // become 3 days and 3 hours.
        var (adjustedDays, hours, mins) = DateTimeHelper.Adjustment;
        DateTimeHelper.Adjust(adjustedDays + days, hours, mins);
    }

    // ---- events

    private void StartSale(int eventId)
    {
        // One reading of the clock serves both ends of the window. It opens a day before now, so
        // the sale has already begun: on the 10th it runs from the 9th to the 17th. The restart
        // comes last, after all four overrides are in place.
        var now = DateTimeHelper.UtcNow;
        RemoteConfigOverrideManager.ApplyOverride(RemoteConfig.AB_SE1_ON, "1");
        RemoteConfigOverrideManager.ApplyOverride(RemoteConfig.AB_SE1_ID, $"{eventId}");
        RemoteConfigOverrideManager.ApplyOverride(RemoteConfig.AB_SE1_SD, ToConfigDate(now.AddDays(-1)));
        RemoteConfigOverrideManager.ApplyOverride(RemoteConfig.AB_SE1_ED, ToConfigDate(now.AddDays(7)));
        HideAndRestart();
    }

    private static void ReserveAllyTrial(int trialId)
    {
        // The trial is reserved first and then activated at once, so the button needs no second
        // step. The handler's conditions are constants, with a span of 300 seconds.
        AllyTrialManager.ReserveTrial(
            new AllyTrialHandler(trialId, static () => true, static () => TimeSpan.FromSeconds(300), static () => 0, static () => true)
        );
        AllyTrialManager.TryActiveTrial();
    }

    private static HuntingEvent? FindHunt()
    {
        // An event that is missing and one that is not running both give null and the same
        // warning, so callers can rely on IsRunning for what they get.
        if (LiveOpsEventManager.GetEvent<HuntingEvent>() is { IsRunning: true } hunt)
            return hunt;
        Log.Warning("[Cheat] HuntingEvent가 없습니다.");
        return null;
    }
}
