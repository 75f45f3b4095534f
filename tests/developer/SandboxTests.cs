/*
 * Runs the developers' scenes on a Stage: the enemy sandbox, the list sample and a small view
 * model. The constructor registers the tools in the static DeveloperTools.Running and opens their
 * layouts before a test loads a scene. Dispose clears that field again, as it would otherwise
 * outlast the test. The scene tests end by checking that the stage has collected no errors.
 */
namespace Tallgrove.Tests.Developer;

public sealed class SandboxTests : IDisposable
{
    private readonly Stage _stage = new();

    public SandboxTests()
    {
        DeveloperTools.Running = new Tools();
        Tools.OpenLayouts();
    }

    public void Dispose()
    {
        DeveloperTools.Running = null;
        _stage.Dispose();
    }

    [Fact]
    public void AnyEnemyStandsBeforeThePlayerOneAfterAnother()
    {
        GameStart.BeginAt("Sandbox");
        // If the wait runs out, the bootstrap's own status becomes the failure message.
        Assert.True(
            _stage.PlayUntil(static () => SceneObject.Find<EnemyTestBootstrap>()?.IsReady == true),
            SceneObject.Find<EnemyTestBootstrap>()?.Status
        );
        var sandbox = SceneObject.Find<EnemyTestBootstrap>()!;
        var (spawner, balance) = (sandbox.Spawner, ECurrencyType.Gem.GetCurrency());
        sandbox.SetPlayerCannotDie(true);
        sandbox.SetPlayerInvincible(true);
        // The two protections exclude each other: switching invincibility on has switched "cannot
        // die" off.
        Assert.Equal((true, false), (sandbox.PlayerInvincible, sandbox.PlayerCannotDie));
        for (var i = 0; i < spawner.Entries!.Count; i++)
        {
            Assert.Equal(i, spawner.CurrentIndex);
            Assert.Equal(spawner.Entries[i].EnemyType, spawner.Current!.EnemyType);
            _stage.Frame();
            // One enemy in ten is killed before moving on, so SpawnRelative is tried after both
            // living and dead ones.
            if (i % 10 == 0)
                spawner.KillCurrent();
            Assert.Equal(i % 10 == 0, spawner.Current.IsDead);
            sandbox.SpawnRelative(1);
        }
        // The index wraps both ways: one step past the last entry gives 0, and one step back from
        // 0 gives the last.
        Assert.Equal(0, spawner.CurrentIndex);
        sandbox.SpawnRelative(-1);
        Assert.Equal(spawner.Entries.Count - 1, spawner.CurrentIndex);

        sandbox.SetPlayerCannotDie(true);
        var blow = new AttackData();
        // A blow of 100 million must still leave the player at full health, a ratio of 1.
        blow.SetDamage(1e8f);
        sandbox.Player.TakeDamage(blow, spawner.Current);
        Assert.Equal(1, sandbox.Player.RemainHPRatio);
        // The kills above must have earned neither gems nor levels.
        Assert.Equal((balance, 1), (ECurrencyType.Gem.GetCurrency(), UserManager.Level));

        Scenes.Load("Empty");
        _stage.Play(0.2);
        // The flag is static, so it would carry over into later scenes if leaving the sandbox did
        // not leave it down.
        Assert.False(PlayableCharacter.DEV_Invincible);
        Complaints.None(_stage.Errors);
    }

    [Fact]
    public void TheListSampleTakesWhateverIsPressed()
    {
        Scenes.Load("ListSample");
        _stage.Play(0.2);
        var sample = SceneObject.Find<TestScrollManager>()!;
        // The list holds 1000 items. Inserting may use the index just past the end, so 1001 is the
        // first wrong one; removing may not, so 1000 already is. Both calls only warn.
        sample.InsertItemAtIndex(sample.Count + 1);
        sample.RemoveItemAtIndex(sample.Count);
        Assert.Equal(
            ["[TestScrollManager] 잘못된 인덱스: 1001 (0~1000 범위)", "[TestScrollManager] 잘못된 인덱스: 1000 (0~999 범위)"],
            _stage.Warnings
        );
        // The buttons are pressed in order and then in reverse, so they also meet the states that
        // the first pass leaves behind.
        var buttons = SceneObject
            .FindAll<Button>(includeInactive: false)
            .Where(static button => button.Calls.Length > 0)
            .Concat(SceneObject.FindAll<Button>(includeInactive: false).Where(static button => button.Calls.Length > 0).Reverse());
        foreach (var button in buttons)
        {
            button.Press();
            _stage.Play(0.1);
        }
        Complaints.None(_stage.Errors);
    }

    [Fact]
    public void ModelsTellOnceWhatHasChanged()
    {
        var (told, model) = (0, new GameStatsViewModel());
        var view = new GameStatsView { VM = model };
        view.OnEnable();
        // Subscribed after OnEnable, so only the changes made below are counted.
        model.PropertyChanged += (_, _) => told++;
        model.TakeDamage(150);
        model.TakeDamage(0);
        // Health is not held at zero, and a hit of 0 changes nothing and so raises no second
        // event.
        Assert.Equal((-50, 1, "First Quest"), (view.health, told, view.questTitle));
    }
}
