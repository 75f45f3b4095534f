/*
 * Checks how scenes replace one another. A load is only requested by Scenes.Load and carried out
 * in the next frame, so each test plays one before it looks.
 */
namespace Corvane.Engine.Tests;

public sealed class ScenesTests : IDisposable
{
    private readonly Content _content = new();
    private readonly Stage _stage = new();

    /// <summary>
    /// Seeker stands first on purpose: it finds Sought in OnCreate only if the whole scene is built
    /// before anybody wakes.
    /// </summary>
    public ScenesTests() => _content.Write("Scenes/Field.scene.xml", "<Scene><Seeker /><Sought /></Scene>");

    public void Dispose()
    {
        _stage.Dispose();
        _content.Dispose();
    }

    private sealed class Sought : SceneComponent;

    private sealed class Seeker : SceneComponent
    {
        public bool HasFound { get; private set; }
        public Action? LastWish;

        protected override void OnCreate() => HasFound = SceneObject.Find<Sought>() is not null;

        protected override void OnDestroy() => LastWish?.Invoke();
    }

    [Fact]
    public void AllStandBeforeTheFirstWakes()
    {
        Scenes.Load("Field");
        _stage.Frame();
        Assert.True(SceneObject.Find<Seeker>()!.HasFound);
    }

    [Fact]
    public void WhatTheOldSceneLeavesBehindGoesToo()
    {
        Sought? orphan = null;
        // The orphan is made while the old scene is being destroyed, too late for a single pass
        // over its objects.
        new SceneObject("old").Add(new Seeker { LastWish = () => orphan = new SceneObject("orphan").Add<Sought>() });
        Scenes.Load("Field");
        _stage.Frame();
        Assert.True(orphan is { IsDestroyed: true });
        Assert.Equal(["Seeker", "Sought"], Scenes.Active.Roots.Select(root => root.Name));
    }

    [Fact]
    public void ALoadThatAnotherReplacesKeepsNobodyWaiting()
    {
        // No such scene was written. Its load is replaced before the frame, and must still report
        // that it is done.
        var first = Scenes.Load("Nowhere");
        Scenes.Load("Field");
        _stage.Frame();
        Assert.True(first.IsDone);
    }
}
