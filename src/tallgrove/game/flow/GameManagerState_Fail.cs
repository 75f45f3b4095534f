/*
 * Covers the time from the player's fall to his return to InGame. _Start halts the allies'
 * targeting, hides the main screen and shows the revive popup that _Init has made. The popup
 * answers through Revive or Die, and both lead to InGame; closing it without an answer counts as
 * Die. The main screen is held from _Start until the state is left or released.
 */
using System.Collections;

namespace Tallgrove.Game;

/// <summary>The player lies on the ground: up again on the spot, or home with empty cheeks.</summary>
public sealed class GameManagerState_Fail() : GameManagerState(GameManagerStateType.Fail)
{
    public readonly record struct StartParam(EEnemyType DeathCause, string Playtype);

    /// <summary>Two horns that fall with him.</summary>
    private const float HORN_VOLUME = 0.6f;
    private const float HIGH_HORN = 0.84f;
    private const float LOW_HORN = 0.63f;
    private const float BETWEEN_HORNS = 0.35f;

    private RevivePopup? _revivePopup;
    private MainScreen.Hold? _hold;

    /// <summary>The player is back in the game after giving up.</summary>
    public static event Action? OnFailViewClosed;

    /// <summary>
    /// The event is static, so its listeners would otherwise live on through a restart.
    /// </summary>
    static GameManagerState_Fail() => Restart.Register(static () => OnFailViewClosed = null);

    protected override void _Init(object? initParam)
    {
        base._Init(initParam);
        // Made once and shown again at each fall. If it cannot be made, the field stays null and
        // Ask goes straight to Die.
        if (!PopupManager.TryCreatePopup(new RevivePopup.PopupContext(Die, Revive), out _revivePopup))
            Log.Error("[GameManagerState_Fail] Failed to create RevivePopup");
    }

    protected override void _Start(GameManagerStateType preStateKey, object? startParam)
    {
        Chapter.Alive()?.StopAllyUpdateTarget();
        _hold = MainScreen.Hide(withTopBar: true);
        StartCoroutine(Co_Blow());
        // Entering without a StartParam is allowed and is reported as an unknown cause with the
        // play type "manual".
        Ask(startParam is StartParam param ? param : new StartParam(EEnemyType.Unknown, "manual"));
        EventCollector.AddEventCount(EGlobalEventType.Die);
    }

    protected override void _Update() => _revivePopup?.UpdatePopup();

    protected override void _Finish(GameManagerStateType nextStateKey) => GiveBack();

    protected override void _Release()
    {
        GiveBack();
        PopupManager.DestroyPopup(ref _revivePopup);
        base._Release();
    }

    /// <summary>
    /// Called on finish and again on release; clearing the field makes the second call do nothing.
    /// </summary>
    private void GiveBack()
    {
        _hold?.Expire();
        _hold = null;
    }

    private static IEnumerator Co_Blow()
    {
        AudioHelper.PlaySFX(SoundData.brass_horn_001, HORN_VOLUME, HIGH_HORN);
        // Unscaled, so the second horn also sounds while game time is slowed or stopped.
        yield return CoroutineUtil.WaitForSecondsUnscaled(BETWEEN_HORNS);
        AudioHelper.PlaySFX(SoundData.brass_horn_001, HORN_VOLUME, LOW_HORN);
    }

    private void Ask(StartParam param)
    {
        // With no popup nobody could choose, and the player would stay on the ground.
        if (_revivePopup is null)
        {
            Die();
            return;
        }
        var data = _revivePopup.Data;
        data.DeathId = AnalyticsHelper.Ids.New();
        // Only a cause with a number above 0 is passed on as an enemy id; the others become null.
        data.EnemyId = (int)param.DeathCause > 0 ? (long)param.DeathCause : null;
        // Free as long as no revive has been counted, and Revive counts one only after the choice.
        // Skipping all ads makes it free regardless.
        data.IsFree = !EventCollector.HasEventCount(EGlobalEventType.Revive) || RVNoAdsManager.IsSkipAllAds;
        data.GemCost = DefineHelper.GetDefineInt(StaticDefine.REVIVE_COST);
        (data.DeathCauseEnemyName, data.Playtype) = ($"{param.DeathCause}", param.Playtype);
        _revivePopup.Show(onHide: DieIfUndecided);
    }

    /// <summary>Whoever took the popup away must not leave the player on the ground.</summary>
    private void DieIfUndecided()
    {
        // The popup may also hide after a choice. The state has moved on to InGame by then, and
        // without this check a revived player would die after all.
        if (GameManager.CurrentStateKey == StateKey)
            Die();
    }

    private void Revive(bool isCounting)
    {
        Chapter.Alive()?.OnRevivePlayer();
        EventCollector.AddEventCount(EGlobalEventType.Revive);
        // The event count above rises with every revive, which ends the free offer; the user's own
        // count and date change only when the popup asks for it.
        if (isCounting)
        {
            UserManager.AddReviveCount();
            UserManager.UpdateFailReviveDate(GameClock.LocalNow);
        }
        ChangeState(GameManagerStateType.InGame);
    }

    private void Die()
    {
        foreach (var currency in CurrencyHelper.CARGO_OCCUPYING_CURRENCIES)
            UserManager.ClearCargo(currency);
        Chapter.Alive()?.OnDiePlayer();
        GeneratorQuestManager.TryFirstShowOffer();
        ChangeState(GameManagerStateType.InGame);
        // Told only on this way out, after the change to InGame; a revive does not raise it.
        Guard.TellAll(OnFailViewClosed);
    }
}
