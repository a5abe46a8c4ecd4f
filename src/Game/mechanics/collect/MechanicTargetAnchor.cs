using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>Finds the icon of a goal and its position in the world, so that collected items can fly there.</summary>
public static class MechanicTargetAnchor
{
    public static TargetGUI? Find(TargetCounter? goal)
    {
        if (goal == null) return null;
        // This method is called for each collected piece. Use a for loop, because a foreach loop over this list would allocate an enumerator each time.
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
