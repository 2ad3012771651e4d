package com.quorvi.app;

import android.content.pm.PackageInfo;
import android.graphics.Color;
import android.os.Build;
import android.view.View;
import android.webkit.WebView;
import androidx.activity.ComponentActivity;
import androidx.activity.EdgeToEdge;
import androidx.activity.SystemBarStyle;
import androidx.core.graphics.Insets;
import androidx.core.view.ViewCompat;
import androidx.core.view.WindowInsetsCompat;

/** The page reaches under the system's bars, which are clear, and ends above the keyboard. */
final class ScreenEdges {

    private static final int BARS = WindowInsetsCompat.Type.systemBars() | WindowInsetsCompat.Type.displayCutout();
    private static final int KEYBOARD = WindowInsetsCompat.Type.ime();

    /** Below the buttons of an Android that can only draw white ones. */
    private static final int SHADE = Color.argb(128, 27, 27, 27);

    private ScreenEdges() {}

    static void open(ComponentActivity activity, WebView page) {
        SystemBarStyle clear = SystemBarStyle.light(Color.TRANSPARENT, SHADE);
        EdgeToEdge.enable(activity, clear, clear);
        boolean knowsBars = tellsPageOfBars();
        ViewCompat.setOnApplyWindowInsetsListener((View) page.getParent(), (frame, insets) -> {
            Insets bars = insets.getInsets(BARS);
            Insets keyboard = insets.getInsets(KEYBOARD);
            Insets taken = knowsBars ? keyboard : Insets.max(bars, keyboard);
            frame.setPadding(taken.left, taken.top, taken.right, taken.bottom);
            return new WindowInsetsCompat.Builder(insets)
                .setInsets(BARS, Insets.max(Insets.NONE, Insets.subtract(bars, taken)))
                .setInsets(KEYBOARD, Insets.NONE)
                .build();
        });
    }

    /** Only since 140 the page's own style knows where the bars are (env(safe-area-inset-top)); before, it stays clear. */
    private static boolean tellsPageOfBars() {
        if (Build.VERSION.SDK_INT < Build.VERSION_CODES.O) return false;
        PackageInfo webView = WebView.getCurrentWebViewPackage();
        return webView != null && Integer.parseInt(webView.versionName.split("\\.")[0]) >= 140;
    }
}
