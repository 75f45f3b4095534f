/*
 * Takes a building from locked, through an open pad, to a standing model that serves visitors.
 * Init restores the state it is given and, if the building is still locked, listens for the events
 * its conditions name; once all are met, ActivatePurchasePlace opens the pad. A payment runs
 * through OnPurchased and Build to ActivateModel, which loads the model, registers its trigger and
 * calls OnSetActive for the derived kind. The callbacks passed to Init tell the owner of each
 * unlock, activation and change of remaining cost. Release takes back the listeners and callbacks.
 */
using System.Numerics;

namespace Tallgrove.World;

/// <summary>What lies at every place for a building.</summary>
public sealed class Plot : BehaviourBase
{
    [Set]
    public PurchasePlace? Pad { get; set; }

    /// <summary>Says that something waits there.</summary>
    [Set]
    public SceneObject? Mark { get; set; }

    /// <summary>Where the button floats.</summary>
    [Set]
    public SceneObject? Button { get; set; }
}

/// <summary>
/// A building of the chapter. It opens its pad when enough has happened, stands when it is paid, and then serves who comes.
/// What it serves is up to its kind; one without a kind of its own only stands there.
/// </summary>
public partial class BuildingBase : BehaviourBase
{
    private const float DOORSTEP = 2;
    private const float ROOM_BESIDE = 0.8f;

    protected BuildingModel? _model;
    protected PurchasePlace? _purchasePlace;
    protected TriggerReceiver? _triggerReceiver;
    protected SceneObject? _interactionBtnTf;
    protected bool _isActive;

    private SceneObject? _exclamationMark;
    private bool _isInit;
    /// <summary>
    /// Set when the pad opens. A building restored as standing does not set it, so false alone does
    /// not mean locked; look at _isActive too.
    /// </summary>
    private bool _isUnlocked;
    private bool _isInteratable;
    private BuildingDef? _def;
    private Action<int, bool>? _onChangeActive;
    private Action<int, bool>? _onChangeUnlocked;
    private Action<int, int>? _onChangeRemainingCost;
    /// <summary>
    /// Whether each condition has been met. Exactly those that are false have a listener, and
    /// StopWatching relies on that to unregister the right ones.
    /// </summary>
    private readonly Dictionary<BuildingUnlockDef, bool> _unlockStatus = [];

    [Set]
    private int _id = 0;

    public int Id
    {
        get => _id;
        internal init => _id = value;
    }
    public EBuilding BuildingType => _def?.BuildingEnum ?? EBuilding.None;
    public bool IsUnlocked => _isUnlocked;
    public bool IsActive => _isActive;
    public bool IsInteracting { get; private set; }
    public string LocaleName => _def?.NameLocaleKey.Locale() ?? "";
    public string IconPath => _def?.IconPath ?? "";

    protected virtual void OnInit() { }

    protected virtual void OnRelease() { }

    /// <summary>
    /// Its model has come: when it is built, or with the chapter if it stood before. That is before <see cref="OnInit"/>.
    /// </summary>
    protected virtual void OnSetActive() { }

    /// <summary>Paid, and about to rise.</summary>
    protected virtual void OnPurchaseSuccess() { }

    public void Init(
        BuildingDef? def,
        bool isActive,
        bool isUnlocked,
        int remainingCost,
        Action<int, bool> onChangeActive,
        Action<int, bool> onChangeUnlocked,
        Action<int, int> onChangeRemainingCost
    )
    {
        if (_isInit)
            return;
        (_onChangeActive, _onChangeUnlocked, _onChangeRemainingCost, _def) = (onChangeActive, onChangeUnlocked, onChangeRemainingCost, def);
        // Comes before the test for a definition, so the pad is hidden even on a plot that has
        // none.
        TakePlot();
        if (def is null)
            return;
        // A building that is not offered keeps the state it was given, but loads no model, watches
        // nothing and tells the owner nothing.
        if (!IsOffered(def))
        {
            (_isActive, _isUnlocked, _isInit) = (isActive, isUnlocked && !isActive, true);
            Object.SetActive(false);
            return;
        }
        ApplyData(isActive, isUnlocked, remainingCost);
        if (!_isActive && !_isUnlocked)
            WatchConditions();
        RefreshMark();
        // Conditions that are already met got no listener, so no event would ever open the pad for
        // them. This check does it.
        CheckUnlockCondition(immediate: true);
        OnInit();
        // Set last: OnUpdate does nothing before it, and a second Init returns early after it.
        _isInit = true;
    }

