/*
 * Checks that saved documents survive damage, refused writes and a game that dies in the middle of
 * saving. Each document alternates between two files, and loading takes the readable one with the
 * higher counter. Documents that change together pass through a joint file first, which
 * JointSave.Finish completes at the next start, before the documents are loaded. The tests refuse
 * a write by placing a directory where the file ending in ".new" would go, and Again begins the
 * game anew over the same folder. Diary and Purse are the two small documents that most tests use.
 */
using System.Text.Json.Nodes;
using Corvane.Core;

namespace Tallgrove.Tests.Core;

public sealed class SaveDataTests : GameFixture
{
    private sealed class Diary : SaveDataBase
    {
        public string Line = "";
        /// <summary>
        /// Starts at -2 to differ from the -1 that OnLoad gets when there is no file, so a load
        /// that never happened would show.
        /// </summary>
        public int LoadedVersion = -2;
        public bool IsPicky;
        public bool IsBroken;

        public override string Filename => "diary";
        public override int Version => 3;
        public override bool UseAutoSyncForAccount => true;

        protected override void OnSave(JsonObject node)
        {
            if (IsBroken)
                throw new InvalidOperationException("no ink");
            node["l"] = Line;
            node["none"] = null;
            // Mixed values show that numbers, NaN and booleans are all written as strings.
            node["list"] = new JsonArray(1, 2.5f, float.NaN, true);
        }

        protected override void OnLoad(JsonObject? node, int loadedVersion)
        {
            // Fails for one text only, so the same document can be unreadable for a picky diary
            // and fine for another.
            if (IsPicky && node.Text("l") == "new")
                throw new FormatException("cannot read that");
            (Line, LoadedVersion) = (node.Text("l"), loadedVersion);
        }
    }

    private sealed class Purse : SaveDataBase
    {
        public int Coins;

        public override string Filename => "purse";
        public override int Version => 1;

        protected override void OnSave(JsonObject node) => node["c"] = Coins;

        protected override void OnLoad(JsonObject? node, int loadedVersion) => Coins = node.Int("c");
    }

    /// <summary>
    /// Each call reads the disk into a new object, so comparing its line tests what was stored and
    /// not what is in memory.
    /// </summary>
    private static Diary Loaded(bool isPicky = false)
    {
        var diary = new Diary { IsPicky = isPicky };
        diary.Load();
        return diary;
    }

    /// <summary>
    /// Gives the decoded text of one of the two files, or an empty string if it doesn't exist. On
    /// disk the text is Base64, which is why tests that write a file directly encode it.
    /// </summary>
    private static string Text(bool isSecond) => FileSaveUtil.Load(isSecond ? "diary_0_s" : "diary_0");

    [Fact]
    public void TwoFilesTakeTurns()
    {
        var diary = Loaded();
        Assert.Equal(("", -1), (diary.Line, diary.LoadedVersion));
        // The saves go to the first, second and first file with "fg" 1, 2 and 3, so "b" remains in
        // the second. The last line holds quotes, control characters and half a surrogate pair.
        foreach (var line in (string[])["a", "b", "say \"c\\\"\n\u0001 🥚 \ud83e"])
        {
            diary.Line = line;
            Assert.True(diary.Save());
        }
        Assert.StartsWith("""{"l":"b", "none":"", "list":[ "1", "2.5", "NaN", "true" ], "vr":"3", "fg":"2", "ck":""", Text(isSecond: true));
        Assert.Contains("\"fg\":\"3\"", Text(isSecond: false));

        diary = Loaded();
        // The lone surrogate has no valid encoding and comes back as the replacement character.
        // The rest is unchanged.
        Assert.Equal(("say \"c\\\"\n\u0001 🥚 \ufffd", 3), (diary.Line, diary.LoadedVersion));
        diary.Save();
        // The new object goes on from the counter it loaded, so 4 replaces 2 and the file with 3
        // stays as the fallback.
        Assert.Contains("\"fg\":\"4\"", Text(isSecond: true));
    }

    /// <summary>
    /// Stands for an empty file, a text that is cut off, JSON that is no object, and a key that
    /// occurs twice. The last carries "fg" 9, which must not win over the sound file.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("{\"l\":\"ne")]
    [InlineData("[ 1 ]")]
    [InlineData("{\"l\":\"x\", \"l\":\"y\", \"fg\":\"9\"}")]
    public void ADamagedFileLeavesTheOther(string damage)
    {
        var diary = Loaded();
        diary.Line = "old";
        diary.Save();
        diary.Line = "new";
        diary.Save();
        // The second file holds "new" with the higher counter, so damaging it forces the load back
        // to "old".
        File.WriteAllText(FileSaveUtil.GetFullPath("diary_0_s", true), damage.EncodeToBase64());

        diary = Loaded();
        Assert.Equal("old", diary.Line);
        // The damaged file is kept under another name, not deleted.
        Assert.True(File.Exists(FileSaveUtil.GetFullPath("diary_0_s", true) + ".damaged"));
        Assert.Contains(Stage.Errors, line => line.Contains("diary_0_s is damaged"));
        diary.Line = "next";
        diary.Save();
        Assert.Equal("next", Loaded().Line);
    }

