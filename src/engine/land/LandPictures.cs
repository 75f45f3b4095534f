/*
 * Fills plain arrays with texels. Distances, Colours and Shares read the terrain's grids in
 * parallel, and each row writes only its own texels. Marks draws its tile from random numbers
 * instead: blades, pebbles and the cloud grid come first, on one thread, because Random must not
 * be shared and its order decides the picture. Then the rows are packed in parallel, and Shrink
 * adds the smaller sizes.
 */
using System.Numerics;

namespace Corvane.Engine.Landscape;

/// <summary>The pictures that the ground's shader reads: distances, colours and one tile of grass and pebble marks.</summary>
internal static class LandPictures
{
    /// <summary>Red path, green water, blue patch, alpha foot of a ledge. Bytes would be too coarse: edges would show steps.</summary>
    public static Half[] Distances(Terrain terrain)
    {
        var texels = new Half[terrain.Width * terrain.Height * 4];
        Parallel.For(
            0,
            terrain.Height,
            y =>
            {
                for (var i = y * terrain.Width; i < (y + 1) * terrain.Width; i++)
                {
                    texels[i * 4] = terrain.Path[i];
                    texels[i * 4 + 1] = terrain.Water[i];
                    texels[i * 4 + 2] = terrain.Patch[i];
                    texels[i * 4 + 3] = terrain.Ledge[i];
                }
            }
        );
        return texels;
    }

    /// <summary>One colour of each zone, blended over the borders.</summary>
    public static uint[] Colours(Terrain terrain, Func<ZoneFile, Vector4> pick)
    {
        var colours = terrain.Zones.Select(pick).ToArray();
        // Half the size of the grids: each texel reads the sample at twice its column and row. Of
        // an odd width the last column is left out.
        int width = terrain.Width / 2;
        int height = terrain.Height / 2;
        var texels = new uint[width * height];
        Parallel.For(
            0,
            height,
            y =>
            {
                // Each row has its own shares, as the threads would overwrite common ones.
                Span<float> shares = stackalloc float[colours.Length];
                for (var x = 0; x < width; x++)
                {
                    terrain.Shares(y * 2 * terrain.Width + x * 2, shares);
                    var colour = Vector4.Zero;
                    for (var zone = 0; zone < colours.Length; zone++)
                        colour += colours[zone] * shares[zone];
                    texels[y * width + x] = Pack(new Vector3(colour.X, colour.Y, colour.Z), colour.W);
                }
            }
        );
        return texels;
    }

    /// <summary>For each zone how much of it there is, with hardly a blend at the borders.</summary>
    public static byte[][] Shares(Terrain terrain)
    {
        int width = terrain.Width / 2;
        int height = terrain.Height / 2;
        var pictures = Array.ConvertAll(terrain.Zones, _ => new byte[width * height]);
        Parallel.For(
            0,
            height,
            y =>
            {
                Span<float> shares = stackalloc float[pictures.Length];
                for (var x = 0; x < width; x++)
                {
                    terrain.Shares(y * 2 * terrain.Width + x * 2, shares, 1);
                    // Cut off, not rounded: a share of .5 becomes 127. It must not exceed 1, or
                    // the byte cannot hold it.
                    for (var zone = 0; zone < pictures.Length; zone++)
                        pictures[zone][y * width + x] = (byte)(shares[zone] * 255);
                }
            }
        );
        return pictures;
    }

    /// <summary>
    /// Red light blades, green dark blades, blue pebbles, alpha clouds. The tile repeats every 16 units; "up" is away from the camera. All
    /// smaller sizes follow.
    /// </summary>
    public static uint[] Marks(int size)
    {
        // A fixed seed gives the same tile in each run. The clouds draw after the blades and
        // pebbles, so a change in those changes the clouds too.
        var luck = new Random(4);
        var marks = BladesAndPebbles(size, luck);
        var cloud = Clouds(luck);
        // Room for all sizes down to 1: for 4 these are 16 + 4 + 1 = (64 - 1) / 3 = 21 texels. The
        // size must be a power of two, here as in Dab and Shrink.
        var texels = new uint[(size * size * 4 - 1) / 3];
        Parallel.For(
            0,
            size,
            row =>
            {
                for (var column = 0; column < size; column++)
                {
                    var (x, y, i) = (column / (float)size, row / (float)size, row * size + column);
                    // The three weights add up to 1, which keeps alpha in the range that Pack
                    // needs.
                    texels[i] = Pack(
                        new Vector3(marks[i * 3], marks[i * 3 + 1], marks[i * 3 + 2]),
                        cloud(x, y, 5) * .6f + cloud(x, y, 11) * .28f + cloud(x, y, 23) * .12f
                    );
                }
            }
        );
        Shrink(texels, size);
        return texels;
    }

