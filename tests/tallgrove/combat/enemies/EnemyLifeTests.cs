using System.Numerics;
using System.Reflection;

namespace Tallgrove.Tests.Combat;

/// <summary>Real enemies on an empty field: beaten, and back again, also after the game was closed.</summary>
public sealed class EnemyLifeTests() : GameFixture(Open)
{
    private EnemyManager _manager = null!;
    private Fighter _player = null!;
    private int _earned;

    private static void Open(Stage stage)
    {
        Load(stage);
        Navigation.SetArea(new OpenField());
        new SceneObject("Ground", layer: Layers.Find("Ground")) { LocalPosition = new(0, -1, 0) }
            .Add<Collider>()
            .Size = new(200, 2, 200);
        IngameObjectPool.Init();
    }

    /// <summary>In the first zone, one beside the other.</summary>
    private List<EnemyCharacter> Meet(params EEnemyType[] types)
    {
        var enemies = types.Select((type, i) => EnemyGroup.Make(type, 1, null, new Vector3(i * 8, 0, 0))!).ToList();
        _manager = new EnemyManager();
        _manager.Init((_, exp) => _earned += exp);
        _player = Fighter.Stand(new Vector3(0, 0, -4), ECharacterType.Player);
        return enemies;
    }

    private void Beat(EnemyCharacter enemy)
    {
        var blow = new AttackData();
        blow.SetDamage(1e6f);
        Assert.True(enemy.TakeDamage(blow, _player));
        Assert.True(enemy.IsDead);
    }

    /// <summary>Its own blows take as long as their clips.</summary>
    [Theory]
    [InlineData(60)]
    [InlineData(10)]
    public void WhoIsHitTenTimesASecondStrikesAsFastAsEver(int frames)
    {
        var (enemy, blow, next) = (Meet(EEnemyType.Lizard)[0], new AttackData(), Time.Now);
        enemy.DisableCull();
        var animator = enemy.GetInChildren<Animator>()!;
        animator.SetBool("TailAttack", true);
        for (var i = 0; i < 0.8f * frames; i++)
        {
            for (; Time.Now >= next; next += 0.1)
                enemy.TakeDamage(blow, _player);
            Stage.Frame(1f / frames);
        }
        Assert.True(animator.Current.Is("TailAttack"));
        Assert.Equal(0.8f, animator.Current.Progress * animator.Current.Length, 0.02f);
    }

    /// <summary>As a boss is by a player with six friends. A single bite is as bright as ever, also after such a fight.</summary>
    [Fact]
    public void WhoIsHitTenTimesASecondFlashesAndKeepsHisColours()
    {
        var (enemy, blow) = (Meet(EEnemyType.Lizard)[0], new AttackData());
        enemy.DisableCull();
        var skin = enemy.GetInChildren<EnemyModel>()!.GetInChildren<Model>()!;
        float Hit()
        {
            enemy.TakeDamage(blow, _player);
            return skin.Flash;
        }
        var first = Hit();
        Assert.InRange(first, 0.5f, 0.8f);
        for (var i = 0; i < 10; i++)
        {
            Stage.Play(0.1f);
            Hit();
        }
        Assert.InRange(Hit() / first, 0.3f, 0.5f);
        Stage.Play(1);
        Assert.Equal(first, Hit(), 0.01f);
    }

    /// <summary>He has lost against it, and refines amber before he comes back.</summary>
    [Fact]
    public void ADragonThatThePlayerHasWeakenedIsNotAsHealthyAsBefore()
    {
        var dragon = Meet(EEnemyType.Fire_Dragon)[0];
        dragon.DisableCull();
        _player.Object.Position = new Vector3(0, 0, -60);
        AbilityManager.DEV_SetLevel(EAbilityCategory.PurpleAmber, EAbilityType.Purple_Red_Dragon_Health, 10);
        Stage.Play(1);
        Assert.Equal(1, dragon.RemainHPRatio, 0.001f);
    }

    /// <summary>The player leaves a land, or closes the game.</summary>
    [Fact]
    public void WhoGoesInTheMiddleOfABlowLeavesNoErrorInTheLog()
    {
        var enemy = Meet(EEnemyType.Lizard)[0];
        var body = enemy.GetInChildren<CharacterModel>()!.GetHandler();
        enemy.Object.Destroy();
        body.StopCustomAttack(0); // its mind lets go of the blow
        Assert.Equal([], Stage.Errors);
    }

