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
        // The link or push that once started the application comes again with it, and has been followed.
        if (savedInstanceState != null || isFromHistory) setIntent(new Intent(this, MainActivity.class));
        registerPlugin(AndroidDevicePlugin.class);
        registerPlugin(AdvertsPlugin.class);
        registerPlugin(GalleryPlugin.class);
        super.onCreate(savedInstanceState);
        // There is none while the phone has no web view; Capacitor says so on the screen.
        if (getBridge() != null) prepare(getBridge().getWebView());
    }

    private void prepare(WebView page) {
        // The name of its package's version may begin with anything.
        Matcher agent = Pattern.compile("Chrome/(\\d+)").matcher(page.getSettings().getUserAgentString());
        int oldest = getBridge().getConfig().getMinWebViewVersion();
        int version = agent.find() ? Integer.parseInt(agent.group(1)) : oldest;
        ScreenEdges.open(this, page, version);
        // In place of the application, which has not been loaded yet.
        if (version < oldest) page.loadUrl(getBridge().getLocalUrl() + "/old-web-view.html");
    }

    /** Google's sign-in plug-in gets its answers only this way. */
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

    /** Tells the plug-in that the method above is there. */
    @Override
    public void IHaveModifiedTheMainActivityForTheUseWithSocialLoginPlugin() {}
}
