/*
 * Shows the odds of one egg as frames of rows. TryRefresh looks up the egg by its ID, turns each
 * bundle of probability lines into rows and hands them to GachaEggProbPopupView, which fills one
 * frame per bundle, and each frame fills one column view per row. Lines that cannot be resolved
 * give null and are left out on the way, and so are bundles without rows. The rarity in a row
 * later decides whether it is drawn as an ally card or as a plain icon.
 */
using System.Globalization;

namespace Tallgrove.Eggs;

/// <summary>A line of the odds.</summary>
/// <param name="Rarity">Of the one friend it stands for; else unknown.</param>
public sealed record GachaEggRewardData(
    Sprite? Icon,
    string Name,
    int CountMin,
    int CountMax,
    string Probability,
    EAllyRarityType Rarity = EAllyRarityType.Unknown
);

/// <summary>Who hides in an egg, and how often.</summary>
public sealed class GachaEggProbPopup
    : PopupBase<
        GachaEggProbPopup.PopupContext,
        GachaEggProbPopupView,
        PopupViewEmptyContext,
        GachaEggProbPopupView.EEvent,
        GachaEggProbPopup.PopupData
    >,
        IAutoPlayable
{
    /// <summary>
    /// The placeholder takes the name of the rarity, so Legendary leads to
    /// EggHatcher/CardProbIcons/Icn_Card_Legendary. Renaming an enum member changes the path.
    /// </summary>
    private const string RARITY_ICON_PATH = "EggHatcher/CardProbIcons/Icn_Card_{0}";

    public sealed class PopupContext : PopupContextBase;

    public sealed class PopupData : IPopupData
    {
        /// <summary>
        /// The default of -1 stands for no egg chosen; Clear returns to it.
        /// </summary>
        public int EggId { get; set; } = -1;

        /// <summary>How long the egg is offered.</summary>
        public Func<TimeSpan>? GetRemainTime { get; set; }

        public void Clear() => (EggId, GetRemainTime) = (-1, null);
    }

    protected override string ViewPrefabPath => "GachaEgg/GachaEggProbPopupView";

    protected override PopupViewEmptyContext GenerateViewContext() => new();

    public override bool TryRefresh()
    {
        // Needs the egg, its probability group and a set of bundles from GetABGroup; if one is
        // missing, the popup logs the ID and reports failure.
        if (StaticsGachaEgg.Get(Data.EggId) is not { ProbGroup: { } odds } egg || odds.GetABGroup() is not { } bundles)
        {
            Log.Warning($"[GachaEggProbPopup.PreparePopupData] 알 데이터를 찾을 수 없습니다. eggId: {Data.EggId}");
            return false;
        }
        var sprite = SimpleResourcePool<Sprite>.GetResource(egg.NonOutlineSpritePath);
        // Still lazy here; the spread in the call below runs it once and creates the rows.
        var rewards = bundles.Select(bundle => CreateRewardDatas(egg, bundle)).Where(static rows => rows.Count > 0);
        View.SetProbPopupInfo(egg.EggNameLocale.Locale(), sprite, Data.GetRemainTime, [.. rewards]);
        return true;
    }

    /// <summary>
    /// Both the close button and the dimmed background close the popup, so the event type is not
    /// looked at.
    /// </summary>
    protected override void OnEvent(GachaEggProbPopupView.EEvent eventType, object? param) => Hide();

    /// <summary>
    /// OfType drops the nulls of unresolved lines, and the count check drops rows that could bring
    /// nothing at most.
    /// </summary>
    private static List<GachaEggRewardData> CreateRewardDatas(GachaEggDef egg, IEnumerable<GachaProbDef> lines) =>
        [.. lines.Select(line => CreateRewardData(egg, line)).OfType<GachaEggRewardData>().Where(static row => row.CountMax > 0)];

    private static GachaEggRewardData? CreateRewardData(GachaEggDef egg, GachaProbDef line)
    {
        if (StaticsGachaReward.Get(line.RewardId) is not { } reward)
            return null;
        // The order of the two currency cases matters: the one with the condition must come first,
        // or the general one would take dynamic currency too and show its IDs as amounts.
        return line.RewardType switch
        {
            EGachaProbType.AllyGrade => OfRarity((EAllyRarityType)line.RewardParam, reward, line),
            EGachaProbType.Currency when reward.RewardType == EGachaRewardType.Currency_Dynamic => OfDynamicCurrency(reward, line),
            EGachaProbType.Currency => OfCurrency((ECurrencyType)reward.RewardID, reward.MinCount, reward.MaxCount, line),
            EGachaProbType.Select_Pickup => OfChosenAlly(egg, reward, line),
            _ => null,
        };
    }

    /// <summary>
    /// The row keeps the default rarity Unknown, since it stands for a whole grade and not for one
    /// ally. It is therefore drawn with an icon instead of a character card.
    /// </summary>
    private static GachaEggRewardData OfRarity(EAllyRarityType rarity, GachaRewardDef reward, GachaProbDef line)
    {
        var icon = SimpleResourcePool<Sprite>.GetResource(string.Format(CultureInfo.InvariantCulture, RARITY_ICON_PATH, rarity));
        return new(icon, AllyHelper.GetRarityText(rarity), reward.MinCount, reward.MaxCount, line.ProbStr);
    }

    private static GachaEggRewardData? OfDynamicCurrency(GachaRewardDef reward, GachaProbDef line)
    {
        // For dynamic currency MinCount and MaxCount are not amounts but keys of dynamic
        // definitions, which hold the currency and the amount.
        if (RewardManager.GetDynamicDef(reward.MinCount) is not { } least)
            return null;
        // A missing upper definition gives 0, and CreateRewardDatas then drops the row because its
        // CountMax is not above 0.
        var most = RewardManager.GetDynamicDef(reward.MaxCount)?.Amount ?? 0;
        return OfCurrency(least.CurrencyType, least.Amount, most, line);
    }

    private static GachaEggRewardData OfCurrency(ECurrencyType currency, int min, int max, GachaProbDef line) =>
        new(CurrencyHelper.LoadThumbnail(currency), CurrencyHelper.GetCurrencyLocale(currency), min, max, line.ProbStr);

    private static GachaEggRewardData? OfChosenAlly(GachaEggDef egg, GachaRewardDef reward, GachaProbDef line)
    {
        // Only the first pity entry with a pickup reward counts; an egg without one gets no row
        // for this line.
        if (egg.PityGroup?.FirstOrDefault(static pity => pity.HasPickupReward) is not { } pity)
            return null;
        // Takes the first ally the player has selected, or -1 when none is selected. If no
        // definition is found, the row shows the unknown thumbnail and the text for an open
        // choice.
        var chosen = StaticsAlly.GetDef(GachaEggManager.GetPitySelectedAllyIDs(egg.ID, pity.ID) is [var first, ..] ? first : -1);
        var (icon, name, rarity) = chosen is null
            ? (AllyHelper.GetUnknownAllyThumbnail(), LocaleKey.PICKUP_UNSELECTED.Locale(), EAllyRarityType.Unknown)
            : (GachaEggHelper.LoadAllyThumbnail(chosen.ID), chosen.NameLocale.Locale(), chosen.Rarity);
        return new(icon, name, reward.MinCount, reward.MaxCount, line.ProbStr, rarity);
    }
}

