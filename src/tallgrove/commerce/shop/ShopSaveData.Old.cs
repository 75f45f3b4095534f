using Corvane.Core;

namespace Tallgrove.Commerce;

/// <summary>What earlier versions have kept.</summary>
public sealed partial class ShopSaveData
{
    private const string ACC_FREE_EGG = "sh_fr_eg", BACKWARD_COMPATIBLE_FILE_NAME = "shop", BACKWARD_COMPATIBLE_KEY_IS_BUY_FREE_PLATINUM_EGG = "is_b_f_pe";

    public override void RegistAccountListener()
    {
        base.RegistAccountListener();
        HearAccount<bool>(ACC_FREE_EGG, isTaken =>
        {
            IsBuyFreePlatinumEgg = isTaken;
            ReserveSave();
        });
    }

    private void LoadBackwardCompatible()
    {
        if (FileSaveUtil.Load(BACKWARD_COMPATIBLE_FILE_NAME) is not { Length: > 0 } text)
            return;
        if (SaveDataJsonReader.Parse(text, out var fault) is not { } node)
        {
            Log.Error($"[{nameof(ShopSaveData)} - {nameof(LoadBackwardCompatible)}] {fault}\n{text}");
            return;
        }
        (IsBuyFreePlatinumEgg, _closeRVCount) = (node.Bool(BACKWARD_COMPATIBLE_KEY_IS_BUY_FREE_PLATINUM_EGG), node.Int(KEY_CLOSE_RV_COUNT));
    }
}
