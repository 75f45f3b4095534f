/*
 * Loads scenes, templates, views and records by name from the folder that Assets already points
 * at, and compares them with what their files are expected to hold. xUnit makes a new instance of
 * the class for each case, so each one gets a Stage of its own, disposed afterwards. The tests of
 * views work on what Templates.Copy returns.
 */
namespace Corvane.Engine.Tests;

public sealed class ContentTests : IDisposable
{
    private readonly Stage _stage = new();

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void All_content_loads_without_a_complaint() => Assert.Empty(Assets.Check());

    [Fact]
    public void A_scene_stands_with_its_references()
    {
        Scenes.Load("Chapter_1");
        _stage.Frame();

        var loader = SceneObject.Find<ChapterLoader>()!;
        Assert.Equal((1, SceneObject.Find<Light>()), loader.Settings);
        Assert.Equal(50, loader.Settings.Item2!.Object.LocalTurn.X, 3);
    }

    [Fact]
    public void A_component_stands_for_its_template()
    {
        var template = Assets.Load<EggHatcher>("Eggs/EggHatcher")!;

        Assert.True(template.Object.IsTemplate);
        Assert.Equal((101, template.Object.Child("EggSpot"), "Eggs/HatchingPopupView"), template.Settings);
        Assert.Equal(Layers.Find("Ground"), template.Object.Layer);
        Assert.False(template.Object.Child("Sparkle")!.ActiveSelf);
        Assert.Equal("Star", template.Object.Child("Sparkle")!.Children[0].Name);
        // A second load hands out the same instance, so a change made to a template would be seen
        // by whoever loads it next.
        Assert.Same(template, Assets.Load<EggHatcher>("Eggs/EggHatcher"));
    }

    [Fact]
    public void A_view_has_its_elements()
    {
        var view = Templates.Copy(Assets.Load<BotAbilityCellView>("Bot/BotAbilityCellView")!);

        Assert.Equal(0.25f, view.Pulse.Item1);
        Assert.Equal(1.2f, view.Pulse.Item2!.At(0.5f), 3);
        Assert.Equal(view.GO_Locked, view.CVG_Locked.Object);
        Assert.False(view.GO_Locked.ActiveSelf);
        Assert.Equal(view.BTN_Upgrade.Object, view.CLS_MainCost.GO_Self.Parent);
        Assert.Equal(view.CLS_MainCost.GO_Self, view.CLS_MainCost.TMP_CostAmount.Object.Parent!.Parent);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_copied_view_holds_its_own_lists_groups_and_views(bool isFromLiveView)
    {
        var original = Assets.Load<ShelfView>("Shop/ShelfView")!;
        // In this case the source is itself a copy, so copying is tried from a template and from a
        // live view.
        if (isFromLiveView)
            original = Templates.Copy(original);

        var view = Templates.Copy(original);
        // With the same name as the original, the copy could have the same path, and the prefix
        // check below could not tell their parts apart.
        view.Object.Name = "copy";

        // Two rows, of which the first has two prices and the second none: an empty list has to
        // arrive as a list, not as null.
        Assert.Equal(
            (2, 2, 0),
            (view.LIST_CLS_Row.Count, view.LIST_CLS_Row[0].LIST_CLS_Price.Count, view.LIST_CLS_Row[1].LIST_CLS_Price.Count)
        );
        Assert.Null(view.LIST_CLS_Row[0].BTN_Extra);
        Assert.Equal(2, view.Tabs.Count);
        // One part for each way of holding it: a view, a view's member, a list, a list within a
        // list, and another component's array.
        SceneObject[] held =
        [
            view.Sign.Object,
            view.Sign.TMP_Time.Object,
            view.Tabs[0].Object,
            view.LIST_CLS_Row[0].LIST_CLS_Price[1].TMP_CostAmount.Object,
            view.Get<Hoard>()!.Guards[0],
        ];
        Assert.All(held, part => Assert.StartsWith(view.Object.Path + "/", part.Path));
        Assert.NotEqual(original.Sign, view.Sign);
    }

    [Fact]
    public void Settings_are_plain_records()
    {
        var settings = Assets.Load<BotShopViewInfos>("Bot/BotShopViewInfos")!;

        Assert.Equal(
            [new(BotCategory.CargoBot, "Bot/Sprites/cell_cargo"), new(BotCategory.HunterBot, "Bot/Sprites/cell_hunter")],
            settings.Backgrounds
        );
        Assert.Equal(Colour.Parse("#F25C54"), settings.CostNotEnoughTextColor);
    }
}
