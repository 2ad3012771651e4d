package com.quorvi.app;

import android.util.SparseArray;
import android.view.View;
import android.view.ViewGroup;
import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import com.getcapacitor.community.admob.rewarded.AdRewardExecutor;
import com.google.android.gms.ads.AdListener;
import com.google.android.gms.ads.AdRequest;
import com.google.android.gms.ads.AdSize;
import com.google.android.gms.ads.AdView;
import com.google.android.gms.ads.AdapterResponseInfo;
import com.google.android.gms.ads.LoadAdError;
import com.google.android.gms.ads.MobileAds;
import com.google.android.gms.ads.ResponseInfo;
import com.google.android.gms.ads.rewarded.ServerSideVerificationOptions;

/** Adds what `@capacitor-community/admob` lacks. The methods for rewarded ads use the ad that it has loaded last. */
@CapacitorPlugin(name = "Adverts")
public class AdvertsPlugin extends Plugin {

    private final SparseArray<AdView> banners = new SparseArray<>();

    /**
     * Adds the data for server-side verification (SSV) to a loaded ad. `@capacitor-community/admob` only accepts it before
     * loading, when the backend has not signed it yet.
     */
    @PluginMethod
    public void setVerification(PluginCall call) {
        ServerSideVerificationOptions options = new ServerSideVerificationOptions.Builder()
            .setUserId(call.getString("userId", ""))
            .setCustomData(call.getString("customData", ""))
            .build();
        getActivity()
            .runOnUiThread(() -> {
                AdRewardExecutor.mRewardedAd.setServerSideVerificationOptions(options);
                call.resolve();
            });
    }

    @PluginMethod
    public void responseInfo(PluginCall call) {
        getActivity()
            .runOnUiThread(() -> {
                ResponseInfo response = AdRewardExecutor.mRewardedAd.getResponseInfo();
                AdapterResponseInfo source = response.getLoadedAdapterResponseInfo();
                JSObject info = new JSObject().put("responseId", response.getResponseId());
                if (source != null) {
                    info
                        .put("sourceName", source.getAdSourceName())
                        .put("sourceId", source.getAdSourceId())
                        .put("adapter", source.getAdapterClassName());
                }
                call.resolve(info);
            });
    }

    @PluginMethod
    public void openInspector(PluginCall call) {
        getActivity()
            .runOnUiThread(() ->
                MobileAds.openAdInspector(getActivity(), error -> {
                    if (error == null) call.resolve();
                    else call.reject(error.getMessage(), String.valueOf(error.getCode()));
                })
            );
    }

    @PluginMethod
    public void loadBanner(PluginCall call) {
        int id = call.getInt("id");
        AdSize size = new AdSize(call.getInt("width"), call.getInt("height"));
        getActivity()
            .runOnUiThread(() -> {
                AdView banner = new AdView(getActivity());
                banner.setAdUnitId(call.getString("unitId"));
                banner.setAdSize(size);
                banner.setVisibility(View.INVISIBLE);
                banner.setAdListener(
                    new AdListener() {
                        @Override
                        public void onAdLoaded() {
                            // Also called when the banner loads its next ads. Then the call is already resolved.
                            call.resolve();
                        }

                        @Override
                        public void onAdFailedToLoad(LoadAdError error) {
                            call.reject(error.getMessage(), String.valueOf(error.getCode()));
                        }
                    }
                );
                banners.put(id, banner);
                parentView().addView(banner, size.getWidthInPixels(getContext()), size.getHeightInPixels(getContext()));
                banner.loadAd(new AdRequest.Builder().build());
            });
    }

    /** The position is in CSS pixels, from the upper left corner of the page. */
    @PluginMethod
    public void placeBanner(PluginCall call) {
        int id = call.getInt("id");
        float density = getContext().getResources().getDisplayMetrics().density;
        getActivity()
            .runOnUiThread(() -> {
                AdView banner = banners.get(id);
                if (banner != null) {
                    banner.setTranslationX(call.getFloat("x") * density);
                    banner.setTranslationY(call.getFloat("y") * density);
                    banner.setVisibility(call.getBoolean("isVisible") ? View.VISIBLE : View.INVISIBLE);
                }
                call.resolve();
            });
    }

    @PluginMethod
    public void removeBanner(PluginCall call) {
        int id = call.getInt("id");
        getActivity()
            .runOnUiThread(() -> {
                AdView banner = banners.get(id);
                if (banner != null) {
                    banners.remove(id);
                    destroyBanner(banner);
                }
                call.resolve();
            });
    }

    /** Capacitor calls this for each new page. It does not know the banners of the previous page, so they are removed. */
    @Override
    public void removeAllListeners() {
        super.removeAllListeners();
        for (int index = 0; index < banners.size(); index++) destroyBanner(banners.valueAt(index));
        banners.clear();
    }

    private void destroyBanner(AdView banner) {
        parentView().removeView(banner);
        banner.destroy();
    }

    /** Returns the parent of the web view. A banner is added there, above the web view. */
    private ViewGroup parentView() {
        return (ViewGroup) getBridge().getWebView().getParent();
    }

    @Override
    protected void handleOnPause() {
        for (int index = 0; index < banners.size(); index++) banners.valueAt(index).pause();
    }

    @Override
    protected void handleOnResume() {
        for (int index = 0; index < banners.size(); index++) banners.valueAt(index).resume();
    }

    @Override
    protected void handleOnDestroy() {
        for (int index = 0; index < banners.size(); index++) banners.valueAt(index).destroy();
    }
}
