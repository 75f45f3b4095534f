/*
 * Tests how LiveOpsEventManager drives registered events, and how the config slots, stats and
 * resource groups beside it read their data. The manager tests register Feast doubles that write
 * their calls into a shared diary list, so the order of its lines is the order in which the
 * manager worked. Answers arrive in a later frame and need Stage.Play to get through. The slot
 * tests change RemoteConfig rows in DataBase, clear RemoteConfigCacher and then call LoadSlots, in
 * that order. Logged problems are read from Stage.Errors.
 */
namespace Tallgrove.Tests.LiveOps;

public sealed class LiveOpsEventTests() : GameFixture(Load)
{
    /// <summary>Writes down what happens to it.</summary>
    private class Feast(List<string> diary, string name, int priority, bool isRunning = true) : ILiveOpsEvent
    {
        public int Updates;
        public bool IsSilent;
        public bool IsBroken;
        public int Priority => priority;
        public bool IsRunning => isRunning;
        /// <summary>
        /// EndEvents calls EndEvent even with this false: the test of failing events expects "late
        /// ends".
        /// </summary>
        public bool CanEndEvent => false;

        public void Init() => diary.Add($"{name} comes");

        public void Release() => diary.Add($"{name} goes");

        public void StartEvent(Action doneCallback) => Do("starts", doneCallback);

        public void EndEvent(Action doneCallback) => Do("ends", doneCallback);

        public void ShowViewsIfNeeded(Action doneCallback) => Do("shows", doneCallback);

        public void LoadEventBehaviourHandler(Action<ILiveOpsEventBehaviourHandler?> doneCallback) => doneCallback(null);

        public IEnumerable<IEventShopProductInfo>? GetShopProductInfos() => null;

        public IEnumerable<(EAbilityType Type, float Value)>? Calc_ObtainedTotalAbilities() => [(EAbilityType.Power, 2)];

        public float Calc_ObtainedStat(EStatType statType) => 0.5f;

        public PlayerStatDetailInfo GetStatDetailInfo(EStatType statType) => default;

        public void UpdateEvent() => Updates++;

        public void ClearEvent() { }

        public int GetCurrentEventWeek() => 3;

        public void UpdateAccountData() { }

        /// <summary>
        /// Writes its line before it throws or stays silent, so a failing event still shows that it
        /// was reached.
        /// </summary>
        private void Do(string what, Action doneCallback)
        {
            diary.Add($"{name} {what}");
            if (IsBroken)
                throw new InvalidOperationException("no flour");
            if (!IsSilent)
                Application.StartRoutine(Later(doneCallback));
        }

        /// <summary>
        /// Answers one frame later. StartEvents is therefore still busy when control returns to the
        /// test, which is how the EndEvents call right after it comes to be refused.
        /// </summary>
        private static System.Collections.IEnumerator Later(Action doneCallback)
        {
            yield return null;
            doneCallback();
        }
    }

    /// <summary>
    /// Needs a type of its own, since a second event of a registered type is dropped. Not running,
    /// it is still started but shows no views.
    /// </summary>
    private sealed class Sleeper(List<string> diary) : Feast(diary, "sleeper", 20, isRunning: false);

    private sealed class Early(List<string> diary) : Feast(diary, "early", 10);

    [Fact]
    public void EventsTakeEachStepOneAfterAnother()
    {
        var diary = new List<string>();
        // Listed out of priority order, with a second Early and a null. Those two leave no line,
        // and Init follows the order of the list.
        LiveOpsEventManager.RegistEvents([new Feast(diary, "late", 1000), new Sleeper(diary), new Early(diary), new Early(diary), null]);
        Assert.Equal(["late comes", "sleeper comes", "early comes"], diary);

        App.MarkRemoteConfigDone("success");
        diary.Clear();
        LiveOpsEventManager.StartEvents(() => diary.Add("all started"));
        // The first event has not answered yet, so this callback runs at once, nothing is ended,
        // and "refused" lands right after "early starts".
        LiveOpsEventManager.EndEvents(() => diary.Add("refused"));
        Stage.Play(0.5);
        LiveOpsEventManager.ShowViewsIfNeeded(() => diary.Add("all shown"));
        Stage.Play(0.5);
        Assert.Equal(
            ["early starts", "refused", "sleeper starts", "late starts", "all started", "early shows", "late shows", "all shown"],
            diary
        );
        // Three events at 0.5 make 1.5, and three at 2 Power make 6: the sleeper counts although
        // it is not running.
        Assert.Equal(1.5f, LiveOpsEventManager.Calc_ObtainedStat(EStatType.Damage));
        Assert.Equal([(EAbilityType.Power, 6)], LiveOpsEventManager.Calc_ObatainedTotalAbilities()!);
        Assert.Empty(LiveOpsEventManager.GetShopProductInfos()!);
        Assert.Equal(3, LiveOpsEventManager.GetCurrentEventWeek(typeof(Early)));
        Assert.True(LiveOpsEventManager.TryGetEvent<Early>(out _));
        Complaints.None(Stage.Errors);
    }

