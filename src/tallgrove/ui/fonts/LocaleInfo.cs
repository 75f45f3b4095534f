namespace Tallgrove.UI;

/// <summary>Writes the text of a key into the label beside it, in the player's language.</summary>
public sealed class LocaleInfo : BehaviourBase
{
    [Set]
    private string _localeKey = "";

    public string Key => _localeKey;

    protected override void OnCreate()
    {
        if (_localeKey is not ("" or LocaleHelper.NOP_KEY))
            LocaleHelper.Localize(Get<Label>(), _localeKey);
    }
}
