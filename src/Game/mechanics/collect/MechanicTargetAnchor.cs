using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>Where a goal's icon is, as a place on the board's camera.</summary>
public static class MechanicTargetAnchor
{
    public static TargetGUI? Find(TargetCounter? goal)
    {
        if (goal == null) return null;
        // By number: this is asked for each piece that counts, and a read-only list would make an enumerator each time.
        for (var i = 0; i < TargetGUI.AllWidgets.Count; i++)
        {
            if (TargetGUI.AllWidgets[i] is var icon && icon.subTargetContainer == goal && icon.Object.IsActiveInHierarchy) return icon;
        }
        return null;
    }

    public static Vector2 Position(TargetGUI? icon, Vector2 fallback)
    {
        if (!icon.Exists() || !icon.Object.IsActiveInHierarchy) return fallback;
        var anchor = icon.image ?? icon.Object;
        return anchor is Element element ? element.WorldCentre : anchor.WorldPosition;
    }
}
