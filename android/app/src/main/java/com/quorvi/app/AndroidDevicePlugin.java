package com.quorvi.app;

import android.content.pm.FeatureInfo;
import android.content.pm.PackageManager;
import android.os.Build;
import com.getcapacitor.JSArray;
import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;
import java.io.ByteArrayOutputStream;
import java.io.FileInputStream;
import java.io.IOException;
import java.io.InputStream;
import java.util.Arrays;
import java.util.Locale;
import java.util.regex.Matcher;
import java.util.regex.Pattern;

/** The native side of src/platform/device. */
@CapacitorPlugin(name = "AndroidDevice")
public class AndroidDevicePlugin extends Plugin {

    private static final Pattern TTL = Pattern.compile("ttl=(\\d+)");

    @PluginMethod
    public void build(PluginCall call) {
        JSObject version = new JSObject()
            .put("sdkInt", Build.VERSION.SDK_INT)
            .put("release", Build.VERSION.RELEASE)
            .put("codename", Build.VERSION.CODENAME)
            .put("incremental", Build.VERSION.INCREMENTAL)
            .put("securityPatch", Build.VERSION.SECURITY_PATCH);
        JSArray features = new JSArray();
        for (FeatureInfo feature : getContext().getPackageManager().getSystemAvailableFeatures()) {
            // One feature has no name: it contains the version of OpenGL ES.
            if (feature.name != null) features.put(feature.name);
        }
        call.resolve(
            new JSObject()
                .put("manufacturer", Build.MANUFACTURER)
                .put("model", Build.MODEL)
                .put("brand", Build.BRAND)
                .put("product", Build.PRODUCT)
                .put("device", Build.DEVICE)
                .put("hardware", Build.HARDWARE)
                .put("host", Build.HOST)
                .put("board", Build.BOARD)
                .put("bootloader", Build.BOOTLOADER)
                .put("display", Build.DISPLAY)
                .put("id", Build.ID)
                .put("tags", Build.TAGS)
                .put("type", Build.TYPE)
                .put("fingerprint", Build.FINGERPRINT)
                .put("supportedAbis", new JSArray(Arrays.asList(Build.SUPPORTED_ABIS)))
                .put("supported32BitAbis", new JSArray(Arrays.asList(Build.SUPPORTED_32_BIT_ABIS)))
                .put("supported64BitAbis", new JSArray(Arrays.asList(Build.SUPPORTED_64_BIT_ABIS)))
                .put("version", version)
                .put("systemFeatures", features)
                .put("isPhysicalDevice", !isEmulator())
        );
    }

    /** Only checks reliable signs, because emulators are blocked. The backend configures further ones. */
    private static boolean isEmulator() {
        return Arrays.asList("goldfish", "ranchu", "vbox86").contains(Build.HARDWARE);
    }

    @PluginMethod
    public void installer(PluginCall call) {
        PackageManager packages = getContext().getPackageManager();
        String own = getContext().getPackageName();
        try {
            String name = Build.VERSION.SDK_INT >= Build.VERSION_CODES.R
                ? packages.getInstallSourceInfo(own).getInstallingPackageName()
                : packages.getInstallerPackageName(own);
            call.resolve(new JSObject().put("name", name == null ? JSObject.NULL : name));
        } catch (PackageManager.NameNotFoundException error) {
            call.reject("Reading the installer failed", error);
        }
    }

    @PluginMethod
    public void cpuInfo(PluginCall call) {
        try (InputStream file = new FileInputStream("/proc/cpuinfo")) {
            call.resolve(new JSObject().put("text", read(file)));
        } catch (IOException error) {
            call.reject("Reading /proc/cpuinfo failed", error);
        }
    }

    /** Runs on its own thread. All plug-ins share one, and their calls would have to wait for the network. */
    @PluginMethod
    public void probeNetwork(PluginCall call) {
        new Thread(() -> call.resolve(new JSObject().put("ttl", ping()).put("macAddress", macAddress()))).start();
    }

    private static Object ping() {
        try {
            Process ping = new ProcessBuilder("ping", "-c", "1", "-W", "1", "8.8.8.8").start();
            Matcher ttl = TTL.matcher(read(ping.getInputStream()));
            return ttl.find() ? Integer.valueOf(ttl.group(1)) : JSObject.NULL;
        } catch (IOException error) {
            return JSObject.NULL;
        }
    }

    private static Object macAddress() {
        for (String card : new String[] { "wlan0", "eth0" }) {
            try (InputStream file = new FileInputStream("/sys/class/net/" + card + "/address")) {
                String address = read(file).trim().toUpperCase(Locale.ROOT);
                if (!address.isEmpty() && !address.equals("00:00:00:00:00:00")) return address;
            } catch (IOException error) {
                // The card does not exist, or a newer Android does not permit reading its address.
            }
        }
        return JSObject.NULL;
    }

    private static String read(InputStream stream) throws IOException {
        ByteArrayOutputStream text = new ByteArrayOutputStream();
        byte[] part = new byte[4096];
        for (int length; (length = stream.read(part)) != -1;) text.write(part, 0, length);
        return text.toString("UTF-8");
    }

    @PluginMethod
    public void clearCache(PluginCall call) {
        getActivity()
            .runOnUiThread(() -> {
                getBridge().getWebView().clearCache(true);
                call.resolve();
            });
    }
}
