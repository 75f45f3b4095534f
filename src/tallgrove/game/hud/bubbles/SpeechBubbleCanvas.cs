namespace Tallgrove.Game;

/// <summary>Holds the bubbles of all who speak.</summary>
public sealed class SpeechBubbleCanvas : BehaviourBase
{
    private const string PATH = "SpeechBubble/SpeechBubbleView";

    [Set] private int _capacity = 8;
    [Set] private CanvasGroup _canvasGroup = null!;

    private ObjectPool<SpeechBubbleView>? _pool;

    public void Init()
    {
        if (!Assets.Load<SpeechBubbleView>(PATH).Exists(out var template))
            Log.Error("prefab이 null입니다.");
        else
            _pool ??= new ObjectPool<SpeechBubbleView>(template, Object, _capacity);
    }

    public void Release()
    {
        _pool?.Clear();
        _pool = null;
    }

    public SpeechBubbleView? Get() => _pool?.Get(growCapacity: true);
    public void Return(SpeechBubbleView view) => _pool?.Return(view);
    public void SetVisible(bool isVisible) => _canvasGroup.Alpha = isVisible ? 1 : 0;
}

/// <summary>Grows with what is said, and stays over who says it.</summary>
public sealed partial class SpeechBubbleView : UIBase
{
    private const float MARGIN = 12, TAIL_REACH = 44;

    private AtPoint _place = null!;
    private bool _isPlayers;

    public void Show(SceneObject followingTf, string text)
    {
        _place = Object.GetOrAdd<AtPoint>();
        _place.Target = followingTf;
        _isPlayers = followingTf.GetInParents<PlayableCharacter>(includeInactive: true) is not null;
        TMP_Chat.Text = text;
        Object.SetActive(true);
        Interface.RebuildNow(RTF_Box);
    }

    /// <summary>
    /// The bubble leans over its tail, so that it lies between the columns of buttons and cards, and beside the player.
    /// Nobody is heard from where it cannot: from outside, or from behind the bars at the top.
    /// </summary>
    protected override void OnLateUpdate()
    {
        var (x, half, shift) = (RTF_Self.Position.X, RTF_Box.Width / 2, RTF_Box.AnchoredPosition);
        var box = new Rect(x + shift.X - half, RTF_Self.Position.Y + shift.Y, RTF_Box.Width, RTF_Box.Height); // at its full size, also while it grows
        var room = MainScreen.IsHidden ? (0, Interface.Size.X) : TakenPlaces.GetRoom(box); // in a film nothing else is there
        EdgePointerView.Narrow(box, ref room);
        var (least, most) = (room.Left + MARGIN + half, room.Right - MARGIN - half);
        var isFitting = least <= most && box.Top < Interface.Size.Y - TakenPlaces.BARS;
        var centre = isFitting ? Math.Clamp(x, least, most) : x;
        if (isFitting && !_isPlayers && TakenPlaces.OfPlayer is { } player && player.Y < box.Top && player.Top > box.Y
            && player.X < centre + half && player.Right > centre - half)
        {
            var (left, right) = (player.X - half, player.Right + half);
            centre = right > most || left >= least && x - left < right - x ? left : right;
            isFitting = centre >= least && centre <= most;
        }
        isFitting &= MathF.Abs(centre - x) <= half - TAIL_REACH;
        CVG_Content.Object.SetActive(isFitting);
        if (isFitting)
            RTF_Box.AnchoredPosition = RTF_Box.AnchoredPosition with { X = centre - x };
    }

    public void Hide() => Object.SetActive(false);
}
