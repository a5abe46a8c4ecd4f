namespace Tarnvik.Engine;

/// <summary>Runs its actions, in their order and within one frame, when it is clicked or pressed by code.</summary>
public class Button : Panel
{
    public Button(string name, Look look, string text = "") : base(name, look)
    {
        Look = look;
        Label = new Label(text, look.Text) { Anchor = Anchor.Centre, Offset = (0, -look.Lift) };
        Add(Label);
    }

    /// <summary>A button that is only a picture.</summary>
    public Button(string name, string picture) : this(name, new Look(picture))
    {
    }

    public Look Look { get; }
    public Label Label { get; }

    public List<Action> Click { get; } = [];

    public string Text
    {
        get => Label.Text;
        set => Label.Text = value;
    }

    /// <summary>As if clicked, if it can be used now.</summary>
    public void Press()
    {
        if (!Interactable || !ActiveInHierarchy) return;
        foreach (var action in Click.ToArray())
        {
            try { action(); }
            catch (Exception error) { Log.Error(error); }
        }
    }
}
