/*
 * Parses the JSON text of a table and fills the public fields of row objects by name. Read walks
 * the array in one pass and hands each finished row to the caller's action; if the text turns out
 * malformed, ReadLines carries on line by line from the element that failed. ReadRow matches names
 * to columns through Find, and Column.Set converts the cell, with Cells for whatever is not a
 * plain text or int. The reader keeps its place among the columns between calls, so an instance is
 * not meant for several threads at once.
 */
using System.Globalization;
using System.Reflection;
using System.Text;
using System.Text.Json;

namespace Corvane.Statics;

/// <summary>
/// Reads a table's text straight into rows: an array whose first element names the columns. A row that cannot be read
/// is named and left out; the others stand.
/// </summary>
/// <param name="isLeftOut">Columns that nobody needs now. None: all are read.</param>
internal sealed class TableReader<T>(Predicate<FieldInfo>? isLeftOut = null)
    where T : Data, new()
{
    /// <summary>
    /// Built once per row type, because reflection and encoding the names are needed just once.
    /// </summary>
    private static readonly Column[] s_columns =
    [
        .. typeof(T).GetFields(BindingFlags.Instance | BindingFlags.Public).Select(field => new Column(field)),
    ];

    /// <summary>
    /// Runs parallel to s_columns. Null marks a column that is left out: its name is still
    /// recognised, but its value is skipped.
    /// </summary>
    private readonly Column?[] _columns = [.. s_columns.Select(column => isLeftOut?.Invoke(column.Field) == true ? null : column)];
    private int _next; // columns stand in the same order in every row

    /// <summary>
    /// Set from the header alone, so it means something only after Read.
    /// </summary>
    public bool HasIds { get; private set; }
    public bool HasKeys { get; private set; }

    /// <summary>How many rows there are, the first one not counted.</summary>
    public int Read(ReadOnlySpan<byte> json, Action<T> take)
    {
        // The header brings this from -1 to 0, so a header and three rows end at 3.
        var count = -1;
        var reader = new Utf8JsonReader(json);
        try
        {
            if (!reader.Read() || reader.TokenType != JsonTokenType.StartArray)
                return 0;
            while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
                ReadElement(ref reader, ref count, take);
        }
        catch (Exception error) when (IsMalformed(error))
        {
            // The count is passed twice: once as the fixed number of elements already handled,
            // once to be counted on.
            ReadLines(json, count, ref count, take);
        }
        return Math.Max(count, 0);
    }

    private void ReadElement(ref Utf8JsonReader reader, ref int count, Action<T> take)
    {
        // An element that is not an object is skipped but still counted, which keeps the count in
        // step with the lines. One that throws is not counted.
        if (reader.TokenType != JsonTokenType.StartObject)
            reader.Skip();
        else if (count < 0)
            ReadHeader(ref reader);
        else
            take(ReadRow(ref reader));
        count++;
    }

    /// <summary>Our tables have one row a line, so a broken one costs only itself.</summary>
    private void ReadLines(ReadOnlySpan<byte> json, int taken, ref int count, Action<T> take)
    {
        // The element number starts at -1 for the header, like the count. If the third row broke,
        // taken is 2: the header and two rows are passed over, and the third is tried again and
        // logged.
        var (number, element) = (0, -1);
        foreach (var range in json.Split((byte)'\n'))
        {
            number++;
            // Takes off the separating comma and the array's brackets, so that an object is left
            // which can be parsed alone.
            var line = json[range].Trim(" \t\r,[]"u8);
            // Empty lines are sorted out first and so do not advance the element number.
            if (line.IsEmpty || element++ < taken)
                continue;
            try
            {
                var reader = new Utf8JsonReader(line);
                reader.Read();
                ReadElement(ref reader, ref count, take);
            }
            catch (Exception error) when (IsMalformed(error))
            {
                Log.Error($"{typeof(T).Name}, line {number}: {error.Message}");
            }
        }
    }

    /// <summary>The reader finds letters that are none only when it is asked for a text.</summary>
    private static bool IsMalformed(Exception error) => error is JsonException or InvalidOperationException;

    private void ReadHeader(ref Utf8JsonReader reader)
    {
        while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
        {
            HasIds |= reader.ValueTextEquals("id"u8);
            HasKeys |= reader.ValueTextEquals("key"u8);
            reader.Read();
            // Moves past a nested object or array; on a simple value it does nothing.
            reader.Skip();
        }
    }

    private T ReadRow(ref Utf8JsonReader reader)
    {
        // Fields without a cell keep what the row's constructor gave them.
        var row = new T();
        while (reader.Read() && reader.TokenType == JsonTokenType.PropertyName)
        {
            // The name must be looked up before the reader moves on to the value.
            var column = Find(ref reader);
            reader.Read();
            if (column is null || reader.TokenType is JsonTokenType.StartObject or JsonTokenType.StartArray)
                reader.Skip();
            else
                column.Set(row, ref reader);
        }
        return row;
    }

    private Column? Find(ref Utf8JsonReader reader)
    {
        for (var i = 0; i < s_columns.Length; i++)
        {
            // Starts after the last match and goes round once at most. With columns a, b, c and a
            // row without b, c is found at the second try, and the next row starts at a again. An
            // unknown name makes a full round and leaves _next where it was.
            var place = _next;
            _next = _next + 1 == s_columns.Length ? 0 : _next + 1;
            if (reader.ValueTextEquals(s_columns[place].Name))
                return _columns[place];
        }
        return null;
    }

    private sealed class Column(FieldInfo field)
    {
        public readonly FieldInfo Field = field;
        /// <summary>
        /// Kept as UTF-8 so that names are compared without making a string for each cell.
        /// </summary>
        public readonly byte[] Name = Encoding.UTF8.GetBytes(field.Name);

        public void Set(T row, ref Utf8JsonReader reader)
        {
            if (Field.FieldType == typeof(string))
            {
                Field.SetValue(row, TextOf(ref reader));
                return;
            }
            // The common case, without a detour through text. A number such as 2.5 does not pass
            // and is converted below.
            if (reader.TokenType == JsonTokenType.Number && Field.FieldType == typeof(int) && reader.TryGetInt32(out var number))
            {
                Field.SetValue(row, number);
                return;
            }
            Field.SetValue(row, Cells.Read(Field.FieldType, TextOf(ref reader)));
        }

        /// <summary>
        /// Null becomes empty text; numbers, true and false come out as they are written in the
        /// JSON.
        /// </summary>
        private static string TextOf(ref Utf8JsonReader reader) =>
            reader.TokenType switch
            {
                JsonTokenType.String => reader.GetString()!,
                JsonTokenType.Null => "",
                _ => Encoding.UTF8.GetString(reader.ValueSpan),
            };
    }
}

