/*
 * Calls the public methods of each concrete component type in the engine's assembly on a component
 * whose object was just destroyed, with made-up arguments. Each method gets a fresh object, so no
 * call can spoil the next.
 */
using System.Collections;
using System.Numerics;
using System.Reflection;

namespace Corvane.Engine.Tests;

public class GoneTests
{
    public static TheoryData<Type> Parts =>
        [
            .. typeof(SceneComponent)
                .Assembly.GetTypes()
                .Where(type => type is { IsAbstract: false } && type.IsSubclassOf(typeof(SceneComponent))),
        ];

    /// <summary>Game code holds on to things that are gone, and calls whatever it likes.</summary>
    [Theory, MemberData(nameof(Parts))]
    public void NoCallOnTheDestroyedThrows(Type type)
    {
        using var stage = new Stage();
        var canvas = new SceneObject("canvas");
        canvas.Add<Canvas>();
        foreach (var method in type.GetMethods(BindingFlags.Public | BindingFlags.Instance))
        {
            // A generic method cannot be invoked without its type arguments, and a span cannot be
            // boxed into the argument list.
            if (
                method.ContainsGenericParameters
                || method.GetParameters().Any(taken => taken.ParameterType.IsByRef || taken.ParameterType.IsByRefLike)
            )
                continue;
            var thing = new SceneObject("thing", canvas);
            thing.Add<RectTransform>();
            // The RectTransform is already there when it is the type under test, so it is taken
            // instead of adding a second one.
            var part = thing.Components.FirstOrDefault(known => known.GetType() == type) ?? thing.Add(type);
            thing.Destroy();
            var error = Record.Exception(() =>
            {
                method.Invoke(part, [.. method.GetParameters().Select(taken => Something(taken.ParameterType))]);
                stage.Frame();
            });
            // Invoke wraps what a method throws. A FormatException is let through, as "x" is no
            // valid text for a method that parses.
            Assert.True(error is null or { InnerException: FormatException }, $"{method.Name}: {error}");
        }

        object? Something(Type wanted) =>
            wanted == typeof(string) ? "x"
            : wanted == typeof(float) ? 1f
            : wanted == typeof(Vector3) ? Vector3.One
            : wanted == typeof(SceneObject) ? canvas
            : wanted == typeof(IEnumerator) ? Array.Empty<int>().GetEnumerator()
            : wanted.IsValueType || wanted.GetConstructor([]) is not null && !wanted.IsAbstract ? Activator.CreateInstance(wanted)
            : null;
    }
}
