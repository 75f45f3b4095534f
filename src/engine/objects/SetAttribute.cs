namespace Corvane.Engine;

/// <summary>Templates and layouts fill this member by its exact name. Copies take it over.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class SetAttribute : Attribute;
