using System.Numerics;

namespace Tallgrove.Eggs;

/// <summary>An egg of the field: it lies in a nest, flies into arms and into a hatcher, and cracks there.</summary>
public sealed class Egg : BehaviourBase
{
    private const int TUTORIAL_EGG_ID = 100;
    private const float MAX_PUSH_TIME = 0.8f;
    private const float MAX_BEZIER_HEIGHT = 10;

    private static readonly int KEY_ANIM_READY_BORN = Animator.Hash("ReadyBorn");
    private static readonly int KEY_ANIM_BORN = Animator.Hash("Born");

    [Set]
    private Animator? _anim = null;

    [Set]
    private Particles? _careParticle = null;

    [Set]
    private Particles? _readyParticle = null;

    [Set]
    private Particles? _crackParticle = null;

    [Set]
    private Curve _animCurvePush = new(new CurveKey(0, 0), new CurveKey(1, 1));

    private SceneObject? _pushTarget;
    private Action? _onPushDone;
    private Action? _onBornDone;
    private Action? _onRefused;
    private Vector3 _pushFrom;
    private Vector3 _pushControl;
    private Vector3 _pushScale;
    private Quaternion _pushRotation;
    private float _pushTimer;
    private ScheduleTicket? _gachaTicket;
    private bool _isCared;
    private bool _isReady;
    private bool _isBornTriggered;
    private bool _isFilmed;

    public int ID { get; private set; } = -1;
    public EEggType EggType { get; private set; } = EEggType.Unknown;

    /// <summary>Which nest laid it.</summary>
    public int NestID { get; private set; } = -1;
    public int EggHatcherID { get; private set; } = -1;

    /// <summary>It cracks, or waits for its turn to be seen.</summary>
    public bool IsOpening { get; set; }

    public void Init(int id, EEggType eggType) => (ID, EggType) = (id, eggType);

    public void SetNestID(int nestID) => NestID = nestID;

    public void SetEggHatcherID(int eggHatcherID) => EggHatcherID = eggHatcherID;

    // ---- flying

    /// <summary>In an arc onto the target, wherever it goes meanwhile.</summary>
    public void Push(SceneObject target, bool isWaitPushDone, Action? doneCallback)
    {
        StopPush();
        Object.SetParent(target);
        (_pushTarget, _onPushDone, _pushTimer) = (target, doneCallback, 0);
        (_pushFrom, _pushRotation, _pushScale) = (Object.Position, Object.Rotation, Object.LocalScale);
        _pushControl = (_pushFrom + target.Position) / 2;
        _pushControl.Y = MathF.Max(_pushFrom.Y, target.Position.Y) + MAX_BEZIER_HEIGHT;
    }

    /// <summary>Its flight ends at once: nobody sees it.</summary>
    public void Land()
    {
        if (!_pushTarget.Exists(out var target))
            return;
        (Object.Position, Object.Rotation, Object.LocalScale) = (target.Position, target.Rotation, Vector3.One);
        _pushTarget = null;
        Guard.TellOnce(ref _onPushDone);
    }

    public void StopPush() => (_pushTarget, _onPushDone) = (null, null);

    protected override void OnUpdate()
    {
        if (_pushTarget.Exists(out var target))
            Fly(target);
    }

    private void Fly(SceneObject target)
    {
        _pushTimer += Time.Delta;
        if (_pushTimer >= MAX_PUSH_TIME)
        {
            Land();
            return;
        }
        var share = _animCurvePush.At(_pushTimer / MAX_PUSH_TIME);
        Object.Position = VectorExtensions.CalcBezier(_pushFrom, _pushControl, target.Position, share);
        Object.Rotation = Quaternion.Slerp(_pushRotation, target.Rotation, Math.Clamp(share, 0, 1));
        Object.LocalScale = Vector3.Lerp(_pushScale, Vector3.One, Math.Clamp(share, 0, 1));
    }

    // ---- hatching

    public void SetParticleCarePlaying(bool isPlaying)
    {
        _isCared = isPlaying;
        SetPlaying(_careParticle, isPlaying);
    }

    /// <summary>It wobbles: somebody wants to come out.</summary>
    public void PlayAnimReadyBorn()
    {
        _isReady = true;
        _anim.Alive()?.SetBool(KEY_ANIM_READY_BORN, true);
        SetPlaying(_readyParticle, true);
    }

