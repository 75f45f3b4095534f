/*
 * Maps the names of shows to the coroutines that play them, and lists apart those that should run
 * only on request. A show is a function from a Studio to an enumerator, so looking one up starts
 * nothing: its steps run as the enumerator is advanced. The two collections are joined by their
 * strings alone. Every name in Programs is also a key of All, and a show that is renamed in one
 * must be renamed in the other, which the compiler does not check.
 */
using System.Collections;

namespace Tallgrove.Screens;

/// <summary>Everything that can be looked at, by name.</summary>
internal static class Shows
{
    /// <summary>
    /// One class may give several shows, each under a key of its own. The entries are set through
    /// the indexer, so a key written twice does not throw: the later show silently takes the place
    /// of the earlier. Keys are compared exactly, with regard to case.
    /// </summary>
    public static readonly Dictionary<string, Func<Studio, IEnumerator>> All = new()
    {
        ["boxes"] = BoxShow.Play,
        ["buildings"] = BuildingShow.Play,
        ["buildings-2"] = BuildingShow.PlayOther,
        ["buttons"] = WidgetShow.PlayButtons,
        ["eggs"] = EggShow.Play,
        ["codex"] = CodexShow.Play,
        ["egg-popups"] = EggShow.PlayPopups,
        ["enemies"] = EnemyShow.Play,
        ["skills"] = SkillShow.Play,
        ["widgets"] = WidgetShow.PlayWidgets,
        ["field"] = FieldShow.Play,
        ["hero"] = HeroShow.Play,
        ["fights"] = FightShow.Play,
        ["friends"] = FriendsShow.Play,
        ["friends-first"] = FriendsShow.PlayFirstVisit,
        ["team"] = FriendsShow.PlayTeam,
        ["list"] = WidgetShow.PlayList,
        ["lists"] = ListShow.Play,
        ["questions"] = PopupShow.PlayQuestions,
        ["motion"] = MotionShow.Play,
        ["tutorials"] = PopupShow.PlayTutorials,
        ["notices"] = PopupShow.PlayNotices,
        ["cards"] = CardShow.Play,
        ["lands"] = LandShow.Play,
        ["portraits"] = PortraitShow.Play,
        ["tabs"] = TabShow.Play,
        ["rewards"] = PlayerShow.PlayRewards,
        ["counters"] = PlayerShow.PlayCounters,
        ["inventory"] = PlayerShow.PlayInventory,
        ["hud"] = HudShow.Play,
        ["level"] = PlayerShow.PlayLevel,
        ["stats"] = StatsShow.Play,
        ["abilities"] = AbilityShow.Play,
        ["downloads"] = DownloadShow.Play,
        ["fate"] = FateShow.Play,
        ["guidance"] = GuidanceShow.Play,
        ["chapter"] = ChapterShow.Play,
        ["hatching"] = EggShow.PlayInChapter,
        ["guide"] = GuideShow.Play,
        ["nests"] = NestShow.Play,
        ["moments"] = MomentShow.Play,
        ["radiation"] = PlaceShow.PlayRadiation,
        ["sanctuary"] = PlaceShow.PlaySanctuary,
        ["start"] = StartShow.Play,
        ["stations"] = BuildingShow.PlayStations,
        ["tag"] = TagShow.Play,
        ["visit"] = TagShow.PlayVisit,
        ["zones"] = ZoneShow.Play,
    };

    /// <summary>They play the real program, each in a window of its own, or take long: only when they are asked for.</summary>
    public static readonly string[] Programs =
    [
        "boxes",
        "buildings",
        "buildings-2",
        "chapter",
        "eggs",
        "fate",
        "guidance",
        "guide",
        "hatching",
        "moments",
        "nests",
        "radiation",
        "sanctuary",
        "skills",
        "start",
        "stations",
        "tag",
        "team",
        "visit",
        "zones",
    ];
}
