// Types whose rooms are being furnished. Whoever writes a type for real removes its line here.
#pragma warning disable CA1050, IDE0130
namespace Tarnvik.Board
{
    public partial class TargetGUI : Component;
    public partial class InitScript : Component;
}

namespace Tarnvik.Pieces
{
    public partial class ItemMulticolor : Item;
    public partial class ItemMarmalade : Item;
    public partial class ItemPackage : Item;
    public partial class ItemStriped : Item;
    public partial class RainbowBoosterAttempt;
    public partial class RainbowBearVolley;
}

namespace Tarnvik.Mechanics
{
    public partial class MechanicDefinition;
    public partial class MechanicSkin;
    public partial class MechanicBoard : Component;
    public partial class MechanicInstance : Component;
}

namespace Tarnvik.Feedback
{
    public static partial class DestructionJuice;
    public partial class JuiceCombo24;
}
