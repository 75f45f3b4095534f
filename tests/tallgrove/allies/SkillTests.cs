/*
 * Drives single skills by hand through the calls a fight would make, and counts what reaches one
 * enemy. The constructor builds ground, friend and enemy and subscribes to the damage event, which
 * adds up _strikes and _damage. A test gets a skill from Learn and hands it to Use, which clears
 * both sums, starts the skill and lets Play run frames until the time is up. Both sums then hold
 * what has landed since the last Use, so a Play called on its own adds to them. xUnit makes a new
 * instance for each case, so no case sees another's field.
 */
using System.Numerics;
using Tallgrove.Tests.Combat;

namespace Tallgrove.Tests.Allies;

/// <summary>Each skill on an empty field, against somebody who stands still, by a friend whose blow is worth 100.</summary>
public sealed class SkillTests : IDisposable
{
    private const int ATTACK = 100;
    private const int FRIEND = 1;
    /// <summary>
    /// Room for the two bodies, added to a friend's attack distance: a reach of 2 would put the
    /// enemy 3.5 away.
    /// </summary>
    private const float BODIES = 1.5f;

    private readonly Stage _stage = new();
    private readonly Fighter _friend;
    private readonly Fighter _enemy;
    private readonly SceneObject _mouth;
    /// <summary>
    /// One object serves all uses, which is why Use sets its damage again before each blow.
    /// </summary>
    private readonly AttackData _blow = new();
    private int _strikes;
    private int _damage;

    public SkillTests()
    {
        UI.Tables.Load();
        Assert.True(StaticsSkill.TryInit() && StaticsSkill.TryPostProcessing());
        foreach (var document in (SaveDataBase[])[new EventCollectorSaveData(), new UserSaveData()])
            SaveDataManager.TryRegistData(document);
        SaveDataManager.LoadAll();
        // Two units high and centred at -1, so its upper face lies at height 0, where the friend
        // stands.
        new SceneObject("Ground", layer: Layers.Find("Ground")) { LocalPosition = new(0, -1, 0) }
            .Add<Collider>()
            .Size = new(200, 2, 200);
        EffectPool.Init();
        IngameObjectPool.Init();
        _friend = Fighter.Stand(default, ECharacterType.Ally);
        _friend.Object.Layer = Layers.Find("Ally");
        _mouth = new SceneObject("Mouth", _friend.Object) { LocalPosition = new Vector3(0, 2, 1) };
        _enemy = Fighter.Stand(new Vector3(0, 1, 6));
        // Far above the 2000 that the hardest skill here deals in one use, so the enemy outlives
        // repeated uses. The maximum has to rise before the restore, which fills up to it.
        _enemy.Stats[EStatType.MaxHP] = 1e6f;
        _enemy.RestoreHPAll();
        _friend.Fight(_enemy);
        _stage.Play(0.1);
        // Whoever else is hurt leaves both sums as they were, so a blow that lands on the wrong
        // body is not counted.
        CharacterBase.OnDamagedEvent += (who, blow, _) =>
            (_strikes, _damage) = who == _enemy.Object ? (_strikes + 1, _damage + blow.Damage) : (_strikes, _damage);
    }

    public void Dispose() => _stage.Dispose();

    /// <summary>
    /// The 10 is the rest in seconds, as the test of resting shows, and the last argument answers
    /// with the mouth whatever it is asked for.
    /// </summary>
    private SkillInst Learn(ESkillType type) =>
        SkillGenerator.Generate((int)type, FRIEND, _friend, null, ESkillActiveConditionType.CoolTime, 10, null, _ => _mouth)!;

    /// <summary>As its clip would: the blow, what is to be seen, and whatever comes after that.</summary>
    private void Use(SkillInst skill, float seconds = 7)
    {
        (_strikes, _damage) = (0, 0);
        _blow.SetDamage(ATTACK);
        skill.SetActiveSkill(true);
        skill.StartSkill();
        skill.EnterSkill(_blow);
        skill.PlaySkillEffect();
        Play(skill, seconds);
    }

