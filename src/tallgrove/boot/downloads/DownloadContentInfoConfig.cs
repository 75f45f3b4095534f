/*
 * Carries what a download brings from configured entries to the screen: a config holds a list of
 * entries, each with two pictures and two text keys, and a cell view shows the one entry handed to
 * its Set method.
 */
namespace Tallgrove.Boot;

/// <summary>What an offer praises.</summary>
public sealed class DownloadContentInfoConfig
{
    [Set]
    private DownloadContentInfo[] _infos = [];

    public IReadOnlyList<DownloadContentInfo> Infos => _infos;
}

public sealed class DownloadContentInfo
{
    [Set]
    private Sprite? _icon = null;

    [Set]
    private Sprite? _iconBg = null;

    [Set]
    private string _descLocaleKey = "";

    [Set]
    private string _captionLocaleKey = "";

    public Sprite? Icon => _icon;
    public Sprite? IconBg => _iconBg;
    public string DescLocaleKey => _descLocaleKey;
    public string CaptionLocaleKey => _captionLocaleKey;
}

/// <summary>One thing that a download brings: a line with a description, or a picture with a caption.</summary>
public sealed partial class DownloadContentCellView : UIBase
{
    [Set]
    private Label? _tmpDesc = null;

    [Set]
    private Label? _tmpCaption = null;

    /// <summary>
    /// Pictures are overwritten even with null, so a cell filled a second time keeps no picture of
    /// the entry before.
    /// </summary>
    public void Set(DownloadContentInfo info)
    {
        (IMG_Icon.Sprite, IMG_IconBg.Sprite) = (info.Icon, info.IconBg);
        // Either label may be absent from a layout; its key is then ignored.
        if (_tmpDesc.Exists())
            LocaleHelper.Localize(_tmpDesc, info.DescLocaleKey);
        if (_tmpCaption.Exists())
            LocaleHelper.Localize(_tmpCaption, info.CaptionLocaleKey);
    }
}
