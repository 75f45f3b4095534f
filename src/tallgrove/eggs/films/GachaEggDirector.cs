/*
 * Runs a list of scenes as a state machine: PrepareResources loads behind closed leaves, Play
 * takes the list, and OnUpdate moves it on. _directIndex is the scene wanted and _playedIndex the
 * one last begun; where they differ, OnUpdate begins the wanted one, and an index past the end
 * leads to Finish. Init must come first, as it supplies the callbacks. PrepareResources belongs
 * before Play, though Play does not check for it.
 */
namespace Tallgrove.Eggs;

/// <summary>
/// Films what comes out of eggs, scene by scene: they hatch, and then each friend appears. It has its own little world
/// and one picture, "GachaEgg", which costs nothing while nobody shows it.
/// </summary>
public sealed class GachaEggDirector : BehaviourBase
{
    private enum EState
    {
        None = 0,
        Idle = 1,
        Preparing = 2,
        Prepared = 3,
        Playing = 4,
        Finished = 5,
    }

    /// <summary>
    /// Added to the unscaled clock. Once it is over, OnUpdate reports the preparation as finished
    /// with whatever has been loaded.
    /// </summary>
    private const double LONGEST_PREPARATION = 10;

    [Set]
    private LeafTransition _leafTransition = null!;

    [Set]
    private EggHatchDirector _eggHatchDirector = null!;

    [Set]
    private AppearAllyDirector _appearAllyDirector = null!;

    private IReadOnlyList<IDirectInfo> _directInfos = [];
    private EState _state;
    private Action<Colour>? _setDirectBGColor;
    private Action<bool>? _showHint;
    private Action? _playWhiteScreen;
    private Action? _onPrepared;
    private Action? _onDone;
    private int _directIndex;
    /// <summary>
    /// -1 after Play, so that scene 0 counts as not yet begun.
    /// </summary>
    private int _playedIndex;
    /// <summary>
    /// True while an ally waits for Next. It is set at the skip point, not at the finish point.
    /// </summary>
    private bool _isPassedFinishPointDirect;
    private double _preparedUntil;

    public bool IsPlaying => _state == EState.Playing;
    public bool IsDone => _state == EState.Finished;

    /// <summary>
    /// Needs an index inside the list, so callers check the range first.
    /// </summary>
    private IDirector CurrentDirector =>
        _directInfos[_directIndex].DirectType == EGachaDirect.EggHatch ? _eggHatchDirector : _appearAllyDirector;

    /// <param name="showHint">Whether a friend waits for a tap.</param>
    public void Init(Action<Colour> setDirectBGColor, Action playWhiteScreen, Action<bool> showHint)
    {
        (_setDirectBGColor, _playWhiteScreen, _showHint) = (setDirectBGColor, playWhiteScreen, showHint);
        _appearAllyDirector.Init();
        _eggHatchDirector.Object.SetActive(false);
        _appearAllyDirector.Object.SetActive(false);
    }

    /// <summary>Leaves close over the field, and behind them all is loaded that the scenes need.</summary>
    public void PrepareResources(IReadOnlyList<IDirectInfo> infos, Action onDone)
    {
        (_state, _onPrepared, _preparedUntil) = (EState.Preparing, onDone, Time.UnscaledNow + LONGEST_PREPARATION);
        // Without this, leaves that still count as showing would call back at once instead of
        // closing.
        _leafTransition.ClearState();
        _eggHatchDirector.Object.SetActive(false);
        _appearAllyDirector.Object.SetActive(false);
        _setDirectBGColor?.Invoke(Colour.Clear);
        // Both scenes are off, so the leaves close over a picture cleared to a colour. Once
        // closed, they are laid over the other cameras again, ready to open onto a scene.
        _leafTransition.SetClearFlags(false);
        _leafTransition.Show(() =>
        {
            _leafTransition.SetClearFlags(true);
            // One for the eggs, where the last egg scene in the list is prepared, and one for the
            // allies. Without an egg scene the first is given back at once.
            var left = 2;
            if (infos.OfType<EggHatchDirectInfo>().LastOrDefault() is { } egg)
                _eggHatchDirector.PrepareResources(egg, Finish);
            else
                Finish();
            _appearAllyDirector.PrepareResources(
                [.. infos.OfType<AppearAllyDirectInfo>().Select(static info => info.AllyDef).Distinct()],
                Finish
            );

            void Finish()
            {
                if (--left == 0)
                    FinishPreparation();
            }
        });
    }

    /// <summary>One after another. What cannot be shown is left out.</summary>
    public void Play(IReadOnlyList<IDirectInfo> infos, Action onDone)
    {
        // The second caller is told at once, while the running film keeps its own list and
        // callback.
        if (_state == EState.Playing)
        {
            Log.Warning($"[GachaEggDirector] Play() failed: Already playing. Current state: {_state}");
            onDone();
            return;
        }
        (_directInfos, _onDone, _directIndex, _playedIndex, _state) = ([.. infos], onDone, 0, -1, EState.Playing);
        if (infos.Count == 0)
            Finish();
    }

    protected override void OnUpdate()
    {
        if (_state == EState.Preparing && Time.UnscaledNow > _preparedUntil)
            FinishPreparation();
        if (_state != EState.Playing || _leafTransition.IsTransitioning)
            return;
        // The order of the branches matters, since the later ones need a valid index and a scene
        // already begun. With an egg and one ally, index 0 differs from -1 and the egg begins; its
        // finish point makes the index 1, and the ally begins in a later update; a tap makes it 2,
        // which is the end.
        if (_directIndex >= _directInfos.Count)
            Finish();
        else if (_directIndex != _playedIndex)
            PlayDirect(skipTransition: false);
        else if (_directInfos[_directIndex].DirectType == EGachaDirect.EggHatch && _eggHatchDirector.IsFinishPointPassed)
        {
            _directIndex++;
            _playWhiteScreen?.Invoke();
        }
        else if (CurrentDirector.IsSkipPointPassed && CurrentDirector == _appearAllyDirector)
            Wait(true);
        else
            CurrentDirector.UpdateDirect();
    }