public sealed partial class GachaEggProbPopupView : ScalingPopupView<PopupViewEmptyContext, GachaEggProbPopupView.EEvent>
{
    public enum EEvent
    {
        None = 0,
        Click_Dimmed = 1,
        Click_Close = 2,
    }

    [Set]
    private Image _eggImage = null!;

    [Set]
    private Label _eggNameText = null!;

    [Set]
    private Label _timeText = null!;

    [Set]
    private SceneObject _policyObj = null!;

    [Set]
    private SceneObject _timeObj = null!;

    [Set]
    private SceneObject _framesLayout = null!;

    [Set]
    private GachaEggProbFrameView _frameView = null!;

    /// <summary>
    /// Created at the first showing and reused afterwards, with _frameView as the pattern for each
    /// frame.
    /// </summary>
    private Rows<GachaEggProbFrameView>? _probFrameViews;
    private Func<TimeSpan>? _getRemainTime;

    public void SetProbPopupInfo(
        string eggName,
        Sprite? eggSprite,
        Func<TimeSpan>? getRemainTime,
        IReadOnlyList<List<GachaEggRewardData>> bundles
    )
    {
        (_eggNameText.Text, _eggImage.Sprite, _getRemainTime) = (eggName, eggSprite, getRemainTime);
        // Without a clock the comparison with null is false, so an egg with no time limit shows
        // the policy instead of the time, as does one with no time left.
        var isTimed = getRemainTime?.Invoke() > TimeSpan.Zero;
        _timeObj.SetActive(isTimed);
        _policyObj.SetActive(!isTimed);
        (_probFrameViews ??= new Rows<GachaEggProbFrameView>(_frameView, _framesLayout)).Show(
            bundles,
            static (frame, rows) => frame.SetRows(rows)
        );
    }