    public void Release()
    {
        // IsInteracting is cleared by hand, so a later Leave does nothing and Exit is not called
        // for this visit.
        _isInit = IsInteracting = false;
        (_onChangeActive, _onChangeUnlocked, _onChangeRemainingCost) = (null, null, null);
        StopWatching();
        LeaveTrigger();
        ReleaseButton();
        if (_purchasePlace.Exists())
        {
            _purchasePlace.OnPurchased -= OnPurchased;
            _purchasePlace.OnChangePaiedCost -= OnChangePaiedCost;
            _purchasePlace.Release();
        }
        // Derived kinds clean up while the definition is still set, so BuildingType and the paths
        // still answer.
        OnRelease();
        _def = null;
    }

    /// <summary>Without a price.</summary>
    public bool ForcedActiveBuilding()
    {
        if (_isActive)
            return false;
        // The pad opens first, so the owner hears of the unlock before the activation. With
        // AutoOpen the model already rises in this call, and the next one finds it and returns.
        DEV_Unlock();
        ActivateModel(immediate: false);
        return true;
    }

    public void DEV_Unlock()
    {
        if (!_isUnlocked && !_isActive)
            ActivatePurchasePlace(immediate: false);
    }

    public void DEV_Active() => ForcedActiveBuilding();

    /// <summary>
    /// Changes only what is seen; _isActive stays, so a hidden building still counts as standing.
    /// </summary>
    public void SetModelActiveAll(bool isActive)
    {
        _model.Alive()?.SetActive(isActive, immediate: true);
        _exclamationMark.Alive()?.SetActive(isActive && HasNotification && !IsInteracting);
    }

    private void TakePlot()
    {
        if (Get<Plot>() is not { } plot)
            return;
        (_purchasePlace, _exclamationMark, _interactionBtnTf) = (plot.Pad, plot.Mark, plot.Button);
        if (!_purchasePlace.Exists())
            return;
        _purchasePlace.Object.SetActive(false);
        _purchasePlace.OnPurchased += OnPurchased;
        _purchasePlace.OnChangePaiedCost += OnChangePaiedCost;
    }

    /// <summary>
    /// An AllyTag also needs its remote switch at 1. The default is 0, so it stays away when no
    /// value is set.
    /// </summary>
    private static bool IsOffered(BuildingDef def) =>
        def.Enabled && (def.BuildingEnum != EBuilding.AllyTag || RemoteConfigCacher.GetInt(RemoteConfig.TAG_ENABLE, 0) == 1);

    private void ApplyData(bool isActive, bool isUnlocked, int remainingCost)
    {
        if (isActive || isUnlocked && _def!.IsPaidInPieces && remainingCost == 0) // the last piece was in the air when the game was closed
        {
            ActivateModel(immediate: true);
            return;
        }
        if (!isUnlocked)
            return;
        // Must come before SetCost, because it sets the pad up with the full price.
        ActivatePurchasePlace(immediate: true);
        // Keeps the stored rest within 1 and the full price. For a price of 100, a rest of 30
        // stays 30, 150 becomes 100 and -1 becomes 100. A rest of 0 does not get here, as it has
        // raised the model above.
        if (_def!.IsPaidInPieces)
            _purchasePlace.Alive()?.SetCost(remainingCost < 1 ? _def.CostAmount : Math.Min(remainingCost, _def.CostAmount));
    }

    // ---- what must have happened

    private int Threshold(BuildingUnlockDef condition) =>
        BuildingType == EBuilding.AllyTag ? RemoteConfigCacher.GetInt(RemoteConfig.TAG_LV, 0) : condition.ConditionCount;

    private void WatchConditions()
    {
        foreach (var condition in _def!.UnlockGroup?.Self ?? [])
            if (!(_unlockStatus[condition] = condition.IsMet(Threshold(condition))))
                EventCollector.RegistListener(condition.ConditionTypeEnum, CheckEvent);
    }

    private void StopWatching()
    {
        foreach (var (condition, isMet) in _unlockStatus)
            if (!isMet)
                EventCollector.UnregistListener(condition.ConditionTypeEnum, CheckEvent);
        _unlockStatus.Clear();
    }

    /// <summary>
    /// One event can meet several conditions. All are marked first, and the unlock is checked once
    /// at the end. A condition missing from the table counts as met and is skipped.
    /// </summary>
    private void CheckEvent(IEventInfo info)
    {
        var isNew = false;
        foreach (var condition in _def?.UnlockGroup?.Self ?? [])
        {
            if (
                _unlockStatus.GetValueOrDefault(condition, true)
                || condition.ConditionTypeEnum != info.GlobalEventType
                || !condition.IsMet(Threshold(condition))
            )
                continue;
            _unlockStatus[condition] = isNew = true;
            EventCollector.UnregistListener(condition.ConditionTypeEnum, CheckEvent);
        }
        if (isNew)
            CheckUnlockCondition(immediate: false);
    }

    private void CheckUnlockCondition(bool immediate)
    {
        // Without an unlock group the pad never opens from here. An empty group opens it at once,
        // since the loop below finds nothing unmet.
        if (_isActive || _isUnlocked || _def?.UnlockGroup is null)
            return;
        foreach (var isMet in _unlockStatus.Values)
            if (!isMet)
                return;
        ActivatePurchasePlace(immediate);
    }

