/*
 * Ties one nest in the scene to its NestDataInst: the data holds the egg type, order and end time,
 * this class the egg object and the looks. NestManager calls Init, then GenerateEgg once the data
 * has an egg. The player takes it through OnEntered, the collector through TryGiveEggToCollector,
 * and both end in TakeEgg, which starts the next wait. RefreshLooks works out what is visible from
 * the egg, the hide count and the guide, so it follows each change of these. Release must come
 * before another Init can take effect.
 */
namespace Tallgrove.Eggs;

/// <summary>Lays eggs for the player, and says how long until the next one.</summary>
public sealed class Nest : BehaviourBase
{
    private const int STEP_SHOW_EGG = 1003;
    internal const int STEP_TAKE_EGG = 1004;
    private const float TOAST_SECONDS = 2;

    [Set]
    private int _nestIndex = -1;

    [Set]
    private SceneObject? _eggGenerateTf = null;

    [Set]
    private TriggerReceiver? _triggerReceiver = null;

    [Set]
    private SceneObject? _exclamationGO = null;

    [Set]
    private GroundTimer? _groundTimer = null;

    private NestDataInst? _inst;
    private Egg? _egg;
    private Func<bool>? _isEggHatcherFull;
    private int _hideRefCount;
    private bool _isInited;
    private bool _isActivated = true; // the first egg of all waits until the guide has told of it

    public int ID => _nestIndex;
    public bool HasEggObject => _egg.Exists();

    public void Init(NestDataInst inst, Func<bool> isEggHatcherFull)
    {
        // A second Init is ignored until Release, so the trigger handler is not subscribed twice.
        if (_isInited)
            return;
        (_isInited, _inst, _isEggHatcherFull) = (true, inst, isEggHatcherFull);
        if (_triggerReceiver.Exists())
        {
            _triggerReceiver.Init();
            _triggerReceiver.OnReceiveTriggerEnter += OnEntered;
        }
        // Comes before RefreshLooks, so that the guide's egg is hidden from the start if the guide
        // has not reached it.
        if (
            _nestIndex == DefineHelper.GetDefineInt(StaticDefine.TUT_NEST_ID)
            && RenewOnboardingManager.IsInited
            && !RenewOnboardingManager.IsComplete(STEP_TAKE_EGG)
        )
            PrepareTutorial(inst);
        RefreshLooks();
    }

    /// <summary>The guide begins again with a new one.</summary>
    public static bool LaysAgain(int eggID) =>
        eggID == DefineHelper.GetDefineInt(StaticDefine.TUT_EGG_ID) && !RenewOnboardingManager.IsComplete(STEP_TAKE_EGG);

    public void Release()
    {
        StopWaitingForGuide();
        if (_triggerReceiver.Exists())
            _triggerReceiver.OnReceiveTriggerEnter -= OnEntered;
        (_isInited, _inst, _isEggHatcherFull) = (false, null, null);
    }

    protected override void OnDestroy() => Release();

    public void SetOccupied(bool isOccupied) => _inst?.SetOccupied(isOccupied);

    /// <summary>Another event, other eggs.</summary>
    public void ChangeInst(NestDataInst inst)
    {
        _inst = inst;
        RefreshLooks();
    }

    // ---- eggs come and go

    public void GenerateEgg()
    {
        if (_inst is null || HasEggObject)
            return;
        if (StaticsGachaEgg.Get(_inst.EggID) is not { } def)
        {
            Log.Error("GachaEggaData에 데이터가 없습니다.");
            return;
        }
        Lay(def);
        RefreshLooks();
    }

    /// <summary>
    /// Destroys the object alone: the NestDataInst keeps its egg, so GenerateEgg can lay it again.
    /// </summary>
    public void RemoveEgg()
    {
        if (!_egg.Exists())
            return;
        _egg.Object.Destroy();
        _egg = null;
        RefreshLooks();
    }

    /// <summary>
    /// Whoever fetches eggs has kept this one for himself, and asks nobody. It counts as the player's: he may leave none for him.
    /// </summary>
    public bool TryGiveEggToCollector(out Egg? egg)
    {
        egg = null;
        if (_inst is not { HasEgg: true })
            return false;
        // The data may have an egg that the coroutine has not laid yet; if one already lies here,
        // this does nothing.
        GenerateEgg();
        egg = TakeEgg();
        EventCollector.AddEventCount(EGlobalEventType.FieldEgg_PickUp);
        return egg.Exists();
    }

    private void Lay(GachaEggDef def)
    {
        _egg = EggGenerator.Generate(def, _eggGenerateTf.Alive() ?? Object);
        _egg.Alive()?.SetNestID(_nestIndex);
    }