    [Fact]
    public void ADocumentThatItsFeatureCannotReadCountsAsDamaged()
    {
        var diary = Loaded();
        diary.Line = "old";
        diary.Save();
        diary.Line = "new";
        diary.Save();
        // The newer text is valid JSON, but OnLoad throws on it, and the load falls back to the
        // other file.
        Assert.Equal("old", Loaded(isPicky: true).Line);
    }

    private static void Write(string line)
    {
        var diary = Loaded();
        diary.Line = line;
        // Saves twice so that both files hold the line. Afterwards either one can be spoiled
        // without losing it.
        Assert.True(diary.Save() && diary.Save());
    }

    /// <summary>As another program would. The disk may still be busy with the last save.</summary>
    internal static FileStream Hold(string name)
    {
        // Retries while the file is in use. A missing file passes the filter and throws, since
        // waiting for it would never end.
        for (; ; Thread.Sleep(1))
            try
            {
                return new FileStream(FileSaveUtil.GetFullPath(name, true), FileMode.Open, FileAccess.Read, FileShare.None);
            }
            catch (IOException error) when (error is not FileNotFoundException) { }
    }

    /// <summary>A bit that flips leaves most texts readable.</summary>
    [Fact]
    public void AChangedLetterIsDamage()
    {
        Write("gems 5");
        // The text stays valid JSON with the higher counter, so only its check value can tell that
        // it was changed.
        File.WriteAllText(FileSaveUtil.GetFullPath("diary_0_s", true), Text(isSecond: true).Replace("gems 5", "gems 4").EncodeToBase64());
        Assert.Equal("gems 5", Loaded().Line);
    }

    [Fact]
    public void WhatSomebodyHoldsForAMomentIsNotLost()
    {
        Write("level 40");
        using (Hold("diary_0"))
        using (Hold("diary_0_s"))
            Assert.False(Loaded().Save());
        Assert.Equal("level 40", Loaded().Line);
    }

    [Fact]
    public void AVersionThatCannotReadADocumentLeavesItToTheNext()
    {
        Write("new");
        // Both files hold "new", so there is no older text to fall back on, and saving must leave
        // them as they are.
        Assert.False(Loaded(isPicky: true).Save());
        Assert.Equal("new", Loaded().Line);
    }

    [Fact]
    public void ARefusedSaveStaysDue()
    {
        var (diary, told) = (Loaded(), 0);
        diary.Line = "paid";
        // The directory takes the name that the new file needs first, so the write fails until it
        // is deleted.
        var block = Directory.CreateDirectory(FileSaveUtil.GetFullPath("diary_0", true) + ".new");
        diary.ReserveSave(onSave: () => told++);
        Stage.Play(1);
        // The callback tells of a finished save, not of an attempt, so it stays silent while the
        // write is refused.
        Assert.Equal((0, ""), (told, Text(isSecond: false)));
        block.Delete();
        Time.Scale = 0; // a popup may have stopped the game
        // The retry has to run on unscaled time, as scaled time stands still here.
        Stage.Play(4);
        Assert.Equal((1, "paid"), (told, Loaded().Line));
    }

    [Fact]
    public void ADeviceThatHasLostItsFilesEmptiesNoOther()
    {
        CloudValues.IsOpen = true;
        SaveDataManager.TryRegistData(Loaded());
        Write("level 40");
        // An empty value from the account must not replace the text on the disk.
        CloudValues.Fetch("diary", "");
        Assert.Equal("level 40", Loaded().Line);
    }

    /// <summary>Earlier versions have sent their files' text with its check value.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AnotherDeviceCanReadWhatAStartHasSent(bool isEarlierVersion)
    {
        Write("level 40");
        object sent = "";
        (CloudValues.IsOpen, CloudValues.Keeper) = (true, (_, value) => sent = value);
        SaveDataManager.TryRegistData(Loaded());
        CloudValues.Fetch("diary", isEarlierVersion ? Text(isSecond: false) : sent);
        Assert.Equal("level 40", Loaded().Line);
    }

