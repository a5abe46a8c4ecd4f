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

    /// <summary>The player's request to join a group was accepted. When the game receives this role, it stores the new group.</summary>
    Admitted = 9,
}
