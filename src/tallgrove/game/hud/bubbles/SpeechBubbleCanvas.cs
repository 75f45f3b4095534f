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
    public void Show(SceneObject followingTf, string text)
    {
        Object.GetOrAdd<AtPoint>().Target = followingTf;
        TMP_Chat.Text = text;
        Object.SetActive(true);
        Interface.RebuildNow(RTF_Box);
    }

    public void Hide() => Object.SetActive(false);
}