    private Egg? TakeEgg()
    {
        // The data moves on first, so that RefreshLooks finds the new wait and can show the timer.
        // _egg is cleared without destroying the object, which the taker goes on using.
        _inst!.TryRemoveAndReturnEgg(out _);
        var egg = _egg.Alive();
        _egg = null;
        RefreshLooks();
        return egg;
    }

    private bool IsFree => _inst is { HasEgg: true, IsOccupied: false } && HasEggObject;

    private void OnEntered(Collider visitor)
    {
        if (!IsFree || CharacterBase.Identify(visitor) is not PlayableCharacter player)
            return;
        if (IsEggHatcherFull)
        {
            IngameToastMessage.Show(LocaleKey.TOAST_NEST_FULL.Locale(), TOAST_SECONDS);
            return;
        }
        // The egg leaves the nest after TryCarryEgg has accepted it; a refusal leaves the nest and
        // its data as they were.
        if (player.IsCarry || !player.TryCarryEgg(_egg!))
            return;
        TakeEgg();
        // Must follow TakeEgg, because SaveTaken stores the order and the empty state that TakeEgg
        // has just set: with order 2 taken, order 3 is saved as empty from now.
        NestManager.SaveTaken(_nestIndex);
        AudioHelper.PlaySFX(SoundData.ShopProductAppear);
        EventCollector.AddEventCount(EGlobalEventType.FieldEgg_PickUp);
    }

    // ---- the first egg of all

    private void PrepareTutorial(NestDataInst inst)
    {
        if (StaticsGachaEgg.Get(DefineHelper.GetDefineInt(StaticDefine.TUT_EGG_ID)) is not { } def)
        {
            Log.Error("튜토리얼 알 생성 실패했습니다.");
            return;
        }
        Lay(def);
        // Without the forced type HasEgg could be false, and IsFree would then refuse the player.
        inst.SetEggTypeForeced(def.EggType);
        inst.ResetEggGenerateOrder();
        _isActivated = RenewOnboardingManager.IsComplete(STEP_SHOW_EGG);
        if (_isActivated)
            return;
        EventCollector.RegistListener(EGlobalEventType.StartOnboarding, OnGuideStep);
        EventCollector.RegistListener(EGlobalEventType.CompleteOnboarding, OnGuideStep);
    }

    private void OnGuideStep(IEventInfo info)
    {
        // Starting or completing the take step brings the egg out, whichever is reported first.
        if (info.EventParam != STEP_TAKE_EGG)
            return;
        StopWaitingForGuide();
        RenewOnboardingManager.CompleteForced(STEP_SHOW_EGG);
        RefreshLooks();
    }

    private void StopWaitingForGuide()
    {
        // False means that both listeners are registered, so this flag also keeps them from being
        // removed twice.
        if (_isActivated)
            return;
        _isActivated = true;
        EventCollector.UnregistListener(EGlobalEventType.StartOnboarding, OnGuideStep);
        EventCollector.UnregistListener(EGlobalEventType.CompleteOnboarding, OnGuideStep);
    }

    // ---- looks

    private bool IsEggHatcherFull => _isEggHatcherFull?.Invoke() ?? false;

    /// <summary>Films come one within the other: it is back when the last of them is over.</summary>
    public void PushHide()
    {
        _hideRefCount++;
        RefreshLooks();
    }

    public void PopHide()
    {
        // Two PushHide and one PopHide leave 1, still hidden; a PopHide too many stays at 0.
        _hideRefCount = Math.Max(_hideRefCount - 1, 0);
        RefreshLooks();
    }

    /// <summary>Every frame.</summary>
    public void UpdateTime()
    {
        if (!Object.ActiveInHierarchy || !_groundTimer.Exists() || !_groundTimer.IsEnableTimer || _inst is null)
            return;
        _groundTimer.SetTime(_inst.CurrRemainTime);
    }

    public void RefreshLooks()
    {
        var isSeen = _hideRefCount == 0;
        var isReady = isSeen && _isActivated;
        _egg.Alive()?.Object.SetActive(isReady);
        // No mark while the hatchers are full, since OnEntered would turn the player away.
        _exclamationGO.Alive()?.SetActive(isReady && HasEggObject && !IsEggHatcherFull);
        _triggerReceiver.Alive()?.Object.SetActive(isReady);
        if (!_groundTimer.Exists())
            return;
        // The remaining time is read once, so the value tested is also the value shown.
        if (isSeen && !HasEggObject && _inst is { CurrRemainTime: > 0 and var left })
            _groundTimer.Show(left);
        else
            _groundTimer.Hide();
    }
}
