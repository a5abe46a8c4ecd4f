namespace Tarnvik.MainPage;

/// <summary>A column of icons on the main page. If there are more than five, all of them are scaled down to fit.</summary>
internal sealed class IconColumn : Element
{
    private const float IconSpacing = 124, MaxHeight = 5 * IconSpacing;

    private readonly List<MainPageIcon> icons = [];

    public IconColumn(string name, bool isOnRight) : base(name)
    {
        Anchor = isOnRight ? Anchor.TopRight : Anchor.TopLeft;
        Offset = (isOnRight ? -66 : 66, 256 - IconSpacing / 2);
        Size = default;
        Add(new IconVisibilityUpdater(this));
    }

    public void InsertIcon(MainPageIcon icon)
    {
        icon.Active = false;
        icons.Insert(icons.Count(other => other.Slot <= icon.Slot), icon);
        Add(icon);
    }

    /// <param name="animatesNewIcons">False for the first update, because the icons that are visible from the start must not be animated.</param>
    private void UpdateIcons(bool animatesNewIcons)
    {
        var hasChanged = false;
        foreach (var icon in icons)
        {
            var isAvailable = icon.IsAvailable();
            if (isAvailable) icon.UpdateBadgeAndCaption();
            if (isAvailable == icon.Active) continue;
            icon.Active = isAvailable;
            hasChanged = true;
            if (isAvailable && animatesNewIcons) AnimateAppearance(icon);
        }
        if (hasChanged) LayOutVisibleIcons();
    }

    private static void AnimateAppearance(MainPageIcon icon)
    {
        icon.Scale = new Vector2(0.05f);
        icon.ScaleTo(1, 0.4f).WithEase(Easings.OutBack).UseRealTime();
    }

    private void LayOutVisibleIcons()
    {
        var visibleIcons = icons.FindAll(static icon => icon.Active);
        for (var i = 0; i < visibleIcons.Count; i++) visibleIcons[i].Offset = (0, (i + 0.5f) * IconSpacing);
        Scale = new Vector2(MathF.Min(1, MaxHeight / (Math.Max(1, visibleIcons.Count) * IconSpacing)));
    }

    private sealed class IconVisibilityUpdater(IconColumn column) : Component, ILateUpdate
    {
        private bool hasShownInitialIcons;

        public void LateUpdate()
        {
            column.UpdateIcons(animatesNewIcons: hasShownInitialIcons);
            hasShownInitialIcons = true;
        }
    }
}
