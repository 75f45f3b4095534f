/*
 * Walks through zones 1 to 8 and checks which music was started last at each. A tune's place in
 * the list plus one is its zone, so the order of the names matters.
 */
using System.Numerics;

namespace Tallgrove.Tests.Game;

/// <summary>Nobody wants to hear one tune for the whole way.</summary>
public sealed class MusicTests : ChapterFixture
{
    [Fact]
    public void EachZoneHasItsTune()
    {
        string[] tunes = ["savana", "jungle", "highlands", "laboratory", "park", "coastline", "military", "firelands"];
        UserManager.DEV_SetLevel(20); // who is younger is kept out
        Stage.Play(2);
        Settle();
        Again();
        Settle();
        Assert.Equal(
            tunes,
            Enumerable
                .Range(1, tunes.Length)
                .Select(zone =>
                {
                    Walk(
                        SceneObject.Find<Chapter>()!.Object.Child($"Zone {zone}")!.Child("Video nest")!.Position + new Vector3(0, 0, 2),
                        0.5
                    );
                    // Other sounds may have been played since, so only paths under Music/ count.
                    // The slice drops that prefix: Music/jungle is compared as jungle.
                    return ((SilentAudio)Audio.Output)
                        .Played.Last(static play => play.Sound.Path.StartsWith("Music/", StringComparison.Ordinal))
                        .Sound.Path["Music/".Length..];
                })
        );
    }
}