    protected override void OnUpdate()
    {
        // The clock is asked again on each update, but only while the time panel is on.
        if (_getRemainTime is not null && _timeObj.ActiveSelf)
            _timeText.Text = _getRemainTime().GetFormattedTime_MMSS();
    }

    /// <summary>
    /// Any button other than the close button counts as the dimmed background.
    /// </summary>
    public override void OnButtonEvent(Button button) => DoEvent(button == BTN_Close ? EEvent.Click_Close : EEvent.Click_Dimmed);
}

/// <summary>What one draw can bring.</summary>
public sealed partial class GachaEggProbFrameView : UIBase
{
    private const float PROB_COLUMN_HEIGHT = 70;

    [Set]
    private GachaEggProbColumnView _columnView = null!;

    private Rows<GachaEggProbColumnView>? _childColumns;

    public void SetRows(List<GachaEggRewardData> rows)
    {
        (_childColumns ??= new Rows<GachaEggProbColumnView>(_columnView, RTF_ProbsLayout.Object)).Show(
            rows,
            static (column, row) => column.Init(row)
        );
        // Runs after Show, because Shown must already hold a column for each row. The second,
        // fourth and so on get a background, which makes stripes.
        for (var i = 0; i < rows.Count; i++)
            _childColumns.Shown[i].SetBackgroundVisible(i % 2 == 1);
        // The frame's height follows from the number of rows: 5 rows give 5 * 70 = 350.
        Object.Rect!.Height = rows.Count * PROB_COLUMN_HEIGHT;
    }
}

public sealed partial class GachaEggProbColumnView : UIBase
{
    private const float LINE_FEED_PREFERRED_WIDTH = 130;

    [Set]
    private Image _decoBackImage = null!;

    [Set]
    private CharacterCard _characterCard = null!;

    public void Init(GachaEggRewardData row)
    {
        // A known rarity means the row stands for one ally; such a row uses the character card,
        // the others the icon.
        var isAlly = row.Rarity != EAllyRarityType.Unknown;
        GO_Ally.SetActive(isAlly);
        IMG_Icon.Object.SetActive(!isAlly);
        if (isAlly)
            _characterCard.SetCard(row.Rarity, row.Icon);
        else
            IMG_Icon.Sprite = row.Icon;
        (TMP_Grade.Text, TMP_Prob.Text) = (row.Name, row.Probability);
        TMP_Amount.Text = $"x{row.CountMin.ToStringWithUnit()}~{row.CountMax.ToStringWithUnit()}";
        // The width can be measured only after the text is set. If it is over 130, a line break
        // before the tilde moves the upper amount to a second line.
        if (TMP_Amount.PreferredSize.X > LINE_FEED_PREFERRED_WIDTH)
            TMP_Amount.Text = TMP_Amount.Text.Replace("~", "\n~");
    }

    /// <summary>
    /// Changes only the alpha and keeps the colour. Columns can be reused, so both states have to
    /// be set.
    /// </summary>
    public void SetBackgroundVisible(bool isVisible) => _decoBackImage.Colour = _decoBackImage.Colour.WithAlpha(isVisible ? 1 : 0);
}
