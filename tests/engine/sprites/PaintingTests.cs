/*
 * Checks that one pixel short of full alpha, 254 instead of 255, is enough to make a painting not
 * solid.
 */
using Corvane.Engine.Rendering;
using SkiaSharp;

namespace Corvane.Engine.Tests;

public sealed class PaintingTests
{
    [Theory]
    [InlineData(255, true)]
    [InlineData(254, false)]
    public void WhatHasAHoleIsNotSolid(byte alpha, bool isSolid)
    {
        var painting = new Painting(
            5,
            7,
            canvas =>
            {
                canvas.Clear(SKColors.White);
                // The clip limits the second Clear to one pixel. Clear replaces instead of
                // blending, so the white beneath does not make it opaque again.
                canvas.ClipRect(SKRect.Create(3, 4, 1, 1));
                canvas.Clear(SKColors.Black.WithAlpha(alpha));
            }
        );
        painting.Run();
        Assert.Equal(isSolid, painting.IsSolid);
    }
}
