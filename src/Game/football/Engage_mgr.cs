namespace Tarnvik.Football;

/// <summary>Leads a player through what is new.</summary>
public sealed partial class Engage_mgr : Component
{
    /// <summary>Offers a step of a lesson to a player who has won this many levels; -1 stands for a full star chest.</summary>
    public void cal_Eg_stp_va_event(int level, string step)
    {
    }
}
