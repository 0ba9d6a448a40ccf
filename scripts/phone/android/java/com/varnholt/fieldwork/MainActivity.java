package com.varnholt.fieldwork;

import android.content.Intent;
import android.os.Bundle;
import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {

    @Override
    protected void onCreate(Bundle savedInstanceState) {
        // Android hands out the first intent again when it brings the application back; its route was opened long ago.
        boolean isOld = (getIntent().getFlags() & Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0;
        if (savedInstanceState != null || isOld) setIntent(new Intent(Intent.ACTION_MAIN));
        registerPlugin(LaunchPlugin.class);
        super.onCreate(savedInstanceState);
    }
}
