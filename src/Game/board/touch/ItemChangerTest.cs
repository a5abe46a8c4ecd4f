using System.Globalization;
using Tarnvik.Pieces;

namespace Tarnvik.Board;

/// <summary>For testing levels: the keys 1 to 8 change the type of the chosen piece, for example to a colour bomb.</summary>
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