    // ---- pad and price

    public void ActivatePurchasePlace(bool immediate)
    {
        if (_def is null)
        {
            Log.Error($"def가 없습니다. building ID : {_id}");
            return;
        }
        if (!_purchasePlace.Exists())
        {
            Log.Error($"[BuildingBase - ActivatePurchasePlace] PurchasePlace가 null입니다. {Name}의 PurchasePlace를 할당해주세요.");
            return;
        }
        _purchasePlace.Object.SetActive(true);
        _purchasePlace.Init(_def.IconPath, _def.CostType, _def.CostParam, _def.CostAmount);
        _isUnlocked = true;
        _onChangeUnlocked?.Invoke(_id, true);
        // Nothing is to be paid, so the model rises within the same call, and ActivateModel hides
        // the pad again.
        if (_def.CostType == EBuildingCostType.AutoOpen)
            ActivateModel(immediate);
    }

    private void OnChangePaiedCost(int remainingCost) => _onChangeRemainingCost?.Invoke(_id, remainingCost);

    private void OnPurchased()
    {
        AudioHelper.PlaySFX(SoundData.Heal_3);
        // Here the price is a rewarded video: the first callback builds, the second sets up the
        // pad anew so that the player can try again.
        if (_def is { CostType: EBuildingCostType.Currency, CostParam: (int)ECurrencyType.Ads })
            AdsHelper.RewardedVideo.Offer(
                ERewardedPlacement.BuildingRV,
                _ => Build(),
                () => ActivatePurchasePlace(immediate: false),
                waits: true
            );
        else
            Build();
    }

    private void Build()
    {
        // The hook runs before the model exists. LeadOut comes last because it reads the size of
        // the walls from the model.
        OnPurchaseSuccess();
        ActivateModel(immediate: false);
        LeadOut();
    }

    /// <summary>
    /// Its walls rise where the player has paid. He hops to a corner of it, where he hides neither door nor roof, or else before the door.
    /// </summary>
    /// <remarks>Best to the one that is right on the screen: what is right of him lies below the quest cards.</remarks>
    private void LeadOut()
    {
        // Only a player nearer than the diagonal of the walls is moved. With walls of 6 by 8 that
        // is 10: at 9 he hops, at 10 he stays.
        if (
            _model.Alive()?.Get<Obstacle>() is not { } walls
            || StageHelper.GetPlayer() is not { } player
            || Vector3.Distance(player.Object.Position, Object.Position) >= walls.Size.Length()
        )
            return;
        // With walls 6 wide and 8 deep, the door point lies 8 / 2 + 2 = 6 before the centre, and
        // the corners 6 / 2 + 0.8 = 3.8 to either side of it.
        var door = Object.Position + Object.Forward * (walls.Size.Y / 2 + DOORSTEP);
        var corner = Object.Right * (walls.Size.X / 2 + ROOM_BESIDE);
        // The corner on the building's left is tried first. One counts only if nothing lies
        // between it and the door point.
        foreach (var place in (ReadOnlySpan<Vector3>)[door - corner, door + corner])
            if (!Navigation.RayCast(door, place, out _))
            {
                player.HopTo(place);
                return;
            }
        player.HopTo(door);
    }

    // ---- the model

    private void ActivateModel(bool immediate)
    {
        // Only one model is ever made, so the ways that lead here may overlap without harm.
        if (_model.Exists() || _def is null)
            return;
        // If loading fails, the building stays inactive and the owner is told nothing.
        if (!Assets.Load<BuildingModel>(_def.ModelPath).Exists(out var template))
        {
            Log.Error($"[BuildingBase - ActivateModel] 건물 : {Name}의 모델 경로에 BuildingModel이 없습니다. paht : {_def.ModelPath}");
            return;
        }
        _model = ObjectUtil.Instantiate(template, Object)!;
        _model.SetActive(true, immediate);
        _purchasePlace.Alive()?.Object.SetActive(false);
        RaiseSigns(_model);
        RegisterTriggerReceiver();
        _isActive = _isInteratable = true;
        // Restored buildings pass here too, so the owner's callback must bear being told what it
        // already knows.
        _onChangeActive?.Invoke(_id, true);
        EventCollector.CountOnce(EGlobalEventType.Build, _id);
        // Last, so that a derived kind finds the model, the trigger receiver and _isActive already
        // set.
        OnSetActive();
    }

    /// <summary>Over the roof, however high that is.</summary>
    private void RaiseSigns(BuildingModel model)
    {
        // The button's place is moved as well, since the floating button follows that object.
        var top = model.SignPlace;
        foreach (var sign in (ReadOnlySpan<SceneObject?>)[_exclamationMark, _interactionBtnTf])
            if (sign.Exists())
                sign.Position = top;
    }
}
