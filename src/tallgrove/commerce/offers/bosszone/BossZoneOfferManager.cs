/*
 * Runs a timed shop offer tied to one boss. It times the player's stay in the boss's zone and
 * remembers what killed him; the offer starts after a long stay left with the boss alive, or when
 * the fail view closes after a death by that boss. OnIngameSceneLoad hooks the player and zone of
 * the new scene, and LeaveField undoes that before the next load and at release. Both triggers go
 * through TryActivateOffer, which checks the limits and writes the save segment that GetTerms
 * reads for the views. Co_Open then shows the popup.
 */
using System.Collections;

namespace Tallgrove.Commerce;

/// <summary>
/// Whoever has fought a certain boss for long, and has to leave it, may buy help for a while. After a defeat he is asked at once.
/// </summary>
public sealed class BossZoneOfferManager : ManagerBase<BossZoneOfferManager>
{
    private const EEnemyType TARGET_BOSS = EEnemyType.Chimera_Dragon;
    private const string KEY_SUFFIX_SHOWING_MINS = "SHOWING_MINS";
    private const string KEY_SUFFIX_CONDITION_SEC = "CONDITION_SEC";
    private const string KEY_SUFFIX_MAX_EXPOSE = "MAX_EXPOSE";
    private const float POPUP_DELAY_SEC = 3;

    private BossZoneOfferSaveData _saveData = null!;
    private OfferViewController _views = null!;
    private ZoneTriggerObject? _bossZone;
    private PlayableCharacter? _player;
    private double? _enteredBossZoneAt;
    private EEnemyType _lastDeathCause = EEnemyType.Unknown;
    private Routine? _coOpen;

    /// <summary>Chapter and stage of the boss: each has a page of its own.</summary>
    internal static string ZoneKey =>
        StaticsEnemyUnit.GetDataByType(TARGET_BOSS) is { } boss && StaticsZone.Get(boss.ZoneID) is { } zone
            ? $"{zone.Chapter}_{zone.Stage}"
            : "";

    private static IShopProduct? Product => ShopManager.GetProductByCategory(EShopCategory.BOSS_ZONE_OFFER);
    private SaveSegment_BossZoneOffer Segment => _saveData.AddGetSegment(TARGET_BOSS);

    protected override bool OnPreInit()
    {
        if (!SaveDataManager.TryGetData(ref _saveData))
            return false;
        // The button path is fixed here from ZoneKey, while the terms are handed over as a method,
        // so a call to it reads the segment as it is then.
        _views = OfferViewController.Of<BossZoneOfferPopup>(
            $"Shop/BossZoneOffer/BossZoneOfferButtonView_{ZoneKey}",
            GetTerms,
            static _ => { }
        );
        EventCollector.RegistListener(EGlobalEventType.IngameSceneLoad, OnIngameSceneLoad);
        GameManagerState_Fail.OnFailViewClosed += OnFailViewClosed;
        return true;
    }

    protected override bool OnPostInit()
    {
        ShopManager.RegistPurchaseDone(OnPurchased);
        return true;
    }

    protected override void OnRelease()
    {
        ShopManager.UnregistPurchaseDone(OnPurchased);
        GameManagerState_Fail.OnFailViewClosed -= OnFailViewClosed;
        EventCollector.UnregistListener(EGlobalEventType.IngameSceneLoad, OnIngameSceneLoad);
        LeaveField();
        _views.DestroyViews();
    }

    /// <summary>
    /// A segment that was never activated has a count of 0 and gives no terms. The end is
    /// exclusive: activated at 12:00 for 30 minutes, the offer is gone at 12:30 sharp.
    /// </summary>
    private OfferTerms? GetTerms() =>
        Segment is { ActivateCount: > 0, PurchaseCount: 0 } offer && GameClock.Now < offer.DeactivateAtUTC && Product is { } product
            ? new OfferTerms(product, offer.DeactivateAtUTC)
            : null;

    /// <summary>Also of what an earlier run has left.</summary>
    private void OnPurchased(IShopProduct product)
    {
        if (product.ShopCategoryEnum != EShopCategory.BOSS_ZONE_OFFER)
            return;
        // This alone ends the offer, as GetTerms wants a count of 0. The end time stays, so
        // TryActivateOffer refuses a new one until it has passed.
        Segment.PurchaseCount++;
        _saveData.ReserveSave();
    }

    // ---- the field

