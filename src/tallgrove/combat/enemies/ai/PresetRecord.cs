/*
 * Copies a record by reflection, going down through its public fields and lists. Records and lists
 * are made anew, so they need a parameterless constructor and must not contain themselves; other
 * values are handed over as they are, references included.
 */
using System.Collections;

namespace Tallgrove.Combat;

/// <summary>A record of the file of behaviours.</summary>
public interface IPresetRecord;

public static class PresetRecordExtensions
{
    /// <summary>With all that it holds.</summary>
    public static T Clone<T>(this T record)
        where T : class, IPresetRecord => (T)Copy(record)!;

    private static object? Copy(object? value)
    {
        if (value is not (IPresetRecord or IList))
            return value;
        var copy = Activator.CreateInstance(value.GetType())!;
        if (value is IList list)
            foreach (var entry in list)
                ((IList)copy).Add(Copy(entry));
        else
            foreach (var field in value.GetType().GetFields())
                field.SetValue(copy, Copy(field.GetValue(value)));
        return copy;
    }
}
