/*
 * Connects the board to its debris renderer, which is created at the first burst and again if it
 * has been destroyed. Burst hands over each hit, and UpdateDebris releases bursts that were
 * postponed. An exception in either one leads to DisableDebris, which removes the renderer and
 * makes later bursts return early.
 */
using Tarnvik.Feedback;

namespace Tarnvik.Mechanics;

public sealed partial class MechanicBoard
{
    private MechanicDebris? debris;
    private bool debrisDisabled;

    /// <summary>Shows the fragments that fly off an object when it is hit. If this fails, the game continues without the effect.</summary>
    public void Burst(in BreakEffectInfo breakInfo)
    {
        if (debrisDisabled || !World.Current.WorldRenderer.CanShowVisualEffects) return;
        try
        {
            if (!debris.Exists()) Object.Add(new SceneObject("debris") { Components = [debris = new MechanicDebris()] });
            debris.Emit(breakInfo, field.squareHeight, DestructionJuice.FragmentGain(field.Object), Now);
        }
        catch (Exception error)
        {
            DisableDebris(error);
        }
    }

    private void UpdateDebris(float now)
    {
        try
        {
            debris.NullIfDestroyed()?.Tick(now);
        }
        catch (Exception error)
        {
            DisableDebris(error);
        }
    }

    private void DisableDebris(Exception error)
    {
        // Set before the removal, so that the effect stays off even if destroying the object
        // throws.
        debrisDisabled = true;
        RemoveDebris();
        Log.Warning("Mechanic destruction effect disabled for this board; gameplay continues. " + error.Message);
    }

    private void RemoveDebris()
    {
        debris.NullIfDestroyed()?.Object.Destroy();
        debris = null;
    }
}
