namespace Tallgrove.Game;

/// <summary>The chapter that is played.</summary>
public partial class Chapter : BehaviourBase
{
    public static int CurrentChapter { get; private set; } = 1;

    static Chapter() => Restart.Register(() => CurrentChapter = 1);
}
