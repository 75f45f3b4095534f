/*
 * Draws the selected step of a pass as a recycled list of rows and answers the taps on it. Show
 * binds the pass and opens the list at the row the player last saw; OnAppeared then compares that
 * row with the current stage and plays the unlock animation over the difference. The rows read
 * _reachedRow and _front whenever they are drawn, so both must be set before the list is filled or
 * refreshed. The animation moves the same list and lock line, which is why changing the step,
 * taking presents and hiding end it first.
 */
using System.Collections;
using System.Numerics;

namespace Tallgrove.LiveOps;

/// <summary>One pass: its presents from top to bottom, how far the player is, and the way to open the second row.</summary>
public partial class PassView : PopupViewBase<PopupViewEmptyContext, PassView.EEvent>
{
    public enum EEvent;

    /// <summary>The strip of tabs lies over the end of the list.</summary>
    private const float TOP_HEIGHT = 100;
    /// <summary>
    /// EndOf reckons the lock line and the shade from this: row 2 ends at 100 + 3 * 180 = 640. A
    /// row reports its height from its own rect, so a change to the row's template needs the same
    /// change here.
    /// </summary>
    private const float CELL_HEIGHT = 180;
    private const float BOTTOM_HEIGHT = 170;
    /// <summary>
    /// A share of _showDirectingDuration, not seconds: with 0.25 the leaves get 0.1875.
    /// </summary>
    private const float LEAF_DELAY = 0.75f;
    private const float HEADER_BEGIN = 200;
    private const float HEADER_END = 80;
    private const float TOOLTIP_ABOVE = 70;
    private const float MESSAGE_LOW = -440;
    private const float MESSAGE_HIGH = 262;
    private const double PRICE_INTERVAL = 1;
    private const int POINTS_IN_FLIGHT = 8;

    [Set]
    private CanvasGroup _canvasGroupPopup = null!;

    [Set]
    private RowController _row = null!;

    [Set]
    private LockLineController _lockLineController = null!;

    [Set]
    private BuyCashItemResult _buyCashItemResult = null!;

    [Set]
    private RewardTooltip _tooltip = null!;

    [Set]
    private ToastMessage _toast = null!;

    [Set]
    private Slider _stepSlider = null!;

    [Set]
    private RectTransform _rewardDecoImage = null!;

    [Set]
    private List<LeafDecoAni> _leafDecoAnis = [];

    [Set]
    private Curve _curveShowDirecting = new(new(0, 0), new(1, 1));

    [Set]
    private float _showDirectingDuration = 0.25f;

    /// <summary>The picture comes nearer when the second row is open.</summary>
    [Set]
    private Vector2 _postReceivePosition;

    [Set]
    private float _postReceiveScale = 1;

    // only where a pass has several steps, or sells the way to the next present
    [Set]
    private PurchaseStepController? _purchaseStepController = null;

    [Set]
    private Button? _passSkipButton = null;

    [Set]
    private CurrencyView? _passSkipCurrencyView = null;

    [Set]
    private CurrencyHUD? _currencyHUD = null;

    [Set]
    private RecieveMoneyController? _pointFlight = null;

    /// <summary>
    /// The scroll offset at which each step was left. Show clears it, since the same indices mean
    /// other steps in another pass.
    /// </summary>
    private readonly Dictionary<int, float> _lastPositionByStep = [];
    /// <summary>
    /// Null until the first ShowStep; later steps and passes refill the same list.
    /// </summary>
    private RecyclingScrollView<RowController, PassRow>? _rows;
    private PassBase _pass = null!;
    private Action? _onTaken;
    private int _selectedStep;
    private Vector2 _preReceivePosition;

    /// <summary>
    /// Looked up anew on each use, so it follows _selectedStep. Code that runs later must keep its
    /// own copy.
    /// </summary>
    private StepItemsData Step => _pass.Steps[_selectedStep];

