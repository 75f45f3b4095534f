/*
 * Runs one hatcher in the scene: it takes an egg, counts down its time and opens it while the
 * player stands in the trigger. Init ties it to an EggHatcherDataInst, which keeps the egg id, the
 * start time and the busy flags, while the Egg object and the flags of a visit stay here. Trigger
 * events reach LookAfter, which hatches a ready egg or asks for the one the player carries.
 * UpdateTime moves the countdown on until OnReadyBorn sets IsReadyHatch. Static events speak for
 * all hatchers, instance events for this one, and Release takes back what Init has hooked up.
 */
using System.Numerics;

namespace Tallgrove.Eggs;

/// <summary>Keeps one egg warm until it wants to come out, and lets it out when the player steps in.</summary>
public sealed class EggHatcher : BehaviourBase
{
    private const int ADDITIONAL_HATCHER = 102;

    /// <summary>
    /// The key under which the manager keeps data, handler and push message, so it has to differ
    /// from hatcher to hatcher.
    /// </summary>
    [Set]
    private int _id = -1;

    [Set]
    private GroundTimer? _groundTimer = null;

    [Set]
    private TriggerReceiver? _triggerReceiver = null;

    [Set]
    private SceneObject? _eggTransform = null;

    [Set]
    private SceneObject? _hatchText = null;

    [Set]
    private SceneObject? _carePositionTransform = null;

    /// <summary>
    /// The object in the scene. It can be missing while _inst still has an egg, and UpdateTime then
    /// tries to make it again.
    /// </summary>
    private Egg? _egg;
    /// <summary>
    /// Null before Init and after ReleaseInst. Without it HasEgg and IsOccupied are false and
    /// Chapter is 0.
    /// </summary>
    private EggHatcherDataInst? _inst;
    /// <summary>
    /// Remembered so that an egg that is made or lands later also gets its care particles.
    /// </summary>
    private bool _isCaring;
    private bool _isInitialized;
    private bool _isEggRegenerateTried; // one attempt for each egg

    // until the player has left
    private bool _isWelcomed;
    /// <summary>
    /// Keeps HatchEgg from trying a refused egg again at each step of the physics, until a trigger
    /// exit or a new enabling clears it.
    /// </summary>
    private bool _wasRefused;

    // ---- what the rest of the game hears and answers, of all hatchers

    /// <summary>One that nobody has set up yet has come.</summary>
    public static event Action<EggHatcher>? OnInit;
    public static event Action<EggHatcher>? OnRelease;

    /// <summary>The player comes into any of them.</summary>
    public static event Action? OnEnter;

    /// <summary>As long as he stands there, at each step of the physics, also while he is busy or plays by himself.</summary>
    public static event Action<EggHatcher>? OnStay;
    public static event Action? OnExit;
    public static event Action? OnChangeOccupied;

    /// <summary>An egg hatches there.</summary>
    public static event Action<int>? OnHatchStart;
    public static event Action<EggHatcher>? OnHatchDone;

    /// <summary>Gives the egg that the player carries.</summary>
    public static Func<Egg?>? OnPushEggEvent { get; set; }
    /// <summary>
    /// While this is null nobody counts as opening, whereas a null AvailableHatchEgg forbids
    /// hatching altogether.
    /// </summary>
    public static Func<bool>? HasOthersOpening { get; set; }

    /// <summary>Nothing else is on show.</summary>
    public static Func<bool>? AvailableHatchEgg { get; set; }

    /// <summary>
    /// Static listeners live as long as the type, so Restart gets a callback that drops them and no
    /// longer keeps their targets reachable.
    /// </summary>
    static EggHatcher() =>
        Restart.Register(static () =>
        {
            OnInit = null;
            OnRelease = null;
            OnEnter = null;
            OnStay = null;
            OnExit = null;
            OnChangeOccupied = null;
            OnHatchStart = null;
            OnHatchDone = null;
            (OnPushEggEvent, HasOthersOpening, AvailableHatchEgg) = (null, null, null);
        });

    // ---- and of this one

    public event Action<EggHatcher>? OnEnterSpecificHatcher;
    public event Action<EggHatcher>? OnExitSpecificHatcher;
    public event Action<EggHatcher>? OnStaySpecificHatcher;
    public event Action<EggHatcher>? OnFinishReceivingEgg;
    public event Action<EggHatcher>? OnFinishTime;

    /// <summary>Seconds that are left, and how many a video takes off.</summary>
    public event Action<float, float>? OnUpdateSkipInfo;

