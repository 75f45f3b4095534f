/*
 * Shows a review panel and keeps the stars in Preferences, with Phone.IsAskingPlayer set from
 * before the question until its answer.
 */
namespace Tallgrove.Desktop.StandIns;

/// <summary>Asks for stars, as a store would. They stay on this machine.</summary>
internal sealed class LocalReviews : IReviewService
{
    private const string Key = "desktop.stars";

    public void Ask()
    {
        if (!Assets.Load<ReviewView>("UI/ReviewView").Exists(out var template))
            return;
        var view = Templates.Copy(template);
        view.Object.KeepWhenScenesChange();
        Phone.IsAskingPlayer = true;
        view.Ask(
            UI.OwnTexts.Of("review"),
            static stars =>
            {
                Phone.IsAskingPlayer = false;
                // Zero stars leave an earlier rating as it was.
                if (stars > 0)
                    Preferences.Set(Key, stars);
            }
        );
    }
}