    protected override void OnCreate()
    {
        // Kept before RefreshProgressUI first moves the picture; read afterwards, it might already
        // be the place for a purchased step.
        _preReceivePosition = _rewardDecoImage.AnchoredPosition;
        _purchaseStepController.Alive()?.Init(OnSelectStep);
        _currencyHUD.Alive()?.SetCurrencyType(ECurrencyType.Gem);
    }

    protected override void OnRelease() => _rows?.Release();

    /// <param name="onTaken">The player has taken presents.</param>
    public void Show(PassBase pass, Action onTaken)
    {
        (_pass, _onTaken) = (pass, onTaken);
        LocaleHelper.Localize(TMP_Title, pass.TitleKey);
        LocaleHelper.Localize(TMP_Desc, pass.DescKey);
        _lastPositionByStep.Clear();
        CloseBubbles();
        // Has to come before the first use of Step, which indexes with it.
        _selectedStep = pass.FindCurrentStep();
        _purchaseStepController.Alive()?.Show(_selectedStep, pass.Steps.Count);
        // If the level last shown has no row, the list opens at the current stage and nothing is
        // left to animate. If it was row 3 and the player is now at row 5, the list opens at 3 and
        // OnAppeared plays 3 to 5.
        var seen = Step.IndexOf(pass.PrevShownLevel);
        ShowStep(seen < 0 ? Step.IndexOf(pass.CurrentStage) : seen);
        ScrollTo(_reachedRow);
    }

    public override IEnumerator Co_Appear()
    {
        LeafDecoAni.ShowAll(_leafDecoAnis, LEAF_DELAY * _showDirectingDuration);
        // The curve, held within 0 and 1, moves only the header; the fade follows the plain share
        // of time.
        return ViewUtil.Run(_showDirectingDuration, share => SetAppeared(Math.Clamp(_curveShowDirecting.At(share), 0, 1), share));
    }

    public override void AppearWithSkip() => SetAppeared(1, 1);

    /// <summary>What the player has reached since the last visit opens before his eyes.</summary>
    public void OnAppeared()
    {
        StartRoutine(Co_FillPrices());
        RefreshWithUnlockAnimation();
        // Must follow the call above, which may start the animation. While that runs the page
        // takes no input; ShowReached gives it back at the end.
        _canvasGroupPopup.Interactable = _coUnlockAnimation is null;
    }

    public void OnHidden()
    {
        // Goes before StopAllRoutines: merely stopping the animation would leave scrolling
        // switched off, the lock line halfway and the new level not marked as shown.
        EndUnlock();
        CloseBubbles();
        StopAllRoutines();
    }

    // ---- what it shows

    public void Refresh()
    {
        _rows?.RefreshAll();
        RefreshRedDot();
        RefreshProgressUI();
    }

    /// <param name="reachedRow">The last row without a lock.</param>
    private void ShowStep(int reachedRow)
    {
        // Set before the rows are filled, because ShowRow reads the reached row and the front
        // while the list draws them.
        SetReached(reachedRow);
        PlaceLockLine(reachedRow);
        var rows = Step.Data.Select(static (data, index) => new PassRow(index, data));
        if (_rows is null)
        {
            _rows = new RecyclingScrollView<RowController, PassRow>(SR_Items, _row, spacing: 0, TOP_HEIGHT, BOTTOM_HEIGHT);
            _rows.Init(rows, AddRow);
        }
        else
            _rows.SetData(rows);
        RefreshRedDot();
        RefreshProgressUI();
    }

    /// <summary>The lock and the shade lie over all rows.</summary>
    private void AddRow(RowController row)
    {
        row.Init(ShowRow, OnItemClick);
        RTF_LowerDimmed.Object.SetAsLastSibling();
        _lockLineController.Object.SetAsLastSibling();
    }

    private void ShowRow(RowController row)
    {
        // With row 2 reached the front is 2.5: row 2 is bright with its line half filled, row 3 is
        // dimmed with an empty line.
        row.Show(isDimmed: row.Index > _reachedRow, Step.Purchased);
        row.SetProgress(_front);
    }