    /// <param name="onBornDone">What was in it belongs to the player, and the egg is gone.</param>
    /// <param name="onRefused">Nothing is in it for this player, or its zone was switched off meanwhile: it stays.</param>
    public void PlayAnimBorn(Action onBornDone, Action onRefused)
    {
        if (!_anim.Exists())
            return;
        (_onBornDone, _onRefused, IsOpening, _isReady) = (onBornDone, onRefused, true, false);
        SetPlaying(_readyParticle, false);
        SetParticleCarePlaying(false);
        _anim.SetBool(KEY_ANIM_READY_BORN, false);
        _anim.SetTrigger(KEY_ANIM_BORN);
    }

    /// <summary>The clip calls it when the shell breaks.</summary>
    public void OnTriggerBornDone()
    {
        if (_isBornTriggered)
            return;
        _isBornTriggered = true;
        SetPlaying(_crackParticle, true);
        if (ID == TUTORIAL_EGG_ID)
        {
            SaveDataManager.SaveTogether(() =>
            {
                GiveTutorialAlly();
                OnBornDone();
                RenewOnboardingManager.CompleteForced(Nest.STEP_TAKE_EGG); // another lesson may have broken it off
            });
        }
        else
            _gachaTicket = GlobalScheduler.Schedule(
                () => SaveDataManager.SaveTogether(Open),
                static () => !GachaEggManager.IsGachaPopupShowing,
                ESchedulePriority.Low
            );
    }

    /// <summary>Its figure forgets what it did while it is switched off.</summary>
    protected override void OnEnable()
    {
        if (_isReady)
            PlayAnimReadyBorn();
        if (_isCared)
            SetPlaying(_careParticle, true);
    }

    protected override void OnDisable()
    {
        if (!IsDestroyed && IsOpening && !_isBornTriggered)
            StayClosed(); // the end of its clip will never come
    }

    protected override void OnDestroy()
    {
        if (!_isFilmed)
            _gachaTicket?.Cancel(); // nobody waits for an egg that is gone
    }

    private static void GiveTutorialAlly()
    {
        var allyID = DefineHelper.GetDefineInt(StaticDefine.TUT_ALLY_ID);
        var request = new ObtainAllyParams(
            allyID,
            AllyManagementManager.GetAlly(allyID)?.NeedUpgradeExp ?? 1,
            UseReserve: true,
            OnDone: null,
            EEarnLocationType.egg,
            EEggType.Tutorial.ToString(),
            ShowDirecting: true,
            SendEarnCardAnalytics: false
        );
        GachaEggManager.TryObtainAlly(request, receipt: null);
    }

    private void Open()
    {
        _isFilmed = true; // from here on its turn lasts for as long as the player looks, with or without this egg
        var request = new GachaParams(
            ID,
            [ID],
            CostGem: 0,
            UseReserve: false,
            EGachaDirectFlow.Full,
            static () => IntervalAdManager.TryTriggerAd(EInterstitialPlacement.EggInterval, null),
            UseCheat: false,
            EEarnLocationType.egg,
            EggType.ToString(),
            EGachaTrigger.Field
        );
        if (GachaEggManager.TryGacha(request, out var result, null, null) || result is not null)
            OnBornDone();
        else
        {
            Log.Error($"[Egg] egg {ID} holds nothing for this player, and stays closed");
            StayClosed();
        }
    }

    private void OnBornDone()
    {
        EventCollector.AddEventCount(EGlobalEventType.OpenFieldEgg);
        IsOpening = false;
        _onRefused = null;
        Guard.TellOnce(ref _onBornDone);
        Object.Destroy();
    }

    private void StayClosed()
    {
        (_isBornTriggered, _isFilmed, IsOpening, _onBornDone) = (false, false, false, null);
        _anim.Alive()?.Rebind();
        Guard.TellOnce(ref _onRefused);
    }

    private static void SetPlaying(Particles? particles, bool isPlaying)
    {
        if (!particles.Exists())
            return;
        if (isPlaying)
            particles.Play();
        else
            particles.Stop();
    }

    // ---- sounds, which the clip calls. Whoever comes out of another egg than the first is heard on a page of its own

    public void PlaySoundTutorial_Crack()
    {
        AudioHelper.PlaySFX(SoundData.TUT_Egg_Crack);
        AudioHelper.PlaySFX(SoundData.LP_Unlock_Cell_Glow, 0.3f);
    }

    public void PlaySoundTutorial_Confetti() => PlayForFirst(SoundData.Confetti);

    public void PlaySoundTutorial_Born() => PlayForFirst(SoundData.TUT_Born);

    private void PlayForFirst(string sound)
    {
        if (ID == TUTORIAL_EGG_ID)
            AudioHelper.PlaySFX(sound);
    }
}