    [Fact]
    public void WhoeverFailsOrForgetsToAnswerHoldsUpNobody()
    {
        var diary = new List<string>();
        LiveOpsEventManager.RegistEvents([
            new Early(diary) { IsBroken = true },
            new Sleeper(diary) { IsSilent = true },
            new Feast(diary, "late", 30),
        ]);
        var isDone = false;
        LiveOpsEventManager.EndEvents(() => isDone = true);
        // The throwing event (priority 10) and the silent one (20) come before "late" (30), so its
        // line shows that the queue got past both. The two errors match the two culprits.
        Assert.True(Stage.PlayUntil(() => isDone, 30));
        Assert.Equal("late ends", diary[^1]);
        Assert.Equal(2, Stage.Errors.Count());
    }

    /// <summary>An event as one begins to write it: nobody has given it a row yet.</summary>
    private sealed class Plenty() : LiveOpsEvent("NEW", 30)
    {
        public override float Calc_ObtainedStat(EStatType statType) => statType == EStatType.Meat_Acquisition_Up ? 0.25f : 0;
    }

    [Fact]
    public void WhatAnEventGivesStandsOnThePageOfFigures()
    {
        var plenty = new Plenty();
        LiveOpsEventManager.RegistEvents([plenty]);
        var listed = Assert.Single(LiveOpsEventManager.GetStatDetailInfos(EStatType.Meat_Acquisition_Up), static info => info.IsValid);
        // The 0.25 is listed as a percent value although the event is not running. For MaxHP it
        // returns 0, and no valid row appears.
        Assert.Equal((EValueUnit.Percent, 0.25f, false), (listed.ValueUnit, listed.Value, plenty.IsRunning));
        Assert.DoesNotContain(LiveOpsEventManager.GetStatDetailInfos(EStatType.MaxHP), static info => info.IsValid);
        Complaints.None(Stage.Errors);
    }

    [Fact]
    public void EventsLookAtTheirStateTwiceASecond()
    {
        var feast = new Early([]);
        LiveOpsEventManager.RegistEvents([feast]);
        // Ten seconds at two looks a second give 20; the lower bound leaves room for looks that
        // slip by a step.
        for (var end = Time.Now + 10; Time.Now < end; Stage.Play(0.02))
            LiveOpsEventManager.UpdateEvents();
        Assert.InRange(feast.Updates, 18, 20);
    }

    /// <summary>
    /// An offset is turned into UTC, so 09:00+09:00 on 1 May becomes midnight. A time without one
    /// is taken as UTC, and a date without a year gets the current year, written here as *. Where
    /// null is expected, the slot is left out and an error logged.
    /// </summary>
    [Theory]
    [InlineData("2024/05/01", "2024/05/08", "2024-05-01", "2024-05-08")]
    [InlineData("2024-05-01T09:00:00+09:00", "2024/05/08 09:30:00", "2024-05-01", "2024-05-08 09:30")]
    [InlineData("05/01", "05/08", "*-05-01", "*-05-08")]
    [InlineData("soon", "2024/05/08", null, null)]
    [InlineData("2024/05/01", "", null, null)]
    public void ASlotIsReadAsItIsWritten(string start, string end, string? from, string? until)
    {
        foreach (var (key, value) in new[] { ("ID", "7"), ("ON", "1"), ("SD", start), ("ED", end) })
        {
            foreach (var slot in (int[])[1, 2])
                DataBase.Get<RemoteConfig>($"AB_LE{slot}_{key}")!.value = slot == 1 ? value : "0";
        }
        RemoteConfigCacher.Clear();
        var slots = LiveOpsEventRemoteConfig.LoadSlots("LE");
        Assert.Equal(from is null ? 0 : 1, slots.Count(static slot => slot.Priority == 1));
        // The error names the event ID and ends with the text that could not be read, so an empty
        // date leaves the bare colon.
        if (from is null || until is null)
            Assert.Contains(
                Stage.Errors,
                error => error.Contains("이벤트 ID : 7") && error.EndsWith(start == "soon" ? "soon" : ": ", StringComparison.Ordinal)
            );
        else
            Assert.Equal((Date(from), Date(until), true), (slots[0].StartDateUTC, slots[0].EndDateUTC, slots[0].IsEnable));

        static DateTime Date(string text) =>
            DateTime.Parse(text.Replace("*", $"{Time.UtcNow.Year}"), System.Globalization.CultureInfo.InvariantCulture);
    }

