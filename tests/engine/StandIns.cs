/*
 * Gives the example content the views, components and data types it refers to. Their private
 * fields marked Set are filled from that content, and nothing here assigns them beyond a default.
 * Tests read them through the public properties, so a renamed field has to be renamed in the
 * content too.
 */
namespace Corvane.Engine.Tests;

// what the example files in content/ expect of a game

public partial class BotAbilityCellView : UIBase
{
    [Set]
    private float _pulseSeconds;

    [Set]
    private Curve? _pulseCurve;

    public (float, Curve?) Pulse => (_pulseSeconds, _pulseCurve);
}

public partial class HatcherSignView : UIBase;

public sealed class EggHatcher : SceneComponent
{
    [Set]
    private int _id;

    [Set]
    private SceneObject? _eggAnchor;

    [Set(IsPath = true)]
    private string _popup = "";

    /// <summary>
    /// Not marked Set, so it is ordinary state that code may change.
    /// </summary>
    public int Visitors { get; set; }
    public (int Id, SceneObject? Anchor, string Popup) Settings => (_id, _eggAnchor, _popup);
}

public sealed class ChapterLoader : SceneComponent
{
    [Set]
    private int _order;

    [Set]
    private Light? _mainLight;

    public (int, Light?) Settings => (_order, _mainLight);
}

public enum BotCategory
{
    None,
    CargoBot,
    HunterBot,
}

public sealed class BotShopViewInfos
{
    /// <summary>
    /// The property: target puts Set on the generated property; without it the attribute would go
    /// to the constructor's parameter.
    /// </summary>
    public record AbilityCellBg(BotCategory CategoryType, [property: Set(IsPath = true)] string BgPath);

    /// <summary>
    /// Starts empty, so Backgrounds is an empty list, not null, when the content names none.
    /// </summary>
    [Set]
    private List<AbilityCellBg> _abilityCellBgInfos = [];

    public Colour CostEnoughTextColor;
    public Colour CostNotEnoughTextColor;
    public IReadOnlyList<AbilityCellBg> Backgrounds => _abilityCellBgInfos;
}

public partial class ShelfView : UIBase
{
    [Set]
    private HatcherSignView _sign;

    [Set]
    private List<Button> _tabs = [];

    public HatcherSignView Sign => _sign;
    public IReadOnlyList<Button> Tabs => _tabs;
}
