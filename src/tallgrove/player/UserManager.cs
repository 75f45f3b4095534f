/*
 * Declares a player manager whose session-count update does nothing when called.
 */
namespace Tallgrove.Player;

public sealed class UserManager : ManagerBase<UserManager>
{
    public static void UpdateSessionCount() { }
}
