/*
 * Checks what the player is told while saves fail and once they work again. Refuse makes the save
 * folder unusable or brings it back, and Play earns a gem with an immediate save in each second
 * while noting the toasts that appear. The tests alternate the two and compare the list of
 * notices, so the lengths given to Play are part of what is checked.
 */
using Corvane.Core;

namespace Tallgrove.Tests.Services;

public sealed class FullDiskTests() : GameFixture(Load)
{
    private const string NotSaved = LocaleKey.TOAST_NOT_SAVED;
    private const string SavedAgain = LocaleKey.TOAST_SAVED_AGAIN;

    /// <summary>Where the folder was, there is a file: nothing can be written there.</summary>
    private static void Refuse(bool isRefused)
    {
        if (isRefused)
        {
            // The folder is moved aside first, because a file can't be written where a folder of
            // that name stands.
            if (Directory.Exists(FileSaveUtil.Folder))
                Directory.Move(FileSaveUtil.Folder, FileSaveUtil.Folder + ".away");
            File.WriteAllText(FileSaveUtil.Folder, "");
            return;
        }
        // The file has to go before the folder can move back to its name. The check below covers a
        // folder that did not exist when Refuse(true) ran.
        File.Delete(FileSaveUtil.Folder);
        if (Directory.Exists(FileSaveUtil.Folder + ".away"))
            Directory.Move(FileSaveUtil.Folder + ".away", FileSaveUtil.Folder);
    }

    /// <summary>Which notices come while the player earns something each second.</summary>
    private List<string> Play(int seconds)
    {
        // "last" is what was visible one second earlier, also when that was nothing. A toast that
        // stays is thus noted once and one that comes back is noted again: "", A, A, "", A gives A
        // twice.
        var (told, last) = (new List<string>(), "");
        for (; seconds > 0; seconds--)
        {
            CurrencyManager.Get(ECurrencyType.Gem, 1, default, isSaveImmediately: true);
            Stage.Play(1);
            var view = SceneObject.Find<SimpleToastMessageView>();
            var text = view?.GetInChildren<CanvasGroup>() is { Alpha: > 0 } ? view.GetInChildren<Label>()!.Text : "";
            if (text.Length > 0 && text != last)
                told.Add(text);
            last = text;
        }
        return told;
    }

    [Fact]
    public void ThePlayerIsToldOnceThatNothingIsSavedAndOnceThatAllIs()
    {
        Assert.Empty(Play(2));
        Refuse(true);
        Assert.Equal([NotSaved.Locale()], Play(60));
        Assert.Equal([NotSaved.Locale()], Play(120)); // he may have looked away
        SimpleToastMessage.Show("?");
        Refuse(false);
        Assert.Equal(["?", SavedAgain.Locale()], Play(15));
        var gems = CurrencyManager.GetCurrencyAmount(ECurrencyType.Gem);
        Again();
        // The tuple is evaluated from left to right, so the gems are read before Play(10) earns
        // more.
        Assert.Equal((gems, 0), (CurrencyManager.GetCurrencyAmount(ECurrencyType.Gem), Play(10).Count));
    }

    [Fact]
    public void ANoticeThatAnotherOneCoversComesAgain()
    {
        Refuse(true);
        Assert.Equal([NotSaved.Locale()], Play(3));
        SimpleToastMessage.Show("?");
        Assert.Equal(["?", NotSaved.Locale()], Play(10));
    }

    [Fact]
    public void ThePlayerIsToldThoughTheDiskWasFullBeforeHeBegan()
    {
        // Refuse goes in as "early", so that this run meets the blocked folder from its beginning
        // and not in the middle of play.
        Again(early: static () => Refuse(true));
        Assert.Equal([NotSaved.Locale()], Play(20));
    }
}
