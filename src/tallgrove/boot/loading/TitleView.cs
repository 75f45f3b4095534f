using System.Numerics;

namespace Tallgrove.Boot;

/// <summary>The picture of the game, over the whole screen whatever its shape.</summary>
public sealed partial class TitleView : UIBase
{
    protected override void OnUpdate()
    {
        var scale = Math.Max(1, Math.Max(Interface.Size.X / RTF_BG.Width, Interface.Size.Y / RTF_BG.Height));
        RTF_BG.Object.LocalScale = new Vector3(scale, scale, 1);
    }
}
