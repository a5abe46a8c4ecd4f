namespace Tarnvik.Mechanics;

public sealed partial class MechanicDebris
{
    private const float GoldenAngle = 2.39996f;

    /// <summary>With more than this the feedback layer makes fragments fewer and larger.</summary>
    private const float Plain = 1.001f;

    /// <summary>How the pieces of one burst fly. They seem random but follow from the event.</summary>
    private readonly struct Burst
    {
        private readonly MechanicBreak broken;
        private readonly MechanicSkin? skin;
        private readonly MechanicBreakMaterial material;
        private readonly Vector2 footprint;
        private readonly float cell, juice, spread, size;
        private readonly bool shards, heavy, light;

        public Burst(in MechanicBreak broken, float cell, float juice)
        {
            this.broken = broken;
            this.cell = cell;
            this.juice = juice;
            skin = broken.Skin;
            material = skin?.breakMaterial ?? MechanicBreakMaterial.Solid;
            footprint = Vector2.Clamp(new Vector2(broken.Footprint.X, broken.Footprint.Y), Vector2.One, new Vector2(3));
            shards = broken.Surface is { Sheet: not null, Size: { X: >= 4, Y: >= 4 } } && material != MechanicBreakMaterial.Soft;
            heavy = shards && material is not (MechanicBreakMaterial.Leaf or MechanicBreakMaterial.Petal or MechanicBreakMaterial.Foam);
            light = !shards && !broken.Complete;
            spread = MathF.Min(MathF.Sqrt(footprint.X * footprint.Y), 1.55f);
            size = spread * cell;
        }

        public int Count => juice <= Plain ? light ? 6 : 16 : light ? 5 : 12;

        public Piece? Make(int i, bool last)
        {
            var seed = (int)((73 * i + broken.EventId % 997 + 997) % 997);
            var (kind, sprite) = Choose(i, last, seed);
            if (sprite == null)
            {
                kind = Kind.Dust;
                sprite = skin?.dustSprite;
            }
            if (sprite == null) return null;

            var (sin, cos) = MathF.SinCos(i * GoldenAngle + seed * 0.013f);
            var piece = new Piece
            {
                Sprite = sprite, Window = PictureWindow.Whole, Kind = kind, Material = material,
                Origin = broken.Place, Phase = seed * 0.11f, Gravity = Fall * cell,
                Flutter = material is MechanicBreakMaterial.Leaf or MechanicBreakMaterial.Petal ? 0.1f * cell : 0,
            };
            switch (kind)
            {
                case Kind.Impact:
                    piece.Duration = 0.075f;
                    piece.Size = size * (light ? 0.42f : 0.82f);
                    break;
                case Kind.Shockwave:
                    piece.Started = 0.03f;
                    piece.Duration = 0.23f;
                    piece.Size = size * 1.08f;
                    break;
                case Kind.Dust:
                    piece.Started = 0.035f;
                    piece.Duration = 0.32f;
                    piece.Size = size * 0.68f;
                    piece.Velocity = new Vector2(0, 0.25f * cell);
                    break;
                case Kind.Sparkle:
                    piece.Duration = 0.24f;
                    piece.Size = size * 0.22f;
                    piece.Velocity = new Vector2(sin, 1.6f) * cell;
                    break;
                case Kind.Shard:
                    MakeShard(ref piece, i - 1, seed);
                    break;
                default:
                    MakeFragment(ref piece, i, seed, sin, cos);
                    break;
            }
            if (juice > Plain && kind is Kind.Fragment or Kind.Shard) AddJuice(ref piece);
            return piece;
        }

        private (Kind, Sprite?) Choose(int i, bool last, int seed) => i switch
        {
            0 when skin is { impactSprite: { } flash } => (Kind.Impact, flash),
            >= 1 and <= 4 when shards => (Kind.Shard, broken.Surface),
            5 when (shards || broken.Complete) && skin is { dustSprite: { } dust } => (Kind.Dust, dust),
            6 when broken.Complete && skin is { shockwaveSprite: { } wave } => (Kind.Shockwave, wave),
            _ when last && skin is { sparkleSprite: { } sparkle } => (Kind.Sparkle, sparkle),
            _ => (Kind.Fragment, skin is { debrisVariants: { Length: > 0 } variants } ? variants[seed % variants.Length] : skin?.debrisSprite),
        };

        private float Fall => material == MechanicBreakMaterial.Foam ? -1.2f : !heavy ? 2.2f : material == MechanicBreakMaterial.Earth ? 13 : 9;

        private void MakeShard(ref Piece piece, int quarter, int seed)
        {
            var upper = quarter >= 2;
            var side = quarter % 2 == 0 ? -1 : 1;
            piece.Window = broken.Window.Quarter(quarter);
            piece.Started = 0.015f;
            piece.Duration = 0.38f + (quarter + 1) % 3 * 0.028f;
            piece.Size = size * MathF.Max(footprint.X, footprint.Y) / spread * (upper ? 0.15f : 0.26f);
            piece.Origin += footprint * new Vector2(side, upper ? 1 : -1) * (0.24f * cell);
            piece.Velocity = new Vector2(side * (0.5f * spread + 2.6f), upper ? 3.7f : 0.8f) * cell;
            piece.Spin = (170 + seed % 180) * -side;
        }

        private void MakeFragment(ref Piece piece, int i, int seed, float sin, float cos)
        {
            var speed = cell * (light ? 0.72f : 1.2f) * (0.8f + seed % 13 * 0.035f);
            piece.Duration = heavy ? 0.32f + seed % 9 * 0.019f : 0.46f + seed % 7 * 0.018f;
            piece.Size = size * (0.78f + seed % 11 * 0.045f) * (light ? 0.16f : i < 10 ? 0.43f : 0.33f);
            piece.Origin += (footprint - Vector2.One) * new Vector2(sin, cos) * (0.27f * cell);
            piece.Velocity = new Vector2((heavy ? 3 : 2) * sin, 1.3f + 1.7f * cos) * speed;
            var spin = heavy ? 210 + seed % 400 : 80 + seed % 180;
            piece.Spin = spin * (seed % 2 == 0 ? 1 : -1) * (material == MechanicBreakMaterial.Honey ? 0.2f : 1);
            piece.Rotation = seed % 360;
        }

        /// <summary>The feedback layer makes each material feel its weight.</summary>
        private void AddJuice(ref Piece piece)
        {
            piece.Size *= piece.Kind == Kind.Shard ? 1 + (juice - 1) * 0.65f : juice;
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
