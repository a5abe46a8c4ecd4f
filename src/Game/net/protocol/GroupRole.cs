namespace Tarnvik.Net;

/// <summary>What somebody is in their group, by its number at the server and in the store.</summary>
public enum GroupRole
{
    /// <summary>Removed, or in no group that the server knows.</summary>
    Dismissed = -2,
    None = -1,
    Member = 0,
    Admin = 1,

    /// <summary>A member who was let in while away: the game learns of the group by this.</summary>
    Admitted = 9,
}