    public int ID => _id;
    public int Chapter => _inst?.Chapter ?? 0;
    public bool HasEgg => _inst is { HasEgg: true };
    public bool IsOccupied => _inst is { IsOccupied: true };
    /// <summary>
    /// True from OnReadyBorn until HatchEgg starts the opening. A refusal makes it true again.
    /// </summary>
    public bool IsReadyHatch { get; private set; }

    /// <summary>Off while a panel over it does.</summary>
    public bool TellsTime { get; set; } = true;
    public bool IsOpeningEgg => _egg is { IsDestroyed: false, IsOpening: true };
    /// <summary>
    /// Taken from the egg object and not from _inst, so it is -1 when no living object is there,
    /// even if the data still has an egg.
    /// </summary>
    public int EggID => _egg.Alive()?.ID ?? -1;
    public int EggNestID => _egg.Alive()?.NestID ?? -1;
    public EEggType EggType => _egg.Alive()?.EggType ?? 0;
    public SceneObject CareTransform => _carePositionTransform.Alive() ?? Object;
    public Vector3 CarePosition => CareTransform.Position;
    public Quaternion CareRotation => CareTransform.Rotation;
    public Vector3 Position => Object.Position;

    protected override void OnEnable()
    {
        // A visit does not outlast a disabling: the player is welcomed anew, and a refused egg may
        // be tried once more.
        _isWelcomed = _wasRefused = false;
        if (!_isInitialized)
            Guard.TellAll(OnInit, this);
        if (_id == ADDITIONAL_HATCHER)
            AnalyticsHelper.ProgressMeaningful.SendSpecificCaseEvent(
                AnalyticsHelper.ProgressMeaningful.ESpecificCaseEvent.UnlockAdditionalHatch1
            );
    }

    protected override void OnDestroy() => Release();

    public void Init(EggHatcherDataInst inst)
    {
        if (_isInitialized)
            return;
        (_isInitialized, _inst) = (true, inst);
        _groundTimer.Alive()?.Init();
        if (_triggerReceiver.Exists())
        {
            _triggerReceiver.Init();
            _triggerReceiver.OnReceiveTriggerEnter += LookAfter;
            _triggerReceiver.OnReceiveTriggerStay += OnPlayerStays;
            _triggerReceiver.OnReceiveTriggerExit += OnSomebodyLeaves;
        }
        // Comes before the text is set, because the time may have run out meanwhile and Restore
        // then already sets IsReadyHatch.
        Restore(inst);
        _hatchText.Alive()?.SetActive(IsReadyHatch);
    }

    /// <summary>
    /// Called when the object is destroyed and when the chapter is unloaded. The flag lets only the
    /// first call after Init do anything.
    /// </summary>
    public void Release()
    {
        if (!_isInitialized)
            return;
        _isInitialized = false;
        ReleaseInst();
        if (_triggerReceiver.Exists())
        {
            _triggerReceiver.OnReceiveTriggerEnter -= LookAfter;
            _triggerReceiver.OnReceiveTriggerStay -= OnPlayerStays;
            _triggerReceiver.OnReceiveTriggerExit -= OnSomebodyLeaves;
        }
        // By now _inst is gone, so listeners read Chapter as 0 and HasEgg as false and have to go
        // by ID. The events of this hatcher are cleared only afterwards.
        Guard.TellAll(OnRelease, this);
        OnEnterSpecificHatcher = null;
        OnExitSpecificHatcher = null;
        OnStaySpecificHatcher = null;
        OnFinishReceivingEgg = null;
        OnFinishTime = null;
        OnUpdateSkipInfo = null;
    }

    public void ReleaseInst()
    {
        _inst?.OnExitChapter();
        _inst = null;
    }

    private void Restore(EggHatcherDataInst inst)
    {
        if (inst.EggID == -1)
            return;
        // For an egg that its nest lays again the data is emptied, and no object is made here.
        if (Nest.LaysAgain(inst.EggID))
        {
            inst.RemoveEgg();
            return;
        }
        MakeEgg(inst);
        ShowTime(inst.GetRemainSeconds());
        Guard.TellAll(OnHatchStart, _id);
    }

