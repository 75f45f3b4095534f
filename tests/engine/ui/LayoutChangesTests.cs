/*
 * Makes random trees of elements, changes them at random and compares two layouts: the one after
 * the changes, and the one after each element was told that its content changed.
 * NothingIsForgotten seeds _random, lets Make fill _elements and Change work on them, and takes
 * both texts from Places. The numbers drawn from _random decide the tree and its changes, so a
 * seed named in a failure brings the same ones back, as long as the order of the draws stays as it
 * is.
 */
using System.Numerics;
using static Corvane.Engine.Tests.Screen;

namespace Corvane.Engine.Tests;

/// <summary>Only what changed is laid out again. After any changes all must stand where they would stand if all were laid out.</summary>
public sealed class LayoutChangesTests
{
    private readonly List<SceneObject> _elements = [];
    private Random _random = new();

    /// <summary>
    /// Needs at least one entry; Change never removes the first, so the list can't run empty.
    /// </summary>
    private SceneObject Any() => _elements[_random.Next(_elements.Count)];

    private Vector2 Size() => new(_random.Next(10, 100), _random.Next(10, 100));

    private bool Perhaps() => _random.Next(2) == 0;

    private void Make(SceneObject parent)
    {
        var element = Element(parent, Size(), $"{_elements.Count}");
        // 4 and 5 match no case, so about a third of the elements get neither a layout nor a
        // label.
        switch (_random.Next(6))
        {
            case 0:
                element.Add<HorizontalLayout>().SetsWidth = Perhaps();
                break;
            case 1:
                element.Add<VerticalLayout>().SetsHeight = Perhaps();
                break;
            case 2:
                element.Add<GridLayout>().CellSize = new Vector2(20);
                break;
            case 3:
                element.Add<Label>().Text = "some words here";
                break;
        }
        if (Perhaps())
            element.Add(new ContentFitter { FitsWidth = Perhaps(), FitsHeight = Perhaps() });
        _elements.Add(element);
    }

    private void Change(SceneObject one)
    {
        // Where a guard fails or a component is missing, nothing changes. With ?. the right side
        // isn't evaluated then either, so it draws no number from _random.
        switch (_random.Next(11))
        {
            case 0:
                one.SetActive(!one.ActiveSelf);
                break;
            case 1:
                one.Get<Label>()?.Text = new string('x', _random.Next(1, 40));
                break;
            case 2 when one.Get<ContentFitter>() is null:
                one.Rect!.SizeDelta = Size();
                break;
            case 3:
                one.SiblingIndex = _random.Next(3);
                break;
            case 4 when one != _elements[0]:
                one.SetParent(Any(), keepPlace: false);
                break;
            // One entry is taken off the list, so the element must have no children: those would
            // stay listed after it is gone.
            case 5 when one != _elements[0] && one.Children.Count == 0:
                one.Destroy();
                _elements.Remove(one);
                break;
            case 6:
                Make(one);
                break;
            case 7:
                one.Get<LineLayout>()?.Spacing = _random.Next(10);
                break;
            case 8:
                one.Get<ContentFitter>()?.FitsWidth ^= true;
                break;
            case 9:
                one.GetOrAdd<LayoutElement>().IsIgnored = Perhaps();
                break;
            case 10:
                one.GetOrAdd<LayoutElement>().Preferred = new Vector2(_random.Next(-1, 60));
                break;
        }
    }

    [Fact]
    public void NothingIsForgotten()
    {
        for (var seed = 0; seed < 100; seed++)
        {
            using var screen = new Screen();
            _random = new Random(seed);
            _elements.Clear();
            Make(screen.Canvas);
            for (var i = 0; i < 8; i++)
                Make(Any());
            for (var round = 0; round < 12; round++)
            {
                Change(Any());
                Change(Any());
                // Must be read before ContentChanged is called, or both texts would come from the
                // full layout.
                var changed = Places(screen);
                foreach (var element in _elements)
                    element.Rect!.ContentChanged();
                Assert.True(changed == Places(screen), $"seed {seed}, round {round}:\n{changed}\nshould be\n{Places(screen)}");
            }
        }
    }

    private string Places(Screen screen)
    {
        screen.Stage.Frame();
        return string.Join(
            '\n',
            _elements.Where(element => element.ActiveInHierarchy).Select(element => $"{element.Name}: {Place(element)}")
        );
    }
}
