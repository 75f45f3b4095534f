/*
 * Checks how earned medals reach the platform's games service and how often the player is asked to
 * sign in. Games stands in for that service: it answers sign-ins with Answer and notes the
 * questions and the medals told. The tests drive UserManager, EventCollector and SocialManager and
 * then read those notes. The last two look at the achievement table itself, with foreign input and
 * with its real content.
 */
namespace Tallgrove.Tests.Services;

public sealed class MedalTests : GameFixture
{
    private static Games s_games = new();

    /// <summary>
    /// A lambda handed to the base constructor can't reach the instance, hence the static field.
    /// The loader makes a new Games, so after Again the notes are empty and UserId and Answer are
    /// back at their defaults.
    /// </summary>
    public MedalTests()
        : base(static stage =>
        {
            Phone.GameServices = s_games = new Games();
            Load(stage);
        }) { }

    private sealed class Games : IGamesService
    {
        public List<string> Told { get; } = [];
        public List<bool> Questions { get; } = [];
        public bool IsAuthenticated { get; private set; }
        public string UserId { get; set; } = "a";
        public GamesSignInResult Answer { get; set; }

        public void SignIn(bool isSilent, Action<GamesSignInResult> done)
        {
            Questions.Add(isSilent);
            // Tests that leave Answer alone count on its default value being Success.
            IsAuthenticated = Answer == GamesSignInResult.Success;
            done(Answer);
        }

        public void UnlockAchievement(string id, Action<bool> done)
        {
            // The service is told an id, which is turned back into the table's key and shortened:
            // ACH_ZUVI_LEVEL10 is noted as LEVEL10.
            Told.Add(AchievementService.Find(id)!.Key["ACH_ZUVI_".Length..]);
            done(true);
        }
    }

    [Fact]
    public void WhatWasEarnedBeforeTheSignInIsToldAfterItAndOnlyOnce()
    {
        UserManager.DEV_SetLevel(12);
        Stage.Frame();
        Assert.Empty(s_games.Told);

        SocialManager.Initialize(null);
        // Level 12 has passed 3, 5 and 10. Sorted as text, LEVEL10 comes before LEVEL3.
        Assert.Equal(["LEVEL10", "LEVEL3", "LEVEL5"], s_games.Told.Order());

        Stage.Play(2);
        Again();
        SocialManager.Initialize(null);
        // This Games is new and knows nothing, so the silence must come from what the game itself
        // remembers. With another UserId below, the same three are told again.
        Assert.Empty(s_games.Told);

        Again();
        s_games.UserId = "b"; // knows nothing of this player yet
        SocialManager.Initialize(null);
        Assert.Equal(3, s_games.Told.Count);
    }

    [Fact]
    public void TheFiftiethFightIsAMedal()
    {
        SocialManager.Initialize(null);
        EventCollector.AddEventCount(EGlobalEventType.Kill, 49);
        Assert.Equal(["FIRSTKILL"], s_games.Told);
        EventCollector.AddEventCount(EGlobalEventType.Kill);
        Assert.Equal(["FIRSTKILL", "KILL50"], s_games.Told);
    }

    [Fact]
    public void WhoeverSaysNoIsNotAskedAgainUntilHeWantsIt()
    {
        s_games.Answer = GamesSignInResult.Canceled;
        SocialManager.Initialize(null);
        // True is the silent attempt, false the visible question. After a refusal the next start
        // makes only the silent one, until SignIn is called directly.
        Assert.Equal([true, false], s_games.Questions);

        Again();
        s_games.Answer = GamesSignInResult.Canceled;
        SocialManager.Initialize(null);
        Assert.Equal([true], s_games.Questions);
        SocialManager.SignIn(null);
        Assert.Equal([true, true, false], s_games.Questions);
    }

    [Theory]
    [InlineData("")]
    [InlineData("{}")]
    [InlineData("""{"version":3,"gameId":"another","achievements":[{"key":"ACH_X","googleId":"x","platforms":["google"]}]}""")]
    public void ATableThatIsNotOursHasNoMedalsAndOneLineInTheLog(string text)
    {
        // The third text is well formed and has a medal, so it must be turned down for what it
        // says and not for its shape.
        Assert.Empty(AchievementDatabase.Load(text));
        Assert.Single(Stage.Errors);
    }

    [Fact]
    public void EveryMedalIsInTheTableWithItsWords()
    {
        SocialManager.Initialize(null);
        // Comparing both sorted lists finds a medal missing from the table as well as one too
        // many.
        Assert.Equal(
            Enum.GetNames<EAchievementGroup>().Select(static name => "ACH_" + name).Order(),
            AchievementService.All.Select(static medal => medal.Key).Order()
        );
        Assert.All(
            AchievementService.All,
            static medal =>
                Assert.False(
                    medal.Name.StartsWith("ACH_", StringComparison.Ordinal) || medal.Desc.StartsWith("ACH_", StringComparison.Ordinal)
                )
        );
    }
}
