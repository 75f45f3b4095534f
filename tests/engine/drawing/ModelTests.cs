/*
 * Reads small models from text and checks the way from file to shape to mesh: joints, parts,
 * messages for mistakes, and soft bodies. Read builds a ModelFile, hands it the shared parts
 * through a function and returns the shape that With gives for the parts worn. The tests then look
 * at that shape's pieces, skeleton and bounds, or at the mesh built from it.
 */
using System.Numerics;
using Corvane.Engine.Models;

namespace Corvane.Engine.Tests;

public class ModelTests
{
    /// <summary>
    /// The mirrored ball makes two pieces and the hat one more, so the arm has 2 pieces without
    /// parts and 3 with the hat. The mirrored handL also yields a handR at (-1, 1, 0).
    /// </summary>
    private const string Arm = """
        <Model height="2">
          <Joint name="shoulder" at="0 1 0" />
          <Joint name="handL" parent="shoulder" at="1 1 0" mirror="true" />
          <Ball at="1 1 0" size=".2 .2 .2" joint="handL" mirror="true" colour="accent*.5" />
          <Part name="hat"><Ball at="0 2 0" size=".1 .1 .1" /></Part>
        </Model>
        """;

    private static ModelShape Read(string text, string parts = "", string? shared = null) =>
        new ModelFile(Node.Parse(text, "arm.model.xml"), () => shared is null ? null : Node.Parse(shared)).With(parts);

    /// <summary>Friends who share a body appear together, each in other parts, and are built side by side.</summary>
    [Fact]
    public void One_file_is_read_by_many_at_once()
    {
        for (var time = 0; time < 500; time++)
        {
            // A new file each time, so that the eight calls of With meet on one that nobody has
            // used yet. A file kept from round to round would offer that moment once.
            var file = new ModelFile(
                Node.Parse(
                    """<Model height="1" hasShadow="false" isGround="false" controller="A"><Part name="a" /><Part name="b" /><Part name="c" /><Part name="d" /></Model>"""
                ),
                static () => null
            );
            Parallel.ForEach((string[])["", "a", "b", "c", "d", "a b", "b c", "c d"], parts => Assert.Equal(1, file.With(parts).Height));
        }
    }

    [Fact]
    public void A_joint_carries_those_below_it()
    {
        var shape = Read(Arm);
        var pose = new Pose(shape.Skeleton.Names);
        // Index 1 is the shoulder and 2 is handL, as the names below confirm. For handL, (1, 1, 0)
        // is (1, 0, 0) from the shoulder, moved to (1, .5, 0), stretched to (2, .5, 0), turned to
        // (0, .5, -2) and set back on the shoulder at (0, 1.5, -2). Stretching must come before
        // turning, or the 2 would not show in z.
        pose.Joints[1] = JointPose.Rest with { Turn = Angles.ToRotation(new Vector3(0, 90, 0)), Size = new Vector3(2, 1, 1) };
        pose.Joints[2] = JointPose.Rest with { Move = new Vector3(0, .5f, 0) };

        var places = new Matrix4x4[4];
        shape.Skeleton.Place(pose.Joints, [], places);

        Assert.Equal(["root", "shoulder", "handL", "handR"], shape.Skeleton.Names);
        Near(new Vector3(0, 1.5f, -2), Vector3.Transform(new Vector3(1, 1, 0), places[2])); // x turns towards -z
        Near(new Vector3(0, 1, 2), Vector3.Transform(new Vector3(-1, 1, 0), places[3]));
    }

    /// <summary>
    /// The shared hat has two balls and the model's own has one: 3 pieces show that the model's own
    /// was taken, since the shared one would make 4. The bow exists in the shared parts alone and
    /// gives 2 + 2.
    /// </summary>
    [Theory]
    [InlineData("hat", null, 3, null)]
    [InlineData(
        "hat",
        """<Parts><Part name="hat"><Ball at="0 9 0" size="1 1 1" /><Ball at="0 9 0" size="1 1 1" /></Part></Parts>""",
        3,
        null
    )]
    [InlineData(
        "bow",
        """<Parts><Part name="bow"><Ball at="0 9 0" size="1 1 1" /><Ball at="0 9 0" size="1 1 1" /></Part></Parts>""",
        4,
        null
    )]
    [InlineData("tie", null, 0, "arm.model.xml:1: <Model> has no part 'tie'")]
    public void Parts_come_from_the_model_first_and_then_from_the_shared_ones(string parts, string? shared, int pieces, string? error)
    {
        if (error is null)
            Assert.Equal(pieces, Read(Arm, parts, shared).Pieces.Count);
        else
            Assert.Equal(error, Assert.Throws<FormatException>(() => Read(Arm, parts, shared)).Message);
    }

