namespace Tallgrove.Desktop.StandIns;

/// <summary>Asks for stars, as a store would. They stay on this machine.</summary>
internal sealed class LocalReviews : IReviewService
{
    private const string Key = "desktop.stars";

    private static readonly Dictionary<string, string[]> s_texts = new()
    {
        ["en"] = ["How is it?", "Do you like it here?", "Not now", "Send", "Thank you! The dinosaurs are blushing."],
        ["ko"] = ["어때요?", "여기가 마음에 드나요?", "나중에", "보내기", "고마워요! 공룡들 얼굴이 빨개졌어요."],
    };

    public void Ask()
    {
        if (!Assets.Load<ReviewView>("UI/ReviewView").Exists(out var template))
            return;
        var view = Templates.Copy(template);
        view.Object.KeepWhenScenesChange();
        Phone.IsAskingPlayer = true;
        view.Ask(LocalPanel.Own(s_texts), static stars =>
        {
            Phone.IsAskingPlayer = false;
            if (stars > 0)
                Preferences.Set(Key, stars);
        });
    }
}
