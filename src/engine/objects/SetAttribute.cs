namespace Corvane.Engine;

/// <summary>Templates and layouts fill this member by its exact name. Copies take it over.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class SetAttribute : Attribute
{
    /// <summary>The text is the path of an asset. The check of all content asks whether it is there.</summary>
    public bool IsPath { get; init; }
}