    private void RefreshRedDot()
    {
        if (!_purchaseStepController.Exists())
            return;
        var stage = _pass.CurrentStage;
        // Goes through all steps, not just the selected one, so that a tab in the background also
        // shows that something is due.
        for (var i = 0; i < _pass.Steps.Count; i++)
            _purchaseStepController.ActiveRedDot(i, _pass.Steps[i].HasDueItem(stage));
    }

    private void RefreshProgressUI()
    {
        var progress = _pass.OnGetProgressInfo();
        _stepSlider.Value = progress.GetNormalizedProgress();
        TMP_StepCount.Write($"{progress.CurrentStep}");
        TMP_StepGauge.Write($"{((int)progress.CurrentValue).WithUnit()} / {((int)progress.MaxValue).WithUnit()}");

        ShowPrice();
        _rewardDecoImage.AnchoredPosition = Step.Purchased ? _postReceivePosition : _preReceivePosition;
        _rewardDecoImage.Object.LocalScale = new Vector3(Step.Purchased ? _postReceiveScale : 1);

        if (!_passSkipButton.Exists())
            return;
        var cost = _pass.CalculateSkipButtonCost();
        // No cost means there is nothing to skip and hides the button; the 0 below is then written
        // where it isn't seen.
        _passSkipButton.Object.SetActive(cost is not null);
        _passSkipCurrencyView.Alive()?.SetPrice(ECurrencyType.Gem, cost ?? 0);
    }

    /// <returns>The store knows it.</returns>
    private bool ShowPrice()
    {
        // A purchased step, or one without a product, has nothing to sell: the button goes, the
        // price is empty and the result is true, which lets Co_FillPrices end. False comes back
        // only when there is a product whose price can't be had yet.
        var product = Step.Purchased ? null : PassBase.ResolvePassProduct(Step);
        BTN_PurChase.Object.SetActive(product is not null);
        var price = "";
        var isKnown = product is null || PassBase.TryGetPrice(product, out price);
        TMP_Amount.Text = price;
        _buyCashItemResult.SetPrice(price);
        return isKnown;
    }

    /// <summary>The store may answer later than the page opens.</summary>
    private IEnumerator Co_FillPrices()
    {
        // Asks at once, then every second of unscaled time. ShowPrice also writes the price, so
        // the loop needs no step after it.
        while (!ShowPrice())
            yield return CoroutineUtil.WaitForSecondsUnscaled(PRICE_INTERVAL);
    }

    private void SetAppeared(float way, float alpha)
    {
        // Runs from 200 down to 80; halfway it stands at 140.
        RTF_Top.AnchoredPosition = RTF_Top.AnchoredPosition with { Y = float.Lerp(HEADER_BEGIN, HEADER_END, way) };
        _canvasGroupPopup.Alpha = alpha;
    }

    private void CloseBubbles()
    {
        _tooltip.Hide();
        _buyCashItemResult.Hide();
        RTF_Onboarding.Object.SetActive(false);
    }

    // ---- what the player does

    public override void OnButtonEvent(Button button)
    {
        if (button == BTN_PurChase)
            TryShowCashItemResult();
        else if (button == _passSkipButton)
        {
            // The points fly only if the pass accepts the click, and they start from the middle of
            // the button.
            if (_pass.OnPassSkipButtonClick())
                _pointFlight.Alive()?.Init(POINTS_IN_FLIGHT, button.Object.Rect!.Centre);
        }
        else if (button == BTN_OnboardingLeft)
        {
            // The second step of the onboarding: the first answer takes the presents, then the
            // other message with its own button replaces it.
            CheckAndReceiveRewards();
            Explain(BTN_OnboardingComplete, LocaleKey.POPUP_LEVEL_PASS_ONBOARDING_RIGHT, MESSAGE_HIGH);
        }
        else if (button == BTN_OnboardingComplete)
            RTF_Onboarding.Object.SetActive(false);
    }

