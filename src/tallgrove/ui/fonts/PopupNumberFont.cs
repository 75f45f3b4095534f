/*
 * Wraps runs of digits in a font tag while copying the rest unchanged. Apply hooks this into the
 * Rewrite of the labels it finds at that moment; labels added later are not reached.
 */
using System.Text;

namespace Tallgrove.UI;

/// <summary>Draws the numbers of texts in a font of their own.</summary>
public sealed class PopupNumberFont(string font)
{
    private readonly string _openTag = $"<font=\"{font}\">";

    /// <summary>For all texts below, switched on or not.</summary>
    public static void Apply(SceneObject root, string font)
    {
        var numbers = new PopupNumberFont(font);
        foreach (var label in root.GetAllInChildren<Label>(includeInactive: true))
            label.Rewrite = numbers.PreprocessText;
    }

    /// <summary>Marks stay as they are.</summary>
    public string PreprocessText(string text)
    {
        var result = new StringBuilder(text.Length);
        for (var i = 0; i < text.Length; )
        {
            // One character is the default step, so a '<' that is not closed is copied like a
            // letter.
            var end = i + 1;
            var isNumber = char.IsAsciiDigit(text[i]);
            // A run starts with a digit and takes dots and commas along: "1,250.5" is one number,
            // and in "-5" the minus stays outside. Marks are skipped whole, so the 20 in
            // "<size=20>" is not wrapped.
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