    /// <summary>The friend stays until the player has seen enough.</summary>
    private void Wait(bool isWaiting)
    {
        // OnUpdate asks in each frame, so the hint is told only when it changes.
        if (_isPassedFinishPointDirect == isWaiting)
            return;
        _isPassedFinishPointDirect = isWaiting;
        _showHint?.Invoke(isWaiting);
    }

    /// <summary>For a tap. False: it did nothing.</summary>
    public bool Next()
    {
        if (!_isPassedFinishPointDirect)
            return Skip();
        Wait(false);
        // Only the index moves; the next OnUpdate sees the difference and begins the scene or
        // finishes.
        _directIndex++;
        return true;
    }

    public bool Skip()
    {
        if (
            _state != EState.Playing
            || _directIndex != _playedIndex
            || _directIndex >= _directInfos.Count
            || _leafTransition.IsTransitioning
            || CurrentDirector.IsSkipPointPassed
            || _directInfos[_directIndex] is AppearAllyDirectInfo { IsNew: true }
        )
            return false;
        CurrentDirector.Skip();
        return true;
    }

    /// <summary>To the next friend who is new or precious, or else to the end.</summary>
    public void SkipAll()
    {
        if (_state != EState.Playing || _directIndex >= _directInfos.Count)
            return;
        // PlayDirect sets _playedIndex before the leaves have closed, so equal indexes alone do
        // not prove that the scene has begun. It must be read before the leaves are skipped, which
        // resets both flags.
        var hasBegun = _directIndex == _playedIndex && !(_leafTransition.IsShowing && _leafTransition.IsTransitioning);
        _leafTransition.Skip();
        if (hasBegun)
            CurrentDirector.StopSFXFromEvent();
        // Ends as the first ally who is new or precious, or else the last ally of all. If scenes 1
        // and 2 are plain and 3 is new, it goes 1, 2, 3 and stops. If 3 is plain too, it is still
        // shown, and Finish follows at once.
        var last = -1;
        for (var i = hasBegun ? _directIndex + 1 : _directIndex; i < _directInfos.Count; i++)
            if (_directInfos[i] is AppearAllyDirectInfo ally)
            {
                last = i;
                if (IsNewOrPrecious(ally))
                    break;
            }
        if (last >= 0)
        {
            _directIndex = last;
            PlayDirect(skipTransition: true);
            if (_directInfos[last] is AppearAllyDirectInfo shown && IsNewOrPrecious(shown))
                return;
        }
        Finish();
    }

    private static bool IsNewOrPrecious(AppearAllyDirectInfo friend) => friend.IsNew || friend.AllyDef.Rarity > EAllyRarityType.Epic;

    /// <summary>When nobody looks any more.</summary>
    public void ClearState()
    {
        // Stops the leaves first, which also drops their pending callback. The waiting callers are
        // then forgotten without being told.
        _leafTransition.ClearState();
        _appearAllyDirector.ClearState();
        (_state, _onPrepared, _onDone, _directInfos) = (EState.Idle, null, null, []);
    }

    private void FinishPreparation()
    {
        // Loads that end after the time limit or after ClearState arrive here too and must change
        // nothing.
        if (_state != EState.Preparing)
            return;
        _state = EState.Prepared;
        Guard.TellOnce(ref _onPrepared);
    }

    private void PlayDirect(bool skipTransition)
    {
        Wait(false);
        // Set before Begin, which raises _directIndex when a scene is refused. The two then
        // differ, and OnUpdate goes on to the next scene.
        _playedIndex = _directIndex;
        var isEgg = _directInfos[_directIndex].DirectType == EGachaDirect.EggHatch;
        // Leaves still closed, as after the preparation, are opened whatever NeedTransition says.
        // The scene begins before they open, so that it stands ready behind them.
        if (_leafTransition.IsShowing)
            Open();
        else if (skipTransition || !_directInfos[_directIndex].NeedTransition)
            Begin();
        else
            _leafTransition.Show(Open);

        void Open()
        {
            Begin();
            _leafTransition.Hide(isSpecial: isEgg);
        }
    }

    private void Begin()
    {
        var info = _directInfos[_directIndex];
        _eggHatchDirector.Object.SetActive(info is EggHatchDirectInfo);
        _appearAllyDirector.Object.SetActive(info is AppearAllyDirectInfo);
        _setDirectBGColor?.Invoke(Colour.Black); // shadows leave holes in the picture
        var canPlay = info switch
        {
            EggHatchDirectInfo egg => _eggHatchDirector.Play(egg),
            AppearAllyDirectInfo ally => _appearAllyDirector.Play(ally),
            _ => false,
        };
        if (!canPlay)
            _directIndex++;
    }

    private void Finish()
    {
        if (_state == EState.Finished)
            return;
        // Moves a running scene to its skip point, so that the last ally of SkipAll is not left
        // halfway.
        _eggHatchDirector.Skip();
        _appearAllyDirector.Skip();
        _appearAllyDirector.StopSubBGM();
        // Set before the callback, so that IsDone is already true for whoever is told.
        _state = EState.Finished;
        Guard.TellOnce(ref _onDone);
    }
}
