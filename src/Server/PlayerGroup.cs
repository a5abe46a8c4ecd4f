using Tarnvik.Common;
using Tarnvik.Social;

namespace Tarnvik.Server;

/// <summary>A group of players. Properties that belong to one feature, such as the chat, are declared in that feature's file.</summary>
public sealed partial class PlayerGroup
{
    /// <summary>Stands for "no group", both as a code and as a name.</summary>
    public const string None = Player.NoGroupPlaceholder;

    public const int MaxMembers = GroupRecord.MaxMembers;

    public string Code { get; set; } = "";
    public string Name { get; set; } = "";

    /// <summary>The group's number in the order of creation, from 1.</summary>
    public int Number { get; set; }

    public string Text { get; set; } = "";
    public int Avatar { get; set; }
    public int LevelNeed { get; set; }

    /// <summary>True if new members need the admin's approval.</summary>
    public bool IsPrivate { get; set; }
}