    /// <summary>Dates without a year.</summary>
    [Theory]
    [InlineData("2026-12-17", false)]
    [InlineData("2026-12-18", true)]
    [InlineData("2027-01-04", true)]
    [InlineData("2027-01-05", false)]
    public void ASlotGoesOnBeyondNewYear(string today, bool isOpen)
    {
        var away = DateTime.Parse(today, System.Globalization.CultureInfo.InvariantCulture) - Time.UtcNow;
        // Lands on noon of the wanted day, where rounding to float cannot push the clock across
        // midnight. The slot from 12/18 to 01/05 spans the new year, and noon on 5 January is past
        // its end.
        DateTimeHelper.Adjust((float)away.TotalDays + 0.5f, 0, 0);
        foreach (var (key, value) in new[] { ("ID", "7"), ("ON", "1"), ("SD", "12/18"), ("ED", "01/05") })
            DataBase.Get<RemoteConfig>($"AB_LE1_{key}")!.value = value;
        RemoteConfigCacher.Clear();
        Assert.Equal(isOpen, LiveOpsEventRemoteConfig.LoadSlots("LE")[0].IsOpen(DateTimeHelper.UtcNow, 60));
    }

    [Fact]
    public void ASlotStartsNothingOutsideItsTimeOrTooLate()
    {
        var (start, end) = (new DateTime(2024, 1, 1), new DateTime(2024, 6, 1));
        var slot = new LiveOpsEventRemoteConfig(1, 100, 1, start, end);
        // The slot lasts 152 days, yet day 60 is refused: the start day is included, and
        // maxPeriodDays shuts it long before the end date.
        Assert.Equal(
            [false, true, true, false],
            new[] { -1, 0, 59, 60 }.Select(days => slot.IsOpen(start.AddDays(days), maxPeriodDays: 60))
        );
        Assert.False(new LiveOpsEventRemoteConfig(1, 100, 0, start, end).IsOpen(start, 60));
        Assert.False(new LiveOpsEventRemoteConfig(1, 100, 1, end, start).IsOpen(start, 60));
        // The ID fills the upper 32 bits, with year * 365 + day of year below it. 1 March 2024 is
        // day 61 (31 + 29 + 1), which gives 738821; the hour drops out.
        Assert.Equal(100L << 32 | 2024 * 365 + 61, LiveOpsEvent.GenerateUID(100, new DateTime(2024, 3, 1, 9, 0, 0)));
    }

    [Fact]
    public void AnEventFindsItsThingsByWhatTheyAreFor()
    {
        var group = new LiveOpsResourceGroup(
            1,
            [Row(1, 3101, 1, "second"), Row(2, 3101, 0, "first"), Row(3, 1906, 0, "ouch"), Row(4, 1910, 0, "rush")]
        );
        // Rows come back sorted by index, not as listed, and an index without a row gives null
        // instead of throwing.
        Assert.Equal(["first", "second"], group[ELiveOpsResourceKey.Easter_EventNest]!.Select(static def => def.PrefabPath));
        Assert.Equal("second", group.Get(ELiveOpsResourceKey.Easter_EventNest, 1)?.PrefabPath);
        Assert.Null(group.Get(ELiveOpsResourceKey.Easter_EventNest, 5));
        Assert.False(group.TryGetResourceDefs(ELiveOpsResourceKey.Sale_ShopTag, out _));
        Assert.NotNull(group[EAudio.Hit_Enemy]);
        Assert.Null(group[EAudio.None]);

        static LiveOpsResourceDef Row(int id, int key, int index, string path) =>
            new(
                new LiveOpsResourceData
                {
                    id = id,
                    group_id = 1,
                    resource_key = key,
                    index = index,
                    prefab_path = path,
                }
            );
    }
}
