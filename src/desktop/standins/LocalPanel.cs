using System.Globalization;

namespace Tallgrove.Desktop.StandIns;

/// <summary>What a phone would ask by itself, over everything that the game shows.</summary>
internal static class LocalPanel
{
    /// <param name="what">Whose title, question, yes and no stand in <see cref="UI.OwnTexts"/>.</param>
    /// <param name="detail">For {0} in the question.</param>
    /// <param name="layout">Of a <see cref="ConsentView"/>.</param>
    /// <returns>False: there is no panel to ask with.</returns>
    public static bool TryAsk(string what, string detail, Action<bool> answered, string layout = "UI/ConsentView")
    {
        if (!Assets.Load<ConsentView>(layout).Exists(out var template))
            return false;
        var view = Templates.Copy(template);
        view.Object.KeepWhenScenesChange();
        Phone.IsAskingPlayer = true;
        var own = UI.OwnTexts.Of(what);
        view.Ask(
            own[0],
            string.Format(CultureInfo.InvariantCulture, own[1], detail),
            own[2],
            own[3],
            isYes =>
            {
                Phone.IsAskingPlayer = false;
                answered(isYes);
            }
        );
        return true;
    }
}
