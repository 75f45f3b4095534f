/*
 * Checks picture scaling by the red byte alone, which holds each pixel's index, and checks that
 * calls which can't be carried out log an error instead of throwing.
 */
namespace Tallgrove.Tests.Core;

public sealed class PictureTests
{
    /// <summary>
    /// Without smoothing, a target pixel takes the source pixel at x * from / to, rounded down: 4
    /// to 2 columns reads 0 and 2, and 2 to 4 reads 0, 0, 1, 1. The smooth 3 by 3 case yields 0, 1,
    /// 3, 4.
    /// </summary>
    [Theory]
    [InlineData(4, 4, 2, 2, false, new byte[] { 0, 2, 8, 10 })]
    [InlineData(4, 4, 2, 1, false, new byte[] { 0, 2 })]
    [InlineData(2, 1, 4, 1, false, new byte[] { 0, 0, 1, 1 })]
    [InlineData(3, 3, 2, 2, true, new byte[] { 0, 1, 3, 4 })]
    [InlineData(1, 1, 2, 2, true, new byte[] { 0, 0, 0, 0 })]
    public void PicturesGetAnotherSize(int fromWidth, int fromHeight, int width, int height, bool isSmooth, byte[] expected)
    {
        var picture = new Bitmap(
            fromWidth,
            fromHeight,
            [.. Enumerable.Range(0, fromWidth * fromHeight).SelectMany(static i => new[] { (byte)i, (byte)0, (byte)0, (byte)255 })]
        );
        TextureScaleUtil.ChangeScale(picture, width, height, isSmooth);
        Assert.Equal((width, height), (picture.Width, picture.Height));
        Assert.Equal(expected, picture.Pixels.Where(static (_, i) => i % 4 == 0));
    }

    [Fact]
    public void WhatCannotBeDoneIsNamed()
    {
        using var stage = new Stage();
        var camera = new SceneObject("Camera").Add<Camera>();
        ScreenShotUtil.SaveScene("", "shot", camera, 8);
        ScreenShotUtil.SaveScene("folder", "", camera, 8);
        ScreenShotUtil.SaveScene("folder", "shot", null, 8);
        ScreenShotUtil.SaveScene("folder", "shot", camera, 8);
        TextureScaleUtil.ChangeScale(new Bitmap(1, 1, new byte[4]), 0, 0, true);
        // One error per call makes five, so the complete arguments of the fourth call fail here
        // too.
        Assert.Equal(5, stage.Errors.Count());
        Assert.EndsWith("width 가 정상적이지 않습니다.", stage.Errors.Last());
    }
}
