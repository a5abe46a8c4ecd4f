namespace Tarnvik.Forge;

/// <summary>Pieces that burst together, and what they earn.</summary>
internal readonly record struct Match(ItemsTypes EarnedSpecialType, int[] Cells);
