namespace Corvane.Engine;

public enum Quality { Low, Medium, High }

/// <summary>How much the picture may cost.</summary>
public static class Graphics
{
    public static Quality Quality { get; set; } = Quality.High;

    static Graphics() => Restart.Register(() => Quality = Quality.High);
}
