/*
 * Lets the in-game state hunt by itself. InitAutoHunt builds the controller and connects it to
 * damage and input, UpdateAutoHunt drives it with the frame time, and ReleaseAutoHunt disconnects
 * it. The controller reports each start and stop to ShowHunt, which sets the player's flag, the
 * badge and the range.
 */
namespace Tallgrove.Game;

/// <summary>The dinosaur does not wait long for its player.</summary>
public sealed partial class GameManagerState_InGame
{
    private readonly AutoHuntRangePresenter _huntRange = new();
    private AutoHuntController? _autoHunt;

    private void UpdateAutoHunt()
    {
        // Auto play goes first: while it runs, a hunt is cancelled and not updated, so the two do
        // not steer one player together.
        if (AutoPlayManager.IsRunning)
            _autoHunt?.CancelRun("Other");
        else
            _autoHunt?.Update(Time.Delta);
    }

    private void InitAutoHunt(PlayableCharacter player)
    {
        // A second call keeps the existing controller. With no remote value the default of 0
        // leaves the hunt off.
        if (
            _autoHunt is not null
            || RemoteConfigCacher.GetInt(RemoteConfig.AB_AUTOHUNT_ON, 0) != 1
            || StageHelper.GetDataProvider<IEnemyDataProvider>() is not { } enemies
        )
            return;
        // A start also needs that no building is being used, but a run under way is not stopped by
        // one.
        _autoHunt = new AutoHuntController(
            player.CreateAutoHuntContext(),
            new AutoHuntTargetPolicy(enemies, leavesBosses: true),
            new AutoHuntDestPolicy(player.GetAttackReach),
            canStart: () => IsFree(player) && !BuildingManager.HasInteractingBuilding(),
            canContinue: () => IsFree(player)
        );
        _autoHunt.OnRunStateChanged += ShowHunt;
        player.OnDamagedByCharacter += _autoHunt.NotifyDamaged;
        UIManager.Alive()?.SubscribeInputChanged(_autoHunt.OnInputChanged);
    }

    private void ReleaseAutoHunt()
    {
        if (_autoHunt is null)
            return;
        // The handlers belong to this controller, so they are removed before the field is cleared.
        _player.Alive()?.OnDamagedByCharacter -= _autoHunt.NotifyDamaged;
        UIManager.Alive()?.UnsubscribeInputChanged(_autoHunt.OnInputChanged);
        _autoHunt.Release();
        _autoHunt = null;
    }

    private void ShowHunt(bool isRunning)
    {
        _player.Alive()?.IsLeftAlone = isRunning;
        UIManager.Alive()?.SetAutoHuntBadgeVisible(isRunning);
        if (isRunning)
            _huntRange.Show(_autoHunt!.Origin, _autoHunt.Range);
        else
            _huntRange.Hide();
    }

    /// <summary>Nothing is shown, explained or paid.</summary>
    private static bool IsFree(PlayableCharacter player) =>
        WhatIsShown(player).Length == 0
        && (
            RemoteConfigCacher.GetInt(RemoteConfig.AUTOHUNT_ONBOARDING, 0) is var step && step < 1
            || RenewOnboardingManager.IsComplete(step)
        );
}
