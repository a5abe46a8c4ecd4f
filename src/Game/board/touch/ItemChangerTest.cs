using System.Globalization;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>For whoever builds levels: the keys 1 to 8 turn the chosen piece into the kind of that number.</summary>
public sealed class ItemChangerTest : Component, IUpdate
{
    public Item? item;

    public void Update()
    {
        if (!item.Exists() || !item.IsActive) return;
        for (var kind = ItemsTypes.MULTICOLOR; kind <= ItemsTypes.TimeBomb; kind++)
        {
            if (World.Current.Input.WasKeyPressed(((int)kind).ToString(CultureInfo.InvariantCulture))) item.debugType = kind;
        }
    }
}
