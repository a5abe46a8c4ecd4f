namespace Tarnvik.MainPage;

/// <summary>Stands its icons one below the other. Who has more than five gets smaller ones.</summary>
internal sealed class IconColumn : Element
{
    private const float Step = 124, Room = 5 * Step;

    private readonly List<PageIcon> icons = [];

    public IconColumn(string name, bool atRight) : base(name)
    {
        Anchor = atRight ? Anchor.TopRight : Anchor.TopLeft;
        Offset = (atRight ? -66 : 66, 256 - Step / 2);
        Size = default;
        Add(new Looking(this));
    }

    public void Take(PageIcon icon)
    {
        icon.Active = false;
        icons.Insert(icons.Count(other => other.Place <= icon.Place), icon);
        Add(icon);
    }

    /// <param name="hop">Those that are new come with a hop.</param>
    private void Look(bool hop)
    {
        var changed = false;
        foreach (var icon in icons)
        {
            var isOpen = icon.IsOpen();
            if (isOpen) icon.Look();
            if (isOpen == icon.Active) continue;
            icon.Active = isOpen;
            changed = true;
            if (isOpen && hop) Hop(icon);
        }
        if (changed) CloseUp();
    }

    private static void Hop(PageIcon icon)
    {
        icon.Scale = new Vector2(0.05f);
        icon.ScaleTo(1, 0.4f).With(Eases.OutBack).InRealTime();
    }

    private void CloseUp()
    {
        var shown = icons.FindAll(static icon => icon.Active);
        for (var i = 0; i < shown.Count; i++) shown[i].Offset = (0, (i + 0.5f) * Step);
        Scale = new Vector2(MathF.Min(1, Room / (Math.Max(1, shown.Count) * Step)));
    }

    private sealed class Looking(IconColumn column) : Component, ILateUpdate
    {
        private bool hasLooked;

        public void LateUpdate()
        {
            column.Look(hop: hasLooked);
            hasLooked = true;
        }
    }
}
