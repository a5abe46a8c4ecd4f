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

    /// <summary>A member whose request to join the group was accepted. This value tells the game to store the new group.</summary>
    Admitted = 9,
}
