/*
 * Takes the flag for the free platinum egg and the close-RV count from the old save file, and the
 * flag also from the account, whose value replaces the present one and reserves a save.
 */
namespace Tallgrove.Commerce;

/// <summary>What earlier versions have kept.</summary>
public sealed partial class ShopSaveData
{
    private const string ACC_FREE_EGG = "sh_fr_eg";
    private const string BACKWARD_COMPATIBLE_FILE_NAME = "shop";
    private const string BACKWARD_COMPATIBLE_KEY_IS_BUY_FREE_PLATINUM_EGG = "is_b_f_pe";

    public override void RegistAccountListener()
    {
        base.RegistAccountListener();
        HearAccount<bool>(
            ACC_FREE_EGG,
            isTaken =>
            {
                IsBuyFreePlatinumEgg = isTaken;
                ReserveSave();
            }
        );
    }

    /// <summary>
    /// Overwrites both values, so a call after newer ones are loaded would lose them.
    /// </summary>
    private void LoadBackwardCompatible()
    {
        var node = SaveDataJsonReader.ReadOldFile(
            BACKWARD_COMPATIBLE_FILE_NAME,
            $"{nameof(ShopSaveData)} - {nameof(LoadBackwardCompatible)}"
        );
        (IsBuyFreePlatinumEgg, _closeRVCount) = (node.Bool(BACKWARD_COMPATIBLE_KEY_IS_BUY_FREE_PLATINUM_EGG), node.Int(KEY_CLOSE_RV_COUNT));
    }
}
