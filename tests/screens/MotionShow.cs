using System.Collections;
using System.Numerics;

namespace Tallgrove.Screens;

/// <summary>How things move: a popup that opens and closes, and a press, frame by frame.</summary>
internal static class MotionShow
{
    /// <summary>Saving a picture takes no time.</summary>
    private sealed class FrameClock(IClock usual) : IClock
    {
        private readonly double _start = usual.Real;
        private readonly int _first = Time.Frame;

        public double Real => _start + (Time.Frame - _first) / 30d;
        public DateTime UtcNow => usual.UtcNow;
    }

    public static IEnumerator Play(Studio studio)
    {
        var usual = Time.Clock;
        Time.Clock = new FrameClock(usual);
        Tables.Load();
        FontManager.ChangeLanguage(SystemLanguage.English);
        CommonGuideManager.ShowSimpleChoicePopup(static () => false, static () => false, "CURRENCY_AMBER", "CURRENCY_AMBER_DESC");
        yield return Shoot(studio, "opening", 12);
        yield return studio.Shoot("motion-open");

        studio.Hand.Move(new Vector2(222, 578));
        studio.Hand.Press();
        yield return Shoot(studio, "pressing", 4);
        studio.Hand.Release();
        yield return Shoot(studio, "releasing", 8);

        SceneObject.FindAll<Button>().First(static button => button.Name == "BTN_Close").Press();
        yield return Shoot(studio, "closing", 8);
        Time.Clock = usual;
    }

    private static IEnumerator Shoot(Studio studio, string name, int count)
    {
        for (var i = 1; i <= count; i++)
            yield return studio.Shoot($"motion-{name}-{i:00}", 1);
    }
}
