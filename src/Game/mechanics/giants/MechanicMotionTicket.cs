using Tarnvik.Board;

namespace Tarnvik.Mechanics;

/// <summary>Delays the end of the turn while a giant (a large animal) falls down the board.</summary>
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
