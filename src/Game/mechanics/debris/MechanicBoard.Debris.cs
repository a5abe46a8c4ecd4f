using Tarnvik.Feedback;

namespace Tarnvik.Mechanics;

public sealed partial class MechanicBoard
{
    private MechanicDebris? debris;
    private bool debrisDisabled;

    /// <summary>Throws the fragments of a hit. When that fails the board goes on without them.</summary>
    public void Burst(in BreakInfo broken)
    {
        if (debrisDisabled || !World.Current.Stage.HasGraphics) return;
        try
        {
            if (!debris.Exists()) Object.Add(new SceneObject("debris") { Components = [debris = new MechanicDebris()] });
            debris.Emit(broken, field.squareHeight, DestructionJuice.FragmentGain(field.Object), Now);
        }
        catch (Exception error)
        {
            DisableDebris(error);
        }
    }

    private void TickDebris(float now)
    {
        try
        {
            debris.Live()?.Tick(now);
        }
        catch (Exception error)
        {
            DisableDebris(error);
        }
    }

    private void DisableDebris(Exception error)
    {
        debrisDisabled = true;
        ClearDebris();
        Log.Warning("Mechanic destruction effect disabled for this board; gameplay continues. " + error.Message);
    }

    private void ClearDebris()
    {
        debris.Live()?.Object.Destroy();
        debris = null;
    }
}
