/*
 * Reports statics that change while the game runs but have no way to become fresh. In the listed
 * projects, callbacks gather facts in one Statics per compilation: which statics change, which
 * members are handed to Restart, and which member uses which. Only at the end does Stale spread
 * the registration along those uses and return the changing statics that it did not reach and that
 * are not marked [Lasting]. The callbacks run concurrently and in no fixed order, so none may draw
 * a conclusion from what is gathered so far.
 */
using System.Collections.Concurrent;
using System.Collections.Immutable;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.Diagnostics;
using Microsoft.CodeAnalysis.Operations;

namespace Corvane.Generators;

/// <summary>A static that changes must become fresh when the game starts anew, or one stage spoils the next.</summary>
[DiagnosticAnalyzer(LanguageNames.CSharp)]
public sealed class StaticsAnalyzer : DiagnosticAnalyzer
{
    /// <summary>
    /// Carries the CompilationEnd tag because it is reported from the end action, not while a
    /// single file is analysed.
    /// </summary>
    private static readonly DiagnosticDescriptor s_rule = new(
        "FRESH001",
        "Static that changes",
        "{0} changes: register with Restart how it becomes fresh, or mark it [Lasting] if it means the same in every game",
        "Life",
        DiagnosticSeverity.Error,
        isEnabledByDefault: true,
        customTags: [WellKnownDiagnosticTags.CompilationEnd]
    );

    private static readonly HashSet<string> s_projects = ["Corvane.Engine", "Tallgrove", "Tallgrove.Desktop"];

    /// <summary>
    /// Beginnings of method names, not whole ones: Add also covers AddRange, and Remove covers
    /// RemoveAll. TryAdd needs its own entry because it does not begin with Add.
    /// </summary>
    private static readonly string[] s_changing =
    [
        "Add",
        "TryAdd",
        "GetOrAdd",
        "Append",
        "Insert",
        "Push",
        "Enqueue",
        "Remove",
        "TryRemove",
        "TryUpdate",
        "Clear",
        "Pop",
        "TryPop",
        "Dequeue",
        "TryDequeue",
        "UnionWith",
        "ExceptWith",
        "Sort",
    ];

    public override ImmutableArray<DiagnosticDescriptor> SupportedDiagnostics => [s_rule];

    public override void Initialize(AnalysisContext context)
    {
        context.ConfigureGeneratedCodeAnalysis(GeneratedCodeAnalysisFlags.None);
        context.EnableConcurrentExecution();
        context.RegisterCompilationStartAction(start =>
        {
            if (start.Compilation.AssemblyName is not { } name || !s_projects.Contains(name))
                return;
            var statics = new Statics();
            start.RegisterOperationAction(
                operation => statics.SeeUse(operation.Operation, operation.ContainingSymbol),
                OperationKind.FieldReference,
                OperationKind.PropertyReference,
                OperationKind.EventReference
            );
            start.RegisterOperationAction(
                operation => statics.SeeCall(operation.Operation, operation.ContainingSymbol),
                OperationKind.Invocation,
                OperationKind.MethodReference
            );
            start.RegisterOperationAction(
                operation => statics.SeeInitializer((ISymbolInitializerOperation)operation.Operation),
                OperationKind.FieldInitializer,
                OperationKind.PropertyInitializer
            );
            start.RegisterSymbolAction(
                symbol => statics.SeeDeclaration(symbol.Symbol),
                SymbolKind.Field,
                SymbolKind.Property,
                SymbolKind.Event
            );
            start.RegisterCompilationEndAction(end =>
            {
                foreach (var stale in statics.Stale())
                    end.ReportDiagnostic(Diagnostic.Create(s_rule, stale.Locations[0], $"{stale.ContainingType.Name}.{stale.Name}"));
            });
        });
    }

    private sealed class Statics
    {
        /// <summary>
        /// Serves as a concurrent set, like the next one: only the keys count. Uses go in by
        /// original definition, so the closed forms of a generic type meet in one entry.
        /// </summary>
        private readonly ConcurrentDictionary<ISymbol, bool> _changing = new(SymbolEqualityComparer.Default);
        private readonly ConcurrentDictionary<ISymbol, bool> _registered = new(SymbolEqualityComparer.Default);
        private readonly ConcurrentBag<(ISymbol From, ISymbol To)> _uses = [];

        /// <summary>What others may set has no need to be seen changing.</summary>
        public void SeeDeclaration(ISymbol symbol)
        {
            // Code outside this compilation could assign these unseen, so the declaration alone is
            // enough. A property also needs storage of its own, since a computed one holds
            // nothing.
            if (
                symbol.IsStatic
                && !symbol.IsImplicitlyDeclared
                && symbol.DeclaredAccessibility == Accessibility.Public
                && symbol switch
                {
                    IFieldSymbol field => field is { IsConst: false, IsReadOnly: false },
                    IPropertySymbol property => property.SetMethod is { DeclaredAccessibility: Accessibility.Public } && IsKept(property),
                    _ => IsKept(symbol),
                }
            )
                _changing.TryAdd(symbol, true);
        }

        public void SeeUse(IOperation use, ISymbol user)
        {
            var member = ((IMemberReferenceOperation)use).Member.OriginalDefinition;
            // A backing field stands for its property or event, so both lead to one entry.
            if (member is IFieldSymbol { AssociatedSymbol: { } owner })
                member = owner;
            if (!member.IsStatic || member is IFieldSymbol { IsConst: true } || member.DeclaringSyntaxReferences.IsEmpty)
                return;
            if (IsForRestart(use))
                _registered.TryAdd(member, true);
            // Reads are recorded like writes; Stale follows both from a registered member.
            _uses.Add((UserOf(user), member));
            // A static constructor only gives the first value, so its writes are no change. For a
            // computed property, the field written in its setter is noted through its own
            // reference.
            if (
                user is not IMethodSymbol { MethodKind: MethodKind.StaticConstructor }
                && IsChange(use)
                && (member is IFieldSymbol || IsKept(member))
            )
                _changing.TryAdd(member, true);
        }

