/*
 * Turns one hit into the starting values of its fragments. The constructor derives the facts
 * shared by the whole burst, such as material, size and whether shards are possible. The caller
 * then reads PieceCount and calls CreatePiece with rising indices; the index decides the kind of
 * piece, and a seed made from index and event ID varies its values. CreatePiece does not place the
 * piece in time: StartTime is only a delay, to which the caller adds the current time.
 */
namespace Tarnvik.Mechanics;

public sealed partial class MechanicDebris
{
    private const float GoldenAngleRadians = 2.39996f;

    /// <summary>The strongest effect that still counts as normal. Stronger effects create fewer but larger fragments.</summary>
    private const float MaxNormalEffectStrength = 1.001f;

    /// <summary>Creates the fragments that fly away when an object is hit. Their motion looks random, but is calculated from the hit's event ID.</summary>
    private readonly struct DebrisPieceFactory
    {
        private readonly BreakEffectInfo breakInfo;
        private readonly MechanicSkin? skin;
        private readonly MechanicBreakMaterial material;
        private readonly Vector2 footprint;
        private readonly float cellHeightInWorld, effectStrength, objectSizeFactor, basePieceSize;
        private readonly bool canThrowShards, isHeavyMaterial, isSmallBurst;

        public DebrisPieceFactory(in BreakEffectInfo breakInfo, float cellHeight, float effectStrength)
        {
            this.breakInfo = breakInfo;
            this.cellHeightInWorld = cellHeight;
            this.effectStrength = effectStrength;
            skin = breakInfo.Skin;
            material = skin?.breakMaterial ?? MechanicBreakMaterial.Solid;
            footprint = Vector2.Clamp(new Vector2(breakInfo.Footprint.X, breakInfo.Footprint.Y), Vector2.One, new Vector2(3));
            // Shards need a sheet because they are drawn as parts of a mesh textured with it.
            canThrowShards = breakInfo.SurfaceSprite is { Sheet: not null, Size: { X: >= 4, Y: >= 4 } } && material != MechanicBreakMaterial.Soft;
            // Depends on canThrowShards, so without a usable surface even Earth moves like a light
            // material.
            isHeavyMaterial = canThrowShards && material is not (MechanicBreakMaterial.Leaf or MechanicBreakMaterial.Petal or MechanicBreakMaterial.Foam);
            isSmallBurst = !canThrowShards && !breakInfo.IsCompletelyDestroyed;
            // The square root of the area, with an upper limit: 2 x 1 cells give 1.41, while 2 x 2
            // would give 2 and is held at 1.55.
            objectSizeFactor = MathF.Min(MathF.Sqrt(footprint.X * footprint.Y), 1.55f);
            basePieceSize = objectSizeFactor * cellHeight;
        }

        /// <summary>
        /// A strong effect makes fewer pieces, since ApplyEffectStrength enlarges them. This is the
        /// wanted number; the caller may create fewer when its frame budget is short.
        /// </summary>
        public int PieceCount => effectStrength <= MaxNormalEffectStrength ? isSmallBurst ? 6 : 16 : isSmallBurst ? 5 : 12;

        /// <summary>
        /// Returns null if neither the chosen sprite nor the dust sprite exists. The caller then
        /// goes on to the next index without using up a slot or budget.
        /// </summary>
        public DebrisPiece? CreatePiece(int pieceIndex, bool isLastPiece)
        {
            // Adding 997 keeps the seed within 0 to 996 even for a negative event ID, so it can
            // select an array element. Event 1000 and piece 2 give (146 + 3 + 997) % 997 = 149.
            var seed = (int)((73 * pieceIndex + breakInfo.EventId % 997 + 997) % 997);
            var (kind, sprite) = ChooseKindAndSprite(pieceIndex, isLastPiece, seed);
            // The kind changes together with the sprite, so that the replacement also gets the
            // timing and motion of dust.
            if (sprite == null)
            {
                kind = DebrisKind.Dust;
                sprite = skin?.dustSprite;
            }
            if (sprite == null) return null;

            var (sin, cos) = MathF.SinCos(pieceIndex * GoldenAngleRadians + seed * 0.013f);
            var piece = new DebrisPiece
            {
                Sprite = sprite, SpriteRegion = SpriteRegion.WholeSprite, Kind = kind, Material = material,
                Origin = breakInfo.Position, Phase = seed * 0.11f, Gravity = MaterialGravityFactor * cellHeightInWorld,
                Flutter = material is MechanicBreakMaterial.Leaf or MechanicBreakMaterial.Petal ? 0.1f * cellHeightInWorld : 0,
            };
            switch (kind)
            {
                case DebrisKind.Impact:
                    piece.Duration = 0.075f;
                    piece.Size = basePieceSize * (isSmallBurst ? 0.42f : 0.82f);
                    break;
                case DebrisKind.Shockwave:
                    piece.StartTime = 0.03f;
                    piece.Duration = 0.23f;
                    piece.Size = basePieceSize * 1.08f;
                    break;
                case DebrisKind.Dust:
                    piece.StartTime = 0.035f;
                    piece.Duration = 0.32f;
                    piece.Size = basePieceSize * 0.68f;
                    piece.Velocity = new Vector2(0, 0.25f * cellHeightInWorld);
                    break;
                case DebrisKind.Sparkle:
                    piece.Duration = 0.24f;
                    piece.Size = basePieceSize * 0.22f;
                    piece.Velocity = new Vector2(sin, 1.6f) * cellHeightInWorld;
                    break;
                case DebrisKind.Shard:
                    InitializeShard(ref piece, pieceIndex - 1, seed);
                    break;
                default:
                    InitializeFragment(ref piece, pieceIndex, seed, sin, cos);
                    break;
            }
            if (effectStrength > MaxNormalEffectStrength && kind is DebrisKind.Fragment or DebrisKind.Shard) ApplyEffectStrength(ref piece);
            return piece;
        }

        /// <summary>
        /// The order of the cases matters. Fixed roles come before the last-piece sparkle, so if
        /// the budget cuts a burst to 4 pieces, index 3 remains a shard where shards are possible.
        /// A role whose sprite is missing falls through to an ordinary fragment, or to the sparkle
        /// at the last index.
        /// </summary>
        private (DebrisKind, Sprite?) ChooseKindAndSprite(int pieceIndex, bool isLastPiece, int seed) => pieceIndex switch
        {
            0 when skin is { impactSprite: { } flash } => (DebrisKind.Impact, flash),
            >= 1 and <= 4 when canThrowShards => (DebrisKind.Shard, breakInfo.SurfaceSprite),
            5 when (canThrowShards || breakInfo.IsCompletelyDestroyed) && skin is { dustSprite: { } dust } => (DebrisKind.Dust, dust),
            6 when breakInfo.IsCompletelyDestroyed && skin is { shockwaveSprite: { } wave } => (DebrisKind.Shockwave, wave),
            _ when isLastPiece && skin is { sparkleSprite: { } sparkle } => (DebrisKind.Sparkle, sparkle),
            _ => (DebrisKind.Fragment, skin is { debrisVariants: { Length: > 0 } variants } ? variants[seed % variants.Length] : skin?.debrisSprite),
        };

        /// <summary>
        /// In cell heights per unit of time squared. Foam is negative and therefore drifts upwards.
        /// </summary>
        private float MaterialGravityFactor =>
            material == MechanicBreakMaterial.Foam ? -1.2f : !isHeavyMaterial ? 2.2f : material == MechanicBreakMaterial.Earth ? 13 : 9;

        /// <summary>
        /// Quarters 0 and 1 are the lower ones, 2 and 3 the upper ones; even numbers lie on the
        /// left. Each shard starts near its own quarter and flies outwards from there.
        /// </summary>
        private void InitializeShard(ref DebrisPiece piece, int quarterIndex, int seed)
        {
            var isUpperQuarter = quarterIndex >= 2;
            var side = quarterIndex % 2 == 0 ? -1 : 1;
            piece.SpriteRegion = breakInfo.VisibleSurfaceRegion.GetQuarter(quarterIndex);
            piece.StartTime = 0.015f;
            piece.Duration = 0.38f + (quarterIndex + 1) % 3 * 0.028f;
            // Dividing by objectSizeFactor cancels its upper limit, so shards grow with the longer
            // side of the footprint: a lower shard of a 3 x 3 object measures 3 * 0.26 = 0.78 cell
            // heights.
            piece.Size = basePieceSize * MathF.Max(footprint.X, footprint.Y) / objectSizeFactor * (isUpperQuarter ? 0.15f : 0.26f);
            piece.Origin += footprint * new Vector2(side, isUpperQuarter ? 1 : -1) * (0.24f * cellHeightInWorld);
            piece.Velocity = new Vector2(side * (0.5f * objectSizeFactor + 2.6f), isUpperQuarter ? 3.7f : 0.8f) * cellHeightInWorld;
            piece.Spin = (170 + seed % 180) * -side;
        }

        private void InitializeFragment(ref DebrisPiece piece, int pieceIndex, int seed, float directionX, float directionY)
        {
            // The seed varies the speed by a factor from 0.8 to 1.22. The different remainders
            // below keep size, duration and spin from changing in step with it.
            var speed = cellHeightInWorld * (isSmallBurst ? 0.72f : 1.2f) * (0.8f + seed % 13 * 0.035f);
            piece.Duration = isHeavyMaterial ? 0.32f + seed % 9 * 0.019f : 0.46f + seed % 7 * 0.018f;
            piece.Size = basePieceSize * (0.78f + seed % 11 * 0.045f) * (isSmallBurst ? 0.16f : pieceIndex < 10 ? 0.43f : 0.33f);
            // A one-cell object sends its fragments from the centre. At 3 x 1 cells they start up
            // to 0.54 cell heights to either side.
            piece.Origin += (footprint - Vector2.One) * new Vector2(directionX, directionY) * (0.27f * cellHeightInWorld);
            // The vertical part runs from -0.4 to 3, so most directions lead upwards first.
            piece.Velocity = new Vector2((isHeavyMaterial ? 3 : 2) * directionX, 1.3f + 1.7f * directionY) * speed;
            var spin = isHeavyMaterial ? 210 + seed % 400 : 80 + seed % 180;
            piece.Spin = spin * (seed % 2 == 0 ? 1 : -1) * (material == MechanicBreakMaterial.Honey ? 0.2f : 1);
            piece.Rotation = seed % 360;
        }

        /// <summary>Makes a fragment larger for a strong effect, and adjusts its motion to the material. Earth, for example, falls faster.</summary>
        private void ApplyEffectStrength(ref DebrisPiece piece)
        {
            // Shards take on only 65% of the extra strength. At 1.4, a fragment grows by 1.4 and a
            // shard by 1.26, while the velocity below gains a factor of 1.12.
            piece.Size *= piece.Kind == DebrisKind.Shard ? 1 + (effectStrength - 1) * 0.65f : effectStrength;
            var (sidewaysFactor, upwardFactor, gravityFactor, spinFactor, durationFactor) = material switch
            {
                MechanicBreakMaterial.Solid or MechanicBreakMaterial.Earth => (0.8f, 1f, 1.22f, 0.72f, 1f),
                MechanicBreakMaterial.Wood => (0.85f, 1.15f, 1, 0.62f, 1.12f),
                MechanicBreakMaterial.Glass => (1.12f, 1, 0.88f, 1.2f, 0.94f),
                MechanicBreakMaterial.Honey => (0.78f, 0.78f, 0.65f, 1, 1.12f),
                _ => (1, 1, 1, 1, 1),
            };
            piece.Velocity *= new Vector2(sidewaysFactor, upwardFactor) * (1 + (effectStrength - 1) * 0.3f);
            piece.Gravity *= gravityFactor;
            piece.Spin *= spinFactor;
            piece.Duration *= durationFactor;
        }
    }
}
