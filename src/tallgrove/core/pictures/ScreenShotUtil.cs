/*
 * Saves a camera's view as a PNG and resizes bitmaps. SaveScene checks its arguments in turn, logs
 * the first that fails and writes nothing then; otherwise it takes the picture, smooths smaller
 * ones through ChangeScale and writes the file. ChangeScale fills a new array from the old pixels
 * and swaps it in at the end.
 */
namespace Tallgrove.Core;

/// <summary>Pictures of the field, for developers.</summary>
public static class ScreenShotUtil
{
    private const int LARGEST_SMOOTHED = 1023;

    /// <summary>Writes what the camera sees, as a square PNG.</summary>
    public static void SaveScene(string? folder, string? fileName, Camera? camera, int outputSize)
    {
        if (string.IsNullOrEmpty(folder))
            Log.Error("[ScreenShotUtil.SaveScene] 폴더 경로가 정상적이지 않습니다.");
        else if (string.IsNullOrEmpty(fileName))
            Log.Error("[ScreenShotUtil.SaveScene] 파일 이름이 지정되지 않았습니다.");
        else if (!camera.Exists())
            Log.Error("[ScreenShotUtil.SaveScene] 카메라가 지정되지 않았습니다.");
        else if (Bitmap.Of(camera, outputSize, outputSize) is not { } picture)
            Log.Error("[ScreenShotUtil.SaveScene] there is no window");
        else
        {
            // The picture was asked for in this size already, but blending still softens it: at
            // 1000 wide, x = 500 reads from 499.5, half of each neighbour.
            if (outputSize <= LARGEST_SMOOTHED)
                TextureScaleUtil.ChangeScale(picture, outputSize, outputSize, useBilinear: true);
            // One closing slash is dropped, and .png is added unless the name contains it: "a"
            // becomes a.png.
            var path =
                $"{(folder.EndsWith('/') ? folder[..^1] : folder)}/{fileName}{(fileName.Contains(".png", StringComparison.Ordinal) ? "" : ".png")}";
            Files.WriteWhole(path, picture.ToPng());
            Log.Info($"<color=#00ff55>화면 저장을 완료했습니다.</color>\n{path}");
        }
    }
}

/// <summary>Gives pictures another size, on all processors.</summary>
public static class TextureScaleUtil
{
    private const int CHANNELS = 4;

    public static void ChangeScale(Bitmap? texture, int width, int height, bool useBilinear)
    {
        if (texture is null)
        {
            Log.Error("[TextureScaleUtil.ChangeScale] 텍스쳐가 정상적이지 않습니다.");
            return;
        }
        if (width <= 0 || height <= 0)
        {
            Log.Error($"[TextureScaleUtil.ChangeScale] {(width <= 0 ? "width" : "height")} 가 정상적이지 않습니다.");
            return;
        }
        // Rows run in parallel without a lock, since the source is only read and each row writes
        // its own stretch of the target.
        var (source, target) = (texture.Pixels, new byte[width * height * CHANNELS]);
        var (sourceWidth, sourceHeight) = (texture.Width, texture.Height);
        Parallel.For(
            0,
            height,
            y =>
            {
                for (var x = 0; x < width; x++)
                {
                    // Without blending the nearest lower pixel is taken. Multiplying first keeps
                    // precision: from 100 to 50 wide, x = 10 reads 20.
                    for (var channel = 0; channel < CHANNELS; channel++)
                        target[(y * width + x) * CHANNELS + channel] = useBilinear
                            ? Blend(x, y, channel)
                            : At(x * sourceWidth / width, y * sourceHeight / height, channel);
                }
            }
        );
        texture.Replace(width, height, target);

        byte At(int x, int y, int channel) => source[(y * sourceWidth + x) * CHANNELS + channel];

        byte Blend(int x, int y, int channel)
        {
            // Going from 4 to 8 wide, x = 7 gives 7 * 3 / 8 = 2.625: pixel 2 and pixel 3, the
            // latter weighing 0.625.
            var (column, row) = ((float)x * (sourceWidth - 1) / width, (float)y * (sourceHeight - 1) / height);
            var (left, lower) = ((int)column, (int)row);
            // Held at the edge, which matters for a source one pixel wide or high.
            var (right, upper) = (Math.Min(left + 1, sourceWidth - 1), Math.Min(lower + 1, sourceHeight - 1));
            var below = float.Lerp(At(left, lower, channel), At(right, lower, channel), column - left);
            var above = float.Lerp(At(left, upper, channel), At(right, upper, channel), column - left);
            // Rounded first, as the cast alone would turn 99.6 into 99.
            return (byte)MathF.Round(float.Lerp(below, above, row - lower));
        }
    }
}
