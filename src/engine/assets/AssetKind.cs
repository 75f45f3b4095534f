namespace Corvane.Engine;

/// <summary>Makes assets of one type from files with one ending.</summary>
internal sealed record AssetKind(string Ending, Type Makes, Func<AssetFile, object> Read)
{
    public static AssetKind Of<T>(string ending, Func<AssetFile, T> read)
        where T : class => new(ending, typeof(T), read);

    /// <summary>
    /// Whoever owns a kind adds its line. Readers run on any thread. They throw a
    /// <see cref="FormatException"/> that names file and line when nothing can be made of the file.
    /// </summary>
    public static readonly AssetKind[] All =
    [
        Of(".object.xml", TemplateReader.Read),
        Of(".view.xml", TemplateReader.Read),
        Of(".scene.xml", TemplateReader.Read),
        Of(".svg", Sprite.Read),
        Of(".ogg", Sound.Read),
        Of(".wav", Sound.Read),
        Of(".asset.json", SettingsReader.Read),
        Of(".anim.json", AnimationController.Read),
        Of(".timeline.json", Timeline.Read),
        Of(".model.xml", Models.ModelFile.Read),
        Of(".effect.xml", Rendering.EffectFile.Read),
        Of(".zone.xml", Landscape.ZoneFile.Read),
        Of(".json", file => new RawFile(file)),
    ];
}