    /// <summary>
    /// Makes only the object and leaves the data alone. Without a definition _egg stays as it was,
    /// so callers have to check it afterwards.
    /// </summary>
    private void MakeEgg(EggHatcherDataInst inst)
    {
        if (StaticsGachaEgg.Get(inst.EggID) is not { } def)
        {
            Log.Error($"GachaEggaData에 데이터가 없습니다. {inst.EggID}");
            return;
        }
        _egg = EggGenerator.Generate(def, _eggTransform.Alive() ?? Object);
        _egg.Alive()?.SetEggHatcherID(_id);
        if (_isCaring)
            _egg.Alive()?.SetParticleCarePlaying(true);
    }

    // ---- who comes and goes

    private static bool IsWelcome(Collider col) => InteractionHelper.CanInteract() && CharacterBase.Identify(col) is PlayableCharacter;

    private void OnPlayerStays(Collider col)
    {
        if (CharacterBase.Identify(col) is PlayableCharacter)
            Guard.TellAll(OnStay, this); // also for whoever only rests there
        LookAfter(col);
    }

    /// <summary>
    /// Runs on entering and at each stay. A ready egg is tried every time, so a passing obstacle
    /// only delays it, but the carried egg is asked for once per welcome.
    /// </summary>
    private void LookAfter(Collider col)
    {
        if (!IsWelcome(col))
            return;
        var hasJustCome = !_isWelcomed && OnEnter is not null; // or was busy until now, or growing
        if (hasJustCome)
            Welcome();
        Guard.TellAll(OnStaySpecificHatcher, this);
        if (IsReadyHatch)
            HatchEgg();
        else if (hasJustCome)
            ReceiveEggFromPlayer();
    }

    private void Welcome()
    {
        _isWelcomed = true;
        Guard.TellAll(OnEnter);
        Guard.TellAll(OnEnterSpecificHatcher, this);
        AudioHelper.PlaySFX(SoundData.Heal_0);
    }

    private void OnSomebodyLeaves(Collider col)
    {
        _isWelcomed = _wasRefused = false;
        Guard.TellAll(OnExit);
        Guard.TellAll(OnExitSpecificHatcher, this);
    }

    // ---- an egg comes

    private bool CanReceive => _inst is { HasEgg: false, IsReceivingEgg: false };

    private void ReceiveEggFromPlayer()
    {
        // CanReceive is asked first, so the player is not asked for his egg when there is no room
        // for it.
        if (!CanReceive || OnPushEggEvent?.Invoke() is not { IsDestroyed: false } egg)
            return;
        Place(egg);
        EventCollector.AddEventCount(EGlobalEventType.FieldEgg_PlaceToHatcher);
    }

    /// <summary>
    /// For eggs that come through the handler. A refusal is silent, so the caller has to look for a
    /// free hatcher beforehand.
    /// </summary>
    public void ReceiveEgg(Egg egg)
    {
        if (!CanReceive || !egg.Exists())
            return;
        Place(egg);
        NestManager.SaveTaken(egg.NestID);
    }

    private void Place(Egg egg)
    {
        (_egg, _isEggRegenerateTried) = (egg, false);
        // Has to come before OnHatchStart, whose listener saves the egg id found in the data. Both
        // callers have checked CanReceive, so _inst is not null here.
        _inst!.StartReceivingEgg(egg.ID);
        egg.SetEggHatcherID(_id);
        Guard.TellAll(OnHatchStart, _id);
        // OnEggLanded ends the flight. Until then IsReceivingEgg holds back the countdown and any
        // second egg.
        egg.Push(_eggTransform.Alive() ?? Object, false, OnEggLanded);
    }

    private void OnEggLanded()
    {
        // The chapter may have been left during the flight, and then there is no data to finish.
        if (_inst is null)
            return;
        // Sets the start to now, so it must precede ShowTime, or the flight would count as
        // hatching time.
        _inst.FinishReceivingEgg();
        ShowTime(_inst.GetRemainSeconds());
        if (_isCaring)
            _egg.Alive()?.SetParticleCarePlaying(true);
        Guard.TellAll(OnHatchStart, _id); // its time counts from here
        Guard.TellAll(OnFinishReceivingEgg, this);
    }

    public void SetOccupied(bool isOccupied)
    {
        if (_inst is null)
            return;
        _inst.SetOccupied(isOccupied);
        Guard.TellAll(OnChangeOccupied);
    }

    public void SetCaring(bool isCaring)
    {
        _isCaring = isCaring;
        // A ready egg shows no care particles, but _isCaring is kept for the next one.
        _egg.Alive()?.SetParticleCarePlaying(isCaring && !IsReadyHatch);
    }

    // ---- time goes by