    private void Play(SkillInst skill, float seconds)
    {
        // The skill is updated before each frame, and the end is measured on the game's clock, so
        // the length does not depend on how fast the test runs.
        for (var end = Time.Now + seconds; Time.Now < end; _stage.Frame())
            skill.OnUpdate();
        // Ends the friend's part in the skill. What has already been let loose may still strike in
        // later frames, if somebody goes on playing them.
        skill.SetActiveSkill(false);
    }

    /// <summary>
    /// The last number is the sum over all strikes, not one blow: Ground_Crash_1 lands 3 times for
    /// 108 each, which makes 324, and Fire_Breath_1 5 times for 80, which makes 400. Azak_Roar_1 is
    /// expected to hurt nobody.
    /// </summary>
    [Theory]
    [InlineData(ESkillType.Critical_Scratch_1, 1, 150)]
    [InlineData(ESkillType.Scream_1, 1, 150)]
    [InlineData(ESkillType.Bite_4, 1, 263)]
    [InlineData(ESkillType.Tale_Slap_1, 1, 180)]
    [InlineData(ESkillType.Headbutt_1, 1, 150)]
    [InlineData(ESkillType.Tail_Sweep_1, 1, 241)]
    [InlineData(ESkillType.Toxic_Spit_1, 1, 241)]
    [InlineData(ESkillType.Rock_Blast_1, 1, 241)]
    [InlineData(ESkillType.Ice_Blast_1, 1, 241)]
    [InlineData(ESkillType.Feather_Barrage_1, 1, 241)]
    [InlineData(ESkillType.Charge_Bash_1, 1, 320)]
    [InlineData(ESkillType.Rage_Attack_1, 1, 320)]
    [InlineData(ESkillType.Ground_Crash_1, 3, 324)]
    [InlineData(ESkillType.Jump_Slash_1, 1, 320)]
    [InlineData(ESkillType.Radioactivity_1, 1, 320)]
    [InlineData(ESkillType.Spine_Eruption_1, 1, 320)]
    [InlineData(ESkillType.Needle_Rain_1, 3, 315)]
    [InlineData(ESkillType.Needle_Rain_3, 4, 520)]
    [InlineData(ESkillType.Raptors_Spirit_1, 1, 300)]
    [InlineData(ESkillType.Drago_Crusher_1, 1, 500)]
    [InlineData(ESkillType.Fire_Breath_1, 5, 400)]
    [InlineData(ESkillType.Flame_Discharge_1, 1, 400)]
    [InlineData(ESkillType.Ice_Wave_1, 1, 400)]
    [InlineData(ESkillType.Freeze_Spike_1, 1, 400)]
    [InlineData(ESkillType.ElectricShock_1, 5, 400)]
    [InlineData(ESkillType.Crescent_Slash_1, 2, 400)]
    [InlineData(ESkillType.Tail_Earthquake_1, 1, 400)]
    [InlineData(ESkillType.Stone_Edge_1, 1, 400)]
    [InlineData(ESkillType.Spooky_Thorn_1, 8, 800)]
    [InlineData(ESkillType.Deadly_Bloom_1, 5, 600)]
    [InlineData(ESkillType.Azak_Breath_1, 5, 1600)]
    [InlineData(ESkillType.Lights_Verdict_1, 20, 2000)]
    [InlineData(ESkillType.Sirens_Roar_1, 5, 2000)]
    [InlineData(ESkillType.Azak_Roar_1, 0, 0)]
    public void EachStrikesAsOftenAndAsHardAsItsRowsSayAlsoTheSecondTime(ESkillType type, int strikes, int damage)
    {
        var skill = Learn(type);
        // The second use starts 7 seconds after the first, inside the rest of 10, because Use
        // calls the steps directly and does not ask whether the skill is ready. A strike left over
        // from the first would spoil the second count.
        for (var use = 0; use < 2; use++)
        {
            Use(skill);
            Assert.Equal((strikes, damage), (_strikes, _damage));
        }
        Complaints.None(_stage.Errors);
    }

