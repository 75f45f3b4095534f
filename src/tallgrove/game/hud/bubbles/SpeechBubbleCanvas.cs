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
    private const float MARGIN = 12, TAIL_REACH = 44, MOST_COVERED = 40, BARS = 128;

    private AtPoint _place = null!;

    public void Show(SceneObject followingTf, string text)
    {
        _place = Object.GetOrAdd<AtPoint>();
        _place.Target = followingTf;
        TMP_Chat.Text = text;
        Object.SetActive(true);
        Interface.RebuildNow(RTF_Box);
    }

    /// <summary>The bubble leans over its tail, inwards at the edge and away from what stands there. Nobody is heard from outside, or from behind the cards and the bars at the top.</summary>
    protected override void OnLateUpdate()
    {
        var (x, half) = (RTF_Self.Position.X, RTF_Box.Width / 2);
        var shift = Math.Clamp(x, half + MARGIN, Math.Max(half, Interface.Size.X - half) - MARGIN) - x;
        Lean(shift, half);
        Lean(shift + TakenPlaces.GetWayAside(RTF_Box.Bounds).X + EdgePointerView.GetWayAside(RTF_Box.Bounds).X, half);
        CVG_Content.Object.SetActive(x > MARGIN + TAIL_REACH && x < Interface.Size.X - MARGIN - TAIL_REACH
            && RTF_Box.Bounds.Top < Interface.Size.Y - BARS && TakenPlaces.GetWayAside(RTF_Box.Bounds).Length() < MOST_COVERED);
    }

    private void Lean(float shift, float half) => RTF_Box.AnchoredPosition = RTF_Box.AnchoredPosition with { X = Math.Clamp(shift, TAIL_REACH - half, half - TAIL_REACH) };

    public void Hide() => Object.SetActive(false);
}
