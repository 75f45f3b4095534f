namespace Tallgrove.World;

public partial class BuildingBase
{
    private const float MIN_CHECK_INTERVAL = 0.1f;
    private const float MAX_CHECK_INTERVAL = 0.3f;

    protected BuildingInteractionButtonView? _interactionButton;

    private BuildingButtonInfo? _buttonInfo;
    private bool _hasNotification;
    private double _nextCheckNotificationAt;

    /// <summary>Something waits there for the player.</summary>
    public virtual bool HasNotification => _hasNotification;

    /// <summary>The layout of the button that floats over it. None: it serves whoever comes, without a word.</summary>
    protected virtual string? ButtonPath => null;

    protected void SetHasNotification(bool hasNotification) => _hasNotification = hasNotification;

    /// <summary>The player came, or pressed its button.</summary>
    protected virtual void Interact() => EventCollector.AddEventCount(EGlobalEventType.Building_Interaction, 1, _id);

    /// <summary>The player has left.</summary>
    protected virtual void Exit() { }

    protected virtual void ShowInteractionButton()
    {
        _buttonInfo ??= new BuildingButtonInfo(_interactionBtnTf.Alive() ?? Object, Interact, IconPath, LocaleName);
        _interactionButton.Alive()?.Show(_buttonInfo, usePopAnim: false);
    }

    protected virtual void HideInteractionButton() => _interactionButton.Alive()?.HideAnimation();

    /// <summary>So that its sign can change in each frame.</summary>
    protected override void OnUpdate()
    {
        if (!_isInit || !_isActive || Time.Now < _nextCheckNotificationAt)
            return;
        _nextCheckNotificationAt = Time.Now + Dice.Range(MIN_CHECK_INTERVAL, MAX_CHECK_INTERVAL);
        RefreshMark();
    }

    private void RefreshMark()
    {
        var hasNotification = _isActive && HasNotification;
        _exclamationMark.Alive()?.SetActive(hasNotification && !IsInteracting);
        _interactionButton.Alive()?.SetRedDot(hasNotification);
    }

    // ---- who comes and goes

    private void RegisterTriggerReceiver()
    {
        if (!_model!.TriggerReceiver.Exists(out _triggerReceiver))
            return;
        _triggerReceiver.Init();
        _triggerReceiver.OnPlayerHere += OnPlayerHere;
        _triggerReceiver.OnPlayerLeft += Leave;
    }

    private void LeaveTrigger()
    {
        if (_triggerReceiver.Exists())
        {
            _triggerReceiver.OnPlayerHere -= OnPlayerHere;
            _triggerReceiver.OnPlayerLeft -= Leave;
        }
        _triggerReceiver = null;
    }

    protected override void OnDestroy() => LeaveTrigger();

    /// <summary>Also for who has stood there while something else was shown.</summary>
    private void OnPlayerHere(PlayableCharacter player)
    {
        if (IsInteracting || !_isInteratable || !BuildingHelper.CheckExternalInteractionConditions(this))
            return;
        IsInteracting = true;
        EventCollector.AddEventCount(EGlobalEventType.Move_to_Building, 1, _id);
        if (PrepareButton())
            ShowInteractionButton();
        else
            Interact();
        RefreshMark();
    }

    /// <summary>Its zone is hidden: nobody will be seen leaving it.</summary>
    protected override void OnDisable() => Leave();

    private void Leave()
    {
        if (!IsInteracting)
            return;
        IsInteracting = false;
        if (GuideStep is { } step)
            RenewOnboardingManager.Abort(step);
        Exit();
        if (_interactionButton.Exists())
            HideInteractionButton();
    }

    // ---- its button

    /// <summary>It leads whoever comes for the first time to the button. None: that explains itself.</summary>
    private int? GuideStep =>
        _def is { UseButtonOnboarding: true }
            ? StaticsOnboardingCondition.GetByConditionAndParam(EGlobalEventType.Move_to_Building, _id)?.ID
            : null;

    /// <summary>It comes with the first visit: most of the chapter's buildings are far away.</summary>
    protected bool PrepareButton()
    {
        if (
            !_interactionButton.Exists()
            && ButtonPath is { } path
            && Assets.Load<BuildingInteractionButtonView>(path).Exists(out var template)
        )
        {
            _interactionButton = Templates.Copy(template);
            _interactionButton.Init();
            if (GuideStep is { } step && !RenewOnboardingManager.IsComplete(step))
                _interactionButton.RegistButtonOnboarding(step);
        }
        return _interactionButton.Exists();
    }

    private void ReleaseButton()
    {
        if (_interactionButton.Exists())
        {
            _interactionButton.Release();
            _interactionButton.Object.Destroy();
        }
        (_interactionButton, _buttonInfo) = (null, null);
    }
}

public static class BuildingHelper
{
    /// <summary>Nothing else wants the player's attention just now.</summary>
    public static bool CheckExternalInteractionConditions(BuildingBase building) =>
        FieldAttention.CanServe && !EggHatcherManager.CheckOpeningEgg();
}