    /// <summary>Whoever adds a friend or a skill finds it here by itself.</summary>
    [Fact]
    public void EachHitsWhomItsFriendFights()
    {
        Assert.True(StaticsAlly.TryInit() && StaticsAlly.TryPostProcessing());
        var misses = new List<string>();
        // The body is set to reach from the ground to height 2, one unit wide, so that hits are
        // judged against a known shape at both distances.
        var body = _enemy.Object.Get<Collider>()!;
        (body.Centre, body.Size) = (Vector3.UnitY, new Vector3(1, 2, 1));
        foreach (var ally in StaticsAlly.GetAll())
        {
            // Skills without a damage effect are passed over, since for them no strike would be no
            // miss.
            foreach (var def in ally.SkillGroup!.Where(static def => def.ActiveConditionType == ESkillActiveConditionType.CoolTime))
                if (StaticsSkill.GetDef(def.SkillID)!.EffectInfoGroup!.Any(static effect => effect.EffectType == ESkillEffectType.Damage))
                    foreach (var distance in (float[])[BODIES, ally.AttackDistance + BODIES])
                    {
                        _enemy.Object.Position = new Vector3(0, 0, distance);
                        Use(Learn((ESkillType)def.SkillID));
                        if (_strikes == 0)
                            misses.Add($"Friend {ally.ID} misses with {(ESkillType)def.SkillID} whoever stands {distance} before it");
                    }
        }
        // Misses are gathered first, so one run names all the friends and skills concerned.
        Assert.True(misses.Count == 0, string.Join('\n', misses));
    }

    /// <summary>Its friend begins at once, and many fall before the blow does.</summary>
    [Theory]
    [InlineData(ESkillType.Critical_Scratch_1)]
    [InlineData(ESkillType.Ice_Blast_1)]
    [InlineData(ESkillType.ElectricShock_1)]
    [InlineData(ESkillType.Tricky_Gift_1)]
    [InlineData(ESkillType.Azak_Roar_1)]
    public void EachRestsFromItsStartAlsoWhenItHitsNobody(ESkillType type)
    {
        var skill = Learn(type);
        // With a maximum of 0 the restore leaves no health, so the enemy counts as fallen before
        // the skill begins.
        _enemy.Stats[EStatType.MaxHP] = 0;
        _enemy.RestoreHPAll();
        Use(skill, 3);
        Assert.Equal((0, false), (_strikes, skill.IsCoolTimeReady));
        // 3 seconds have gone by in Use, and 7.1 more make 10.1, just past the rest of 10. Counted
        // from the blow instead of the start, the rest could still be running.
        Play(skill, 7.1f);
        Assert.True(skill.IsCoolTimeReady);
    }

    [Fact]
    public void WhatIsLetLooseGoesOnAndWhatIsHeldEndsWhenItsFriendStopsFighting()
    {
        (ESkillType, int)[] cases =
        [
            (ESkillType.ElectricShock_1, 5),
            (ESkillType.Needle_Rain_1, 3),
            (ESkillType.Fire_Breath_1, 1),
            (ESkillType.Tail_Earthquake_1, 0),
        ];
        foreach (var (type, strikes) in cases)
        {
            var skill = Learn(type);
            Use(skill, 0.1f);
            // Goes on without Use, so the strikes of the first 0.1 seconds stay in the count.
            // ElectricShock_1 still reaches its full 5, while Fire_Breath_1 stops at 1 of 5.
            Play(skill, 5);
            // The type stands on both sides so that a failure says which case it was.
            Assert.Equal((type, strikes), (type, _strikes));
            Use(skill);
            Assert.True(_strikes > 0, $"{type} never works again");
        }
    }

