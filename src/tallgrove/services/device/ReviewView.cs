/*
 * Asks for a rating in stars and hands the number to the callback given to Ask. A press on a star
 * only redraws the row; sending shows the thanks for a moment first, while refusing ends at once
 * with 0. Both ways lead through End, which destroys the panel before it answers.
 */
using System.Collections;

namespace Tallgrove.Services;

/// <summary>The store's question how the game is. Who asks brings the texts.</summary>
public sealed partial class ReviewView : UIBase
{
    private const float THANKS = 1.2f;

    private string _thanks = "";
    private Action<int>? _answered;
    private int _stars;

    /// <param name="texts">Title, question, not now, send, thanks.</param>
    /// <param name="answered">How many stars; 0 when the player does not want to say.</param>
    public void Ask(string[] texts, Action<int> answered)
    {
        (TMP_Title.Text, TMP_Desc.Text, TMP_No.Text, TMP_Yes.Text, _thanks) = (texts[0], texts[1], texts[2], texts[3], texts[4]);
        _answered = answered;
        ShowStars(0);
    }

    public override void OnButtonEvent(Button button)
    {
        // Places count from 0, so the third star has place 2 and gives 3. Any other button yields
        // -1 and goes on to the checks below.
        if (LIST_BTN_Star.IndexOf(button) is >= 0 and var place)
            ShowStars(place + 1);
        else if (button == BTN_No)
            End(0);
        else if (button == BTN_Yes)
            StartRoutine(Co_Thank());
    }

    private void ShowStars(int count)
    {
        _stars = count;
        for (var i = 0; i < LIST_BTN_Star.Count; i++)
            LIST_BTN_Star[i].Object.Get<Image>()!.Sprite = Assets.Load<Sprite>(i < count ? "Icons/Signs/Star" : "Icons/Signs/Star_Empty");
        BTN_Yes.Interactable = count > 0;
    }

    private IEnumerator Co_Thank()
    {
        TMP_Desc.Text = _thanks;
        BTN_Yes.Object.SetActive(false);
        BTN_No.Object.SetActive(false);
        yield return CoroutineUtil.WaitForSecondsRealtime(THANKS);
        End(_stars);
    }

    private void End(int stars)
    {
        Object.Destroy();
        var answered = _answered;
        // Emptied before the call, so a second End finds nothing to invoke.
        _answered = null;
        answered?.Invoke(stars);
    }
}
