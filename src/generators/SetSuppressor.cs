/*
 * Silences three warnings about members that are never assigned or could be readonly, where the
 * member carries [Set]. For each reported warning it finds the declaration at that place, asks the
 * semantic model for its symbol and looks for the attribute; warnings on other members stay.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Corvane.Generators;

/// <summary>Members with [Set] are filled by files, which the compiler does not see.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class SetSuppressor : DiagnosticSuppressor
{
    /// <summary>
    /// Keyed by the warning's id, by which ReportSuppressions looks it up; CS0649 gets the
    /// suppression id SETCS0649.
    /// </summary>
    private static readonly ImmutableDictionary<string, SuppressionDescriptor> s_warnings = new[]
    {
        "CS0649",
        "CS8618",
        "IDE0044",
    }.ToImmutableDictionary(id => id, id => new SuppressionDescriptor("SET" + id, id, "Templates and layouts fill it"));

    public override ImmutableArray<SuppressionDescriptor> SupportedSuppressions { get; } = [.. s_warnings.Values];

    public override void ReportSuppressions(SuppressionAnalysisContext context)
    {
        foreach (var warning in context.ReportedDiagnostics)
        {
            // A warning without a source tree has no declaration to look at.
            if (warning.Location.SourceTree is not { } tree)
                continue;
            var place = tree.GetRoot(context.CancellationToken).FindNode(warning.Location.SourceSpan);
            var member = context.GetSemanticModel(tree).GetDeclaredSymbol(place, context.CancellationToken);
            if (member?.GetAttributes().Any(attribute => attribute.AttributeClass?.Name == "SetAttribute") == true)
                context.ReportSuppression(Suppression.Create(s_warnings[warning.Id], warning));
        }
    }
}