    [Theory]
    [InlineData(60)]
    [InlineData(10)]
    public void AShotMeetsWhoStandsInItsWay(int frames)
    {
        Meet();
        var (fallen, victim) = (Fighter.Stand(new Vector3(0, 1, 7)), Fighter.Stand(new Vector3(0, 1, 7.5f)));
        var blow = new AttackData();
        blow.SetDamage(100);
        fallen.TakeDamage(blow, _player);
        var shot = IngameObjectPool.Get<Projectile>(EIngameObjectType.Pool_Bullet)!;
        shot.Object.Position = new Vector3(0, 1, 0);
        shot.SetShootInfo(victim.Object.Position, 10, LayerMask.Of("Enemy"), _player, 30, suppressHitFlash: true);
        for (var i = 0; i < frames; i++)
            Stage.Frame(1f / frames);
        Assert.Equal(90, victim.HP);
    }

    [Fact]
    public void AVictoryPaysCountsAndDropsAndTheEnemyComesBack()
    {
        var (enemy, killed) = (Meet(EEnemyType.Lizard)[0], new List<EEnemyType>());
        var def = StaticsEnemyUnit.GetDataByType(EEnemyType.Lizard)!;
        EnemyManager.OnKilledEnemyEvent += killed.Add;
        enemy.DisableCull();
        Beat(enemy);

        Assert.Equal([], Stage.Errors);
        Assert.Equal([EEnemyType.Lizard], killed);
        Assert.True(_earned >= def.Exp, $"{_earned} of {def.Exp}");
        Assert.Equal(def.DropItemGroup!.Self.Sum(drop => drop.TotalValue), SceneObject.FindAll<Item>().Sum(item => item.CurrencyValue));
        Assert.Equal(
            (1, 1),
            (
                EventCollector.GetEventCount(EGlobalEventType.Kill),
                EventCollector.GetEventCountWithParam(EGlobalEventType.Kill_RareOrHigher, 1)
            )
        );

        _manager.RestoreAllEnemys(); // the player has fallen, too
        Assert.True(enemy.RemainHPRatio <= 0);
        Stage.Play(2);
        Assert.False(_manager.IsAliveAny(EEnemyType.Lizard));
        Stage.Skip(TimeSpan.FromSeconds(def.GenDelaySec));
        Stage.Play(0.5);
        Assert.True(_manager.IsAliveAny(EEnemyType.Lizard));
        Assert.Equal(1, enemy.RemainHPRatio);
        Assert.Empty(SaveDataManager.GetData<EnemySaveData>()!.GetRegenDatas(EEnemyType.Lizard) ?? []);
    }

    [Fact]
    public void WhoIsStrongStaysBeatenWhileTheGameIsClosed()
    {
        var strong = StaticsEnemyUnit.GetAll().First(def => def is { IsOfflineRegen: true, GenDelaySec: > 100 });
        Beat(Meet(strong.EnemyType, strong.EnemyType)[1]);
        var half = TimeSpan.FromSeconds(strong.GenDelaySec / 2);
        foreach (var expected in (int[])[1, 0])
        {
            SaveDataManager.GetData<EnemySaveData>()!.Save();
            Again(half);
            Assert.Equal(expected, Meet(strong.EnemyType, strong.EnemyType).Count(enemy => enemy.IsDead));
        }
    }

    /// <summary>Its clock was ahead: he would stay away for hours.</summary>
    [Fact]
    public void WhoWasBeatenOnAnotherDeviceInTheFutureIsThere()
    {
        var strong = StaticsEnemyUnit.GetAll().First(static def => def is { IsOfflineRegen: true, GenDelaySec: > 100 }).EnemyType;
        var document = SaveDataManager.GetData<EnemySaveData>()!;
        document.AddRegenData(strong, GameClock.Now.AddHours(9));
        document.Save();
        Again();
        Assert.False(Meet(strong)[0].IsDead);
    }

    /// <param name="distance">Where the player comes into the field.</param>
    private static PlayableCharacter Challenge(EnemyCharacter enemy, float distance)
    {
        enemy.DisableCull();
        var player = Templates.Copy(Assets.Load<PlayableCharacter>("Player/PlayableCharacter")!);
        player.Object.Position = new Vector3(distance, 0, 0);
        player.Init();
        return player;
    }

    /// <summary>Or a player who stands still is bitten from where he cannot bite.</summary>
    [Fact]
    public void WhoBitesIsNearEnoughToBeBitten()
    {
        var enemy = Meet(EEnemyType.Protoceratops)[0];
        var player = Challenge(enemy, 6);
        Stage.Play(8);
        Assert.InRange(Vector3.Distance(player.Object.Position, enemy.Object.Position), 0, player.GetAttackReach(enemy));
    }

    /// <summary>Quests would lead the player to where nobody is to be seen.</summary>
    [Fact]
    public void WhoFollowedThePlayerOutOfItsZoneIsHomeWhenThatFallsAsleep()
    {
        var enemy = Meet(EEnemyType.Protoceratops)[0];
        var home = enemy.Object.Position;
        enemy.Object.Position += new Vector3(60, 0, 0);
        enemy.Object.SetActive(false);
        Assert.Equal(home, enemy.Object.Position);
    }

