using System.Numerics;
using Corvane.Engine.Landscape;

namespace Corvane.Engine;

/// <summary>Puts its object at a place of a zone's file: <c>&lt;AtPlace place="Gate 2" /&gt;</c>.</summary>
public sealed class AtPlace : SceneComponent
{
    /// <summary>The kind and the first word of its name.</summary>
    [Set]
    public string Place { get; set; } = "";

    /// <summary>0: the first zone that has one.</summary>
    [Set]
    public int Zone { get; set; }

    /// <summary>Of several such places, from 1 on.</summary>
    [Set]
    public int Number { get; set; } = 1;

    protected override void OnCreate()
    {
        if ((GetInParents<Land>(includeInactive: true) ?? SceneObject.Find<Land>()) is not { Country: { } country } land)
            Log.Error($"{this}: there is no land");
        else if (Find(country) is not var (zone, place))
            Log.Error($"{this}: no zone has a place \"{Place}\"");
        else
        {
            Object.Position = land.Object.Position + Plan.ToWorld(place.At, zone.HeightAt(place.At));
            Object.Rotation = Angles.ToRotation(new Vector3(0, Plan.Yaw + place.Turn, 0));
        }
    }

    private (ZoneFile, Place)? Find(Country country)
    {
        var left = Number;
        foreach (var zone in country.Zones)
        {
            foreach (var place in zone.Places)
                if ((Zone == 0 || Zone == zone.Id) && Place.AsSpan().StartsWith(place.Kind) && IsCalled(place) && --left <= 0)
                    return (zone, place);
        }
        return null;
    }

    private bool IsCalled(Place place)
    {
        var name = Place.AsSpan(place.Kind.Length).Trim();
        return name.IsEmpty || place.Name.AsSpan().StartsWith(name) && (place.Name.Length == name.Length || place.Name[name.Length] == ' ');
    }
}
