import { copyFileSync, cpSync, existsSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import manifest from '../package.json' with { type: 'json' };
import { install, run } from './install.mjs';

const PARTS = 'scripts/phone';
/** The template's files that ours replace, some under another name or ending. */
const REPLACED = /^(ic_launcher.*|splash\.png|MainActivity\.java|AppIcon-512@2x\.png)$/;
const ADDRESS_SCHEME = 'varnholt';
/** Stores take no second upload with the same number. */
const BUILD_NUMBER = manifest.version.split('.').reduce((number, part) => number * 10_000 + Number(part), 0);

const ANDROID = 'android/app';
const PUSH_SETTINGS = 'google-services.json';
/** The first Android whose web view can have what the pages use. */
const OLDEST_ANDROID = 24;
/** The last Android version that still asks for the right to files. */
const FILE_RIGHTS_UNTIL = 32;
const FILE_RIGHTS = ['READ_EXTERNAL_STORAGE', 'WRITE_EXTERNAL_STORAGE'];
const ANDROID_RIGHTS = ['CAMERA', 'ACCESS_COARSE_LOCATION', 'ACCESS_FINE_LOCATION', 'POST_NOTIFICATIONS'];
/** Not every device has them, and the application works without. */
const ANDROID_PARTS = ['camera', 'location.gps'];

const IOS = 'ios/App/App';
const IOS_PROJECT = 'ios/App/App.xcodeproj/project.pbxproj';
/** The first iOS whose web view has what the pages use. */
const OLDEST_IOS = '17.0';
/** The camera and a store refuse the application when one is missing, also one that it never asks for. */
const IOS_REASONS = {
  NSCameraUsageDescription: 'Takes photos of your work and reads barcodes.',
  NSPhotoLibraryUsageDescription: 'Adds photos of your work.',
  NSPhotoLibraryAddUsageDescription: 'Keeps photos of your work.',
  NSLocationWhenInUseUsageDescription: 'Records where you start and stop work.',
  NSLocationAlwaysAndWhenInUseUsageDescription: 'Records where you start and stop work.',
};

/** Changes a file of the native project; each change is one that may be made again. */
function edit(path, change) {
  writeFileSync(path, change(readFileSync(path, 'utf8')));
}

/** Adds the lines that a file does not have yet before its last closing tag. */
function addBefore(text, tag, lines) {
  const missing = lines.filter(line => !text.includes(line));
  const end = text.lastIndexOf(tag);
  return `${text.slice(0, end)}${missing.map(line => `${line}\n`).join('')}${text.slice(end)}`;
}

/** The template's go first: none of them may outrank one of ours, or pass for one that is missing. */
function copyOwnFiles(platform, folder) {
  for (const path of readdirSync(folder, { recursive: true })) {
    if (REPLACED.test(basename(path))) rmSync(join(folder, path));
  }
  cpSync(`${PARTS}/${platform}`, folder, { recursive: true });
}

function setUpAndroid() {
  const right = (name, attributes = '') =>
    `    <uses-permission android:name="android.permission.${name}"${attributes} />`;
  const rights = [
    ...ANDROID_RIGHTS.map(name => right(name)),
    ...FILE_RIGHTS.map(name => right(name, ` android:maxSdkVersion="${FILE_RIGHTS_UNTIL}"`)),
    ...ANDROID_PARTS.map(
      name => `    <uses-feature android:name="android.hardware.${name}" android:required="false" />`,
    ),
  ];
  const noticeIcon =
    '        <meta-data android:name="com.google.firebase.messaging.default_notification_icon" android:resource="@drawable/notice" />';
  edit(`${ANDROID}/src/main/AndroidManifest.xml`, text =>
    addBefore(addBefore(text, '</manifest>', rights), '</application>', [noticeIcon])
      .replace('allowBackup="true"', 'allowBackup="false"\n        android:dataExtractionRules="@xml/backup"')
      .replace(/@mipmap\/ic_launcher(_round)?"/g, '@mipmap/icon"'),
  );
  edit(`${ANDROID}/build.gradle`, text =>
    text
      .replace(/versionCode .*/, `versionCode ${BUILD_NUMBER}`)
      .replace(/versionName .*/, `versionName "${manifest.version}"`),
  );
  edit('android/variables.gradle', text => text.replace(/(minSdkVersion = ).*/, `$1${OLDEST_ANDROID}`));
  copyOwnFiles('android', `${ANDROID}/src/main`);
  if (existsSync(PUSH_SETTINGS)) copyFileSync(PUSH_SETTINGS, `${ANDROID}/${PUSH_SETTINGS}`);
  else console.log(`Without a ${PUSH_SETTINGS} beside package.json the application has no push notifications.`);
}

/** Enters a file beside another one of the same kind, with identifiers of its own. */
function enterPrivacyFile(project) {
  if (project.includes('PrivacyInfo')) return project;
  const toPrivacyFile = line => line.replaceAll('config.xml', 'PrivacyInfo.xcprivacy').replaceAll('2FAD976', '2FAD977');
  return project.replace(/^.*[ /]config\.xml.*\n/gm, line => line + toPrivacyFile(line));
}

function setUpIos() {
  const reasons = Object.entries(IOS_REASONS).map(([key, text]) => `\t<key>${key}</key>\n\t<string>${text}</string>`);
  const scheme = `<dict><key>CFBundleURLSchemes</key><array><string>${ADDRESS_SCHEME}</string></array></dict>`;
  const addresses = `\t<key>CFBundleURLTypes</key>\n\t<array>${scheme}</array>`;
  // The system's own parts, such as camera and date pickers, speak one of these.
  const languages =
    '\t<key>CFBundleLocalizations</key>\n\t<array><string>en</string><string>fr</string><string>es</string></array>';
  edit(`${IOS}/Info.plist`, text => addBefore(text, '</dict>', [...reasons, addresses, languages]));
  const native = readFileSync(`${PARTS}/Launch.swift`, 'utf8');
  edit(`${IOS}/AppDelegate.swift`, text => text.split('\n// MARK: - Launch')[0] + native);
  edit(`${IOS}/Base.lproj/Main.storyboard`, text =>
    text.replace(
      'customClass="CAPBridgeViewController" customModule="Capacitor"',
      'customClass="MainViewController" customModule="App" customModuleProvider="target"',
    ),
  );
  edit(`${IOS}/Base.lproj/LaunchScreen.storyboard`, text => text.replace(' image="Splash"', ''));
  edit(IOS_PROJECT, text =>
    enterPrivacyFile(text)
      .replace(/(IPHONEOS_DEPLOYMENT_TARGET = ).*;/g, `$1${OLDEST_IOS};`)
      .replace(/(MARKETING_VERSION = ).*;/g, `$1${manifest.version};`)
      .replace(/(CURRENT_PROJECT_VERSION = ).*;/g, `$1${BUILD_NUMBER};`),
  );
  edit('ios/App/Podfile', text => text.replace(/(platform :ios, ).*/, `$1'${OLDEST_IOS}'`));
  copyOwnFiles('ios', IOS);
}

const setUp = { android: setUpAndroid, ios: setUpIos };

function stop(message) {
  console.error(message);
  process.exit(1);
}

function runOrStop(...args) {
  if (!run('npx', args)) process.exit(1);
}

const [platform = '', address = process.env.VITE_BASE_URL ?? ''] = process.argv.slice(2);
if (!Object.hasOwn(setUp, platform) || !/^https:\/\/./.test(address)) {
  stop('Usage: npm run phone android|ios https://address-of-the-web-service/');
}
process.env.VITE_BASE_URL = address.replace(/\/*$/, '/');
install();
runOrStop('vite', 'build', '--logLevel', 'warn');
if (!existsSync(platform)) runOrStop('cap', 'add', platform);
setUp[platform]();
runOrStop('cap', 'sync', platform);
