/*
 * Compiles test code in memory together with what ViewGenerator writes for the given layouts. The
 * constructor does the parsing and runs the generator, keeping the finished compilation and the
 * generator's own diagnostics. LayoutProblems reads those diagnostics, Errors runs the analyzers
 * over the compilation, and Load turns it into an assembly for reflection.
 */
using System.Collections.Immutable;
using System.Reflection;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Text;

namespace Corvane.Generators.Tests;

/// <summary>Compiles a few lines with the engine, the layouts and our generator.</summary>
internal sealed class Build
{
    /// <summary>
    /// The runtime lists here the paths of the assemblies this test process was started with, so
    /// the compiled code can use what the tests themselves can.
    /// </summary>
    private static readonly MetadataReference[] s_references =
    [
        .. ((string)AppContext.GetData("TRUSTED_PLATFORM_ASSEMBLIES")!)
            .Split(Path.PathSeparator)
            .Select(path => MetadataReference.CreateFromFile(path)),
    ];

    private readonly Compilation _result;
    private readonly ImmutableArray<Diagnostic> _layoutProblems;

    public Build(string code, params (string Path, string Text)[] layouts)
    {
        var source = CSharpSyntaxTree.ParseText("using System;\nusing System.Collections.Generic;\nusing Corvane.Engine;\n" + code);
        // A library needs no Main. With nullable enabled, a wrong use of null becomes a warning,
        // which Errors reports.
        var options = new CSharpCompilationOptions(
            OutputKind.DynamicallyLinkedLibrary,
            nullableContextOptions: NullableContextOptions.Enable
        );
        // The folder put before each path must match the LayoutRoot in Options, and LayoutProblems
        // strips it again.
        var driver = CSharpGeneratorDriver.Create(
            [new ViewGenerator().AsSourceGenerator()],
            layouts.Select(layout => new File("/content/" + layout.Path + ".view.xml", layout.Text)),
            optionsProvider: new Settings()
        );
        driver.RunGeneratorsAndUpdateCompilation(
            CSharpCompilation.Create("Tallgrove", [source], s_references, options),
            out _result,
            out _layoutProblems
        );
    }

    /// <summary>File, line and text of each.</summary>
    public string[] LayoutProblems =>
        [
            .. _layoutProblems.Select(problem =>
                $"{problem.Location.GetLineSpan().Path.Replace("/content/", "")}:{problem.Location.GetLineSpan().StartLinePosition.Line + 1}: "
                + $"{problem.GetMessage()}"
            ),
        ];

    /// <summary>What the compiler has against the code and the classes written for it.</summary>
    public string[] Errors =>
        [
            .. _result
                .WithAnalyzers([new SetSuppressor(), new NullTestAnalyzer(), new StaticsAnalyzer(), new LayerAnalyzer()])
                .GetAllDiagnosticsAsync()
                .Result.Where(problem => problem.Severity >= DiagnosticSeverity.Warning && !problem.IsSuppressed)
                .Select(problem => problem.GetMessage()),
        ];

    public Assembly Load()
    {
        using var bytes = new MemoryStream();
        Assert.True(_result.Emit(bytes).Success, string.Join('\n', Errors));
        return Assembly.Load(bytes.ToArray());
    }

    private sealed class File(string path, string text) : AdditionalText
    {
        public override string Path => path;

        public override SourceText GetText(CancellationToken stop = default) => SourceText.From(text);
    }

    private sealed class Settings : AnalyzerConfigOptionsProvider
    {
        public override AnalyzerConfigOptions GlobalOptions { get; } = new Options();

        public override AnalyzerConfigOptions GetOptions(SyntaxTree tree) => GlobalOptions;

        public override AnalyzerConfigOptions GetOptions(AdditionalText file) => GlobalOptions;
    }

    private sealed class Options : AnalyzerConfigOptions
    {
        /// <summary>
        /// Knows a single key; for others it returns false, which tells the caller that the option
        /// is not set.
        /// </summary>
        public override bool TryGetValue(string key, out string value)
        {
            value = key == "build_property.LayoutRoot" ? "/content/" : "";
            return value != "";
        }
    }
}
