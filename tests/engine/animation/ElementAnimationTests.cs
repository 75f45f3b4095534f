/*
 * Drives Animator and ClipPlayer on a small tree of scene objects and checks what their clips
 * leave on it. The constructor builds root, panel and icon afresh for each test, and controllers
 * parsed from JSON reach them by name. Each test starts a state or clip, lets the stage play past
 * a key or the clip's end, and then reads the elements.
 */
using System.Numerics;

namespace Corvane.Engine.Tests.Animation;

public sealed class ElementAnimationTests : IDisposable
{
    /// <summary>
    /// The states form a ring: IsShow leads from HideIdle to Show, its fall leads on to Hide, and
    /// the end of the hide clip leads back to HideIdle. The clips mix and lost belong to no state
    /// and can only be played by name.
    /// </summary>
    private const string Popup = """
        {
          "parameters": { "IsShow": false },
          "default": "HideIdle",
          "states": { "HideIdle": { "clip": "hidden" }, "Show": { "clip": "show" }, "Hide": { "clip": "hide" } },
          "transitions": [
            { "from": "HideIdle", "to": "Show", "when": "IsShow" },
            { "from": "Show", "to": "Hide", "when": "!IsShow" },
            { "from": "Hide", "to": "HideIdle", "when": "end" }
          ],
          "clips": {
            "hidden": { "length": 0, "keys": { "CVG_Root.alpha": "0: 0", "GO_Panel.active": "0: false" } },
            "show":   { "length": 0.25, "keys": { "GO_Panel.active": "0: true", "CVG_Root.alpha": "0: 0, 0.1: 1", "RTF_Panel.scale": "0: .8 .8, 0.17: 1.04 1.04, 0.25: 1 1" } },
            "hide":   { "length": 0.15, "keys": { "CVG_Root.alpha": "0: 1, 0.15: 0", "RTF_Panel.scale": "0: 1 1, 0.15: .9 .9" } },
            "mix":    { "length": 1, "keys": { "IMG_Icon.turn": "0: 0, 1: 90", "IMG_Icon.colour": "0: #FF0000, 1: #0000FF80", "IMG_Icon.fill": "0: 0, 1: 1", "IMG_Icon.move": "0: 0, 1: 0 10" } },
            "lost":   { "length": 1, "keys": { "Nobody.alpha": "0: 1" } }
          }
        }
        """;

    private readonly Stage _stage = new();
    private readonly SceneObject _root = new("CVG_Root GO_Self");
    private readonly SceneObject _panel;
    private readonly SceneObject _icon;

    public ElementAnimationTests()
    {
        _root.Add<CanvasGroup>();
        // A space parts two names of one object: the clips reach this panel as GO_Panel to switch
        // it and as RTF_Panel to scale it.
        _panel = new SceneObject("GO_Panel RTF_Panel", _root);
        _icon = new SceneObject("IMG_Icon", _panel);
        _icon.Add<Image>();
    }

    public void Dispose() => _stage.Dispose();

    [Fact]
    public void Every_clip_counts_from_where_the_element_stands_by_itself()
    {
        _icon.LocalPosition = new(7, 0, 0);
        var animator = (Animator)
            _root.Add(
                new Animator
                {
                    Controller = AnimationController.Parse(
                        """
                        { "states": { "In": { "clip": "in" }, "Out": { "clip": "out" } }, "clips": {
                          "in": { "length": 1, "keys": { "IMG_Icon.move": "0: 100 0, 1: 0 0" } }, "out": { "length": 1, "keys": { "IMG_Icon.move": "0: 0 0, 1: 50 0" } } } }
                        """
                    ),
                }
            );
        _stage.Frame();
        animator.Play("Out");
        _stage.Play(1.1);
        // Move keys are offsets from the icon's own place, so the end of Out gives 7 + 50 = 57,
        // whatever In did to the icon before.
        Assert.Equal(57, _icon.LocalPosition.X);
    }

    [Fact]
    public void A_group_without_looks_fades_too_and_comes_back_when_it_begins_anew()
    {
        // The panel gets no CanvasGroup here, yet the asserts read one from it: the alpha track
        // has to bring it along.
        _panel.Add<RectTransform>();
        var animator = (Animator)
            _root.Add(
                new Animator
                {
                    Controller = AnimationController.Parse(
                        """
                        { "states": { "Here": { "clip": "here" }, "Gone": { "clip": "gone" } }, "clips": {
                          "here": { "length": 0, "keys": { "GO_Panel.alpha": "0: 1" } }, "gone": { "length": 0.2, "keys": { "GO_Panel.alpha": "0: 1, .2: 0" } } } }
                        """
                    ),
                }
            );
        _stage.Frame();
        animator.Play("Gone");
        _stage.Play(0.5);
        Assert.Equal(0, _panel.Get<CanvasGroup>()!.Alpha);
        // Gone has ended with alpha 0, so only a fresh start of the controller can bring the 1
        // back.
        animator.Rebind();
        _stage.Play(0.1);
        Assert.Equal(1, _panel.Get<CanvasGroup>()!.Alpha);
    }

    [Fact]
    public void A_popup_is_never_seen_before_it_is_shown()
    {
        var animator = (Animator)_root.Add(new Animator { Controller = AnimationController.Parse(Popup) });
        _stage.Frame();
        // One frame is enough for the hidden clip: with length 0 it sets its keys at once.
        Assert.Equal((0, false), (_root.Get<CanvasGroup>()!.Alpha, _panel.ActiveSelf));
        animator.SetBool("IsShow", true);
        // 0.17 is the key where the scale overshoots to 1.04; the check for 1.03 leaves room for
        // the frame not landing exactly on it.
        _stage.Play(0.17);
        Assert.True(_panel.ActiveSelf && _panel.LocalScale.X > 1.03f);
        _stage.Play(0.2);
        Assert.Equal((1f, Vector3.One), (_root.Get<CanvasGroup>()!.Alpha, _panel.LocalScale));

        _panel.LocalScale = new(3); // a clip that is over leaves its elements alone
        _stage.Play(0.2);
        Assert.Equal(3, _panel.LocalScale.X);
        animator.SetBool("IsShow", false);
        // The hide clip has no key for active. A panel that is off therefore proves that the clip
        // ended after 0.15 and the "end" transition reached HideIdle.
        _stage.Play(0.3);
        Assert.False(_panel.ActiveSelf);
    }

    [Fact]
    public void Clips_play_by_name_and_what_they_miss_is_named_once()
    {
        var player = (ClipPlayer)_root.Add(new ClipPlayer { Clips = AnimationController.Parse(Popup) });
        player.Play("mix");
        _stage.Play(0.5);
        // Half of the one second clip gives half of the 10; the tolerance covers the frame step.
        Assert.Equal(5, _icon.LocalPosition.Y, 0.5f);
        Assert.True(player.IsPlaying);
        _stage.Play(0.6);
        Assert.False(player.IsPlaying);
        var icon = _icon.Get<Image>()!;
        Assert.Equal((1f, Colour.Parse("#0000FF80"), new Vector3(0, 10, 0)), (icon.FillAmount, icon.Colour, _icon.LocalPosition));

        player.Play("lost");
        player.Play("lost");
        player.Play("nothing");
        // Two plays of the lost clip give one error between them. The unknown clip name is no
        // error at all and shows up only among the lines.
        Assert.Contains("\"Nobody\"", Assert.Single(_stage.Errors));
        Assert.Contains(_stage.Lines, line => line.Text.Contains("\"nothing\""));
    }
}
