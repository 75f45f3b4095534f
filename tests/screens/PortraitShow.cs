/*
 * Lays out portraits in pages of at most sixty and saves a picture of each page, group by group.
 * The names come from the object files in the asset folder, and each name is then loaded as a
 * sprite from the group's own path.
 */
using System.Collections;

namespace Tallgrove.Screens;

/// <summary>Everybody who has a portrait.</summary>
internal static class PortraitShow
{
    private const int OnPage = 60;

    /// <summary>Only what buildings are made of.</summary>
    private static readonly string[] s_frames = ["Farm", "House", "Plot"];

    public static IEnumerator Play(Studio studio)
    {
        // Each entry holds the picture name, the sprite path up to the name (hence the closing
        // slash), and the folder with the object files.
        var portraits = new[]
        {
            ("enemies", "Thumbnails/EnemyUnits/", "Enemies"),
            ("friends", "Ally/Thumbnail/", "Ally/Model"),
            ("buildings", "Portraits/Buildings/", "Buildings"),
        };
        foreach (var (name, path, of) in portraits)
        {
            // The ending ".object.xml" has 11 characters, so "Farm.object.xml" becomes "Farm",
            // which s_frames then drops. Sorting keeps the pages alike between runs, as GetFiles
            // promises no order.
            var all = Directory
                .GetFiles(Path.Combine(Assets.Folder, of), "*.object.xml")
                .Order(StringComparer.Ordinal)
                .Select(file => Path.GetFileName(file)[..^11])
                .Where(static name => !s_frames.Contains(name))
                .Select(name => Assets.Load<Sprite>(path + name))
                .ToArray();
            // With 61 portraits this runs for 0 and 60 and gives pages 1 and 2, the second with
            // one portrait; an empty group gives no page.
            for (var from = 0; from < all.Length; from += OnPage)
            {
                var page = studio.Show("Samples/Portraits");
                var (grid, one) = (page.Child("All")!, page.Child("All/One")!.Get<Image>()!);
                foreach (var portrait in all.Skip(from).Take(OnPage))
                    Templates.Copy(one, grid).Sprite = portrait;
                // The template goes only after the last copy was made from it, and before the
                // picture, where it would show as an extra tile.
                one.Object.Destroy();
                yield return studio.Shoot($"{name}-{(from / OnPage) + 1}", 20);
            }
        }
    }
}
