namespace Tarnvik.Forge;

/// <summary>Pieces of one colour that are destroyed together. EarnedSpecialType is NONE if they don't create a special piece.</summary>
internal readonly record struct Match(ItemsTypes EarnedSpecialType, int[] Cells);
