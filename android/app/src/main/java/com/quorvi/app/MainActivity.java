package com.quorvi.app;

import android.content.Intent;
import android.os.Bundle;
import android.webkit.WebView;
import androidx.core.splashscreen.SplashScreen;
import com.getcapacitor.BridgeActivity;
import ee.forgr.capacitor.social.login.GoogleProvider;
import ee.forgr.capacitor.social.login.ModifiedMainActivityForSocialLoginPlugin;
import ee.forgr.capacitor.social.login.SocialLoginPlugin;
import java.util.regex.Matcher;
import java.util.regex.Pattern;

public class MainActivity extends BridgeActivity implements ModifiedMainActivityForSocialLoginPlugin {

    @Override
    protected void onCreate(Bundle savedInstanceState) {
        SplashScreen.installSplashScreen(this);
        boolean isFromHistory = (getIntent().getFlags() & Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0;
        // A restored app gets the intent of its first start again, whose link or push has already been opened.
        if (savedInstanceState != null || isFromHistory) setIntent(new Intent(this, MainActivity.class));
        registerPlugin(AndroidDevicePlugin.class);
        registerPlugin(AdvertsPlugin.class);
        registerPlugin(GalleryPlugin.class);
        super.onCreate(savedInstanceState);
        // Null if the phone has no web view. Capacitor then shows an error.
        if (getBridge() != null) prepare(getBridge().getWebView());
    }

    private void prepare(WebView page) {
        // From the user agent, because the version name of the web view's package has no fixed format.
        Matcher agent = Pattern.compile("Chrome/(\\d+)").matcher(page.getSettings().getUserAgentString());
        int oldest = getBridge().getConfig().getMinWebViewVersion();
        int version = agent.find() ? Integer.parseInt(agent.group(1)) : oldest;
        ScreenEdges.open(this, page, version);
        // Replaces the app, which has not been loaded yet.
        if (version < oldest) page.loadUrl(getBridge().getLocalUrl() + "/old-web-view.html");
    }

    /** The sign-in plug-in can only get Google's results through the activity. */
    @Override
    protected void onActivityResult(int requestCode, int resultCode, Intent data) {
        super.onActivityResult(requestCode, resultCode, data);
        boolean isGoogles =
            requestCode >= GoogleProvider.REQUEST_AUTHORIZE_GOOGLE_MIN &&
            requestCode < GoogleProvider.REQUEST_AUTHORIZE_GOOGLE_MAX;
        if (!isGoogles) return;
        SocialLoginPlugin plugin = (SocialLoginPlugin) getBridge().getPlugin("SocialLogin").getInstance();
        plugin.handleGoogleLoginIntent(requestCode, data);
    }

    /** The plug-in requires this method as proof that `onActivityResult` is implemented. */
    @Override
    public void IHaveModifiedTheMainActivityForTheUseWithSocialLoginPlugin() {}
}
