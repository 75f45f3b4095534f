namespace Corvane.Engine;

/// <summary>Everything that the game loads by path, without the ending: <c>Assets.Load&lt;Sprite&gt;("Icons/Signs/Lock")</c>.</summary>
public static class Assets
{
    /// <summary>Where content lies: beside the program, or in the sources while we develop.</summary>
    public static string Folder { get; set; } = "content";

    /// <summary>Missing is a normal answer: none, and one line in the log. A component's type gives the template whose root has it.</summary>
    public static T? Load<T>(string path) where T : class => throw new NotImplementedException();

    /// <summary>Always calls back once, on the main thread, in a later frame or in this one.</summary>
    public static void LoadInBackground<T>(string path, Action<T?> done) where T : class => throw new NotImplementedException();

    public static bool Has(string path) => throw new NotImplementedException();

    /// <summary>Forgets what nobody holds any more.</summary>
    public static void FreeUnused() => throw new NotImplementedException();
}

public static class Templates
{
    /// <summary>Members that templates can set are copied, references inside the tree point into the copy, all else starts fresh.</summary>
    public static SceneObject Copy(SceneObject original, SceneObject? parent = null) => throw new NotImplementedException();

    public static T Copy<T>(T original, SceneObject? parent = null) where T : SceneComponent =>
        Copy(original.Object, parent).Get<T>()!;
}
