namespace Corvane.Engine;

/// <summary>Begins its slow work when its template has been read, on any thread, and not only when the game needs it.</summary>
public interface IPrepared
{
    void Prepare();
}
