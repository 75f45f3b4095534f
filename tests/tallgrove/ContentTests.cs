namespace Tallgrove.Tests;

public class ContentTests
{
    [Fact]
    public void All_content_loads_without_a_complaint()
    {
        using var stage = new Stage();

        Assert.Empty(Assets.Check());
    }
}
