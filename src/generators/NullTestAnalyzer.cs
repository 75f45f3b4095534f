/*
 * Reports null tests on values whose static type may be a destroyable engine object. When a
 * compilation starts, it looks up IMortal and makes one Mortals for it. Look then takes each
 * comparison, null pattern, ?., ?? and ??=, finds the tested operand and asks Mortals about its
 * type. Mortals answers from the type itself or, for interfaces, also from a set gathered once per
 * compilation by walking the classes.
 */
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Corvane.Generators;

/// <summary>A destroyed object counts as missing but is not null, so a bare null test lets it through.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class NullTestAnalyzer : DiagnosticAnalyzer
{
    private const string Engine = "Corvane.Engine";

    private static readonly DiagnosticDescriptor s_rule = new(
        "LIFE001",
        "Bare null test",
        "{0} may be destroyed without being null: use Exists() and Alive()",
        "Life",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true
    );

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [s_rule];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterCompilationStartAction(start =>
        {
            // The engine itself, assemblies whose names end in Tests and those that cannot resolve
            // IMortal get no operation action at all.
            if (
                start.Compilation.AssemblyName is not { } name
                || name == Engine
                || name.EndsWith("Tests", StringComparison.Ordinal)
                || start.Compilation.GetTypeByMetadataName(Engine + ".IMortal") is not { } mortal
            )
                return;
            var mortals = new Mortals(start.Compilation, mortal);
            start.RegisterOperationAction(
                operation => Look(operation, mortals),
                OperationKind.Binary,
                OperationKind.IsPattern,
                OperationKind.ConditionalAccess,
                OperationKind.Coalesce,
                OperationKind.CoalesceAssignment
            );
        });
    }

    private static void Look(OperationAnalysisContext context, Mortals mortals)
    {
        // Null may stand on either side: null == x yields x. The test x is not null is unwrapped
        // through its negation, while x is { } matches no case and passes.
        var tested = context.Operation switch
        {
            IBinaryOperation { OperatorKind: BinaryOperatorKind.Equals or BinaryOperatorKind.NotEquals } test => IsNull(test.RightOperand)
                ? test.LeftOperand
            : IsNull(test.LeftOperand) ? test.RightOperand
            : null,
            IIsPatternOperation test when IsNullPattern(test.Pattern) => test.Value,
            IConditionalAccessOperation access => access.Operation,
            ICoalesceOperation choice => choice.Value,
            ICoalesceAssignmentOperation assignment => assignment.Target,
            _ => null,
        };
        // A comparison may wrap the operand in an implicit conversion, say to object, which would
        // hide its own type from Has and the call from IsFresh. A written cast stays and is judged
        // by its target type.
        while (tested is IConversionOperation { IsImplicit: true } conversion)
            tested = conversion.Operand;
        if (tested?.Type is { } type && !IsFresh(tested) && mortals.Has(type))
            context.ReportDiagnostic(Diagnostic.Create(s_rule, tested.Syntax.GetLocation(), tested.Syntax.ToString()));
    }

    /// <summary>What the engine has just answered is alive or null.</summary>
    private static bool IsFresh(IOperation tested) =>
        tested is IInvocationOperation call && call.TargetMethod.ContainingAssembly.Name == Engine;

    private static bool IsNull(IOperation operation) => operation.ConstantValue is { HasValue: true, Value: null };

    private static bool IsNullPattern(IPatternOperation pattern) =>
        pattern switch
        {
            IConstantPatternOperation constant => IsNull(constant.Value),
            INegatedPatternOperation not => IsNullPattern(not.Pattern),
            _ => false,
        };

    /// <summary>Objects, components and all interfaces that one of our components implements.</summary>
    private sealed class Mortals(Compilation compilation, INamedTypeSymbol mortal)
    {
        /// <summary>
        /// Lazy, since the walk over whole assemblies is needed only once an interface that is not
        /// itself mortal is tested. Actions run concurrently; the set is complete before they get
        /// it and is only read after that.
        /// </summary>
        private readonly Lazy<HashSet<ISymbol>> _interfaces = new(() =>
        {
            var found = new HashSet<ISymbol>(SymbolEqualityComparer.Default);
            // Assemblies without a reference to the engine, such as the framework's, are left out
            // of the walk.
            var ours = compilation.SourceModule.ReferencedAssemblySymbols.Where(assembly =>
                assembly.Name == Engine || assembly.Modules.Any(module => module.ReferencedAssemblies.Any(used => used.Name == Engine))
            );
            foreach (var assembly in ours.Append(compilation.Assembly))
                Collect(assembly.GlobalNamespace, mortal, found);
            return found;
        });

        /// <summary>
        /// A type parameter is mortal when one of its constraints is, even through another
        /// parameter. Generic interfaces are looked up by their definition, so one closed over int
        /// finds the open one that was stored.
        /// </summary>
        public bool Has(ITypeSymbol type) =>
            type switch
            {
                ITypeParameterSymbol parameter => parameter.ConstraintTypes.Any(Has),
                { TypeKind: TypeKind.Interface } => IsMortal(type) || _interfaces.Value.Contains(type.OriginalDefinition),
                _ => IsMortal(type),
            };

        /// <summary>
        /// AllInterfaces leaves out the type itself, so IMortal needs the first test.
        /// </summary>
        private bool IsMortal(ITypeSymbol type) =>
            type.Equals(mortal, SymbolEqualityComparer.Default) || type.AllInterfaces.Contains(mortal, SymbolEqualityComparer.Default);

        private static void Collect(INamespaceOrTypeSymbol within, INamedTypeSymbol mortal, HashSet<ISymbol> found)
        {
            foreach (var member in within.GetMembers().OfType<INamespaceOrTypeSymbol>())
            {
                // Interfaces from System assemblies stay out: one component with IDisposable would
                // otherwise turn null tests on unrelated disposables into errors.
                if (
                    member is INamedTypeSymbol { TypeKind: TypeKind.Class } type
                    && type.AllInterfaces.Contains(mortal, SymbolEqualityComparer.Default)
                )
                    foreach (var held in type.AllInterfaces)
                        if (!held.ContainingAssembly.Name.StartsWith("System", StringComparison.Ordinal))
                            found.Add(held.OriginalDefinition);
                // Types are walked like namespaces, which finds nested classes.
                Collect(member, mortal, found);
            }
        }
    }
}
