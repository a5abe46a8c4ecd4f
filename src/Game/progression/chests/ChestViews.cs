/*
 * Builds the element trees of the star chest and the level chest, and hands their parts to the
 * chest objects through fields, so that other code can show, hide and update them. Each chest has
 * a filling face, whose tap only gives a hint, and a full face, whose tap opens it. Which face
 * shows is not decided here. Full chests also carry a component that rocks them by the clock.
 */
namespace Tarnvik.Progression;

/// <summary>The two chests of the main page, each on its pedestal in the garden.</summary>
internal static class ChestViews
{
    private const float Side = 208;

    /// <param name="panel">Opens with the cards.</param>
    public static Element Star(SandooghSetare chest, new_sandoogh cards, SceneObject panel)
    {
        // Must exist before the filling face is built, which places the counter, adopts it as a
        // child and reads it on each tap.
        chest.counter = new ChestCounter("SandughSetare_counter", Skin.GoldBar, "star");
        chest.SandughSetare_Open = Full("SandughSetare_Open", "chest_star_open",
            chest.reset_Sandugh, new Showing(panel).Show, () => cards.Read_sandoogh_properties_new(ChestKind.Star.Name));
        chest.SandughSetare_NumberStar = Filling("SandughSetare_NumberStar", "chest_star_closed", chest.counter, static counter => $"با {counter.Missing} ستاره دیگر باز میشود");
        // Starts hidden; the show after a won level turns it on before the stars fly and off once
        // everything has been shown.
        chest.particle_addStar = Light("particle_addStar", Color.Hex("#FFF3A0"));
        return Place("SandughSetare", 184, chest.particle_addStar, chest.SandughSetare_NumberStar, chest.SandughSetare_Open);
    }

    /// <inheritdoc cref="Star"/>
    public static Element Level(SandooghMarhale chest, new_sandoogh cards, SceneObject panel)
    {
        chest.counter = new ChestCounter("SandughMarhale_counter", Skin.GreenBar, "flag");
        chest.SandughMarhale_Open = Full("SandughMarhale_Open", "chest_level_open",
            chest.reset_Sandugh, new Showing(panel).Show, () => cards.Read_sandoogh_properties_new(ChestKind.Level.Name));
        // This hint names the whole requirement, while the star chest's names what is left.
        chest.SandughMarhale_NumberNext = Filling("SandughMarhale_NumberNext", "chest_level_closed", chest.counter, static counter => $"بعد از مرحله {counter.Needed} باز میشود");
        // Groups both faces under one element, so that they can give way together to the cup's
        // trophy, which starts inactive and has no click action.
        chest.Panel_SandughMarhale = new Element("Panel_SandughMarhale") { Size = default, Children = [chest.SandughMarhale_NumberNext, chest.SandughMarhale_Open] };
        chest.Panel_SandughMarhale_CUP = new Element("Panel_SandughMarhale_CUP") { Size = default, Active = false, Children = [Standing("cup", "trophy_gold")] };
        return Place("SandughMarhale", -184, chest.Panel_SandughMarhale, chest.Panel_SandughMarhale_CUP);
    }

    /// <param name="x">Of the pedestal, from the middle of the garden.</param>
    private static Element Place(string name, float x, params SceneObject[] parts) => new(name)
    {
        Anchor = Anchor.At(0.5f, 1012 / 1280f), Pivot = (0.5f, 0.5f), Offset = (x, 0), Size = default, Children = parts,
    };

    /// <param name="says">When it opens, for who taps it before that.</param>
    private static Element Filling(string name, string picture, ChestCounter counter, Func<ChestCounter, string> says)
    {
        counter.Offset = (0, 66);
        var words = new Label("text", "", Type.Heading with { Size = 24 });
        var tip = new Image("tip", Skin.Tooltip.Picture)
        {
            Active = false, Touchable = false, Pivot = (0.5f, 0.5f), Offset = (0, -186), Size = (330, 62), Children = [words], Components = [new Passing(1.6f)],
        };
        // Shares pivot, offset and size with the full chest and the trophy, so the picture keeps
        // its place when one replaces another.
        var chest = new Button("chest", picture) { Pivot = (0.5f, 1), Offset = (0, 14), Size = (Side, Side) };
        chest.Click.Add(() =>
        {
            // Written at the tap, not when built, because the counter's numbers change later.
            words.Text = says(counter);
            tip.Active = true;
            counter.Punch();
        });
        return new Element(name) { Size = default, Children = [chest, counter, tip] };
    }

    private static Button Full(string name, string picture, params Action[] open)
    {
        var button = new Button(name, picture) { Pivot = (0.5f, 1), Offset = (0, 14), Size = (Side, Side), Components = [new Rocking()] };
        // Keeps the callers' order: reset the chest, show the panel, then read the cards for that
        // kind.
        button.Click.AddRange(open);
        button.Add(new Label("باز کن!", Type.Button with { Size = 34 }) { Anchor = Anchor.Bottom, Pivot = (0.5f, 0.5f), Offset = (0, 48) });
        return button;
    }

    private static Image Standing(string name, string picture) => new(name, picture) { Pivot = (0.5f, 1), Offset = (0, 14), Size = (Side, Side) };

    private static Image Light(string name, Color color) => new(name, "shine_rays")
    {
        Active = false, Touchable = false, Offset = (0, -76), Size = (330, 330), Color = color.WithAlpha(0.7f), Components = [new Turning()],
    };
}

/// <summary>Shakes itself now and then, so that nobody forgets what is in it.</summary>
internal sealed class Rocking : Component, IUpdate
{
    private const float Every = 2.2f, Length = 0.7f, Degrees = 6;

    public void Update()
    {
        // Taken from the clock, so all rocking chests move in step: at 5.0 seconds the remainder
        // is 0.6 and they rock, at 6.0 it is 1.6 and they rest.
        var time = (float)(World.Current.Clock.RealTime % Every);
        // Three swings that fade out: a quarter of the way in, the angle is 6 × -1 × 0.75 = -4.5
        // degrees.
        Object.Rotation = time >= Length ? 0 : Degrees * MathF.Sin(time / Length * 3 * MathF.Tau) * (1 - time / Length);
    }
}
