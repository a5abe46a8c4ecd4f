namespace Tarnvik.MainPage;

/// <summary>A line that says why something can't be done, in front of all windows. It passes by itself and stops no touch.</summary>
public sealed class Remarks() : Canvas("Remarks", Layers.Windows, 15)
{
    private Element? shown;

    /// <summary>Takes the place of the last.</summary>
    public void Say(string name, string text)
    {
        shown?.Destroy();
        Add(shown = new Image(name, Skin.Tooltip.Picture)
        {
            Size = (620, 112), Touchable = false, Components = [new Passing(2.2f)],
            Children = [new Label("txt", text, Type.Heading with { Size = 28 }) { Size = (570, 88), Wraps = true, SmallestSize = 20 }],
        });
    }
}
