using System.Runtime.CompilerServices;
using System.Text;

namespace Tallgrove.UI;

/// <summary>Draws the numbers of texts in a font of their own.</summary>
public sealed class PopupNumberFont(string font)
{
    private static readonly ConditionalWeakTable<Label, PopupNumberFont> s_texts = [];

    private readonly string _openTag = $"<font=\"{font}\">";

    static PopupNumberFont() => Restart.Register(s_texts.Clear);

    /// <summary>For all texts below, switched on or not.</summary>
    public static void Apply(SceneObject root, string font)
    {
        var numbers = new PopupNumberFont(font);
        Label.Rewrite = static (label, text) => s_texts.TryGetValue(label, out var own) ? own.PreprocessText(text) : text;
        foreach (var label in root.GetAllInChildren<Label>(includeInactive: true))
        {
            s_texts.AddOrUpdate(label, numbers);
            (label.Text, var text) = ("", label.Text); // set anew
            label.Text = text;
        }
    }

    /// <summary>Marks stay as they are.</summary>
    public string PreprocessText(string text)
    {
        var result = new StringBuilder(text.Length);
        for (var i = 0; i < text.Length;)
        {
            var end = i + 1;
            var isNumber = char.IsAsciiDigit(text[i]);
            if (isNumber)
                while (end < text.Length && (char.IsAsciiDigit(text[end]) || text[end] is '.' or ','))
                    end++;
            else if (text[i] == '<' && text.IndexOf('>', i) is > 0 and var close)
                end = close + 1;

            if (isNumber)
                result.Append(_openTag).Append(text, i, end - i).Append("</font>");
            else
                result.Append(text, i, end - i);
            i = end;
        }
        return result.ToString();
    }
}
