package com.varnholt.fieldwork;

import android.content.Intent;
import com.getcapacitor.JSObject;
import com.getcapacitor.Plugin;
import com.getcapacitor.PluginCall;
import com.getcapacitor.PluginMethod;
import com.getcapacitor.annotation.CapacitorPlugin;

/** Tells the client which route an intent asks for. */
@CapacitorPlugin(name = "Launch")
public class LaunchPlugin extends Plugin {

    /** Kept until the client asks; a reloaded client must not get it again. */
    private String launchRoute = "";

    @Override
    protected void handleOnNewIntent(Intent intent) {
        super.handleOnNewIntent(intent);
        String route = intent.getStringExtra("route");
        // A tapped push notification carries a route too, and has its own way to the client.
        if (route == null || intent.hasExtra("google.message_id")) return;
        if (hasListeners("route")) {
            notifyListeners("route", new JSObject().put("route", route));
        } else {
            launchRoute = route;
        }
    }

    @PluginMethod
    public void getRoute(PluginCall call) {
        call.resolve(new JSObject().put("route", launchRoute));
        launchRoute = "";
    }

    /** True when the application was built with a google-services.json. */
    @PluginMethod
    public void hasPushService(PluginCall call) {
        String owner = getContext().getPackageName();
        int id = getContext().getResources().getIdentifier("google_app_id", "string", owner);
        call.resolve(new JSObject().put("value", id != 0));
    }
}
