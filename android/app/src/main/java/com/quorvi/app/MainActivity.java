package com.quorvi.app;

import android.content.Intent;
import android.os.Bundle;
import androidx.core.splashscreen.SplashScreen;
import com.getcapacitor.BridgeActivity;
import ee.forgr.capacitor.social.login.GoogleProvider;
import ee.forgr.capacitor.social.login.ModifiedMainActivityForSocialLoginPlugin;
import ee.forgr.capacitor.social.login.SocialLoginPlugin;

public class MainActivity extends BridgeActivity implements ModifiedMainActivityForSocialLoginPlugin {

    @Override
    protected void onCreate(Bundle savedInstanceState) {
        SplashScreen.installSplashScreen(this);
        boolean isFromHistory = (getIntent().getFlags() & Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0;
        // The link or push that once started the application comes again with it, and has been followed.
        if (savedInstanceState != null || isFromHistory) setIntent(new Intent(this, MainActivity.class));
        registerPlugin(AndroidDevicePlugin.class);
        registerPlugin(AdvertsPlugin.class);
        super.onCreate(savedInstanceState);
        // There is none while the phone has no web view; Capacitor says so on the screen.
        if (getBridge() != null) ScreenEdges.open(this, getBridge().getWebView());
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
