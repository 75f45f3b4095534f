namespace Tallgrove.UI;

/// <summary>Closes what lies open on the main screen: the player turns to something else.</summary>
public struct PressElsewhere
{
    private bool _wasDown;

    /// <summary>Ask in each frame.</summary>
    /// <param name="list">What is open.</param>
    /// <param name="button">Closes it by itself.</param>
    public bool Begins(RectTransform list, RectTransform? button)
    {
        var pointer = Input.Pointer;
        var isNew = pointer.IsDown && !_wasDown;
        _wasDown = pointer.IsDown;
        return isNew && !list.Contains(pointer.Position) && button.Alive()?.Contains(pointer.Position) != true;
    }
}
