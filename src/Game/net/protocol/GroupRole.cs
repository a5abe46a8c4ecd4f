namespace Tarnvik.Net;

/// <summary>The role of a player in their group. The numbers are also used by the server and in saved data.</summary>
public enum GroupRole
{
    /// <summary>
    /// The player was removed from their group, or the server doesn't know the player. Unlike <see cref="None"/>, this role makes the game delete the stored
    /// group.
    /// </summary>
    Dismissed = -2,
    None = -1,
    Member = 0,
    Admin = 1,

    /// <summary>The server sends this role to a player whose request to join a group was accepted. The player's game then stores the group.</summary>
    Admitted = 9,
}