    private void OnIngameSceneLoad(IEventInfo info)
    {
        // Must come before the fields are overwritten, or the handlers on the old player and zone
        // could no longer be taken off.
        LeaveField();
        _player = StageHelper.GetPlayer();
        if (_player.Exists())
            _player.OnDieEvent += OnPlayerDie;
        _bossZone = StaticsEnemyUnit.GetDataByType(TARGET_BOSS) is { } boss ? ZoneManager.GetBossZone(boss.ZoneID) : null;
        if (_bossZone.Exists())
        {
            _bossZone.RegisterEnterTriggerEvent(OnEnterBossZone);
            _bossZone.RegisterExitTriggerEvent(OnExitBossZone);
        }
        _views.Refresh();
    }

    private void LeaveField()
    {
        if (_player.Exists())
            _player.OnDieEvent -= OnPlayerDie;
        if (_bossZone.Exists())
        {
            _bossZone.UnregisterEnterTriggerEvent(OnEnterBossZone);
            _bossZone.UnregisterExitTriggerEvent(OnExitBossZone);
        }
        App.ReleaseCoroutine(ref _coOpen);
        (_player, _bossZone, _enteredBossZoneAt, _lastDeathCause) = (null, null, null, EEnemyType.Unknown);
    }

    private void OnEnterBossZone() => _enteredBossZoneAt = Time.Now;

    private void OnExitBossZone()
    {
        // An exit without a noted entry is ignored, and clearing the time below makes one entry
        // count for one exit.
        if (_enteredBossZoneAt is not { } enteredAt)
            return;
        _enteredBossZoneAt = null;
        // TryActivateOffer stands last because it changes the save; the stay and the living boss
        // are checked first. With a limit of 60, entering at 100 and leaving at 160 is enough,
        // leaving at 159 is not.
        if (
            Time.Now - enteredAt >= RemoteConfigCacher.GetFloat(KeyOf(KEY_SUFFIX_CONDITION_SEC), 0)
            && StageHelper.GetDataProvider<IEnemyDataProvider>()?.IsAliveAny(TARGET_BOSS) == true
            && TryActivateOffer()
        )
            App.SwapCoroutine(ref _coOpen, Co_Open(POPUP_DELAY_SEC));
    }

    private void OnPlayerDie(EEnemyType deathCause) => _lastDeathCause = deathCause;

    /// <summary>What has not opened yet opens now, too, whoever has won.</summary>
    private void OnFailViewClosed()
    {
        if (_lastDeathCause == TARGET_BOSS)
            TryActivateOffer();
        // Also catches an offer started on leaving the zone whose popup is still waiting: the swap
        // replaces the delayed routine with one that doesn't wait.
        if (_views.IsStanding && Segment.PopupShownCount == 0)
            App.SwapCoroutine(ref _coOpen, Co_Open(0));
    }

    // ---- when it begins

    private static string KeyOf(string suffix) => $"BOSS_OFFER_{ZoneKey}_{suffix}";

    /// <summary>One that runs goes on as it is.</summary>
    private bool TryActivateOffer()
    {
        // A missing setting reads as 0, which refuses the offer. With a maximum of 3, counts 0, 1
        // and 2 may start it and 3 may not. A product that isn't found is refused like a sold-out
        // one.
        var (offer, minutes) = (Segment, RemoteConfigCacher.GetInt(KeyOf(KEY_SUFFIX_SHOWING_MINS), 0));
        if (
            GameClock.Now < offer.DeactivateAtUTC
            || offer.ActivateCount >= RemoteConfigCacher.GetInt(KeyOf(KEY_SUFFIX_MAX_EXPOSE), 0)
            || minutes < 1
            || Product is not { IsSoldOut: false }
        )
            return false;
        offer.Activate(GameClock.Now.AddMinutes(minutes));
        _saveData.ReserveSave();
        return true;
    }

    /// <summary>Over no other page.</summary>
    private IEnumerator Co_Open(float seconds)
    {
        yield return CoroutineUtil.WaitForSeconds(seconds);
        while (FieldAttention.HasPage)
            yield return null;
        // The offer may have run out or been bought during the waits; then nothing is counted or
        // opened.
        if (!_views.IsStanding)
            yield break;
        Segment.PopupShownCount++;
        _saveData.ReserveSave();
        _views.Refresh();
        _views.OpenUnasked();
    }
}
