/*
 * Makes the one T at the first use of Instance and keeps it until ClearInstance or a restart drops
 * it; the next use makes another.
 */
using System.Reflection;

namespace Tallgrove.Core;

/// <summary>One object of a class that nobody else can make.</summary>
public abstract class SingletonBase<T>
    where T : SingletonBase<T>
{
    private static T? _instance;

    static SingletonBase() => Restart.Register(ClearInstance);

    public static T Instance => _instance ??= Make();
    public static bool HasInstance => _instance is not null;

    public static void ClearInstance() => _instance = null;

    private static T Make()
    {
        // Only a non-public constructor without parameters is found. A class with a public one
        // ends in the exception.
        var constructor =
            typeof(T).GetConstructor(BindingFlags.Instance | BindingFlags.NonPublic, Type.EmptyTypes)
            ?? throw new InvalidOperationException(typeof(T).Name + "에 매개변수 없는 생성자가 없습니다.");
        return (T)constructor.Invoke(null);
    }
}

/// <summary>What the game's own components share.</summary>
public abstract class BehaviourBase : SceneComponent;
