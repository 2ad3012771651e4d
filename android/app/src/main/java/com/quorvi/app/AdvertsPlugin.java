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

/** What the published plug-in for AdMob cannot do. A rewarded advert is the one that it has loaded last. */
@CapacitorPlugin(name = "Adverts")
public class AdvertsPlugin extends Plugin {

    private final SparseArray<AdView> banners = new SparseArray<>();

    /** The published plug-in takes the signed claim only while it loads, when there is none yet. */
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
                            // The next adverts in the same banner say so too, and nobody listens any more.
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

    /** In the page's own points, from its upper left corner. */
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

    /** Capacitor calls it with each new page, which knows nothing of the banners on the last one. */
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

    /** What holds the web view: a banner lies over it. */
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