    [Fact]
    public void AWishToSaveIsMetOnceAndAtTheEarliestTimeAsked()
    {
        var diary = Loaded();
        var told = "";
        diary.Line = "x";
        diary.ReserveSave(5, () => told += "a");
        diary.ReserveSave(0.1f, () => told += "b");
        Stage.Play(0.25);
        // The wish for 0.1 s isn't met after 0.25 s yet, but it is after 0.35 s. That one save
        // answers both callbacks, in the order they were asked.
        Assert.Equal("", told);
        Stage.Play(0.1);
        Assert.Equal("ab", told);
        Assert.Contains("\"fg\":\"1\"", Text(isSecond: false));
        Stage.Play(6);
        // A second save would have gone to the second file. It is still empty after the 5 s have
        // passed, so the later wish was dropped.
        Assert.Equal("", Text(isSecond: true));
    }

    [Fact]
    public void NothingIsWrittenBeforeLoadingOrAfterDisabling()
    {
        var diary = new Diary();
        // Before loading, an object doesn't know what the disk holds, and saving it could replace
        // that with empty values.
        Assert.False(diary.Save());
        diary.Load();
        diary.DisableSave();
        Assert.False(diary.Save());
        Assert.Equal("", Text(isSecond: false));
    }

    [Fact]
    public void OneBrokenDocumentKeepsNoOtherFromBeingSaved()
    {
        SaveDataManager.TryRegistData(new Diary { IsBroken = true });
        SaveDataManager.TryRegistData(new ClientVersionSaveData());
        // A second Diary is turned away, as its filename is already registered.
        Assert.False(SaveDataManager.TryRegistData(new Diary()));
        SaveDataManager.LoadAll();
        SaveDataManager.FlushAllDatas();
        Assert.Contains(Stage.Errors, line => line.Contains("no ink"));
        Assert.True(FileSaveUtil.Exists("client_version_0"));
    }

    /// <summary>A boss that is gone is written at once, and what it brought when there is time.</summary>
    [Fact]
    public void TheDiskHoldsOneMoment()
    {
        var (diary, purse) = (Loaded(), new Purse());
        purse.Load();
        SaveDataManager.TryRegistData(diary);
        SaveDataManager.TryRegistData(purse);
        (diary.Line, purse.Coins) = ("the boss is gone", 100);
        // The purse alone would wait 5 s, but the diary's earlier save has to take it along.
        // Otherwise a restart after 0.4 s would find the boss gone and no coins.
        purse.ReserveSave(5);
        diary.ReserveSave();
        Stage.Play(0.4);
        Again();
        purse = new Purse();
        purse.Load();
        Assert.Equal(("the boss is gone", 100), (Loaded().Line, purse.Coins));
    }

    /// <summary>The game dies when the first of two documents is written, or goes on and saves the second later.</summary>
    [Theory]
    [InlineData(false, 3)]
    [InlineData(true, 5)]
    public void WhatBelongsTogetherIsKeptTogether(bool goesOn, int coins)
    {
        var (diary, purse) = (Loaded(), new Purse());
        purse.Load();
        SaveDataManager.TryRegistData(diary);
        SaveDataManager.TryRegistData(purse);
        var block = Directory.CreateDirectory(FileSaveUtil.GetFullPath("purse_0", true) + ".new");
        SaveDataManager.SaveTogether(() =>
        {
            (diary.Line, purse.Coins) = ("bought", 3);
            // Inside SaveTogether a save only counts as asked for. It returns true, yet the file
            // stays empty until the action is over.
            Assert.True(diary.Save());
            purse.ReserveSave();
            Assert.Equal("", Text(isSecond: false));
        });
        var version = new ClientVersionSaveData();
        version.Load();
        SaveDataManager.TryRegistData(version);
        Stage.Play(0.5);
        version.ReserveSave();
        // The purse is still blocked and lies only in the joint file, which this save must not
        // drop.
        diary.Save(); // others are written together meanwhile
        block.Delete();
        if (goesOn)
        {
            purse.Coins = 5;
            purse.Save();
        }
        Again();
        // Brings the purse from the joint file if it never got its own save, giving 3. If it has
        // been saved with 5 since, the older 3 must not replace it.
        JointSave.Finish();
        purse = new Purse();
        purse.Load();
        Assert.Equal(("bought", coins), (Loaded().Line, purse.Coins));
    }

