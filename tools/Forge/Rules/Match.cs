namespace Tarnvik.Forge;

/// <summary>Pieces of one colour that are destroyed together, and the special piece that the player gets for them. NONE if there isn't one.</summary>
internal readonly record struct Match(ItemsTypes EarnedSpecialType, int[] Cells);
