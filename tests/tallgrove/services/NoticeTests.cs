/*
 * Checks which phone notices get planned, called off and worded. Wishes go in through
 * LocalPushManager, a little time is played, and the outcome is read from notificationMessageList
 * or, in one test, from the counting service Plan. The list also holds reminders that no test
 * asked for, so the tests pick out their own by the moment. The last two tests cover the message
 * texts and the patch notes.
 */
using static Tallgrove.Services.MobileNotificationRegister;

namespace Tallgrove.Tests.Services;

public sealed class NoticeTests() : GameFixture(Load)
{
    private static DateTime Now => DateTimeHelper.Now;

    private static IEnumerable<NotificationMessage> At(DateTime moment) => notificationMessageList.Where(message => message.tm == moment);

    /// <summary>Half an hour lies between two, three eggs and two farms are enough.</summary>
    [Theory]
    [InlineData("Hatch 10:00, Farm_Meat 10:00", "10:00")]
    [InlineData("Hatch 10:00, Farm_Meat 10:30", "10:00")]
    [InlineData("Hatch 10:00, Farm_Meat 10:31", "10:00 10:31")]
    [InlineData("Farm_Meat 9:40, Hatch 10:00", "10:00")]
    [InlineData("Farm_Meat 5:00, Farm_Amber 6:00, Farm_EvoStone 7:00", "5:00 6:00")]
    [InlineData("Hatch 5:00, Hatch 6:00, Hatch 7:00, Hatch 8:00", "5:00 6:00 7:00")]
    [InlineData("Hatch 0:00, Hatch 0:01", "")]
    public void WhatMattersMostComesAndTheRestKeepsItsDistance(string wishes, string planned)
    {
        Stage.Play(1);
        var midnight = Now.AddDays(2);
        // Times beginning with "0:" count from now, the others from two days after now, whatever
        // the hour is then. "10:00" therefore means two days and ten hours ahead, and "0:01" one
        // minute ahead.
        DateTime Moment(string time) =>
            time.StartsWith("0:", StringComparison.Ordinal) ? Now + TimeSpan.Parse(time) : midnight + TimeSpan.Parse(time);
        var moments = new Dictionary<DateTime, string>();
        foreach (var wish in wishes.Split(", ").Select(static wish => wish.Split(' ')))
        {
            var moment = Moment(wish[1]);
            moments[moment] = wish[1];
            // A key of zero or more comes back even for wishes that will be dropped, since the
            // choice among them is made later.
            Assert.True(LocalPushManager.RegistPushMsg(Enum.Parse<EPushMsgType>(wish[0]), moment) >= 0);
        }

        Stage.Play(0.1);

        // Distance is strict: 10:30 is too near to 10:00, 10:31 is not. Hatch at 10:00 also
        // displaces the farm at 9:40, so rank goes before time. Two notices left at one moment
        // would show up here as a doubled time.
        var found = notificationMessageList.Where(message => moments.ContainsKey(message.tm)).Select(message => moments[message.tm]);
        // The order is that of text, where "9:40" would come after "10:00". A new case that keeps
        // both has to list them that way.
        Assert.Equal(planned, string.Join(' ', found.Order(StringComparer.Ordinal)));
        // Wished notices carry hours other than zero, and the game's own reminders carry zero.
        Assert.All(notificationMessageList, message => Assert.Equal(!moments.ContainsKey(message.tm), message.hours == 0));
        Complaints.None(Stage.Errors);
    }

    [Fact]
    public void WhatIsCalledOffIsNotSaid()
    {
        var moment = Now.AddDays(2);
        var key = LocalPushManager.RegistPushMsg(EPushMsgType.Dispatch_Finish, moment);
        Stage.Play(0.1);
        Assert.Single(At(moment));

        LocalPushManager.UnregistPushMsg(key);
        Stage.Play(0.1);

        Assert.Empty(At(moment));
    }

    private sealed class Plan : INotificationService
    {
        public int Count { get; private set; }

        public void Start(Action<bool> done) => done(true);

        /// <summary>
        /// Count is both the number of notices waiting and the id handed back, and CancelAll starts
        /// it again at zero.
        /// </summary>
        public int Send(string title, string text, DateTime localTime, double hours) => ++Count;

        public void CancelAll() => Count = 0;
    }

    [Fact]
    public void OnceNoticesAreTurnedOffThoseOfTheLastRunStayAwayToo()
    {
        var plan = new Plan();
        Phone.Notifications = plan;
        LocalPushManager.RegistPushMsg(EPushMsgType.Hatch, Now.AddDays(2));
        Stage.Play(0.1);
        Assert.NotEqual(0, plan.Count);
        LocalPushManager.Release();

        DataBase.Get<RemoteConfig>(RemoteConfig.AB_PUSHMSG_ON)!.value = "0";
        // The cached settings are dropped after the row has changed, so that PreInit works with
        // the new value.
        RemoteConfigCacher.Clear();
        LocalPushManager.PreInit();

        // Nothing was registered in this second run, so PreInit itself has to cancel what the
        // first one left with the phone.
        Assert.Equal(0, plan.Count);
    }

    [Fact]
    public void WhoeverStaysAwayIsRemindedForAWeekAndNeverInTheSameWords()
    {
        Stage.Play(1);
        Assert.InRange(notificationMessageList.Count, 9, 12);
        Assert.Equal(notificationMessageList.Count, notificationMessageList.Select(static message => message.msg).Distinct().Count());
        Assert.All(notificationMessageList, static message => Assert.InRange(message.tm, Now, Now.AddDays(8)));
    }

    /// <summary>Every type has its texts in the table, or the phone would show their names.</summary>
    [Fact]
    public void EveryMessageHasItsWords()
    {
        var texts = new PushMsgContainerByType();
        foreach (var type in Enum.GetValues<EPushMsgType>().Except([EPushMsgType.None]))
        {
            // Twelve draws from one container reach beyond the first text of a type and show that
            // it doesn't run dry. A title or description equal to its key has no translation.
            for (var i = 0; i < 12; i++)
                Assert.True(texts.PopMessage(type) is { } text && text.Title != text.TitleKey && text.Desc != text.DescKey, $"{type}");
        }
        Complaints.None(Stage.Errors);
    }

    [Fact]
    public void PatchNotesAreNewsOnlyForWhoeverKnewTheGameBefore()
    {
        // A fresh save counts the current notes as already shown, yet asking for them directly
        // still opens a popup.
        Assert.True(SaveDataManager.GetData<PatchNoteSaveData>()!.HasShownForCurrentVersion);

        PatchNoteManager.ShowPatchNotePopup();
        Stage.Play(1);
        Assert.True(CommonGuideManager.IsShowingGuideTextPopup);
    }
}
