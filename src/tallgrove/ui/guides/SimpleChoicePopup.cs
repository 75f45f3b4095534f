/*
 * Asks a question with a left and a right answer and runs the callback of the one tapped.
 * CommonGuideManager fills PopupData, TryRefresh passes it to the view, and OnEvent turns taps
 * into callbacks and Hide. The left callback decides by its result whether the popup closes, while
 * the right one and the close button end it in any case.
 */
namespace Tallgrove.UI;

/// <summary>A question with two answers, above all other popups. <see cref="CommonGuideManager"/> asks it.</summary>
public sealed class SimpleChoicePopup
    : PopupBase<
        SimpleChoicePopup.PopupContext,
        SimpleChoicePopupView,
        PopupViewEmptyContext,
        SimpleChoicePopupView.EEvent,
        SimpleChoicePopup.PopupData
    >,
        IAutoPlayable
{
    public sealed class PopupContext : PopupContextBase;

    public sealed class PopupData : IPopupData
    {
        /// <summary>True closes the popup.</summary>
        public Func<bool>? OnLeftButton { get; set; }
        public Func<bool>? OnRightButton { get; set; }
        public string? TitleLocaleKey { get; set; }
        public string? DescLocaleKey { get; set; }
        public string? LeftButtonLocaleKey { get; set; }
        public string? RightButtonLocaleKey { get; set; }
        public bool IsShowCloseButton { get; set; } = true;
        public SimpleChoicePopupView.ELayoutPreset LayoutPreset { get; set; }
        public ECurrencyType CurrencyType { get; set; } = ECurrencyType.Unknown;
        public int CurrencyAmount { get; set; }

        public void Clear()
        {
            (OnLeftButton, OnRightButton) = (null, null);
            (TitleLocaleKey, DescLocaleKey, LeftButtonLocaleKey, RightButtonLocaleKey) = (null, null, null, null);
            (IsShowCloseButton, LayoutPreset, CurrencyType, CurrencyAmount) = (true, default, ECurrencyType.Unknown, 0);
        }
    }

    public override bool IsSystemPopup => true;

    /// <summary>
    /// Without a hierarchy the base is not asked, and the popup sorts at the lowest order there is.
    /// </summary>
    public override int GetOrder() => HasHierarchy ? base.GetOrder() : int.MinValue;

    protected override string ViewPrefabPath => "UI/SimpleChoicePopupView";
    /// <summary>
    /// Button names in the view. BTN_Left is not among them, so automatic play is not pointed at
    /// the left answer.
    /// </summary>
    protected override string[] AutoPlayButtons => ["BTN_Right", "BTN_Close", "BTN_Dimd"];

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        // Empty button keys count like missing ones and fall back to the common texts. Texts go in
        // before SetLayout, which measures the description.
        View.SetTexts(
            Data.TitleLocaleKey,
            Data.DescLocaleKey,
            string.IsNullOrEmpty(Data.LeftButtonLocaleKey) ? LocaleKey.DL_POPUP_OK : Data.LeftButtonLocaleKey,
            string.IsNullOrEmpty(Data.RightButtonLocaleKey) ? LocaleKey.DL_POPUP_NOT_NOW : Data.RightButtonLocaleKey
        );
        View.SetShowCloseButton(Data.IsShowCloseButton);
        View.SetLayout(Data.LayoutPreset, Data.CurrencyType, Data.CurrencyAmount);
        return true;
    }

    protected override void OnEvent(SimpleChoicePopupView.EEvent eventType, object? param)
    {
        switch (eventType)
        {
            case SimpleChoicePopupView.EEvent.Click_Right:
                // The result is ignored here; the callback runs for its effect, before the popup
                // goes.
                Ask(Data.OnRightButton);
                Hide();
                break;
            // The left callback runs inside the case guard. True falls to Hide; false matches no
            // other case, so the popup stays and can be tapped again.
            case SimpleChoicePopupView.EEvent.Click_Left when Ask(Data.OnLeftButton):
            case SimpleChoicePopupView.EEvent.Click_Close:
                Hide();
                break;
        }
    }

    /// <summary>An answer that fails must not leave the question standing for ever.</summary>
    private static bool Ask(Func<bool>? answer)
    {
        // Set before the call, because a callback that throws never reaches the assignment: isDone
        // then keeps its true and the popup closes. Without a callback both steps give false, so a
        // left tap leaves the popup open.
        var isDone = answer is not null;
        Guard.Try(() => isDone = answer?.Invoke() ?? false);
        return isDone;
    }
}
