namespace Tallgrove.UI;

/// <summary>Something that the game can press by itself while it plays alone.</summary>
public interface IAutoPlayable
{
    /// <summary>Only the highest are played.</summary>
    int GetOrder();
    bool IsActive { get; }
    bool IsReady { get; }

    /// <summary>Acts once, then calls back, also when there was nothing to do.</summary>
    void AutoPlay(Action? onDone);
}
