using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>Lets the turn wait for a giant on its way down.</summary>
public sealed class MechanicMotionTicket : AnimateItems
{
    public static MechanicMotionTicket Create(SceneObject parent)
    {
        var ticket = new MechanicMotionTicket { target = true };
        parent.Add(new SceneObject("Giant gravity completion ticket") { Components = [ticket] });
        ticket.DelayTurnEnd();
        return ticket;
    }

    public void Release()
    {
        ReleaseAnimation75();
        Object.Destroy();
    }
}
