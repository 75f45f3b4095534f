using System.Collections;

namespace Tallgrove.Game;

/// <summary>The player lies on the ground, loses what was in the cheeks and begins again at the start.</summary>
public sealed class GameManagerState_Fail() : GameManagerState(GameManagerStateType.Fail)
{
    public readonly record struct StartParam(EEnemyType DeathCause, string Playtype);

    private const float LYING_TIME = 2;

    private MainScreen.Hold? _hold;

    /// <summary>The player is back in the game after giving up.</summary>
    public static event Action? OnFailViewClosed;

    static GameManagerState_Fail() => Restart.Register(static () => OnFailViewClosed = null);

    protected override void _Start(GameManagerStateType preStateKey, object? startParam)
    {
        Chapter.Alive()?.StopAllyUpdateTarget();
        _hold = MainScreen.Hide();
        EventCollector.AddEventCount(EGlobalEventType.Die);
        StartCoroutine(Co_Lie());
    }

    protected override void _Finish(GameManagerStateType nextStateKey) => GiveBack();

    protected override void _Release()
    {
        GiveBack();
        base._Release();
    }

    private void GiveBack()
    {
        _hold?.Expire();
        _hold = null;
    }

    private IEnumerator Co_Lie()
    {
        yield return CoroutineUtil.WaitForSeconds(LYING_TIME);
        if (GameManager.CurrentStateKey == StateKey)
            Die();
    }

    private void Die()
    {
        foreach (var currency in CurrencyHelper.CARGO_OCCUPYING_CURRENCIES)
            UserManager.ClearCargo(currency);
        Chapter.Alive()?.OnDiePlayer();
        ChangeState(GameManagerStateType.InGame);
        Guard.TellAll(OnFailViewClosed);
    }
}
