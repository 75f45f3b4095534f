/*
 * Checks how EffectPool makes, lends, takes back and destroys its objects. The constructor writes
 * small templates into a temporary folder and points Assets.Folder there, so that Init reads them
 * instead of the game's own. Assets.Folder is shared by the whole process, so Dispose has to put
 * the old value back.
 */
namespace Tallgrove.Tests.Core;

/// <summary>Also shows what the templates of a pool look like.</summary>
public sealed class FieldPoolTests : IDisposable
{
    private readonly string _content = Directory.CreateTempSubdirectory().FullName;
    /// <summary>
    /// Field initializers run before the constructor body, so this still holds the usual folder.
    /// </summary>
    private readonly string _usual = Assets.Folder;
    private readonly Stage _stage = new();

    public FieldPoolTests()
    {
        Write("Pool/Effect/EffectPool", """<Object><EffectPool _effectTypes="Bite Buff" /></Object>""");
        Write(
            "Pool/Effect/Pool_Bite",
            """
            <Object>
              <EffectPoolElement _prefab="#Bite" _capacity="2" />
              <Object name="Bite">
                <EffectObject_GameObject _type="Bite" _transform="#Bite" _contentsGO="#Teeth" />
                <Object name="Teeth" active="false" />
              </Object>
            </Object>
            """
        );
        Assets.Folder = _content;
    }

    public void Dispose()
    {
        _stage.Dispose();
        // Put back before the temporary folder is deleted, so that Assets is not left pointing at
        // nothing.
        Assets.Folder = _usual;
        Directory.Delete(_content, recursive: true);
    }

    private void Write(string path, string template)
    {
        var file = Path.Combine(_content, path + ".object.xml");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, template);
    }

    [Fact]
    public void ThingsAreMadeInAdvanceAndUsedAgain()
    {
        EffectPool.Init();
        // The pool lists Buff, but no template was written for it: Init reports that and goes on
        // with Bite.
        Assert.Contains(_stage.Errors, line => line.Contains("Pool/Effect/Pool_Buff"));
        Assert.Null(EffectPool.Get(EEffectType.Buff));

        var bite = EffectPool.Get(EEffectType.Bite)!;
        Assert.True(bite.Object.ActiveInHierarchy);
        EffectPool.Get(EEffectType.Bite);
        Assert.NotNull(EffectPool.Get(EEffectType.Bite)); // one more than was made

        var target = new SceneObject("target") { LocalPosition = new(1, 0, 0) };
        bite.SetTraceTarget(target, new(0, 1, 0));
        target.LocalPosition = new(5, 0, 0);
        _stage.Frame();
        // The target's new place (5, 0, 0) plus the offset (0, 1, 0), taken up within one frame.
        Assert.Equal(new(5, 1, 0), bite.Object.Position);

        EffectPool.Return(EEffectType.Bite, bite);
        // A second return of the same object must do no harm.
        EffectPool.Return(EEffectType.Bite, bite);
        Assert.False(bite.Object.ActiveSelf);
        Assert.Same(bite, EffectPool.Get(EEffectType.Bite));
        EffectPool.Release();
        // Bite was lent out again just before, and Release destroys it all the same.
        Assert.False(bite.Exists());
    }
}