    private static float[] BladesAndPebbles(int size, Random luck)
    {
        var marks = new float[size * size * 3];
        // Texels for each unit of the world.
        var unit = size / 16f;

        // Draws a stroke with round ends whose radius changes evenly from a to b.
        void Dab(int channel, Vector2 a, Vector2 b, float radiusA, float radiusB)
        {
            var reach = new Vector2(MathF.Max(radiusA, radiusB) + 1.5f);
            var (min, max, way) = (Vector2.Min(a, b) - reach, Vector2.Max(a, b) + reach, b - a);
            for (var y = (int)min.Y; y <= max.Y; y++)
            {
                for (var x = (int)min.X; x <= max.X; x++)
                {
                    var point = new Vector2(x, y) - a;
                    // Where on the stroke the nearest point is, from 0 to 1. The lower limit
                    // avoids a division by zero if both ends are the same.
                    var along = Math.Clamp(Vector2.Dot(point, way) / MathF.Max(way.LengthSquared(), .01f), 0, 1);
                    // The masks wrap what crosses the border: with a size of 512, column -3
                    // becomes 509. So the tile has no seams.
                    ref var mark = ref marks[((y & size - 1) * size + (x & size - 1)) * 3 + channel];
                    // Full inside, half at the rim and nothing half a texel beyond, for smooth
                    // edges. The larger value stays, so crossing strokes do not add up.
                    mark = MathF.Max(mark, Math.Clamp(radiusA + (radiusB - radiusA) * along - (point - way * along).Length() + .5f, 0, 1));
                }
            }
        }

        Vector2 Anywhere() => new(luck.NextSingle() * size, luck.NextSingle() * size);
        for (var i = 0; i < 150; i++)
        {
            var root = Anywhere();
            var high = (.55f + luck.NextSingle() * .35f) * unit;
            // Every third tuft has 5 blades, the others 3.
            var blades = 3 + i % 3 / 2 * 2;
            for (var blade = 0; blade < blades; blade++)
            {
                // From -1 to 1 for 3 blades, from -2 to 2 for 5. The outermost of 5 reach only 56%
                // of the height.
                var lean = blade - (blades - 1) / 2f;
                Dab(
                    i % 2,
                    root + new Vector2(lean * .08f * unit, 0),
                    root + new Vector2(lean * .26f * unit, high * (1 - MathF.Abs(lean) * .22f)),
                    .065f * unit,
                    .012f * unit
                );
            }
        }
        for (var i = 0; i < 70; i++)
        {
            var at = Anywhere();
            var radius = (.07f + luck.NextSingle() * .12f) * unit;
            // A short stroke sideways makes the pebble 2.9 radii wide and 2 high.
            Dab(2, at, at + new Vector2(radius * 1.1f, 0), radius, radius * .8f);
        }
        return marks;
    }

    /// <summary>How dense they are there, in a pattern of so many cells.</summary>
    private static Func<float, float, int, float> Clouds(Random luck)
    {
        var grid = new float[64 * 64];
        foreach (ref var value in grid.AsSpan())
            value = luck.NextSingle();
        return Cloud;

        float Cloud(float x, float y, int cells)
        {
            var (u, v) = (x * cells, y * cells);
            int column = (int)u;
            int row = (int)v;
            // The remainders let the last cell blend into the first, so the pattern repeats
            // without a seam. The shift by cells % 7 makes patterns of 5, 11 and 23 cells start in
            // different columns. 64 cells would run over the end of the grid.
            float At(int a, int b) => grid[b % cells * 64 + a % cells + cells % 7];
            (u, v) = (Soft(u - column), Soft(v - row));
            return (At(column, row) * (1 - u) + At(column + 1, row) * u) * (1 - v)
                + (At(column, row + 1) * (1 - u) + At(column + 1, row + 1) * u) * v;
        }
    }

    /// <summary>
    /// Writes each smaller size behind the one before. The graphics card could, but in software it takes a tenth of a second.
    /// </summary>
    private static void Shrink(Span<uint> texels, int size)
    {
        for (; size > 1; size /= 2)
        {
            // The smaller size begins right behind the current one and is the source of the next
            // round.
            var small = texels[(size * size)..];
            for (var y = 0; y < size; y += 2)
            {
                for (var x = 0; x < size; x += 2)
                    small[(y * size / 2 + x) / 2] = Mean(
                        texels[y * size + x],
                        texels[y * size + x + 1],
                        texels[(y + 1) * size + x],
                        texels[(y + 1) * size + x + 1]
                    );
            }
            texels = small;
        }

        // two of the four bytes at a time, so that none runs over into the next
        static uint Mean(uint a, uint b, uint c, uint d)
        {
            const uint Even = 0x00FF00FF;
            const uint Half = 0x00020002;
            // Adding 2 before the division by 4 rounds to the nearest: 1, 2, 2 and 2 give 9 / 4 =
            // 2.
            var even = (a & Even) + (b & Even) + (c & Even) + (d & Even) + Half;
            var odd = (a >> 8 & Even) + (b >> 8 & Even) + (c >> 8 & Even) + (d >> 8 & Even) + Half;
            return even >> 2 & Even | (odd >> 2 & Even) << 8;
        }
    }

    /// <summary>
    /// Eases from 0 to 1 with no slope at either end, so the cells of the clouds show no creases.
    /// </summary>
    private static float Soft(float t) => t * t * (3 - 2 * t);

    /// <summary>
    /// Red is the lowest byte, alpha the highest. All values must lie from 0 to 1: a red of 1.01
    /// becomes 257 and runs over into green.
    /// </summary>
    public static uint Pack(Vector3 rgb, float alpha) =>
        (uint)(rgb.X * 255) | (uint)(rgb.Y * 255) << 8 | (uint)(rgb.Z * 255) << 16 | (uint)(alpha * 255) << 24;
}
