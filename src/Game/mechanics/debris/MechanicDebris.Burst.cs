namespace Tarnvik.Mechanics;

public sealed partial class MechanicDebris
{
    private const float GoldenAngle = 2.39996f;

    /// <summary>With more than this the feedback layer makes fragments fewer and larger.</summary>
    private const float JuiceThreshold = 1.001f;

    /// <summary>How the pieces of one burst fly. They seem random but follow from the event.</summary>
    private readonly struct Burst
    {
        private readonly BreakInfo breakInfo;
        private readonly MechanicSkin? skin;
        private readonly MechanicBreakMaterial material;
        private readonly Vector2 footprint;
        private readonly float cellHeight, juice, sizeFactor, baseSize;
        private readonly bool hasShards, isHeavy, isLight;

        public Burst(in BreakInfo broken, float cell, float juice)
        {
            this.breakInfo = broken;
            this.cellHeight = cell;
            this.juice = juice;
            skin = broken.Skin;
            material = skin?.breakMaterial ?? MechanicBreakMaterial.Solid;
            footprint = Vector2.Clamp(new Vector2(broken.Footprint.X, broken.Footprint.Y), Vector2.One, new Vector2(3));
            hasShards = broken.Surface is { Sheet: not null, Size: { X: >= 4, Y: >= 4 } } && material != MechanicBreakMaterial.Soft;
            isHeavy = hasShards && material is not (MechanicBreakMaterial.Leaf or MechanicBreakMaterial.Petal or MechanicBreakMaterial.Foam);
            isLight = !hasShards && !broken.IsDestroyed;
            sizeFactor = MathF.Min(MathF.Sqrt(footprint.X * footprint.Y), 1.55f);
            baseSize = sizeFactor * cell;
        }

        public int PieceCount => juice <= JuiceThreshold ? isLight ? 6 : 16 : isLight ? 5 : 12;

        public Piece? CreatePiece(int i, bool last)
        {
            var seed = (int)((73 * i + breakInfo.EventId % 997 + 997) % 997);
            var (kind, sprite) = ChooseKindAndSprite(i, last, seed);
            if (sprite == null)
            {
                kind = PieceKind.Dust;
                sprite = skin?.dustSprite;
            }
            if (sprite == null) return null;

            var (sin, cos) = MathF.SinCos(i * GoldenAngle + seed * 0.013f);
            var piece = new Piece
            {
                Sprite = sprite, Window = SpriteRegion.WholeSprite, Kind = kind, Material = material,
                Origin = breakInfo.Position, Phase = seed * 0.11f, Gravity = GravityFactor * cellHeight,
                Flutter = material is MechanicBreakMaterial.Leaf or MechanicBreakMaterial.Petal ? 0.1f * cellHeight : 0,
            };
            switch (kind)
            {
                case PieceKind.Impact:
                    piece.Duration = 0.075f;
                    piece.Size = baseSize * (isLight ? 0.42f : 0.82f);
                    break;
                case PieceKind.Shockwave:
                    piece.Started = 0.03f;
                    piece.Duration = 0.23f;
                    piece.Size = baseSize * 1.08f;
                    break;
                case PieceKind.Dust:
                    piece.Started = 0.035f;
                    piece.Duration = 0.32f;
                    piece.Size = baseSize * 0.68f;
                    piece.Velocity = new Vector2(0, 0.25f * cellHeight);
                    break;
                case PieceKind.Sparkle:
                    piece.Duration = 0.24f;
                    piece.Size = baseSize * 0.22f;
                    piece.Velocity = new Vector2(sin, 1.6f) * cellHeight;
                    break;
                case PieceKind.Shard:
                    MakeShard(ref piece, i - 1, seed);
                    break;
                default:
                    MakeFragment(ref piece, i, seed, sin, cos);
                    break;
            }
            if (juice > JuiceThreshold && kind is PieceKind.Fragment or PieceKind.Shard) AddJuice(ref piece);
            return piece;
        }

        private (PieceKind, Sprite?) ChooseKindAndSprite(int i, bool last, int seed) => i switch
        {
            0 when skin is { impactSprite: { } flash } => (PieceKind.Impact, flash),
            >= 1 and <= 4 when hasShards => (PieceKind.Shard, breakInfo.Surface),
            5 when (hasShards || breakInfo.IsDestroyed) && skin is { dustSprite: { } dust } => (PieceKind.Dust, dust),
            6 when breakInfo.IsDestroyed && skin is { shockwaveSprite: { } wave } => (PieceKind.Shockwave, wave),
            _ when last && skin is { sparkleSprite: { } sparkle } => (PieceKind.Sparkle, sparkle),
            _ => (PieceKind.Fragment, skin is { debrisVariants: { Length: > 0 } variants } ? variants[seed % variants.Length] : skin?.debrisSprite),
        };

        private float GravityFactor => material == MechanicBreakMaterial.Foam ? -1.2f : !isHeavy ? 2.2f : material == MechanicBreakMaterial.Earth ? 13 : 9;

        private void MakeShard(ref Piece piece, int quarter, int seed)
        {
            var upper = quarter >= 2;
            var side = quarter % 2 == 0 ? -1 : 1;
            piece.Window = breakInfo.SurfaceRegion.Quarter(quarter);
            piece.Started = 0.015f;
            piece.Duration = 0.38f + (quarter + 1) % 3 * 0.028f;
            piece.Size = baseSize * MathF.Max(footprint.X, footprint.Y) / sizeFactor * (upper ? 0.15f : 0.26f);
            piece.Origin += footprint * new Vector2(side, upper ? 1 : -1) * (0.24f * cellHeight);
            piece.Velocity = new Vector2(side * (0.5f * sizeFactor + 2.6f), upper ? 3.7f : 0.8f) * cellHeight;
            piece.Spin = (170 + seed % 180) * -side;
        }

        private void MakeFragment(ref Piece piece, int i, int seed, float sin, float cos)
        {
            var speed = cellHeight * (isLight ? 0.72f : 1.2f) * (0.8f + seed % 13 * 0.035f);
            piece.Duration = isHeavy ? 0.32f + seed % 9 * 0.019f : 0.46f + seed % 7 * 0.018f;
            piece.Size = baseSize * (0.78f + seed % 11 * 0.045f) * (isLight ? 0.16f : i < 10 ? 0.43f : 0.33f);
            piece.Origin += (footprint - Vector2.One) * new Vector2(sin, cos) * (0.27f * cellHeight);
            piece.Velocity = new Vector2((isHeavy ? 3 : 2) * sin, 1.3f + 1.7f * cos) * speed;
            var spin = isHeavy ? 210 + seed % 400 : 80 + seed % 180;
            piece.Spin = spin * (seed % 2 == 0 ? 1 : -1) * (material == MechanicBreakMaterial.Honey ? 0.2f : 1);
            piece.Rotation = seed % 360;
        }

        /// <summary>The feedback layer makes each material feel its weight.</summary>
        private void AddJuice(ref Piece piece)
        {
            piece.Size *= piece.Kind == PieceKind.Shard ? 1 + (juice - 1) * 0.65f : juice;
            var (side, rise, fall, spin, life) = material switch
            {
                MechanicBreakMaterial.Solid or MechanicBreakMaterial.Earth => (0.8f, 1f, 1.22f, 0.72f, 1f),
                MechanicBreakMaterial.Wood => (0.85f, 1.15f, 1, 0.62f, 1.12f),
                MechanicBreakMaterial.Glass => (1.12f, 1, 0.88f, 1.2f, 0.94f),
                MechanicBreakMaterial.Honey => (0.78f, 0.78f, 0.65f, 1, 1.12f),
                _ => (1, 1, 1, 1, 1),
            };
            piece.Velocity *= new Vector2(side, rise) * (1 + (juice - 1) * 0.3f);
            piece.Gravity *= fall;
            piece.Spin *= spin;
            piece.Duration *= life;
        }
    }
}
