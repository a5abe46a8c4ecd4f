/*
 * Passes the stage's touch hook on to the current screen.
 */
namespace Tarnvik.Engine;

public sealed partial class Stage
{
    partial void OnTouch() => Screen.Current.Touch();
}
