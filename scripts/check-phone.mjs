// Makes both of the phone's projects in a copy of this folder, and looks that they lack no file that they name.
import { spawnSync } from 'node:child_process';
import fs from 'node:fs';
import { tmpdir } from 'node:os';
import { basename, delimiter, dirname, join, parse, resolve } from 'node:path';
import { install } from './install.mjs';

const NOT_COPIED = ['.git', 'node_modules', 'dist', 'android', 'ios', 'test-results'];
/** A Mac would insist on them, and they would fetch and clean for minutes. */
const MAC_TOOLS = ['pod', 'xcodebuild'];

const ANDROID = 'android/app/src/main';
const JAVA = `${ANDROID}/java/com/varnholt/fieldwork`;
const LIBRARY_RESOURCES = 'node_modules/@capacitor/android/capacitor/src/main/res';
/** Needed, though neither the manifest nor a resource names them. */
const UNNAMED = [
  `${JAVA}/LaunchPlugin.java`,
  `${ANDROID}/res/mipmap-anydpi-v26/icon.xml`,
  `${ANDROID}/res/values-v35/styles.xml`,
];

const IOS = 'ios/App/App';
/** Made later, by CocoaPods and Xcode. */
const NOT_OURS = /^(Pods|App\.app$)/;

const read = path => fs.readFileSync(path, 'utf8');
const findAll = (path, pattern) => [...read(path).matchAll(pattern)].map(([, ...parts]) => parts.join('/'));
const isMissing = path => !fs.existsSync(path);
const filesIn = folder =>
  fs
    .readdirSync(folder, { recursive: true })
    .map(path => join(folder, path))
    .filter(path => fs.statSync(path).isFile());

/** The resources that a file gives to every version of Android, as "drawable/notice". */
function resourcesOf(path) {
  const folder = basename(dirname(path));
  if (/-v\d+$/.test(folder)) return [];
  const [type] = folder.split('-');
  return type === 'values' ? findAll(path, /<(\w+) [^>]*\bname="([\w.]+)"/g) : [`${type}/${parse(path).name}`];
}

function missingOnAndroid() {
  const manifest = `${ANDROID}/AndroidManifest.xml`;
  const own = filesIn(`${ANDROID}/res`);
  const known = [...own, ...filesIn(LIBRARY_RESOURCES)].flatMap(resourcesOf);
  const named = [manifest, ...own.filter(path => path.endsWith('.xml'))].flatMap(path =>
    findAll(path, /@(\w+\/[\w.]+)/g),
  );
  const classes = findAll(manifest, /android:name="\.(\w+)"/g).map(name => `${JAVA}/${name}.java`);
  return [...named.filter(name => !known.includes(name)), ...[...classes, ...UNNAMED].filter(isMissing)];
}

function missingOnIos() {
  const named = findAll(`${IOS}.xcodeproj/project.pbxproj`, /isa = PBXFileReference;.* path = "?([^";]+)/g);
  const pictures = filesIn(`${IOS}/Assets.xcassets`)
    .filter(path => basename(path) === 'Contents.json')
    .flatMap(path => (JSON.parse(read(path)).images ?? []).map(({ filename }) => join(dirname(path), filename)));
  return [...named.filter(path => !NOT_OURS.test(path)).map(path => join(IOS, path)), ...pictures].filter(isMissing);
}

/** Runs the command, and gives the content of each file of the project. */
function make(platform) {
  const command = ['scripts/phone.mjs', platform, 'https://service.example.com/'];
  const { status, stdout, stderr } = spawnSync(process.execPath, command, { encoding: 'utf8' });
  if (status !== 0) throw new Error(`"npm run phone ${platform}" has failed:\n${stdout}${stderr}`);
  return new Map(filesIn(platform).map(path => [path, fs.readFileSync(path, 'latin1')]));
}

function faultsOf(platform, findMissing) {
  const first = make(platform);
  const missing = new Set(findMissing());
  const second = make(platform);
  const changed = [...new Set([...first.keys(), ...second.keys()])].filter(
    path => first.get(path) !== second.get(path),
  );
  return [...[...missing].map(name => `Missing: ${name}`), ...changed.map(path => `Changed by a second run: ${path}`)];
}

function enterCopy(copy) {
  for (const name of fs.readdirSync('.').filter(name => !NOT_COPIED.includes(name))) {
    // With a later date on the list of packages, they would be installed again.
    fs.cpSync(name, join(copy, name), { recursive: true, preserveTimestamps: true });
  }
  fs.symlinkSync(resolve('node_modules'), join(copy, 'node_modules'), 'junction');
  for (const tool of MAC_TOOLS) fs.writeFileSync(join(copy, tool), '#!/bin/sh\n', { mode: 0o755 });
  process.env.PATH = `${copy}${delimiter}${process.env.PATH}`;
  process.chdir(copy);
}

install();
const home = process.cwd();
const copy = fs.mkdtempSync(join(tmpdir(), 'phone-'));
try {
  enterCopy(copy);
  const faults = [...faultsOf('android', missingOnAndroid), ...faultsOf('ios', missingOnIos)];
  for (const fault of faults) console.error(fault);
  if (faults.length) process.exitCode = 1;
} finally {
  process.chdir(home);
  fs.rmSync(copy, { recursive: true });
}
