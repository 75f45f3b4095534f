/*
 * Reports an error where code directly in the game's Core or UI namespace names something from a
 * namespace it must not know. Look runs for each simple or generic name, gets the folder of the
 * surrounding code and of the named symbol from FolderOf, and compares the two. It keeps no state
 * between names, so they can be checked concurrently.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp;
using Microsoft.CodeAnalysis.CSharp.Syntax;
using Microsoft.CodeAnalysis.Diagnostics;

namespace Corvane.Generators;

/// <summary>What every feature stands on names no feature, or the first change above shakes all others.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class LayerAnalyzer : DiagnosticAnalyzer
{
    private const string Game = "Tallgrove";
    private const string Core = "Core";
    private const string Interface = "UI";

    private static readonly DiagnosticDescriptor s_rule = new(
        "LAYER001",
        "Feature in the ground floor",
        "{0} belongs to {1}, of which {2} knows nothing: move this up to the feature, or let the feature hand it in",
        "Life",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true
    );

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [s_rule];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterSyntaxNodeAction(Look, SyntaxKind.IdentifierName, SyntaxKind.GenericName);
    }

    private static void Look(SyntaxNodeAnalysisContext context)
    {
        // Only namespaces directly under the game count as folders: code in Tallgrove.UI is
        // checked, while code in a namespace below that gives null and is left alone.
        if (context.ContainingSymbol is not { } user || FolderOf(user) is not (Core or Interface) || FolderOf(user) is not { } own)
            return;
        var name = (SimpleNameSyntax)context.Node;
        // UI may name Core, but not the reverse: there other is UI, own is Core, and the name is
        // reported. Namespaces are skipped, so a qualified name is judged by its types and
        // members.
        if (
            context.SemanticModel.GetSymbolInfo(name, context.CancellationToken).Symbol is not { Kind: not SymbolKind.Namespace } used
            || FolderOf(used) is not { } other
            || other == own
            || other == Core
        )
            return;
        context.ReportDiagnostic(Diagnostic.Create(s_rule, name.GetLocation(), name.Identifier.Text, other, own));
    }

    /// <summary>None for what is not of the game.</summary>
    private static string? FolderOf(ISymbol symbol) =>
        symbol.ContainingNamespace is { ContainingNamespace: { Name: Game, ContainingNamespace.IsGlobalNamespace: true } } folder
            ? folder.Name
            : null;
}
