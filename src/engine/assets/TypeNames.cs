/*
 * Turns a class name written in a file into its Type. Find looks the bare name up in a table of
 * loaders; on a miss, LookAround reads the raw metadata of assemblies it has not seen and adds a
 * loader for each class there, so a class is loaded only once its name is asked for. Find holds
 * s_lock throughout, and LookAround relies on that when it changes the shared tables.
 */
using System.Reflection;
using System.Reflection.Metadata;
using System.Runtime.Loader;

namespace Corvane.Engine;

/// <summary>Finds the classes that files name, without loading all others.</summary>
[Lasting]
internal static class TypeNames
{
    private static readonly Lock s_lock = new();
    private static readonly HashSet<Assembly> s_known = [];
    private static readonly Dictionary<string, List<Func<Type?>>> s_types = [];

    /// <summary>By bare name, or with its namespace where several fit.</summary>
    public static Type? Find(string name, Type kind)
    {
        var bare = name[(name.LastIndexOf('.') + 1)..];
        lock (s_lock)
        {
            // Assemblies may have been loaded since the last look, so an unknown name scans again;
            // those already seen are skipped.
            if (!s_types.ContainsKey(bare))
                LookAround();
            var fitting = (
                from load in s_types.GetValueOrDefault(bare, [])
                let type = load()
                where type is not null && type.IsAssignableTo(kind) && !type.IsAbstract && (bare == name || type.FullName == name)
                select type
            ).ToList();
            return fitting.Count > 1
                ? throw new FormatException(
                    $"several classes are called {name}: write one of {string.Join(", ", fitting.Select(type => type.FullName))}"
                )
                : fitting.FirstOrDefault();
        }
    }

    private static unsafe void LookAround()
    {
        var engine = typeof(TypeNames).Assembly;
        foreach (var assembly in AssemblyLoadContext.GetLoadContext(engine)!.Assemblies) // another copy of the game may run beside this one
        {
            // Add stands first so that an assembly is judged only once, even if it is then
            // refused. A class cannot derive from one of the engine's unless its assembly refers
            // to the engine.
            if (
                !s_known.Add(assembly)
                || assembly.IsDynamic
                || assembly != engine && !assembly.GetReferencedAssemblies().Any(name => name.Name == engine.GetName().Name)
                || !assembly.TryGetRawMetadata(out var bytes, out var length)
            )
                continue;
            var reader = new MetadataReader(bytes, length);
            foreach (var handle in reader.TypeDefinitions)
            {
                var type = reader.GetTypeDefinition(handle);
                var name = reader.GetString(type.Name);
                if (name[0] == '<')
                    continue;
                var fullName = FullName(reader, type);
                if (!s_types.TryGetValue(name, out var found))
                    s_types[name] = found = [];
                found.Add(() => assembly.GetType(fullName));
            }
        }
    }

    /// <summary>
    /// Gives the form that Assembly.GetType expects: B inside A in namespace N becomes N.A+B. The
    /// namespace comes from the outermost class.
    /// </summary>
    private static string FullName(MetadataReader reader, TypeDefinition type)
    {
        var name = reader.GetString(type.Name);
        if (type.GetDeclaringType() is { IsNil: false } outer)
            return $"{FullName(reader, reader.GetTypeDefinition(outer))}+{name}";
        return type.Namespace.IsNil ? name : $"{reader.GetString(type.Namespace)}.{name}";
    }
}
