namespace Tallgrove.Game;

/// <summary>Holds the bubbles of all who speak.</summary>
public sealed class SpeechBubbleCanvas : BehaviourBase
{
    private const string PATH = "SpeechBubble/SpeechBubbleView";

    [Set]
    private int _capacity = 8;

    [Set]
    private CanvasGroup _canvasGroup = null!;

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
    private const float MARGIN = 12;
    private const float TAIL_REACH = 44;

    public void Show(SceneObject followingTf, string text)
    {
        Object.GetOrAdd<AtPoint>().Target = followingTf;
        TMP_Chat.Text = text;
        Object.SetActive(true);
        Interface.RebuildNow(RTF_Box);
    }

    /// <summary>What is said leans over its tail as far as it can, beside the columns of buttons and cards.</summary>
    protected override void OnLateUpdate()
    {
        var (mouth, half) = (RTF_Self.Position, RTF_Box.Width / 2);
        var place = RTF_Box.AnchoredPosition;
        var room = MainScreen.IsHidden
            ? (Left: 0, Right: Interface.Size.X)
            // in a film nothing else is there
            : TakenPlaces.GetRoom(new Rect(mouth.X - half, mouth.Y + place.Y, RTF_Box.Width, RTF_Box.Height));
        var (least, most) = (room.Left + MARGIN + half, room.Right - MARGIN - half);
        var (lean, reach) = (least <= most ? Math.Clamp(mouth.X, least, most) - mouth.X : 0, MathF.Max(0, half - TAIL_REACH));
        RTF_Box.AnchoredPosition = place with { X = Math.Clamp(lean, -reach, reach) };
    }

    public void Hide() => Object.SetActive(false);
}
