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

/** Saves images that stay after the app is uninstalled. Those of the published plug-in are deleted with the app. */
@CapacitorPlugin(name = "Gallery")
public class GalleryPlugin extends Plugin {

    @RequiresApi(Build.VERSION_CODES.Q)
    @PluginMethod
    public void save(PluginCall call) {
        ContentResolver gallery = getContext().getContentResolver();
        ContentValues photograph = new ContentValues();
        photograph.put(Media.DISPLAY_NAME, call.getString("name") + ".png");
        photograph.put(Media.MIME_TYPE, "image/png");
        photograph.put(Media.RELATIVE_PATH, Environment.DIRECTORY_PICTURES + "/Quorvi");
        // Hidden from other apps until the file is complete.
        photograph.put(Media.IS_PENDING, 1);
        Uri place = null;
        try {
            place = gallery.insert(Media.EXTERNAL_CONTENT_URI, photograph);
            try (OutputStream file = gallery.openOutputStream(place)) {
                file.write(Base64.decode(call.getString("data"), Base64.DEFAULT));
            }
            photograph.clear();
            photograph.put(Media.IS_PENDING, 0);
            gallery.update(place, photograph, null, null);
            call.resolve();
        } catch (Exception error) {
            // For example because the storage is full or the SD card was removed.
            if (place != null) gallery.delete(place, null, null);
            call.reject("Saving the image failed", error);
        }
    }
}
