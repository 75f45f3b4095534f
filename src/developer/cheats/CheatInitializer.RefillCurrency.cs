/*
 * Adds the controls for refilling currencies: two labels with the next times, a forced check, and
 * fields that register or unregister a currency by ID. All of them work on RefillCurrencyManager,
 * and both labels format their time through Tell.
 */
using System.Globalization;

namespace Tallgrove.Developer;

public sealed partial class CheatInitializer
{
    private void RegistCheat_RefillCurrency(CheatManager<ECheatGroup> cheats)
    {
        var menu = new CheatGroup(cheats, ECheatGroup.RefillCurrency);
        menu.Label(
            "Next Refill Check (Local)",
            "코루틴 다음 체크 시각(로컬)",
            static () => Tell(RefillCurrencyManager.GetNextRefillCheckTimeUtc(), isReward: false)
        );
        menu.Label(
            "Next Refill Reward (Local)",
            "가장 가까운 다음 리필 충전 시각(로컬)",
            static () => Tell(RefillCurrencyManager.GetSoonestNextRewardTimeUtc(), isReward: true)
        );
        menu.Button(
            "Force Check",
            "코루틴을 즉시 재시작하여 리필 보상 수령을 강제 체크합니다.",
            static () =>
            {
                RefillCurrencyManager.ForceCheck();
                Log.Info("[Cheat] RefillCurrency ForceCheck executed.");
            }
        );
        menu.Number(
            "Register RefillCurrency",
            "입력한 defId로 충전형 재화를 등록합니다.",
            static id =>
            {
                // A currency that is already registered is left as it is. Otherwise the ID must
                // have a row in RefillCurrencyData before Register is called, so an unknown ID
                // registers nothing.
                if (RefillCurrencyManager.IsRegistered(id))
                    Log.Info($"[Cheat] RefillCurrency {id} is already registered.");
                else if (HasRow<RefillCurrencyData>(id))
                {
                    RefillCurrencyManager.Register(id, null, EEarnLocationType.free, null);
                    Log.Info($"[Cheat] RefillCurrency {id} registered. Step: {RefillCurrencyManager.GetCurrentStep(id)}");
                }
            }
        );
        menu.Number(
            "Unregister RefillCurrency",
            "입력한 defId의 충전형 재화 등록을 해제합니다.",
            static id =>
            {
                // Read before Unregister, since afterwards the log could not tell a removed
                // currency from one that was never registered.
                var isKnown = RefillCurrencyManager.IsRegistered(id);
                if (isKnown)
                    RefillCurrencyManager.Unregister(id);
                Log.Info($"[Cheat] RefillCurrency {id} {(isKnown ? "unregistered" : "is not registered")}.");
            }
        );
    }

    private static string Tell(DateTime? time, bool isReward)
    {
        if (time is not { } utc)
            return "등록된 유효 세그먼트 없음";
        // The difference is taken before the conversion to local time, so both sides must be UTC
        // times. A reward 90 seconds ahead ends in "(90초 후)"; at zero or below it counts as ready
        // to collect.
        var seconds = (utc - GameClock.Now).TotalSeconds;
        // ToLocalTime leaves a time marked as local unchanged, so the mark is set to UTC first to
        // make sure the conversion happens.
        return $"{DateTime.SpecifyKind(utc, DateTimeKind.Utc).ToLocalTime().ToString("yyyy-MM-dd HH:mm:ss", CultureInfo.InvariantCulture)} "
            + (isReward && seconds <= 0 ? "(수령 가능)" : $"({seconds:F0}초 후)");
    }
}