    /// <summary>
    /// The game dies while the disk has room for one of two documents, begins again, and may die once more, before there is room for the
    /// other.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhatBelongsTogetherBeginsTogetherOnAFullDisk(bool diesAgain)
    {
        Load(out var diary, out var purse);
        var block = Directory.CreateDirectory(FileSaveUtil.GetFullPath("purse_0", true) + ".new");
        SaveDataManager.SaveTogether(() =>
        {
            (diary.Line, purse.Coins) = ("bought", 3);
            diary.ReserveSave();
            purse.ReserveSave();
        });
        // The block stays through each start, so the purse's 3 coins can come only from the joint
        // file.
        for (var starts = diesAgain ? 2 : 1; starts > 0; starts--)
        {
            Again();
            Load(out diary, out purse);
            Assert.Equal(("bought", 3), (diary.Line, purse.Coins));
            diary.Save(); // the game goes on
            Stage.Play(1);
        }
        block.Delete();
        Stage.Play(4);
        // The joint file goes once each document has reached its own file. The last load then
        // reads those alone.
        Assert.False(FileSaveUtil.Exists("together"));
        Again();
        Load(out diary, out purse);
        Assert.Equal(("bought", 3), (diary.Line, purse.Coins));

        static void Load(out Diary diary, out Purse purse)
        {
            // Has to come before the documents load, or they would read their state from before
            // the joint save.
            JointSave.Finish();
            (diary, purse) = (Loaded(), new Purse());
            purse.Load();
            SaveDataManager.TryRegistData(diary);
            SaveDataManager.TryRegistData(purse);
        }
    }

    /// <summary>The purse has found no room, and lies in the file of all only. The next start gets the lost diary back, and dies.</summary>
    [Fact]
    public void WhatComesBackFromTheAccountLeavesTheOthersOnTheDisk()
    {
        Write("level 40");
        // Spoils both files of the diary, so that only the account can bring its line back.
        foreach (var file in Directory.GetFiles(FileSaveUtil.Folder))
            File.WriteAllText(file, "noise");
        var (purse, version) = (new Purse(), new ClientVersionSaveData());
        purse.Load();
        version.Load();
        SaveDataManager.TryRegistData(purse);
        SaveDataManager.TryRegistData(version);
        var block = Directory.CreateDirectory(FileSaveUtil.GetFullPath("purse_0", true) + ".new");
        SaveDataManager.SaveTogether(() =>
        {
            purse.Coins = 3;
            purse.ReserveSave();
            version.ReserveSave();
        });

        Again();
        JointSave.Finish();
        var diary = Loaded();
        SaveDataManager.TryRegistData(diary);
        // The account's text has neither version, counter nor check value and is accepted all the
        // same. Writing it must leave the purse in the joint file.
        diary.BringBack(new Dictionary<string, object?> { ["diary"] = """{ "l": "level 40" }""" });
        Again();
        block.Delete();
        JointSave.Finish();
        (purse = new Purse()).Load();
        Assert.Equal(("level 40", 3), (Loaded().Line, purse.Coins));
    }

    /// <summary>
    /// A disk with room for the small documents only: gems would be spent, and what was bought for them would be missing.
    /// </summary>
    [Fact]
    public void WhereThereIsNoRoomForAllNoneIsWritten()
    {
        var (diary, purse) = (Loaded(), new Purse());
        purse.Load();
        SaveDataManager.TryRegistData(diary);
        SaveDataManager.TryRegistData(purse);
        // Blocks the joint file and the diary but not the purse, so a purse written on its own
        // would show.
        DirectoryInfo[] blocks =
        [
            .. ((string[])["together", "diary_0"]).Select(static name =>
                Directory.CreateDirectory(FileSaveUtil.GetFullPath(name, true) + ".new")
            ),
        ];
        Assert.False(
            SaveDataManager.SaveTogether(() =>
            {
                (diary.Line, purse.Coins) = ("bought", 3);
                diary.ReserveSave();
                purse.ReserveSave();
            })
        );
        Assert.False(FileSaveUtil.Exists("purse_0"));
        Stage.Play(4);
        Assert.True(SaveDataManager.IsRefused);
        foreach (var block in blocks)
            block.Delete();
        // Nobody asks for a save again. The pending retry writes the values of its own time, so 5
        // is stored and not 3.
        purse.Coins = 5;
        Stage.Play(4);
        Assert.False(SaveDataManager.IsRefused);
        (purse = new Purse()).Load();
        Assert.Equal(("bought", 5), (Loaded().Line, purse.Coins));
    }

    [Fact]
    public void WhatCannotBeWrittenIsNotCalledKept()
    {
        var (diary, purse) = (Loaded(), new Purse());
        purse.Load();
        SaveDataManager.TryRegistData(diary);
        SaveDataManager.TryRegistData(purse);
        Assert.True(SaveDataManager.SaveTogether(Change));
        // Now OnSave throws, and the joint save has to report failure although the purse could be
        // written.
        diary.IsBroken = true;
        Assert.False(SaveDataManager.SaveTogether(Change));

        void Change()
        {
            diary.ReserveSave();
            purse.ReserveSave();
        }
    }
}
