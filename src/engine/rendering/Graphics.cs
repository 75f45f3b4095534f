namespace Corvane.Engine;

public enum Quality { Low, Medium, High }

/// <summary>How much the picture may cost.</summary>
public static class Graphics
{
    /// <summary>Until the player chooses: without a graphics card all drawing is done by the processor, so the least.</summary>
    [Lasting] public static Quality Advised { get; internal set; } = Quality.High;

    public static Quality Quality { get; set; } = Advised;

    static Graphics() => Restart.Register(() => Quality = Advised);
}
