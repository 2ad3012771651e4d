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

/**
 * Edge-to-edge: the page extends below the transparent system bars, and ends above the keyboard. On iPhones the plug-in
 * `@capacitor/keyboard` ends it there, although no code calls it.
 */
final class ScreenEdges {

    private static final int BARS = WindowInsetsCompat.Type.systemBars() | WindowInsetsCompat.Type.displayCutout();
    private static final int KEYBOARD = WindowInsetsCompat.Type.ime();

    private ScreenEdges() {}

    static void open(ComponentActivity activity, WebView page, int webViewVersion) {
        if (Build.VERSION.SDK_INT < Build.VERSION_CODES.R) fitSystemWindows(activity.getWindow());
        else enableEdgeToEdge(activity, page, webViewVersion);
    }

    /** Before Android 11 the sizes of the bars and the keyboard are unreliable, but the system keeps the page clear of them. */
    @SuppressWarnings("deprecation")
    private static void fitSystemWindows(Window window) {
        // The status bar plug-in has extended the page below the status bar. This reverts it.
        WindowCompat.setDecorFitsSystemWindows(window, true);
        window.setStatusBarColor(Color.WHITE);
    }

    private static void enableEdgeToEdge(ComponentActivity activity, WebView page, int webViewVersion) {
        SystemBarStyle clear = SystemBarStyle.light(Color.TRANSPARENT, Color.TRANSPARENT);
        EdgeToEdge.enable(activity, clear, clear);
        // Before version 140 the web view does not support env(safe-area-inset-top), so the page ends at the bars.
        boolean supportsSafeArea = webViewVersion >= 140;
        ViewCompat.setOnApplyWindowInsetsListener((View) page.getParent(), (frame, insets) -> {
            Insets bars = insets.getInsets(BARS);
            Insets keyboard = insets.getInsets(KEYBOARD);
            Insets padding = supportsSafeArea ? keyboard : Insets.max(bars, keyboard);
            frame.setPadding(padding.left, padding.top, padding.right, padding.bottom);
            return new WindowInsetsCompat.Builder(insets)
                .setInsets(BARS, Insets.max(Insets.NONE, Insets.subtract(bars, padding)))
                .setInsets(KEYBOARD, Insets.NONE)
                .build();
        });
    }
}
