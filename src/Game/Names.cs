// Types whose rooms are being furnished. Whoever writes a type for real removes its line here.
#pragma warning disable CA1050, IDE0130
namespace Tarnvik.Board
{
    public partial class TargetGUI : Component;
    public partial class Combine;
    public partial class CombineManager;
    public partial class InputHandler : Component;
    public partial class InitScript : Component;
    public partial class ObjectPooler : Component;
    public partial class SoundBase : Component;
    public partial class ItemComponentBase : Component;
}

namespace Tarnvik.Pieces
{
    public enum ItemsTypes { NONE, MULTICOLOR, MARMALADE, PACKAGE, VERTICAL_STRIPED, HORIZONTAL_STRIPED, INGREDIENT, SPIRAL, TimeBomb }

    public partial class Item : ItemComponentBase
    {
        public sealed partial class Waypoint;
    }

    public partial class ItemSimple : Item;
    public partial class ItemMulticolor : Item;
    public partial class ItemMarmalade : Item;
    public partial class ItemPackage : Item;
    public partial class ItemStriped : Item;
    public partial class ItemIngredient : Item;
    public partial class ItemSpiral : Item;
    public partial class itemTimeBomb : Item;
    public partial interface IItemInterface;
    public partial interface IColorableComponent;
    public partial interface IColorGenerator;
    public partial interface IMarmaladeTargetable;
    public partial class ColorGenerator;
    public partial class DestroyingPipeline : Component;
    public partial class DestroyBunch;
    public partial class GameBlocker : Component;
    public partial class RainbowBoosterAttempt;
    public partial class RainbowBearVolley;
    public partial class SpawnAmountObj;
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
