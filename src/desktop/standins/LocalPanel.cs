using System.Globalization;

namespace Tallgrove.Desktop.StandIns;

/// <summary>What a phone would ask by itself, over everything that the game shows. It brings its own texts.</summary>
internal static class LocalPanel
{
    /// <summary>In the game's language, or else in English.</summary>
    public static string[] Own(Dictionary<string, string[]> texts) => texts.GetValueOrDefault(UI.FontManager.CodeOf(UI.FontManager.CurrentLanguage), texts["en"]);

    /// <param name="texts">Title, question, yes and no in each language.</param>
    /// <param name="detail">For {0} in the question.</param>
    /// <param name="layout">Of a <see cref="ConsentView"/>.</param>
    /// <returns>False: there is no panel to ask with.</returns>
    public static bool TryAsk(Dictionary<string, string[]> texts, string detail, Action<bool> answered, string layout = "UI/ConsentView")
    {
        if (!Assets.Load<ConsentView>(layout).Exists(out var template))
            return false;
        var view = Templates.Copy(template);
        view.Object.KeepWhenScenesChange();
        Phone.IsAskingPlayer = true;
        var own = Own(texts);
        view.Ask(own[0], string.Format(CultureInfo.InvariantCulture, own[1], detail), own[2], own[3], isYes =>
        {
            Phone.IsAskingPlayer = false;
            answered(isYes);
        });
        return true;
    }
}
