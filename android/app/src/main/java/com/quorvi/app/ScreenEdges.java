package com.quorvi.app;

import android.graphics.Color;
import android.os.Build;
import android.view.View;
import android.view.Window;
import android.webkit.WebView;
import androidx.activity.ComponentActivity;
import androidx.activity.EdgeToEdge;
import androidx.activity.SystemBarStyle;
import androidx.core.graphics.Insets;
import androidx.core.view.ViewCompat;
import androidx.core.view.WindowCompat;
import androidx.core.view.WindowInsetsCompat;

/** The page reaches under the system's bars, which are clear, and ends above the keyboard. */
final class ScreenEdges {

    private static final int BARS = WindowInsetsCompat.Type.systemBars() | WindowInsetsCompat.Type.displayCutout();
    private static final int KEYBOARD = WindowInsetsCompat.Type.ime();

    private ScreenEdges() {}

    static void open(ComponentActivity activity, WebView page, int webViewVersion) {
        if (Build.VERSION.SDK_INT < Build.VERSION_CODES.R) leaveToSystem(activity.getWindow());
        else reachBelowBars(activity, page, webViewVersion);
    }

    /** An older Android does not say for certain where its bars and its keyboard are, but keeps pages clear of them. */
    @SuppressWarnings("deprecation")
    private static void leaveToSystem(Window window) {
        // The plug-in for the status bar has laid the page below it.
        WindowCompat.setDecorFitsSystemWindows(window, true);
        window.setStatusBarColor(Color.WHITE);
    }

    private static void reachBelowBars(ComponentActivity activity, WebView page, int webViewVersion) {
        SystemBarStyle clear = SystemBarStyle.light(Color.TRANSPARENT, Color.TRANSPARENT);
        EdgeToEdge.enable(activity, clear, clear);
        // Only since 140 the page's own style knows where they are (env(safe-area-inset-top)); before, it stays clear.
        boolean knowsBars = webViewVersion >= 140;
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
}