    [Theory]
    [InlineData(ESkillType.Azak_Breath_1)]
    [InlineData(ESkillType.Fire_Breath_1)]
    [InlineData(ESkillType.Lights_Verdict_1)]
    [InlineData(ESkillType.Spark_Ball_1)]
    public void NothingStaysInTheFieldWhenItsFriendHasGone(ESkillType type)
    {
        var skill = Learn(type);
        Use(skill, 2.2f);
        // Proves that something was to be seen at 2.2 seconds; otherwise the check after Release
        // could pass without testing anything.
        Assert.Contains(SceneObject.FindAll<Particles>(), static spray => spray.IsPlaying);
        skill.Release();
        _stage.Play(2.5);
        var left = SceneObject.FindAll<Particles>().Where(static spray => spray.IsPlaying);
        Assert.Equal("", string.Join(", ", left.Select(static spray => spray.Object.Path + spray.Effect)));
    }

    [Fact]
    public void AButtLooksLargerWithThePlayersFirstLevels()
    {
        var skill = Learn(ESkillType.Headbutt_1);
        float Look(int level)
        {
            UserManager.DEV_SetLevel(level);
            Use(skill, 0.1f);
            var size = SceneObject
                .FindAll<EffectObject>()
                .First(static effect => effect.Type == EEffectType.Skill_Headbutt)
                .Object.LocalScale.X;
            // Gives the effect time to go, because First takes whichever match it meets and might
            // pick the old one at the next level.
            _stage.Play(6);
            return size;
        }
        Assert.Equal((1, 1.3f), (Look(1), Look(3)));
    }

    [Fact]
    public void NobodyIsHitOnTheEdgeOfAConeOrTwiceByOneBlow()
    {
        // A second collider on the same enemy: one blow now touches two shapes and still has to
        // count once.
        _enemy.Object.Add<Collider>();
        Use(Learn(ESkillType.Scream_1));
        Assert.Equal(1, _strikes);
        // At 20.1 degrees and 6 units the enemy stands about 2.06 to the side and 5.63 ahead, and
        // the barrage has to pass it by.
        var (sin, cos) = MathF.SinCos(float.DegreesToRadians(20.1f));
        _enemy.Object.Position = new Vector3(sin, 0, cos) * 6;
        Use(Learn(ESkillType.Feather_Barrage_1));
        Assert.Equal(0, _strikes);
    }

    [Fact]
    public void ASkillThatLacksSomethingIsNeverUsedAndOneLineNamesIt()
    {
        // The real rows go first, so that the skill is built from the one row below, whose effect
        // group is 77.
        StaticsSkill.TryRelease();
        DataBase.Parse<SkillData>("""[{"id":"int"},{"id":1010101,"skill_anim_type":5,"skill_effect_info_group":77}]"""u8);
        var skill = Learn(ESkillType.Critical_Scratch_1);
        skill.SetActiveSkill(true);
        Assert.False(skill.IsAvailable);
        // Single fails on no error as well as on two, so the complaint has to come exactly once.
        Assert.Contains("1010101", Assert.Single(_stage.Errors));
    }

    [Fact]
    public void NothingIsAllocatedOnceASkillHasBeenUsed()
    {
        AudioHelper.SetSuppressSFX(true); // each sound is a voice of its own
        var greedy = new List<string>();
        // what Dig_1 brings up lies until somebody takes it
        var types = Enum.GetValues<ESkillType>()
            .Where(static type => (int)type > 1000000 && (int)type % 100 == 1 && type != ESkillType.Dig_1);
        foreach (var type in types)
        {
            var skill = Learn(type);
            // The pattern binds bytes when the count is above 0, so a skill that allocates nothing
            // adds no line.
            if (Allocations.Of(() => Use(skill)) is > 0 and var bytes)
                greedy.Add($"{type}: {bytes} bytes");
        }
        Assert.True(greedy.Count == 0, string.Join("\n   ", greedy));
    }
}
