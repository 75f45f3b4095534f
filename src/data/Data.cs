namespace Corvane.Statics;

/// <summary>One row of a table. Each column is a public field of the same name.</summary>
public abstract class Data
{
    public int id;
    public string key = "";

    /// <summary>Runs when all columns are filled.</summary>
    public virtual void ParseJson() { }
}
