/*
 * Asks the runtime to compile methods ahead of their first call, on a background thread of low
 * priority. CompileInBackground starts the thread and returns at once; the parameterless Compile
 * walks the types of the assemblies it names and hands them to the overload that prepares the
 * methods of one type. Nothing waits for the thread or reads a result from it, so the game may run
 * on before it has finished.
 */
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Tallgrove.Boot;

/// <summary>Compiles the game while the maker's mark shows. Else each method would do so in the frame that first calls it.</summary>
internal static class CodeReady
{
    private const BindingFlags Own =
        BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    public static void CompileInBackground() =>
        new Thread(Compile)
        {
            IsBackground = true,
            Priority = ThreadPriority.BelowNormal,
            Name = nameof(CodeReady),
        }.Start();

    private static void Compile()
    {
        var containers = new HashSet<Type>();
        foreach (var assembly in (Assembly[])[typeof(Assets).Assembly, typeof(CodeReady).Assembly, typeof(LocaleKey).Assembly])
        {
            foreach (var type in assembly.GetTypes())
            {
                // An open generic type has no code until its arguments are known, and a delegate's
                // methods have no body of their own.
                if (type.ContainsGenericParameters || type.IsAssignableTo(typeof(Delegate)))
                    continue;
                Compile(type);
                // A class derived from Base<int> brings in Base<int>, then that one's base, until
                // a base is not generic or is in the set already.
                for (var at = type.BaseType; at is { IsConstructedGenericType: true } && containers.Add(at); at = at.BaseType)
                    Compile(at);
                foreach (var field in type.GetFields(Own))
                    if (field.FieldType is { IsConstructedGenericType: true, IsInterface: false } container && containers.Add(container))
                        Compile(container);
            }
        }
    }

    private static void Compile(Type type)
    {
        // PrepareMethod needs the type arguments to know which version of a generic type's method
        // to compile.
        var arguments = type.IsConstructedGenericType
            ? Array.ConvertAll(type.GenericTypeArguments, static argument => argument.TypeHandle)
            : null;
        foreach (var member in type.GetMembers(Own))
            if (member is MethodBase { IsAbstract: false, ContainsGenericParameters: false } method)
                try
                {
                    RuntimeHelpers.PrepareMethod(method.MethodHandle, arguments);
                }
                catch (Exception)
                {
                    // whoever calls it hears the same; nobody else need suffer
                }
    }
}
