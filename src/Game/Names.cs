// Types whose rooms are being furnished. Whoever writes a type for real removes its line here.
#pragma warning disable CA1050, IDE0130
namespace Tarnvik.Board
{
}

namespace Tarnvik.Mechanics
{
    public partial class MechanicDefinition;
    public partial class MechanicSkin;
    public partial class MechanicBoard : Component;
}
