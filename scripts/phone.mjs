import { copyFileSync, existsSync, readFileSync, writeFileSync } from 'node:fs';
import { install, run } from './install.mjs';

const PARTS = 'scripts/phone';
const ADDRESS_SCHEME = 'varnholt';

const ANDROID = 'android/app';
const ANDROID_SOURCES = `${ANDROID}/src/main/java/com/varnholt/fieldwork`;
const PUSH_SETTINGS = 'google-services.json';
/** The last Android version that still asks for the right to files. */
const FILE_RIGHTS = { READ_EXTERNAL_STORAGE: 32, WRITE_EXTERNAL_STORAGE: 29 };
const ANDROID_RIGHTS = ['CAMERA', 'ACCESS_COARSE_LOCATION', 'ACCESS_FINE_LOCATION', 'POST_NOTIFICATIONS'];
/** Not every device has them, and the application works without. */
const ANDROID_PARTS = ['camera', 'location.gps'];

const IOS = 'ios/App/App';
const IOS_REASONS = {
  NSCameraUsageDescription: 'Takes photos of your work and reads barcodes.',
  NSPhotoLibraryUsageDescription: 'Adds photos of your work.',
  NSLocationWhenInUseUsageDescription: 'Records where you start and stop work.',
};

/** Changes a file of the native project; each change is one that may be made again. */
function edit(path, change) {
  writeFileSync(path, change(readFileSync(path, 'utf8')));
}

/** Adds the lines that a file does not have yet before its last closing tag. */
function addBefore(tag, lines) {
  return text => {
    const missing = lines.filter(line => !text.includes(line));
    const end = text.lastIndexOf(tag);
    return `${text.slice(0, end)}${missing.map(line => `${line}\n`).join('')}${text.slice(end)}`;
  };
}

function setUpAndroid() {
  const right = (name, attributes = '') =>
    `    <uses-permission android:name="android.permission.${name}"${attributes} />`;
  const rights = [
    ...ANDROID_RIGHTS.map(name => right(name)),
    ...Object.entries(FILE_RIGHTS).map(([name, last]) => right(name, ` android:maxSdkVersion="${last}"`)),
    ...ANDROID_PARTS.map(
      name => `    <uses-feature android:name="android.hardware.${name}" android:required="false" />`,
    ),
  ];
  edit(`${ANDROID}/src/main/AndroidManifest.xml`, addBefore('</manifest>', rights));
  for (const name of ['MainActivity.java', 'LaunchPlugin.java']) {
    copyFileSync(`${PARTS}/${name}`, `${ANDROID_SOURCES}/${name}`);
  }
  if (existsSync(PUSH_SETTINGS)) copyFileSync(PUSH_SETTINGS, `${ANDROID}/${PUSH_SETTINGS}`);
  else console.log(`Without a ${PUSH_SETTINGS} beside package.json the application has no push notifications.`);
}

function setUpIos() {
  const reasons = Object.entries(IOS_REASONS).map(([key, text]) => `\t<key>${key}</key>\n\t<string>${text}</string>`);
  const scheme = `<dict><key>CFBundleURLSchemes</key><array><string>${ADDRESS_SCHEME}</string></array></dict>`;
  const addresses = `\t<key>CFBundleURLTypes</key>\n\t<array>${scheme}</array>`;
  edit(`${IOS}/Info.plist`, addBefore('</dict>', [...reasons, addresses]));
  const native = readFileSync(`${PARTS}/Launch.swift`, 'utf8');
  edit(`${IOS}/AppDelegate.swift`, text => text.split('\n// MARK: - Launch')[0] + native);
  edit(`${IOS}/Base.lproj/Main.storyboard`, text =>
    text.replace(
      'customClass="CAPBridgeViewController" customModule="Capacitor"',
      'customClass="MainViewController" customModule="App" customModuleProvider="target"',
    ),
  );
}

const setUp = { android: setUpAndroid, ios: setUpIos };

function runOrStop(...args) {
  if (!run('npx', args)) process.exit(1);
}

const platform = process.argv[2];
if (!Object.hasOwn(setUp, platform ?? '')) {
  console.error('Usage: npm run phone android|ios');
  process.exit(1);
}
install();
runOrStop('vite', 'build', '--logLevel', 'warn');
if (!existsSync(platform)) runOrStop('cap', 'add', platform);
setUp[platform]();
runOrStop('cap', 'sync', platform);