    /// <summary>
    /// Read puts the line after "&lt;Model&gt;" and a line break, hence the 2 in the message.
    /// </summary>
    [Theory]
    [InlineData("""<Ball at="0 0 0" size="1 1 1" colr="#FFFFFF" />""", "<Ball> has no 'colr'")]
    [InlineData("""<Ball at="0 0 0" size="1 1 1" joint="tail" />""", "<Ball> finds no joint 'tail'")]
    [InlineData("""<Ball at="0 0 0" size="1 1 1" colour="skyn" />""", "<Ball> 'skyn' is no colour: #RRGGBB, skin, accent or mark")]
    [InlineData("""<Bal at="0 0 0" />""", "<Bal> is unknown here")]
    [InlineData("""<Soft colour="skin"><Ball at="0 0 0" size="1 1 1" cut="true" /></Soft>""", "<Soft> needs a shape and some triangles")]
    public void Mistakes_are_told_with_their_line(string line, string message) =>
        Assert.Equal("arm.model.xml:2: " + message, Assert.Throws<FormatException>(() => Read($"<Model>\n{line}\n</Model>")).Message);

    [Fact]
    public async Task What_cannot_be_built_is_empty_instead_of_coming_for_ever()
    {
        // The larger ball cuts the smaller one away entirely. Unlike a Soft that holds nothing but
        // a cut, which is refused on reading, this one is valid and must yield a mesh without
        // indices.
        const string NothingLeft =
            """<Soft colour="skin"><Ball at="0 0 0" size="1 1 1" /><Ball at="0 0 0" size="2 2 2" cut="true" /></Soft>""";
        var mesh = await Read($"<Model>{NothingLeft}</Model>").Mesh;
        Assert.Empty(mesh.Indices);
        // The one ball belongs to a hat that is not worn, so the shape has no pieces, and its
        // bounds must still have a size of zero.
        Assert.Equal(Vector3.Zero, Read("""<Model><Part name="hat"><Ball at="0 2 0" size="1 1 1" /></Part></Model>""").Bounds.Size);
    }

    [Theory]
    [InlineData(".2")]
    [InlineData("0")]
    public void A_soft_body_is_closed_and_keeps_to_its_budget(string blend)
    {
        var mesh = ModelMesh.Build(
            Read(
                $"""
                <Model>
                  <Soft colour="skin" blend="{blend}" triangles="600">
                    <Ball at="0 1 0" size="1 .8 .9" />
                    <Limb from="0 1 0" to="0 1 2" radius=".5 .3" />
                  </Soft>
                </Model>
                """
            )
        );

        // A quarter more or less than the 600 asked for.
        Assert.InRange(mesh.Triangles, 450, 750);
        var edges = new Dictionary<(int, int), int>();
        for (var i = 0; i < mesh.Indices.Count; i += 3)
        {
            for (var side = 0; side < 3; side++)
            {
                // Edges keep their direction. In a closed mesh with one winding, a triangle with
                // the edge (0, 1) has one neighbour with (1, 0). A missing reverse is a hole, and
                // a count of 2 is a third triangle at the edge or one that is turned over. This
                // also needs neighbours to share their indices.
                var (a, b) = (mesh.Indices[i + side], mesh.Indices[i + (side + 1) % 3]);
                edges[(a, b)] = edges.GetValueOrDefault((a, b)) + 1;
            }
        }
        Assert.All(edges, edge => Assert.True(edge.Value == 1 && edges.ContainsKey((edge.Key.Item2, edge.Key.Item1))));
    }

    private static void Near(Vector3 expected, Vector3 actual) =>
        Assert.True(Vector3.Distance(expected, actual) < 1e-4f, $"{actual} instead of {expected}");
}
