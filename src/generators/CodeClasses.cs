using Microsoft.CodeAnalysis;

namespace Corvane.Generators;

/// <summary>What the code itself says of the classes that layouts name.</summary>
internal sealed class CodeClasses(Compilation compilation)
{
    private readonly ILookup<string, INamedTypeSymbol> _byName = compilation
        .GetSymbolsWithName(_ => true, SymbolFilter.Type)
        .OfType<INamedTypeSymbol>()
        .Where(type => type is { TypeKind: TypeKind.Class, ContainingType: null })
        .ToLookup(type => type.Name);

    /// <summary>By its bare name, whatever its namespace. Where several classes share it, the layout writes the namespace too.</summary>
    public List<INamedTypeSymbol> Find(string name) =>
        [.. _byName[name.Substring(name.LastIndexOf('.') + 1)].Where(type => !name.Contains('.') || type.ToDisplayString() == name)];

    /// <summary>Whether it says <c>class X : X_Base</c> and leaves that base to the layout.</summary>
    public static bool WantsBase(INamedTypeSymbol type) =>
        type.BaseType is { TypeKind: TypeKind.Error } && type.BaseType.Name == type.Name + "_Base";

    /// <summary>The nearest member of that name, private ones of bases included. Those with [Set] are filled by the engine.</summary>
    public static (ISymbol? Member, bool IsSet) Member(INamedTypeSymbol? type, string name)
    {
        for (var at = type; at is not null; at = at.BaseType)
        {
            foreach (var member in at.GetMembers(name))
            {
                var isSet = member.GetAttributes().Any(attribute => attribute.AttributeClass?.Name == "SetAttribute");
                if (isSet || at.Equals(type, SymbolEqualityComparer.Default) || member.DeclaredAccessibility != Accessibility.Private)
                    return (member, isSet);
            }
        }
        return (null, false);
    }

    public static bool IsBindable(INamedTypeSymbol type) => type.AllInterfaces.Any(held => held.Name == "IBindable");
}