/// <summary>What the texts in cells mean.</summary>
internal static class Cells
{
    /// <summary>
    /// A fixed culture, so that "1.5" means the same whatever the device's language.
    /// </summary>
    private static readonly CultureInfo s_english = CultureInfo.GetCultureInfo("en-US");

    /// <summary>
    /// A type that is not listed gives null.
    /// </summary>
    public static object? Read(Type type, string text) =>
        type == typeof(int) ? ToInt(text)
        : type == typeof(long) ? ToLong(text)
        : type == typeof(float) ? (float)ToDouble(text)
        : type == typeof(bool) ? ToBool(text)
        : type.IsEnum ? ToMember(type, text)
        : null;

    /// <summary>
    /// Member names must match in casing. Text that is neither a name nor a whole number goes
    /// through ToInt: "2.0" gives the member for 2, empty text the one for 0.
    /// </summary>
    private static object ToMember(Type type, string text) =>
        Enum.TryParse(type, text, out var member) ? member : Enum.ToObject(type, ToInt(text));

    /// <summary>
    /// Falls back to a double, cut towards zero and held within range: "3.7" gives 3, "9999999999"
    /// gives 2147483647 and "abc" gives 0.
    /// </summary>
    public static int ToInt(string text) =>
        int.TryParse(text, NumberStyles.Integer, s_english, out var number)
            ? number
            : (int)Math.Clamp(ToDouble(text), int.MinValue, int.MaxValue);

    /// <summary>
    /// Whole numbers are parsed directly, since a double would lose digits of large ones. "1e3"
    /// takes the second way and gives 1000.
    /// </summary>
    public static long ToLong(string text) =>
        long.TryParse(text, NumberStyles.Integer, s_english, out var number) ? number : (long)ToDouble(text);

    /// <summary>
    /// Gives 0 for what is no finite number, such as "NaN", and for "1,000", as no thousands
    /// separators are accepted.
    /// </summary>
    public static double ToDouble(string text) =>
        double.TryParse(text, NumberStyles.Float, s_english, out var number) && double.IsFinite(number) ? number : 0;

    /// <summary>Whatever is neither a word for it nor nothing counts as true, also "0".</summary>
    public static bool ToBool(string text) => bool.TryParse(text, out var flag) ? flag : text.Length > 0;
}
