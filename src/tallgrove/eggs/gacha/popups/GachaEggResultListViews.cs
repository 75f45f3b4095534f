using System.Numerics;

namespace Tallgrove.Eggs;

/// <summary>Cards that appear one by one. A tap on one that has nothing to tell is meant for the page.</summary>
public abstract class GachaEggResultListView : UIBase, IClickable
{
    [Set]
    private float _directInterval = 0.05f;

    private IReadOnlyList<GachaEggResultCardView> _cards = [];
    private Action? _onPlayCardSFX;
    private Action? _onClickScreen;
    private int _shownCount;
    private double _nextDirectableAt;

    protected Action<int>? OnClickAllyDetailCard { get; private set; }
    public bool IsDirecting => _shownCount < _cards.Count;

    public void Init(Action onPlayCardSFX, Action<int> onClickAllyDetailCard, Action onClickScreen) =>
        (_onPlayCardSFX, OnClickAllyDetailCard, _onClickScreen) = (onPlayCardSFX, onClickAllyDetailCard, onClickScreen);

    public void OnClick(Pointer pointer) => _onClickScreen?.Invoke();

    public void SetView(IReadOnlyList<ResultCardInfo> infos) => (_cards, _shownCount, _nextDirectableAt) = (Lay(infos), 0, 0);

    /// <summary>In every frame.</summary>
    public virtual void UpdateContents()
    {
        if (!IsDirecting || Time.UnscaledNow < _nextDirectableAt)
            return;
        _nextDirectableAt = Time.UnscaledNow + _directInterval;
        _cards[_shownCount++].Activate(skip: false);
        _onPlayCardSFX?.Invoke();
        Follow(_shownCount - 1);
    }

    public virtual void SkipDirect()
    {
        while (IsDirecting)
            _cards[_shownCount++].Activate(skip: true);
    }

    /// <returns>In the order in which they appear.</returns>
    protected abstract IReadOnlyList<GachaEggResultCardView> Lay(IReadOnlyList<ResultCardInfo> infos);

    /// <summary>Keeps the newest card in view.</summary>
    protected virtual void Follow(int index) { }
}

/// <summary>A few large cards, in one row or in two.</summary>
public sealed partial class GachaEggResultSimpleListView : GachaEggResultListView
{
    public const int MOST_CARDS = 6;

    private const int MOST_IN_A_ROW = 3;

    /// <summary>Those of the upper row first, each in a place of its own.</summary>
    [Set]
    private List<GachaEggResultCardView> _views = [];

    protected override IReadOnlyList<GachaEggResultCardView> Lay(IReadOnlyList<ResultCardInfo> infos)
    {
        var upper = infos.Count <= MOST_IN_A_ROW ? infos.Count : (infos.Count + 1) / 2;
        var shown = new List<GachaEggResultCardView>();
        for (var i = 0; i < _views.Count; i++)
        {
            var index = i < MOST_IN_A_ROW ? i : upper + i - MOST_IN_A_ROW;
            var isShown = index < infos.Count && (i >= MOST_IN_A_ROW || i < upper);
            _views[i].Object.Parent!.SetActive(isShown);
            if (!isShown)
                continue;
            _views[i].Init(OnClickAllyDetailCard);
            _views[i].SetView(infos[index]);
            shown.Add(_views[i]);
        }
        return shown;
    }
}

/// <summary>
/// Many cards in a list that scrolls along while they appear. There are never so many that it would have to recycle them.
/// </summary>
public sealed partial class GachaEggResultRecyclingListView : GachaEggResultListView
{
    private const float SCROLL_SPEED = 6;

    [Set]
    private ScrollView _scrollRect = null!;

    [Set]
    private GachaEggResultCardView _originView = null!;

    private Rows<GachaEggResultCardView>? _rows;
    private float _goal = 1;
    private bool _isFollowing;

    public override void UpdateContents()
    {
        base.UpdateContents();
        if (!_isFollowing)
            return;
        var now = _scrollRect.NormalisedPosition.Y;
        _scrollRect.NormalisedPosition = new Vector2(0, float.Lerp(now, _goal, MathF.Min(1, SCROLL_SPEED * Time.UnscaledDelta)));
        _isFollowing = IsDirecting || MathF.Abs(now - _goal) > 0.002f; // then the player may look for himself
    }

    public override void SkipDirect()
    {
        base.SkipDirect();
        (_isFollowing, _goal) = (true, 0);
    }

    protected override IReadOnlyList<GachaEggResultCardView> Lay(IReadOnlyList<ResultCardInfo> infos)
    {
        (_rows ??= new Rows<GachaEggResultCardView>(_originView)).Show(
            infos,
            (card, info) =>
            {
                card.Init(OnClickAllyDetailCard);
                card.SetView(info);
            }
        );
        (_isFollowing, _goal) = (true, 1);
        _scrollRect.NormalisedPosition = new Vector2(0, 1);
        return _rows.Shown;
    }

    /// <summary>The list moves once the first screen is full.</summary>
    protected override void Follow(int index)
    {
        var card = _rows!.Shown[index].Object.Rect!;
        var content = _scrollRect.Content!;
        var hidden = content.Height - _scrollRect.Viewport!.Height;
        var below = content.ToLocal(card.Position).Y - card.Height / 2 - content.Rect.Min.Y; // what still lies under it
        if (hidden > 0)
            _goal = Math.Clamp(below / hidden, 0, _goal);
    }
}