        public void SeeCall(IOperation call, ISymbol user)
        {
            var method = (
                call is IInvocationOperation invocation ? invocation.TargetMethod : ((IMethodReferenceOperation)call).Method
            ).OriginalDefinition;
            if (method.DeclaringSyntaxReferences.IsEmpty)
                return;
            // A method handed to Restart becomes a starting point for Stale. Other calls are
            // followed only within the same type, so a registered method reaches what its class's
            // helpers touch, but not what the methods of another class do.
            if (IsForRestart(call))
                _registered.TryAdd(method, true);
            else if (method.ContainingType.Equals(user.ContainingType?.OriginalDefinition, SymbolEqualityComparer.Default))
                _uses.Add((UserOf(user), method));
        }

        /// <summary>
        /// Covers a static whose first value comes out of a call on Restart. The static does not
        /// stand inside that call, so SeeUse would not see it as registered.
        /// </summary>
        public void SeeInitializer(ISymbolInitializerOperation initializer)
        {
            var value = initializer.Value;
            while (value is IConversionOperation conversion)
                value = conversion.Operand;
            if (value is not IInvocationOperation call || call.TargetMethod.ContainingType.Name != "Restart")
                return;
            var kept = initializer is IFieldInitializerOperation fields
                ? fields.InitializedFields.Cast<ISymbol>()
                : ((IPropertyInitializerOperation)initializer).InitializedProperties;
            foreach (var symbol in kept)
                _registered.TryAdd(symbol.OriginalDefinition, true);
        }

        public IEnumerable<ISymbol> Stale()
        {
            // If Restart is given ResetAll, which calls ClearNames, which empties s_names, the
            // stack yields ResetAll, then ClearNames, and s_names ends up registered. TryAdd is
            // true only the first time, so methods that call each other do not loop for ever.
            var uses = _uses.ToLookup(use => use.From, use => use.To, SymbolEqualityComparer.Default);
            var waiting = new Stack<ISymbol>(_registered.Keys);
            while (waiting.Count > 0)
            {
                foreach (var used in uses[waiting.Pop()])
                    if (_registered.TryAdd(used, true))
                        waiting.Push(used);
            }
            // [Lasting] on the class covers its statics too. Sorting keeps the order of reports
            // independent of the concurrent gathering.
            return from symbol in _changing.Keys
                where !_registered.ContainsKey(symbol) && !IsLasting(symbol) && !IsLasting(symbol.ContainingType)
                orderby symbol.ToDisplayString()
                select symbol;
        }

        private static bool IsLasting(ISymbol symbol) =>
            symbol.GetAttributes().Any(attribute => attribute.AttributeClass?.Name == "LastingAttribute");

        /// <summary>An accessor is its property.</summary>
        private static ISymbol UserOf(ISymbol user) => ((user as IMethodSymbol)?.AssociatedSymbol ?? user).OriginalDefinition;

        /// <summary>A property or event that has a field of its own.</summary>
        private static bool IsKept(ISymbol member) =>
            member is IEventSymbol { AddMethod.IsImplicitlyDeclared: true }
            || member
                .ContainingType.GetMembers()
                .Any(other =>
                    other is IFieldSymbol { AssociatedSymbol: { } owner } && owner.Equals(member, SymbolEqualityComparer.Default)
                );

        /// <summary>
        /// Climbs through arguments and lambdas, so a use deep inside what is passed to a call on
        /// Restart counts. The class is recognised by its bare name.
        /// </summary>
        private static bool IsForRestart(IOperation operation)
        {
            for (var at = operation.Parent; at is not null; at = at.Parent)
                if (at is IInvocationOperation call && call.TargetMethod.ContainingType.Name == "Restart")
                    return true;
            return false;
        }

        /// <summary>
        /// Judges by the operation right above the use: in s_a = s_b only s_a changes. Items pass
        /// the question up: in s_map[1][2] = 3 the inner item is asked, then the outer one, which
        /// the assignment targets, so s_map changes. In s_list[s_i] = 3 the index s_i is an
        /// argument passed by value and does not.
        /// </summary>
        private static bool IsChange(IOperation use) =>
            use.Parent switch
            {
                IAssignmentOperation assignment => assignment.Target == use,
                IIncrementOrDecrementOperation => true,
                IEventAssignmentOperation => true,
                IArgumentOperation { Parameter.RefKind: RefKind.Ref or RefKind.Out } => true,
                ITupleOperation { Parent: IDeconstructionAssignmentOperation into } tuple => into.Target == tuple,
                IInvocationOperation call => call.Instance == use
                    && IsCollection(use.Type)
                    && s_changing.Any(call.TargetMethod.Name.StartsWith),
                IArrayElementReferenceOperation element => element.ArrayReference == use && IsChange(element),
                IPropertyReferenceOperation { Property.IsIndexer: true } item => item.Instance == use
                    && IsCollection(use.Type)
                    && IsChange(item),
                _ => false,
            };

        /// <summary>
        /// Arrays have no containing namespace and give false; their changes come through the
        /// element case instead. A method named Add on one of the game's own types does not count.
        /// </summary>
        private static bool IsCollection(ITypeSymbol? type) =>
            type?.ContainingNamespace?.ToDisplayString().StartsWith("System", StringComparison.Ordinal) == true;
    }
}
