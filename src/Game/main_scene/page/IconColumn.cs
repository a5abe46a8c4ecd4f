namespace Tarnvik.MainPage;

/// <summary>Stands its icons one below the other. Who has more than five gets smaller ones.</summary>
internal sealed class IconColumn : Element
{
    private const float IconSpacing = 124, MaxHeight = 5 * IconSpacing;

    private readonly List<PageIcon> icons = [];

    public IconColumn(string name, bool atRight) : base(name)
    {
        Anchor = atRight ? Anchor.TopRight : Anchor.TopLeft;
        Offset = (atRight ? -66 : 66, 256 - IconSpacing / 2);
        Size = default;
        Add(new IconUpdater(this));
    }

    public void InsertIcon(PageIcon icon)
    {
        icon.Active = false;
        icons.Insert(icons.Count(other => other.Slot <= icon.Slot), icon);
        Add(icon);
    }

    /// <param name="hop">Those that are new come with a hop.</param>
    private void UpdateIcons(bool hop)
    {
        var changed = false;
        foreach (var icon in icons)
        {
            var isOpen = icon.IsAvailable();
            if (isOpen) icon.UpdateContent();
            if (isOpen == icon.Active) continue;
            icon.Active = isOpen;
            changed = true;
            if (isOpen && hop) AnimateAppearance(icon);
        }
        if (changed) LayOutVisibleIcons();
    }

    private static void AnimateAppearance(PageIcon icon)
    {
        icon.Scale = new Vector2(0.05f);
        icon.ScaleTo(1, 0.4f).WithEase(Eases.OutBack).InRealTime();
    }

    private void LayOutVisibleIcons()
    {
        var shown = icons.FindAll(static icon => icon.Active);
        for (var i = 0; i < shown.Count; i++) shown[i].Offset = (0, (i + 0.5f) * IconSpacing);
        Scale = new Vector2(MathF.Min(1, MaxHeight / (Math.Max(1, shown.Count) * IconSpacing)));
    }

    private sealed class IconUpdater(IconColumn column) : Component, ILateUpdate
    {
        private bool hasUpdated;

        public void LateUpdate()
        {
            column.UpdateIcons(hop: hasUpdated);
            hasUpdated = true;
        }
    }
}
