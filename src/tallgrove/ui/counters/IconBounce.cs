namespace Tallgrove.UI;

public static class IconBounce
{
    private const double SHORTEST_PAUSE = 0.1;

    /// <summary>
    /// Something has landed in the icon. Whoever lands close behind changes nothing: it would never get beyond its first frames.
    /// </summary>
    public static void Bounce(this ClipPlayer? icon)
    {
        if (icon.Exists() && (!icon.IsPlaying || icon.Elapsed > SHORTEST_PAUSE))
            icon.Play("Bounce");
    }
}
