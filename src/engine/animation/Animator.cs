namespace Corvane.Engine;

/// <summary>A controller file: parameters, states, transitions and clips.</summary>
public sealed class AnimationController;

/// <summary>Plays the states of a controller on the model or the elements of its object.</summary>
public sealed class Animator : SceneComponent
{
    [Set] public AnimationController? Controller { get; set; }
    [Set] public float Speed { get; set; } = 1;
    [Set] public bool IgnoresTimeScale { get; set; }

    /// <summary>A stable number for a name of a parameter, state or tag; 0 only for "".</summary>
    public static int Hash(string name) => throw new NotImplementedException();

    public void SetBool(int parameter, bool value) => throw new NotImplementedException();
    public void SetInt(int parameter, int value) => throw new NotImplementedException();
    public void SetFloat(int parameter, float value) => throw new NotImplementedException();
    public void SetTrigger(int parameter) => throw new NotImplementedException();
    public void ResetTrigger(int parameter) => throw new NotImplementedException();
    public bool GetBool(int parameter) => throw new NotImplementedException();
    public int GetInt(int parameter) => throw new NotImplementedException();
    public float GetFloat(int parameter) => throw new NotImplementedException();
    public void SetBool(string parameter, bool value) => SetBool(Hash(parameter), value);
    public void SetInt(string parameter, int value) => SetInt(Hash(parameter), value);
    public void SetFloat(string parameter, float value) => SetFloat(Hash(parameter), value);
    public void SetTrigger(string parameter) => SetTrigger(Hash(parameter));
    public void ResetTrigger(string parameter) => ResetTrigger(Hash(parameter));

    public void Play(int state, float progress = 0) => throw new NotImplementedException();
    public void Play(string state, float progress = 0) => Play(Hash(state), progress);

    /// <summary>The target counts as current at once.</summary>
    public void CrossFade(int state, float seconds) => throw new NotImplementedException();
    public void CrossFade(string state, float seconds) => CrossFade(Hash(state), seconds);

    /// <summary>Back to the default state and the controller's own parameters.</summary>
    public void Rebind() => throw new NotImplementedException();

    /// <summary>Shows the pose of this moment at once.</summary>
    public void Apply(float seconds = 0) => throw new NotImplementedException();

    public bool HasState(int state) => throw new NotImplementedException();
    public AnimationState Current => throw new NotImplementedException();
    public AnimationState? Next => throw new NotImplementedException();
    public bool IsInTransition => throw new NotImplementedException();
}

/// <param name="Progress">In lengths of the clip. Not wrapped in loops, and 1 or more after the end.</param>
public readonly record struct AnimationState(int Name, int Tag, float Length, float Progress)
{
    public bool Is(string name) => Name == Animator.Hash(name);
    public bool HasTag(string tag) => Tag == Animator.Hash(tag);
}

/// <summary>Plays clips of a controller by name, without states.</summary>
public sealed class ClipPlayer : SceneComponent
{
    [Set] public AnimationController? Clips { get; set; }
    [Set] public string PlaysAtOnce { get; set; } = "";
    public bool IsPlaying => throw new NotImplementedException();
    public void Play(string clip) => throw new NotImplementedException();
    public void Stop() => throw new NotImplementedException();
}