    /// <summary>Every frame.</summary>
    public void UpdateTime()
    {
        if (_inst is { IsReceivingEgg: true } && !Object.ActiveInHierarchy)
            _egg.Alive()?.Land(); // nothing flies in a zone that sleeps
        // An egg that flies, cracks or is ready is left alone. Otherwise OnReadyBorn would run
        // again in each frame once the time is over.
        if (IsReadyHatch || _inst is not { HasEgg: true, IsReceivingEgg: false, IsHatchingEgg: false } inst)
            return;
        if (!_egg.Exists() && !TryMakeEggAgain(inst))
            return;
        var left = inst.GetRemainSeconds();
        ShowTime(left);
        if (left > 0 && OnUpdateSkipInfo is not null)
            Guard.TellAll(OnUpdateSkipInfo, left, inst.GetEggTimeData()?.SkipTimeOnAds ?? 0);
    }

    /// <summary>
    /// Place and OnEggOpened clear the flag. Without it an egg that cannot be made would log its
    /// error every frame.
    /// </summary>
    private bool TryMakeEggAgain(EggHatcherDataInst inst)
    {
        if (_isEggRegenerateTried)
            return false;
        _isEggRegenerateTried = true;
        MakeEgg(inst);
        if (_egg.Exists())
            return true;
        // Only a missing definition empties the data. If the object failed for another reason, the
        // egg stays there.
        if (StaticsGachaEgg.Get(inst.EggID) is null)
        {
            Log.Error(
                $"Abnormal state: egg data exists but egg def is missing. Forcing removal from instance. eggId={inst.EggID}, remainSeconds={inst.GetRemainSeconds()}"
            );
            inst.RemoveEgg();
        }
        return false;
    }

    private void ShowTime(float left)
    {
        // Comes first, so an egg gets ready even while TellsTime is off. With 0 left it is ready;
        // with 12.5 left a running timer is set and a hidden one shown.
        if (left <= 0)
            OnReadyBorn();
        else if (!TellsTime)
            _groundTimer.Alive()?.Hide();
        else if (_groundTimer is { IsDestroyed: false, IsEnableTimer: true })
            _groundTimer.SetTime(left);
        else
            _groundTimer.Alive()?.Show(left);
    }

    private void OnReadyBorn()
    {
        if (!_egg.Exists())
        {
            Log.Error("[EggHatcher - OnReadyBorn] Egg is null.");
            return;
        }
        // Set before OnFinishTime is told, so that listeners already find the egg ready.
        IsReadyHatch = true;
        _groundTimer.Alive()?.Hide();
        _triggerReceiver.Alive()?.Show();
        _hatchText.Alive()?.SetActive(true);
        _egg.SetParticleCarePlaying(false);
        _egg.PlayAnimReadyBorn();
        Guard.TellAll(OnFinishTime, this);
    }

    /// <summary>
    /// Makes the egg ready but does not open it. That happens at a trigger step with the player
    /// inside.
    /// </summary>
    public void SkipTimerAndHatch()
    {
        _inst?.SkipTimer();
        if (!IsReadyHatch)
            OnReadyBorn();
    }

    /// <summary>
    /// Changes only the data. The timer and the readiness follow at the next UpdateTime.
    /// </summary>
    public void ShortenHatchingTime(int shortenedSec) => _inst?.ShortenHatchingTime(shortenedSec);

    // ---- it opens

    private void HatchEgg()
    {
        if (
            _wasRefused
            || IsOpeningEgg
            || !_egg.Exists()
            || HasOthersOpening is not null && HasOthersOpening()
            || AvailableHatchEgg is null
            || !AvailableHatchEgg()
        )
            return;
        // Takes over from IsReadyHatch in holding UpdateTime back. Without it the next frame would
        // find the time over and make the cracking egg ready again.
        _inst?.StartHatchingEgg();
        _hatchText.Alive()?.SetActive(false);
        IsReadyHatch = false;
        _egg.PlayAnimBorn(OnEggOpened, OnEggRefused);
    }

    private void OnEggOpened()
    {
        (_egg, _isEggRegenerateTried) = (null, false);
        // The data is emptied before OnHatchDone, so listeners already see a free hatcher.
        _inst?.FinishHatchingEgg();
        Guard.TellAll(OnHatchDone, this);
    }

    private void OnEggRefused()
    {
        // Without this the next stay would start the opening again at once, since OnReadyBorn
        // makes the egg ready once more.
        _wasRefused = true;
        _inst?.StopHatchingEgg();
        OnReadyBorn();
    }
}
