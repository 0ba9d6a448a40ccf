
// MARK: - Launch

class MainViewController: CAPBridgeViewController {
    override func capacitorDidLoad() {
        bridge?.registerPluginInstance(LaunchPlugin())
        keepOutOfBackups()
    }

    /// Session, card numbers and unsent work belong to this phone alone.
    private func keepOutOfBackups() {
        var values = URLResourceValues()
        values.isExcludedFromBackup = true
        for folder in [FileManager.SearchPathDirectory.documentDirectory, .libraryDirectory] {
            var address = FileManager.default.urls(for: folder, in: .userDomainMask)[0]
            try? address.setResourceValues(values)
        }
    }
}

@objc(LaunchPlugin)
class LaunchPlugin: CAPPlugin, CAPBridgedPlugin {
    let identifier = "LaunchPlugin"
    let jsName = "Launch"
    let pluginMethods: [CAPPluginMethod] = [
        CAPPluginMethod(name: "suspendApp", returnType: CAPPluginReturnPromise)
    ]

    /// Moves the application to the background, as the home button does.
    @objc func suspendApp(_ call: CAPPluginCall) {
        DispatchQueue.main.async {
            UIControl().sendAction(#selector(URLSessionTask.suspend), to: UIApplication.shared, for: nil)
            call.resolve()
        }
    }
}

/// The push plugin learns of its token through these notices.
extension AppDelegate {
    @objc func application(
        _ application: UIApplication, didRegisterForRemoteNotificationsWithDeviceToken deviceToken: Data
    ) {
        NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: deviceToken)
    }

    @objc func application(
        _ application: UIApplication, didFailToRegisterForRemoteNotificationsWithError error: Error
    ) {
        NotificationCenter.default.post(name: .capacitorDidFailToRegisterForRemoteNotifications, object: error)
    }
}
