/*
 * Tests the analyzers by compiling small pieces of code with Build and comparing the messages in
 * Errors. Three rules are covered: how scene things may be tested for null, which folders may name
 * a feature's types, and which statics must become fresh on a restart. For each rule there are
 * cases that must be refused and cases that must pass. Errors holds the compiler's own warnings
 * too, so a passing case must also compile without any.
 */
namespace Corvane.Generators.Tests;

public class AnalyzerTests
{
    /// <summary>
    /// Exactly one problem is expected for a test, whichever way round and in whichever form it is
    /// written. An IBite is refused as well because Biter, a SceneComponent, implements it, and a T
    /// because of its constraint.
    /// </summary>
    [Theory]
    [InlineData("thing == null")]
    [InlineData("null != thing")]
    [InlineData("thing is null")]
    [InlineData("other is not null")]
    [InlineData("other?.Name == \"\"")]
    [InlineData("(thing ?? another).IsTemplate")]
    [InlineData("bite == null")]
    [InlineData("generic == null")]
    public void Bare_null_tests_are_refused(string test) => Assert.EndsWith("use Exists() and Alive()", Assert.Single(Problems(test)));

    /// <summary>
    /// Strings may be compared with null, and so may an IFree, which no component implements. After
    /// Alive() a question mark is fine, also further along the chain, and so is a test for a type.
    /// </summary>
    [Theory]
    [InlineData("thing.Exists()")]
    [InlineData("thing.Alive()?.Name == \"\"")]
    [InlineData("thing.Alive()?.Get<Biter>()?.Name == \"\"")]
    [InlineData("text == null")]
    [InlineData("text?.Length == 1")]
    [InlineData("other is Biter")]
    [InlineData("free == null")]
    public void All_other_tests_are_fine(string test) => Assert.Empty(Problems(test));

    /// <summary>
    /// The test becomes the body of a method whose parameters offer a value of each kind the cases
    /// need. It must be an expression of type bool, or the compiler's error would be among the
    /// problems.
    /// </summary>
    private static string[] Problems(string test) =>
        new Build(
            $$"""
            interface IBite;
            interface IFree;
            class Biter : SceneComponent, IBite;
            static class Code
            {
                public static bool Test<T>(SceneObject? thing, SceneObject another, SceneComponent? other, IBite? bite, T? generic, string? text, IFree? free)
                    where T : SceneComponent => {{test}};
            }
            """
        ).Errors;

    /// <summary>
    /// Core and UI may not name Nest, which belongs to Eggs, but Allies may, and UI may name a type
    /// of Core. Rows without a message leave problems empty and so expect none. The using of
    /// Tallgrove.Eggs stands in every case, so it is the named type that is refused, not the using.
    /// </summary>
    [Theory]
    [InlineData(
        "Core",
        "Nest",
        "Nest belongs to Eggs, of which Core knows nothing: move this up to the feature, or let the feature hand it in"
    )]
    [InlineData(
        "UI",
        "Nest",
        "Nest belongs to Eggs, of which UI knows nothing: move this up to the feature, or let the feature hand it in"
    )]
    [InlineData("UI", "Count")]
    [InlineData("Allies", "Nest")]
    public void The_ground_floor_names_no_feature(string folder, string type, params string[] problems) =>
        Assert.Equal(
            problems,
            new Build(
                $$"""
                namespace Tallgrove.Eggs { public class Nest; }
                namespace Tallgrove.Core { public class Count; }
                namespace Tallgrove.{{folder}}
                {
                    using Tallgrove.Core;
                    using Tallgrove.Eggs;
                    public class User { public {{type}}? Used; }
                }
                """
            ).Errors
        );

    /// <summary>
    /// A readonly field counts as changing when its contents do, by Add or by writing an element. A
    /// property with a setter is refused even though nothing here sets it, and an assignment inside
    /// a tuple is found too.
    /// </summary>
    [Theory]
    [InlineData("static int s_count; public static void Go() => s_count++;", "s_count")]
    [InlineData("static readonly List<int> s_all = []; public static void Go() => s_all.Add(1);", "s_all")]
    [InlineData("static readonly int[] s_all = new int[3]; public static void Go() => s_all[1] = 1;", "s_all")]
    [InlineData("static readonly Dictionary<int, int> s_all = []; public static void Go() => s_all[1] = 1;", "s_all")]
    [InlineData("public static int Count { get; set; }", "Count")]
    [InlineData("public static event Action? Gone; public static void Go() => Gone?.Invoke();", "Gone")]
    [InlineData("public static int Count => s_count; static int s_count; public static void Go() => (s_count, _) = (1, 2);", "s_count")]
    public void A_static_that_changes_must_become_fresh(string code, string name) =>
        Assert.Equal(
            [$"Code.{name} changes: register with Restart how it becomes fresh, or mark it [Lasting] if it means the same in every game"],
            new Build($"public class Code {{ {code} }}").Errors
        );

    /// <summary>
    /// A reset may be passed to Restart directly or lie deeper: Clear calls Deep, and only Deep
    /// sets the field. Filling a table in its initializer or in the static constructor is no
    /// change, as long as it is just read afterwards.
    /// </summary>
    [Theory]
    [InlineData("static readonly List<int> s_all = Restart.Emptied(new List<int>()); public static void Go() => s_all.Add(1);")]
    [InlineData("static int s_count; static Code() => Restart.Register(() => s_count = 0); public static void Go() => s_count++;")]
    [InlineData(
        "static int s_count; static Code() => Restart.Register(Clear); static void Clear() => Deep(); static void Deep() => s_count = 0; public static void Go() => s_count++;"
    )]
    [InlineData("static readonly Dictionary<int, int> s_table = new() { [1] = 2 }; public static int Go() => s_table[1];")]
    [InlineData(
        "static readonly int[] s_table; static Code() { s_table = new int[2]; s_table[0] = 1; } public static int Go() => s_table[1];"
    )]
    [InlineData("[Lasting] static int s_last; public static int Go() => ++s_last;")]
    public void What_is_registered_or_never_changes_is_fine(string code) =>
        Assert.Empty(new Build($"public class Code {{ {code} }}").Errors);
}