    /// <summary>Leads to the first presents. A tap takes them.</summary>
    public void Explain()
    {
        // With nothing due there would be nothing to take, so the onboarding isn't shown.
        if (Step.HasDueItem(_pass.CurrentStage))
            Explain(BTN_OnboardingLeft, LocaleKey.POPUP_LEVEL_PASS_ONBOARDING_LEFT, MESSAGE_LOW);
    }

    private void Explain(Button answer, string localeKey, float y)
    {
        RTF_Onboarding.Object.SetActive(true);
        BTN_OnboardingLeft.Object.SetActive(answer == BTN_OnboardingLeft);
        BTN_OnboardingComplete.Object.SetActive(answer == BTN_OnboardingComplete);
        IMG_OnboardingMessageBG.Object.Rect!.AnchoredPosition = new Vector2(0, y);
        LocaleHelper.Localize(TMP_OnboardingMessage, localeKey);
    }

    private void OnSelectStep(int step)
    {
        if (step == _selectedStep)
            return;
        // While _selectedStep is still the old one: ShowReached looks up its row through Step, and
        // the running animation holds row numbers of the old step.
        EndUnlock();
        // Read before ShowStep puts other rows into the list.
        _lastPositionByStep[_selectedStep] = Offset;
        _selectedStep = step;
        // Starts at the current stage, so a change of tab plays no unlock animation.
        ShowStep(Step.IndexOf(_pass.CurrentStage));
        if (_lastPositionByStep.TryGetValue(step, out var offset))
            MoveTo(offset);
        else
            ScrollTo(_reachedRow);
    }

    /// <summary>Takes all that can be taken, or tells what it is and what opens it.</summary>
    private void OnItemClick(ItemController cell, ItemData item)
    {
        // Three outcomes. A due item that is free, or paid in a purchased step, takes everything
        // due. A due paid item in an unpurchased step opens the offer. The tooltip is for items
        // not yet due, and for those where there is no product to offer.
        var isDue = item.IsDue(_pass.CurrentStage);
        if (isDue && (!item.IsPaid || Step.Purchased))
            CheckAndReceiveRewards();
        else if (!isDue || !TryShowCashItemResult())
            _tooltip.Show(cell.RewardSlot, _tooltip.Object.Parent!.Rect!, TOOLTIP_ABOVE);
    }

    private void CheckAndReceiveRewards()
    {
        EndUnlock();
        // Comes before Refresh and the callback, so that rows, red dots and tabs are redrawn from
        // the state after the taking.
        var rewards = _pass.OnReceiveRewards(Step);
        Refresh();
        _onTaken?.Invoke();
        RewardResultView.Show(rewards, null);
    }

    /// <summary>All that the second row of the step brings.</summary>
    private bool TryShowCashItemResult()
    {
        // False tells OnItemClick that no offer was opened, and it shows the tooltip instead.
        if (Step.Purchased || PassBase.ResolvePassProduct(Step) is null)
            return false;
        // The lambda below runs when the player confirms. This copy keeps it on the step whose
        // rewards were listed, even if Step has moved on.
        var step = Step;
        var rewards = RewardResultView.SortRewardList(RewardResultView.GetGroupedRewards(step.Data.Select(static row => row.Item2.Reward)));
        _buyCashItemResult.Show(rewards, () => PassBase.OnTryBuyProduct(step, OnPurchaseComplete));
        return true;
    }

    private void OnPurchaseComplete(bool isBought)
    {
        // The store may answer when the page is already hidden or destroyed; then nothing here is
        // touched.
        if (!Object.Exists() || !Object.ActiveInHierarchy)
            return;
        // A failed purchase leaves the offer open, so the player can try again from there.
        if (!isBought)
        {
            _toast.Show(LocaleKey.TOAST_PURCHASE_FAIL.Locale());
            return;
        }
        _buyCashItemResult.Hide();
        Refresh();
        _onTaken?.Invoke();
    }
}
