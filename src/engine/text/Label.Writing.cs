/*
 * Lets a label take a changing text without making a string. An interpolated text fills _next
 * through Writing; Write then compares it with what the label says and, if it differs, swaps the
 * two buffers and has the label set anew. While _text is null, Written is the text, and
 * ShapeWritten shapes it into an object of the label's own.
 */
using System.Buffers;
using System.Globalization;
using System.Runtime.CompilerServices;
using System.Text;

namespace Corvane.Engine;

/// <summary>What changes all the time, as health does in a fight, is written into memory that the label keeps.</summary>
public sealed partial class Label
{
    private string? _text = ""; // none: what was written last, until somebody asks for it
    private ArrayBufferWriter<char>? _written;
    private ArrayBufferWriter<char>? _next;
    private ShapedText? _ownShape;

    internal bool IsEmpty => (_text ?? Written).IsEmpty;

    private ReadOnlySpan<char> Written => _written is null ? default : _written.WrittenSpan;

    /// <summary>Sets the text without making one: <c>label.Write($"{health}/{most}")</c>.</summary>
    public void Write([InterpolatedStringHandlerArgument("")] in Writing text)
    {
        var letters = text.Letters;
        if (letters.SequenceEqual(_text ?? Written))
            return;
        // A Rewrite needs a string, and marks, line breaks or backwards letters need the full way
        // through ShapedText.Of.
        if (Rewrite is not null || !ShapedText.IsPlain(letters))
        {
            Text = letters.ToString();
            return;
        }
        (_text, _written, _next) = (null, _next, _written);
        SetAnew();
    }

    private ShapedText ShapeWritten()
    {
        _ownShape ??= new ShapedText();
        // Renewed in place and kept out of the shared store, which a running number would
        // otherwise fill.
        _ownShape.Renew(Written, Look.Font);
        return _ownShape;
    }

    /// <summary>Takes an interpolated text piece by piece.</summary>
    [InterpolatedStringHandler]
    public readonly ref struct Writing
    {
        private readonly ArrayBufferWriter<char> _letters;

        public Writing(int literalLength, int formattedCount, Label label)
        {
            // The 1 keeps the capacity above zero, as ArrayBufferWriter demands. "{health}/{most}"
            // asks for 1 + 8 * 2 + 1 = 18 at first; later writes reuse the buffer.
            _letters = label._next ??= new ArrayBufferWriter<char>(literalLength + 8 * formattedCount + 1);
            _letters.ResetWrittenCount();
        }

        internal ReadOnlySpan<char> Letters => _letters.WrittenSpan;

        public void AppendLiteral(string text) => _letters.Write(text);

        public void AppendFormatted(string? text) => _letters.Write(text);

        public void AppendFormatted(StringBuilder text)
        {
            foreach (var piece in text.GetChunks())
                _letters.Write(piece.Span);
        }

        public void AppendFormatted<T>(T value, string? format = null)
            where T : ISpanFormattable
        {
            int length;
            // Tries with 16, 32, 64 letters and so on until the value fits; nothing counts as
            // written before Advance.
            for (var room = 16; !value.TryFormat(_letters.GetSpan(room), out length, format, CultureInfo.InvariantCulture); room *= 2) { }
            _letters.Advance(length);
        }
    }
}
