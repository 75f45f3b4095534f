using System.Collections;

namespace Tallgrove.Allies;

/// <summary>A panel that moves by clips, which are called like the members of <typeparamref name="T"/>.</summary>
public interface IAnimateView<T>
    where T : struct, Enum
{
    ClipPlayer? ViewAnimation { get; }

    /// <summary>Ends the movement that runs, and keeps this one. None: it is over.</summary>
    void SwapCoroutine(IEnumerator? routine);
    void OnEnterAnimate(T clip) { }
    void OnUpdateAnimate(T clip) { }
    void OnExitAnimate(T clip) { }
}

public static class AnimateViewExtension
{
    private static readonly LogClassPrinter _logger = new("AnimateViewExtension", "13af32");

    public static void Animate<T>(this IAnimateView<T> animateView, T clip, Action? doneCallback = null)
        where T : struct, Enum => animateView.SwapCoroutine(Co_Animate(animateView, clip, doneCallback));

    private static IEnumerator Co_Animate<T>(IAnimateView<T> view, T clip, Action? doneCallback)
        where T : struct, Enum
    {
        if (!view.ViewAnimation.Exists(out var player))
        {
            _logger.Error(nameof(Co_Animate), "animateView.ViewAnimation이 null입니다.");
            yield break;
        }
        view.OnEnterAnimate(clip);
        player.Play($"{clip}");
        while (player.IsPlaying)
        {
            yield return null;
            view.OnUpdateAnimate(clip);
        }
        doneCallback?.Invoke();
        view.OnExitAnimate(clip);
        view.SwapCoroutine(null);
    }
}
