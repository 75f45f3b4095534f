/*
 * Sorts the registered canvases into one list for the screen and one for the field, and gives each
 * listed canvas a DrawList. Add and Remove only change s_all and raise IsOrderOld; the next read
 * of OnScreen or InField then rebuilds both lists together, since they share that one flag.
 * Callers get the shared lists themselves, not copies.
 */
namespace Corvane.Engine;

/// <summary>All that are switched on, the lowest first.</summary>
internal static class Canvases
{
    private static readonly List<Canvas> s_all = Restart.Emptied(new List<Canvas>());
    private static readonly List<Canvas> s_onScreen = Restart.Emptied(new List<Canvas>());
    private static readonly List<Canvas> s_inField = Restart.Emptied(new List<Canvas>());

    /// <summary>Canvases came, went or moved in the order.</summary>
    public static bool IsOrderOld;

    static Canvases() => Restart.Register(() => IsOrderOld = false);

    public static List<Canvas> OnScreen => Ordered(s_onScreen);
    public static List<Canvas> InField => Ordered(s_inField);

    public static void Add(Canvas canvas)
    {
        s_all.Add(canvas);
        IsOrderOld = true;
    }

    public static void Remove(Canvas canvas)
    {
        s_all.Remove(canvas);
        IsOrderOld = true;
    }

    private static List<Canvas> Ordered(List<Canvas> canvases)
    {
        if (!IsOrderOld)
            return canvases;
        IsOrderOld = false;
        s_onScreen.Clear();
        s_inField.Clear();
        foreach (var canvas in s_all)
        {
            if (canvas.IsDestroyed || !canvas.IsApart)
            {
                canvas.List = null;
                continue;
            }
            // An existing list is kept over a rebuild, so the other canvases need not collect
            // their elements again.
            canvas.List ??= new DrawList(canvas.Object);
            if (canvas.Field is not null)
                s_inField.Add(canvas);
            else
                Insert(canvas);
        }
        return canvases;
    }

    /// <summary>Behind those of the same order that came earlier.</summary>
    private static void Insert(Canvas canvas)
    {
        // With orders 0, 2, 2 a new 1 steps back past both 2s and lands at index 1.
        var place = s_onScreen.Count;
        while (place > 0 && s_onScreen[place - 1].Order > canvas.Order)
            place--;
        s_onScreen.Insert(place, canvas);
    }
}
