/*
 * Tests the classes that ViewGenerator writes from layouts. A test gives Build some code and a few
 * layouts: if the code uses the generated members and Errors stays empty, they exist and have
 * fitting types. LayoutProblems must be empty for good layouts and must name file, line and reason
 * for bad ones. Where compiling cannot tell enough, the assembly is loaded and its fields are
 * examined.
 */
namespace Corvane.Generators.Tests;

public class ViewGeneratorTests
{
    private const string Price = """<Fragment><Label name="TMP_Amount" /></Fragment>""";

    /// <summary>
    /// The tuple type in All is the check: an element that got another type would not compile. Two
    /// names on one Group give two members, a repeated LIST_ name gives one list, and the root can
    /// be named too. Panel has no token, so it makes neither a member nor a problem. The used
    /// layout is found as Common/Price although its path starts with bundles/shop, and the class is
    /// found without its namespace.
    /// </summary>
    [Fact]
    public void Every_named_element_becomes_a_member_of_its_type()
    {
        var build = new Build(
            """
            namespace Shop.Cells
            {
                public partial class CellView : UIBase
                {
                    [Set] private Button _closeButton;
                    public Button Close => _closeButton;

                    public (Label, Image, SceneObject, CanvasGroup, RectTransform, Label, List<Image>, Animator) All =>
                        (TMP_Title, IMG_Icon, GO_Locked, CVG_Locked, CLS_Price.RTF_Self, CLS_Price.TMP_Amount, LIST_IMG_Star, AMT_Root);
                }
            }
            """,
            ("bundles/shop/Common/Price", Price),
            (
                "Shop/CellView",
                """
                <View class="CellView" name="AMT_Root">
                  <Label name="TMP_Title" />
                  <Horizontal><Image name="IMG_Icon" /><Image name="LIST_IMG_Star" /><Image name="LIST_IMG_Star" /></Horizontal>
                  <Button name="_closeButton"><Use name="CLS_Price" layout="Common/Price" /></Button>
                  <Group name="GO_Locked CVG_Locked" />
                  <Group name="Panel" />
                </View>
                """
            )
        );

        Assert.Empty(build.LayoutProblems);
        Assert.Empty(build.Errors);
    }

    /// <summary>
    /// A class that is not partial gets its members from V_Base; a partial one gets them directly,
    /// whether it names no base, another view or SceneComponent. Where TMP_A is already declared
    /// with [Set], in the class or in its base, it must not be declared again, which would give an
    /// error or a warning about hiding.
    /// </summary>
    [Theory]
    [InlineData("class V : V_Base { public object Use => TMP_A; }")]
    [InlineData("partial class V { public object Use => TMP_A; }")]
    [InlineData("class Popup : UIBase { } partial class V : Popup { public object Use => TMP_A; }")]
    [InlineData("partial class V : SceneComponent { public object Use => TMP_A; }")]
    [InlineData("partial class V : UIBase { [Set] private Label TMP_A = null!; public object Use => TMP_A; }")]
    [InlineData("class Popup : UIBase { [Set] protected Label TMP_A = null!; } partial class V : Popup { public object Use => TMP_A; }")]
    public void Whatever_the_base_of_the_class(string code)
    {
        var build = new Build(code, ("V", """<View class="V"><Label name="TMP_A" /></View>"""));

        Assert.Empty(build.LayoutProblems);
        Assert.Empty(build.Errors);
    }

    /// <summary>
    /// V has two layouts, and a member is never null only if both have it. The same goes for the
    /// rows of a list: the second lacks TMP_OnlyInFirst. The list itself is missing in Wide, yet
    /// indexing it gives no warning. W inherits GO_InBoth from V and adds GO_Own.
    /// </summary>
    [Fact]
    public void What_one_of_several_layouts_lacks_may_be_null()
    {
        var build = new Build(
            """
            partial class V : UIBase
            {
                public SceneObject? A => GO_OnlyInOne;
                public SceneObject B => GO_InBoth;
                public Label? C => LIST_CLS_Row[0].TMP_OnlyInFirst;
                public Label D => LIST_CLS_Row[0].TMP_Name;
            }
            partial class W : V { public SceneObject E => GO_InBoth; public SceneObject F => GO_Own; }
            """,
            (
                "Tall",
                """
                <View class="V">
                  <Group name="GO_OnlyInOne" /><Group name="GO_InBoth" />
                  <Group name="LIST_CLS_Row"><Label name="TMP_Name" /><Label name="TMP_OnlyInFirst" /></Group>
                  <Group name="LIST_CLS_Row"><Label name="TMP_Name" /></Group>
                </View>
                """
            ),
            ("Wide", """<View class="V"><Group name="GO_InBoth" /></View>"""),
            ("Heir", """<View class="W"><Group name="GO_InBoth" /><Group name="GO_Own" /></View>""")
        );

        Assert.Empty(build.LayoutProblems);
        Assert.Empty(build.Errors);
        var members = build.Load().GetType("V")!;
        // A property of type SceneObject? would also accept a member that is never null, so a
        // clean build does not prove that GO_OnlyInOne is nullable. Reflection reads what was
        // really declared. GetField finds public fields here.
        var nullability = new System.Reflection.NullabilityInfoContext();
        Assert.Equal(System.Reflection.NullabilityState.Nullable, nullability.Create(members.GetField("GO_OnlyInOne")!).ReadState);
        Assert.Equal(System.Reflection.NullabilityState.NotNull, nullability.Create(members.GetField("GO_InBoth")!).ReadState);
    }

    [Theory]
    [InlineData("<View class=\"V\">\n<Label name=\"TMP_A\" /><Label name=\"TMP_A\" /></View>", "V:2: \"TMP_A\" stands twice in V")]
    [InlineData("<View class=\"V\">\n<Label name=\"BTN_A\" /></View>", "V:2: \"BTN_A\" does not fit: a Label has no Button")]
    [InlineData("<View class=\"V\">\n<Label name=\"LBL_A\" /></View>", "V:2: \"LBL_A\" has an unknown token LBL")]
    [InlineData("<View class=\"V\">\n<Label name=\"_a\" /></View>", "V:2: \"_a\" is no member of V: declare it there with [Set]")]
    [InlineData("<View class=\"V\">\n<Label name=\"_b\" /></View>", "V:2: \"_b\" is a member of V that needs [Set] to be filled")]
    [InlineData("<View class=\"V\">\n<Use layout=\"Nowhere\" /></View>", "V:2: There is no layout \"Nowhere\"")]
    [InlineData("<View class=\"V\">\n<Use layout=\"V\" /></View>", "V:2: \"V\" uses itself")]
    [InlineData("<View class=\"Gone\" />", "V:1: There is no class Gone: write \"partial class Gone : UIBase\"")]
    [InlineData(
        "<View class=\"V\">\n<Label></View>",
        "V:2: The 'Label' start tag on line 2 position 2 does not match the end tag of 'View'. Line 2, position 10."
    )]
    public void Mistakes_are_errors_with_their_place(string layout, string problem) =>
        Assert.Equal(
            ["V.view.xml" + problem[1..]],
            new Build("partial class V : UIBase { Label? _b; Label? B => _b ??= null; }", ("V", layout)).LayoutProblems
        );
}
