/*
 * Makes, keeps and destroys the views that the download manager needs. The offer popup and the
 * progress cover are cached by content type; the button, the network error popup and the current
 * cover sit in fields. Views come from Make, which logs a failure and leaves the check to its
 * caller. _ingameView and _ingameOffer belong together: ShowIngameView sets both and
 * ReleaseIngameView clears both.
 */
using System.Collections;
using System.Runtime.CompilerServices;

namespace Tallgrove.Boot;

/// <summary>The views of the downloads lie over all scenes. There is one of each kind for each look.</summary>
public sealed partial class ChapterDownloadManager
{
    private const string POPUP_VIEW_PATH = "AssetDownload/AssetDownloadPopup";
    private const string AE_POPUP_VIEW_PATH = "AssetDownload/AssetDownloadPopup_AwakeningEvent";
    private const string DOWNLOADING_VIEW_PATH = "AssetDownload/AssetDownloadProgressPopup";
    private const string AE_DOWNLOADING_VIEW_PATH = "AssetDownload/AssetDownloadProgressPopup_AwakeningEvent";
    private const string INGAME_VIEW_PATH = "AssetDownload/AssetDownloadView";
    private const string AE_INGAME_VIEW_PATH = "AssetDownload/AssetDownloadView_AwakeningEvent";
    private const string NETWORK_ERROR_POPUP_PATH = "AssetDownload/NetworkErrorPopup";

    private readonly Dictionary<EDownloadContentType, AssetDownloadPopup> _popupViewCache = [];
    private readonly Dictionary<EDownloadContentType, AssetDownloadProgressPopup> _downloadingViewCache = [];
    /// <summary>
    /// The cover asked for last; HideDownloadingView acts on this one.
    /// </summary>
    private AssetDownloadProgressPopup? _downloadingView;
    private NetworkErrorPopup? _networkErrorPopup;
    private AssetDownloadView? _ingameView;

    /// <summary>What the button on the main screen leads to.</summary>
    private DownloadOffer? _ingameOffer;

    private AssetDownloadPopup? GetOrCreatePopupView(EDownloadContentType contentType)
    {
        if (_popupViewCache.TryGetValue(contentType, out var view))
            return view;
        var path = contentType == EDownloadContentType.AwakeningEvent ? AE_POPUP_VIEW_PATH : POPUP_VIEW_PATH;
        if (Make<AssetDownloadPopup>(path) is not { } popup)
            return null;
        // Init runs once, before the popup enters the cache. A failed attempt is not cached, so
        // the next call tries again.
        popup.Init();
        return _popupViewCache[contentType] = popup;
    }

    private AssetDownloadProgressPopup? GetOrCreateDownloadingView(EDownloadContentType contentType)
    {
        // The lookup writes straight to the field, so a miss sets it to null until a new cover has
        // been made.
        if (_downloadingViewCache.TryGetValue(contentType, out _downloadingView))
            return _downloadingView;
        var path = contentType == EDownloadContentType.AwakeningEvent ? AE_DOWNLOADING_VIEW_PATH : DOWNLOADING_VIEW_PATH;
        if (Make<AssetDownloadProgressPopup>(path) is not { } popup)
            return null;
        popup.Init();
        return _downloadingView = _downloadingViewCache[contentType] = popup;
    }

    /// <summary>The chapter's button stays whatever is offered next: behind it is everything.</summary>
    private void ShowIngameView(DownloadOffer offer)
    {
        // An extra offer's button gives way to a chapter offer or to another content type. With a
        // chapter's button present, an extra offer passes both checks and just shows that button
        // again.
        if (_ingameOffer is { IsChapter: false } && (offer.IsChapter || _ingameOffer.ContentType != offer.ContentType))
            ReleaseIngameView();
        if (!_ingameView.Exists())
        {
            if (GetOrCreateIngameView(offer.ContentType) is not { } view)
                return;
            _ingameView = view;
            // The callbacks belong to the moment of the first offer; a press much later must not
            // run them again. Optional mode also makes a failure lead back to the button and not
            // to the network popup.
            _ingameOffer = offer with { Mode = EDownloadPopupMode.Optional, OnAccept = null, OnReject = null, OnFailed = null };
            view.Init(new AssetDownloadView.IngameButtonContext(() => Show(_ingameOffer, useScheduler: true)));
            view.SetAlpha(1);
        }
        // Labelled by the offer behind the button, which may be a chapter's although the argument
        // is not.
        _ingameView.Show(_ingameOffer!.IsChapter);
    }

    private static AssetDownloadView? GetOrCreateIngameView(EDownloadContentType contentType) =>
        Make<AssetDownloadView>(contentType == EDownloadContentType.AwakeningEvent ? AE_INGAME_VIEW_PATH : INGAME_VIEW_PATH);

    private void ShowNetworkErrorPopup(Action? onConfirm)
    {
        if (!_networkErrorPopup.Exists())
        {
            _networkErrorPopup = Make<NetworkErrorPopup>(NETWORK_ERROR_POPUP_PATH);
            _networkErrorPopup.Alive()?.Init();
        }
        if (_networkErrorPopup.Exists())
        {
            _networkErrorPopup.Show(onConfirm);
            return;
        }
        // Without the popup nobody could confirm, so the callback runs by itself after the wait.
        IngameToastMessage.Show(LocaleKey.TOAST_FAIL_DOWNLOAD.Locale(), FAIL_TOAST_DURATION);
        App.Coroutine(Confirm());

        IEnumerator Confirm()
        {
            yield return CoroutineUtil.WaitForSecondsUnscaled(NETWORK_ERROR_WAIT_TIME);
            onConfirm?.Invoke();
        }
    }

    private void ReleaseIngameView()
    {
        _ingameView.Alive()?.Release();
        (_ingameView, _ingameOffer) = (null, null);
    }

    private void ReleaseViews()
    {
        ReleaseIngameView();
        // Views that were never made or are already gone are skipped.
        foreach (var view in (SceneComponent?[])[.. _popupViewCache.Values, .. _downloadingViewCache.Values, _networkErrorPopup])
            view.Alive()?.Object.Destroy();
    }

    private static T? Make<T>(string path, [CallerMemberName] string function = "")
        where T : SceneComponent
    {
        var view = Overlay.Make<T>(path);
        if (!view.Exists())
            Log.Error($"[ChapterDownloadManager - {function}] 경로 {path}가 유효하지 않습니다.");
        return view;
    }
}
