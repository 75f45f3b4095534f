namespace Tallgrove.Eggs;

/// <summary>A stage on which one friend appears.</summary>
public abstract class AppearAllyDirectSet : DirectorBase<AppearAllyDirectInfo>
{
    /// <summary>Who has come. It hangs before the stage's camera.</summary>
    [Set]
    protected WorldView _allyInfo = null!;

    protected AppearAllyDirector Owner { get; private set; } = null!;

    public void Init(AppearAllyDirector owner) => Owner = owner;

    /// <summary>Nobody looks any more.</summary>
    public virtual void ClearState() { }

    /// <summary>The film is over, but its last picture still stands.</summary>
    public virtual void StopSubBGM() { }

    /// <summary>The view comes with the first moment in which its object is on; the timeline switches it off again.</summary>
    protected T GetInfoView<T>()
        where T : UIBase
    {
        _allyInfo.Object.SetActive(true);
        return (T)_allyInfo.View!;
    }
}

/// <summary>For all who have no stage of their own: their model drops onto a podium in the colours of its rarity.</summary>
public sealed class AppearAllyDirectSet_Default : AppearAllyDirectSet
{
    private const string MODEL_ANIMATOR_TRACK_NAME = "ModelAnimator";

    [Set]
    private SceneObject _modelPivotTF = null!;

    [Set]
    private List<AppearAllyRarityFX> _rarityFXList = [];

    [Set]
    private AnimationController _raptorMoves = null!;

    [Set]
    private AnimationController _dragonMoves = null!;

    private RaptorModel? _model;
    private EAllyRarityType _currentRarity = EAllyRarityType.Unknown;
    private AudioPlayInfo _obtainAllySFXPlayInfo;

    protected override bool TryReadyPlay(AppearAllyDirectInfo directInfo)
    {
        Owner.ReturnModel(_model);
        if (!Owner.GetModel(directInfo.AllyDef).Exists(out _model))
            return false;
        _currentRarity = directInfo.AllyDef.Rarity;
        _model.Object.SetParent(_modelPivotTF, keepPlace: false);
        _model.Object.SetActive(true);
        _model.SetAnimatorController(_model.BoneType == EAllyBoneType.Dragon ? _dragonMoves : _raptorMoves);
        _director.Bind(MODEL_ANIMATOR_TRACK_NAME, _model.Animator);
        GetInfoView<DefaultAllyInfoCanvas>().SetView(directInfo, Owner.GetThumbnail(directInfo.AllyDef));
        foreach (var effect in _rarityFXList)
            effect.SetRarity(_currentRarity);
        return true;
    }

    /// <summary>The timeline calls it.</summary>
    public void PlayObtainAllySFX() =>
        _obtainAllySFXPlayInfo = AudioHelper.PlaySFX(
            _currentRarity >= EAllyRarityType.Epic ? SoundData.ObtainAllyEpic : SoundData.ObtainAllyDefault
        );

    protected override void OnStopSFXFromEvent() => _obtainAllySFXPlayInfo.Stop();
}

/// <summary>A legend brings its own stage.</summary>
public class AppearAllyDirectSet_Legendary : AppearAllyDirectSet
{
    protected override bool TryReadyPlay(AppearAllyDirectInfo directInfo)
    {
        GetInfoView<ObtainAllyInfoView>().SetView(directInfo, Owner.GetThumbnail(directInfo.AllyDef));
        return true;
    }
}

/// <summary>A myth has music, too. All of it is heard as sounds, since the music of the field is silent meanwhile.</summary>
public sealed class AppearAllyDirectSet_Mythic : AppearAllyDirectSet_Legendary
{
    private const float BGM_VOLUME = 0.56f;

    [Set]
    private string _manualBGMSoundKey = "";

    private AudioPlayInfo _mainBGMPlayInfo;
    private AudioPlayInfo _cardBGMPlayInfo;
    private AudioPlayInfo _manualBGMPlayInfo;
    private bool _finishedSubBGM;

    protected override bool TryReadyPlay(AppearAllyDirectInfo directInfo)
    {
        ClearState();
        _finishedSubBGM = false;
        return base.TryReadyPlay(directInfo);
    }

    protected override void OnPlay()
    {
        if (_manualBGMSoundKey.Length > 0)
            _manualBGMPlayInfo = AudioHelper.PlaySFX(_manualBGMSoundKey);
    }

    /// <summary>The timeline calls these two.</summary>
    public void PlayMainBGM() => Loop(ref _mainBGMPlayInfo, SoundData.battle_bgm_005);

    public void PlayCardBGM()
    {
        if (!_finishedSubBGM)
            Loop(ref _cardBGMPlayInfo, SoundData.buff_loop_003);
    }

    public override void StopSubBGM()
    {
        _finishedSubBGM = true;
        _cardBGMPlayInfo.Stop();
        _manualBGMPlayInfo.Stop();
    }

    public override void ClearState()
    {
        StopSubBGM();
        _mainBGMPlayInfo.Stop();
    }

    protected override void OnStopSFXFromEvent() => _manualBGMPlayInfo.Stop();

    private static void Loop(ref AudioPlayInfo play, string sound)
    {
        play.Stop();
        play = AudioHelper.PlaySFX(sound, BGM_VOLUME, loop: true);
    }
}