    /// <summary>The camera wakes it where it lies: nobody would look for it at the edge of the zone to which it fled.</summary>
    [Fact]
    public void WhoFellFarFromHomeIsAwaitedAtHome()
    {
        var enemy = Meet(EEnemyType.Evolution_Stone_Armadilo_2)[0];
        var home = enemy.Object.Position;
        enemy.DisableCull();
        enemy.Object.Position += new Vector3(60, 0, 0);
        Beat(enemy);
        enemy.EnableCull();
        Assert.Equal(home, enemy.Object.Position);
    }

    /// <summary>A strike on marked ground fells the player without a word to the one who struck.</summary>
    [Fact]
    public void NobodyGoesOnFightingWhoLiesOnTheGroundUntilHeStandsUpAgain()
    {
        var enemy = Meet(EEnemyType.T_Rex)[0];
        var player = Challenge(enemy, 4);
        Stage.Play(0.5);
        Assert.Same(player, enemy.Target);
        var blow = new AttackData();
        blow.SetDamage(1e6f);
        player.TakeDamage(blow, enemy);
        Stage.Play(3);
        Assert.Equal((true, (ICharacter?)null), (player.IsDead, enemy.Target));

        player.SetAlive();
        _manager.NotifyPlayerRevived(player);
        Assert.Same(player, enemy.Target);
    }

    [Fact]
    public void QueriesTakeTheBestAndThenTheNearest()
    {
        var enemies = Meet(EEnemyType.Lizard, EEnemyType.Special_Stegosaurus, EEnemyType.Special_Stegosaurus);
        var best = new EnemyQueryCriteria(null, (a, b) => b.EnemyRarityType - a.EnemyRarityType, includeQuestTarget: true);
        Assert.Same(enemies[1], _manager.TryGetNearestFilteredCharacter(best, default));
        Assert.Same(enemies[0], _manager.TryGetNearestFilteredCharacter(new EnemyQueryCriteria(null, null, true), default));
        Assert.Null(_manager.TryGetRandomFilteredCharacter(new EnemyQueryCriteria(enemy => enemy.IsDead, null, true)));
        Beat(enemies[0]);
        Assert.Same(enemies[1], _manager.GetNearestCharacter(default, 10, default, null));
        Assert.Null(_manager.GetNearestCharacter(default, 7, default, null));
    }

    [Fact]
    public void NobodyComesBackTwiceOrStaysInTheWay()
    {
        Meet(EEnemyType.Lizard, EEnemyType.Protoceratops);
        _manager.DisableEnemiesInZone(1);
        _manager.EnableAllFieldEnemies();
        Assert.Empty(SceneObject.FindAll<EnemyCharacter>());
        _manager.EnableEnemiesInZone(1);
        Assert.Equal(2, SceneObject.FindAll<EnemyCharacter>().Count);
        _manager.Release();
        Assert.Null(_manager.GetEnemies(EEnemyType.Lizard));
    }

    [Fact]
    public void WhoIsOutOfSightThinksSeldomAlsoAfterALongSleep()
    {
        var enemy = Meet(EEnemyType.Lizard)[0];
        enemy.Object.SetActive(false);
        Stage.Play(600);
        enemy.Object.SetActive(true);
        var (thoughts, last) = (0, default(object));
        var field = typeof(EnemyCharacter).GetField("_lastCulledUpdateAt", BindingFlags.Instance | BindingFlags.NonPublic)!;
        for (var end = Time.Now + 12; Time.Now < end; Stage.Frame())
            if (!Equals(last, last = field.GetValue(enemy)))
                thoughts++;
        Assert.InRange(thoughts, 90, 102);
    }

    /// <summary>Its zone falls asleep in the middle of a blow.</summary>
    [Fact]
    public void AMarkGoesWithWhoMadeIt()
    {
        UIPool.Init();
        EffectPool.Init();
        var enemy = Meet(EEnemyType.Stegosaurus)[0];
        Challenge(enemy, 5);
        Assert.True(Stage.PlayUntil(static () => SceneObject.FindAll<AreaMarker>().Count > 0, 15));
        enemy.Object.SetActive(false);
        Assert.Empty(SceneObject.FindAll<AreaMarker>());
        enemy.Object.SetActive(true);
        Assert.True(Stage.PlayUntil(static () => SceneObject.FindAll<AreaMarker>().Count > 0, 15), "it strikes no more");
    }

    /// <summary>So that they don't all think in one frame.</summary>
    [Fact]
    public void WhoIsOutOfSightThinksAtItsOwnTime()
    {
        var offsets = Enumerable.Range(0, 200).Select(EnemyCharacter.ComputeCulledFsmPhaseOffset).ToList();
        Assert.Equal(0, offsets[0]);
        Assert.All(offsets, offset => Assert.InRange(offset, 0, 0.12f));
        Assert.InRange(offsets.Average(), 0.04f, 0.08f);
    }
}
