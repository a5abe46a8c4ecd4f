namespace Tarnvik.Net;

/// <summary>The role of a player in their group. The numbers are also used by the server and in saved data.</summary>
public enum GroupRole
{
    /// <summary>The player was removed from the group, or the server doesn't know that the player is in one.</summary>
    Dismissed = -2,
    None = -1,
    Member = 0,
    Admin = 1,

    /// <summary>The player has asked to join a group and was accepted. The game then stores the new group.</summary>
    Admitted = 9,
}
