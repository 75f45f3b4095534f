/*
 * Lets a CarelessPlayer play four games for each seed and expects no complaints.
 */
using Tallgrove.Tests.Long;

namespace Tallgrove.Tests.Boot;

public sealed class CarelessPlayTests
{
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void NothingIsLostOnSomebodyWhoTakesNoCare(int seed) => Complaints.None(new CarelessPlayer(seed).Play(games: 4));
}
