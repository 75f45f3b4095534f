/*
 * Runs the whole showing, from loading the stage to closing the popup. OnPrepareAppear has the
 * director prepare resources and passes Begin, which plays the scenes; when they end,
 * PlayResultDirect shows the cards or hides the popup if there are none. Clicks arrive through
 * OnEvent and move the director, the cards or the bonus purchase. _directInfos and _resultViewInfo
 * are filled by TryRefresh and emptied in OnHide.
 */
namespace Tallgrove.Eggs;

/// <summary>Films eggs that open and friends who come, and then shows everything that was in them.</summary>
public sealed partial class GachaEggPopup
    : PopupBase<GachaEggPopup.PopupContext, GachaEggPopupView, PopupViewEmptyContext, GachaEggPopupView.EEvent, GachaEggPopup.PopupData>,
        IAutoPlayable
{
    /// <summary>
    /// The callbacks are optional. Without them the bonus offer gets -1 as its total, 0 remaining
    /// and DateTime.MinValue as reset time, and a granted bonus is not counted.
    /// </summary>
    public sealed class PopupContext : PopupContextBase
    {
        /// <summary>A day; -1 without a limit.</summary>
        public Func<int>? ObtainableBonusCount { get; set; }
        public Func<int>? CalcRemainingObtainableCount { get; set; }
        public Func<DateTime>? GetResetTimeUTC { get; set; }
        public Action? AddObtainedBonusRewardCount { get; set; }
        public Action<int>? OnClickAllyDetailCard { get; set; }

        protected override void OnRelease()
        {
            ObtainableBonusCount = null;
            CalcRemainingObtainableCount = null;
            GetResetTimeUTC = null;
            AddObtainedBonusRewardCount = null;
            OnClickAllyDetailCard = null;
        }
    }

    /// <summary>What came out of eggs, or only one friend.</summary>
    public sealed class PopupData : IPopupData
    {
        public AllyDef? OnlyAllyData { get; set; }
        public int OnlyAllyObtainedCount { get; set; }
        public bool OnlyAllyIsFirstObtain { get; set; }
        /// <summary>
        /// Takes precedence: TryRefresh looks at OnlyAllyData only when this is null.
        /// </summary>
        public GachaEggGroupResultInfo? GroupResultInfo { get; set; }
        public EGachaDirectFlow DirectType { get; set; }
        public bool UseCheat { get; set; }

        public void Clear()
        {
            OnlyAllyData = null;
            OnlyAllyObtainedCount = 0;
            OnlyAllyIsFirstObtain = false;
            GroupResultInfo = null;
            DirectType = EGachaDirectFlow.None;
            UseCheat = false;
        }
    }

    private const string VIEW_PATH = "GachaEgg/GachaEggPopupView";
    private const string DIRECTOR_PATH = "GachaEgg/GachaEggDirector";
    /// <summary>
    /// Shortest time between two taps that have an effect, measured in unscaled time so that a
    /// changed game speed does not alter it.
    /// </summary>
    private const double SKIP_INTERVAL = 0.25;
    /// <summary>
    /// How long the result stays at least, counted from the moment it appears.
    /// </summary>
    private const double FINISH_RESULT_INTERVAL = 1;

    /// <summary>
    /// Null until OnEnsureHierarchy has loaded and copied the template; the methods that use it
    /// with ! rely on that having succeeded.
    /// </summary>
    private GachaEggDirector? _director;
    private double _nextAvailableSkipAt;
    private double _nextAvailableFinishResultAt;

    protected override string ViewPrefabPath => VIEW_PATH;
    protected override string[] AutoPlayButtons => ["ButtonNext", "ButtonScreen"];

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    /// <summary>Beside the game.</summary>
    public static void LoadAhead()
    {
        // The results are dropped, as only the loading matters. The paths are the ones the popup
        // itself uses later.
        ResourceLoader.LoadAsync<GachaEggPopupView>(VIEW_PATH, static _ => { });
        ResourceLoader.LoadAsync<GachaEggDirector>(DIRECTOR_PATH, static _ => { });
    }

    protected override void OnEnsureHierarchy(Action<bool> onResult) =>
        ResourceLoader.LoadAsync<GachaEggDirector>(
            DIRECTOR_PATH,
            template =>
            {
                // If the template did not load, _director stays unset and onResult reports false.
                if (template.Exists())
                {
                    _director = Templates.Copy(template);
                    _director.Object.KeepWhenScenesChange();
                    // The director gets callbacks instead of the view itself; each looks up View
                    // when it is called.
                    _director.Init(
                        colour => View.SetDirectBGColor(colour),
                        () => View.PlayWhiteScreen(),
                        isWaiting => View.ShowHint(isWaiting)
                    );
                    // The stage sleeps between showings; OnPrepareAppear wakes it and OnHide puts
                    // it back to sleep.
                    _director.Object.SetActive(false);
                }
                onResult(_director.Exists());
            }
        );

    protected override void OnDestoryHierarchy()
    {
        // Alive guards against an object that is already gone when the hierarchy is torn down.
        _director.Alive()?.Object.Destroy();
        _director = null;
    }

    protected override void OnPrepareAppear(bool skipAnim)
    {
        View.HideAll();
        _director!.Object.SetActive(true);
        // Bonus allies are prepared along with the drawn ones, even the locked second card,
        // because it can be unlocked and bought while the popup is open.
        _director.PrepareResources([.. _directInfos, .. CreateAppearInfos(GetBonusRewards(withLocked: true))], Begin);
        View.ShowDirectImage();
        BGMManager.Mute(immediately: false);
    }

    protected override void OnHide(bool skipAnim)
    {
        base.OnHide(skipAnim);
        BGMManager.RestoreVolume(immediately: false);
        // Marks from the film and from the cards are both remembered, so a later showing of this
        // popup does not call the same allies new again. This has to happen before the next
        // TryRefresh, which clears the two smaller sets.
        _newCheckSet.UnionWith(_sessionNewCheckSet);
        _newCheckSet.UnionWith(_resultViewNewCheckSet);
        _director!.ClearState();
        _director.Object.SetActive(false);
        // Undoes what Begin did to the main camera; without this the field would stay undrawn
        // after the popup closes.
        ShowField(true);
        (_resultViewInfo, _directInfos) = (null, []);
    }

    protected override void OnEvent(GachaEggPopupView.EEvent eventType, object? param)
    {
        switch (eventType)
        {
            case GachaEggPopupView.EEvent.Click_Next:
                NextDirect();
                break;
            case GachaEggPopupView.EEvent.Click_SkipAll:
                _director!.SkipAll();
                break;
            case GachaEggPopupView.EEvent.Click_BonusReward_Ads:
                TryObtainBonusRewardAds();
                break;
            case GachaEggPopupView.EEvent.Click_BonusReward_Currency:
                TryObtainBonusRewardCurrency();
                break;
            case GachaEggPopupView.EEvent.Click_BonusReward_Unlock:
                TryUnlockExtraBonusReward();
                break;
            // Without an int as parameter the event matches no case and is ignored.
            case GachaEggPopupView.EEvent.Click_AllyDetailCard when param is int allyID:
                Context.OnClickAllyDetailCard?.Invoke(allyID);
                break;
        }
    }

    /// <summary>The leaves are closed: nobody sees the field any more, and it need not be drawn.</summary>
    private void Begin()
    {
        ShowField(false);
        PlayDirect(_directInfos);
    }

    /// <summary>
    /// Serves both the first film and the one after a bonus purchase; each ends in
    /// PlayResultDirect.
    /// </summary>
    private void PlayDirect(IReadOnlyList<IDirectInfo> infos)
    {
        View.ShowDirectUI();
        _director!.Play(infos, PlayResultDirect);
    }

    private void PlayResultDirect()
    {
        // Null after a single reward, an individual ally or a bought bonus: nothing is left to
        // show, so the popup closes.
        if (_resultViewInfo is null)
        {
            Hide(skipAnim: true);
            return;
        }
        _nextAvailableFinishResultAt = Time.UnscaledNow + FINISH_RESULT_INTERVAL;
        View.ShowResultUI(_resultViewInfo);
        // The advertising placement counts as reached only if the open offer can really be paid
        // with videos.
        if (_resultViewInfo.BonusRewardInfo is { HasOffer: true, IsOpen: true } offer && offer.CostIn(ads: true) is not null)
            AnalyticsHelper.Ad.ReachedDisplayPlacement(ERewardedPlacement.GachaBonus);
        AudioHelper.PlaySFX(SoundData.EnterResult);
    }

    /// <summary>
    /// One tap does one thing: it moves the film on, then finishes the card animation, then closes
    /// the popup. If the result appears at 20.0, a tap at 20.2 skips the animation, one at 20.5
    /// finds it too early to close, and one at 21.0 closes.
    /// </summary>
    private void NextDirect()
    {
        if (Time.UnscaledNow < _nextAvailableSkipAt)
            return;
        if (!_director!.IsDone)
        {
            // The pause starts only when the director really moved on, so a tap it refuses does
            // not block the next one.
            if (_director.Next())
                _nextAvailableSkipAt = Time.UnscaledNow + SKIP_INTERVAL;
            return;
        }
        _nextAvailableSkipAt = Time.UnscaledNow + SKIP_INTERVAL;
        if (!View.IsFinishedResultDirect)
            View.SkipResultDirect();
        else if (Time.UnscaledNow >= _nextAvailableFinishResultAt)
            Hide();
    }

    private static void ShowField(bool isShown)
    {
        // Does nothing when there is no main camera at the moment.
        if (CamContainer.GetMainCamera().Exists(out var camera))
            camera.Enabled = isShown;
    }
}
