/*
 * Checks the layout of each file named *PopupView.view.xml below the assets folder. Pages copies
 * one at a time onto a canvas of its own, and the two tests ask Interface.ElementAt what a press
 * at a given place would hit. Complaints are gathered over the whole run, so one failure lists
 * them together. Pages is lazy and destroys a canvas when the next page is asked for, so a page
 * must be examined within its own turn.
 */
using System.Numerics;

namespace Tallgrove.Tests.UI;

public sealed class ReachTests
{
    private const float OVERHANG = 8; // round corners may stick out a little
    private const string COMES_BY_ITSELF = "BTN_LevelUp"; // with a movement, when there is something to buy

    /// <summary>
    /// As its layout stands, whatever is switched off. Rows of lists are scrolled to, and the ground behind a window may be covered.
    /// </summary>
    [Fact]
    public void EveryButtonOfAPageCanBePressed()
    {
        var complaints = new List<string>();
        using var stage = new Stage();
        foreach (var (file, page) in Pages(stage))
        foreach (var button in page.GetAllInChildren<Button>(includeInactive: true))
            if (
                button.Object.Name != COMES_BY_ITSELF
                && button.Object.GetInParents<ScrollView>(includeInactive: true) is null
                && WhatIsWrong(stage, page, button.Object) is { } fault
            )
                complaints.Add($"{file}: {button.Object.Name} {fault}");
        Assert.True(complaints.Count == 0, string.Join('\n', complaints));
    }

    /// <summary>Whoever presses a sheet, a card or a title does not mean the ground behind it.</summary>
    [Fact]
    public void NoPageClosesAtAPressOnItself()
    {
        using var stage = new Stage();
        // Only images with a sliced sprite count as sheets. For one of 200 by 100 at (10, 20) the
        // second place is (40, 105). It is a complaint when the vignette with a button on it takes
        // the press.
        var complaints = (
            from page in Pages(stage)
            from sheet in page.Root.GetAllInChildren<Image>()
            where sheet.Sprite is { } sprite && sprite.Slice != Vector4.Zero
            from place in (Vector2[])[new(0.5f, 0.5f), new(0.15f, 0.85f)] // titles stick out above
            let area = sheet.Object.Rect!.Bounds
            let taker = Interface.ElementAt(area.Min + area.Size * place)
            where taker?.Get<Image>()?.Sprite?.Path == "Common/vignette" && taker.Get<Button>() is not null
            select $"{page.File}: a press on {sheet.Object.Path} goes to {taker.Name}"
        ).ToList();
        Assert.True(complaints.Count == 0, string.Join('\n', complaints));
    }

    private static IEnumerable<(string File, SceneObject Root)> Pages(Stage stage)
    {
        Tables.Load();
        foreach (var file in Directory.EnumerateFiles(Assets.Folder, "*PopupView.view.xml", SearchOption.AllDirectories))
        {
            var canvas = new SceneObject("Canvas");
            canvas.Add<Canvas>();
            // The asset path is relative, with forward slashes and no ending:
            // Shop\OfferPopupView.view.xml becomes Shop/OfferPopupView.
            var page = Assets
                .Load<SceneObject>(Path.GetRelativePath(Assets.Folder, file).Replace('\\', '/').Replace(".view.xml", ""))!
                .Copy(canvas);
            page.SetActive(true);
            stage.Frame();
            yield return (Path.GetFileName(file), page);
            canvas.Destroy();
        }
    }

    private static string? WhatIsWrong(Stage stage, SceneObject page, SceneObject button)
    {
        // Hidden parts from the button up to the page are switched on for the measurement and off
        // again afterwards, so the next button meets the page as its layout stands.
        var hidden = new List<SceneObject>();
        for (var at = button; at is not null && at != page; at = at.Parent)
            if (!at.ActiveSelf)
                hidden.Add(at);
        hidden.ForEach(static part => part.SetActive(true));
        stage.Frame();

        var (rect, scale) = (button.Rect!, new Vector2(button.Scale.X, button.Scale.Y));
        var (centre, half) = (rect.Position + rect.Rect.Centre * scale, rect.Rect.Size / 2 * scale);
        // Both are overhangs: below zero in least, above zero in most. With a width of 720, a
        // centre at 700 and a half width of 30, most.X is 10, more than OVERHANG allows.
        var (least, most) = (centre - half, centre + half - Interface.Reference);
        // The first case that fits decides. Nothing hit at the centre is no fault, and neither is
        // a hit with a Button among its parents.
        var fault =
            half.X * 2 >= Interface.Reference.X || half.X < 1 ? null // the ground, and what its animation keeps small
            : MathF.Min(least.X, least.Y) < -OVERHANG || MathF.Max(most.X, most.Y) > OVERHANG
                ? $"is cut by the edge of the screen at {centre}"
            : Interface.ElementAt(centre) is { } hit && hit.GetInParents<Button>() is null ? $"lies below {hit.Path}"
            : null;
        hidden.ForEach(static part => part.SetActive(false));
        return fault;
    }
}
