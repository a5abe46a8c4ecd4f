namespace Tarnvik.Feedback;

/// <summary>Lets an effect draw in world coordinates, although its object belongs to a board that may be moved or scaled.</summary>
internal sealed class WorldSpaceRenderer(Action<Painter> draw) : Renderer
{
    public override Matrix3x2 LocalToWorldMatrix => Matrix3x2.Identity;

    public static SceneObject Create(string name, BoardEffectDrawOrder order, Action<Painter> draw) =>
        new(name) { Components = [new WorldSpaceRenderer(draw) { Layer = Layers.Effects, OrderInLayer = (int)order }] };

    public override void Draw(Painter painter) => draw(painter);
}
