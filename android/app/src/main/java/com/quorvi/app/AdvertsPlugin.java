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

/** Adds what the published AdMob plug-in lacks. Rewarded ads: the methods use the one that it has loaded last. */
@CapacitorPlugin(name = "Adverts")
public class AdvertsPlugin extends Plugin {

    private final SparseArray<AdView> banners = new SparseArray<>();

    /** Adds the signed claim to a loaded ad. The published plug-in only accepts it before loading, when there is none yet. */
    @PluginMethod
    public void setVerification(PluginCall call) {
        ServerSideVerificationOptions claim = new ServerSideVerificationOptions.Builder()
            .setUserId(call.getString("userId", ""))
            .setCustomData(call.getString("customData", ""))
            .build();
        getActivity()
            .runOnUiThread(() -> {
                AdRewardExecutor.mRewardedAd.setServerSideVerificationOptions(claim);
                call.resolve();
            });
    }

    @PluginMethod
    public void responseInfo(PluginCall call) {
        getActivity()
            .runOnUiThread(() -> {
                ResponseInfo response = AdRewardExecutor.mRewardedAd.getResponseInfo();
                AdapterResponseInfo source = response.getLoadedAdapterResponseInfo();
                JSObject answer = new JSObject().put("responseId", response.getResponseId());
                if (source != null) {
                    answer
                        .put("sourceName", source.getAdSourceName())
                        .put("sourceId", source.getAdSourceId())
                        .put("adapter", source.getAdapterClassName());
                }
                call.resolve(answer);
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
                page().addView(banner, size.getWidthInPixels(getContext()), size.getHeightInPixels(getContext()));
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
                    takeAway(banner);
                }
                call.resolve();
            });
    }

    /** Capacitor calls this for each new page. It does not know the banners of the previous page, so they are removed. */
    @Override
    public void removeAllListeners() {
        super.removeAllListeners();
        for (int index = 0; index < banners.size(); index++) takeAway(banners.valueAt(index));
        banners.clear();
    }

    private void takeAway(AdView banner) {
        page().removeView(banner);
        banner.destroy();
    }

    /** Returns the parent of the web view. A banner is added there, above the web view. */
    private ViewGroup page() {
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
