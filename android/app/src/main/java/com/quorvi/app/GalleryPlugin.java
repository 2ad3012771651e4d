package com.quorvi.app;

import android.content.ContentResolver;
import android.content.ContentValues;
import android.net.Uri;
import android.os.Build;
import android.os.Environment;
import android.provider.MediaStore.Images.Media;
import android.util.Base64;
import androidx.annotation.RequiresApi;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import java.io.OutputStream;

/**
 * Saves images that stay after the app is uninstalled. Images saved by `@capacitor-community/media` are deleted with the
 * app.
 */
@CapacitorPlugin(name = "Gallery")
public class GalleryPlugin extends Plugin {

    @RequiresApi(Build.VERSION_CODES.Q)
    @PluginMethod
    public void save(PluginCall call) {
        ContentResolver gallery = getContext().getContentResolver();
        ContentValues values = new ContentValues();
        values.put(Media.DISPLAY_NAME, call.getString("name") + ".png");
        values.put(Media.MIME_TYPE, "image/png");
        values.put(Media.RELATIVE_PATH, Environment.DIRECTORY_PICTURES + "/Quorvi");
        // Hidden from other apps until the file is complete.
        values.put(Media.IS_PENDING, 1);
        Uri uri = null;
        try {
            uri = gallery.insert(Media.EXTERNAL_CONTENT_URI, values);
            try (OutputStream file = gallery.openOutputStream(uri)) {
                file.write(Base64.decode(call.getString("data"), Base64.DEFAULT));
            }
            values.clear();
            values.put(Media.IS_PENDING, 0);
            gallery.update(uri, values, null, null);
            call.resolve();
        } catch (Exception error) {
            // For example because the storage is full or the SD card was removed.
            if (uri != null) gallery.delete(uri, null, null);
            call.reject("Saving the image failed", error);
        }
    }
}
