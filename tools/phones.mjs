/**
 * Completes the Android and iOS projects that `cap add` creates. Capacitor runs this script at the end of each `cap
 * add` and `cap sync`. The script writes every setting only once, so it doesn't undo manual changes in the projects.
 */
import { isEqual, mapValues, mergeWith, unionWith } from 'es-toolkit';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import plist from 'plist';
import xcode from 'xcode';

const { CAPACITOR_PLATFORM_NAME: platform, CAPACITOR_CONFIG, BRANCH_KEY: branchKey, LINK_HOSTS = '' } = process.env;
const config = JSON.parse(CAPACITOR_CONFIG);
const { appId } = config;
/** Android recognises schemes only in lowercase letters. */
const linkScheme = appId.toLowerCase();
/** Folder of the project; undefined for the platform "web", for which `cap sync` runs this script, too. */
const path = config[platform]?.path;
/** Host names without "https://" and spaces, because Android and iOS would ignore such entries. */
const linkHosts = LINK_HOSTS.match(/[\w-]+(\.[\w-]+)+/g);

/** New contents by file. They are written at the very end, so that the project stays as it was if anything fails. */
const changes = new Map();
const exists = file => changes.has(file) || existsSync(file);
const read = file => changes.get(file) ?? readFileSync(file, 'utf8');
const write = (file, text) => changes.set(file, text);

/** Replaces texts in a file. Throws an error if one of them is missing, since Capacitor's templates may change. */
function replace(file, replacements) {
  let text = read(file);
  for (const [found, replacement] of Object.entries(replacements)) {
    if (!text.includes(found)) throw new Error(`${file} lacks this text, which tools/phones.mjs replaces:\n${found}`);
    text = text.replace(found, replacement);
  }
  write(file, text);
}

function completeAndroid() {
  const manifest = `${path}/app/src/main/AndroidManifest.xml`;
  const javaFolder = `${path}/app/src/main/java/${appId.replaceAll('.', '/')}`;

  if (!exists(`${javaFolder}/AppActivity.java`)) {
    for (const name of ['AppActivity.java', 'MainActivity.java'])
      write(`${javaFolder}/${name}`, `package ${appId};\n\n${read(`tools/android/${name}`)}`);

    replace(manifest, {
      '<manifest': '$& xmlns:tools="http://schemas.android.com/tools"',
      // Without this class, Branch reports no links.
      '<application': '$&\n        android:name="co.boundstate.BranchMultiDexApp"',
      // Splits the activity in two: `AppActivity` shows the app, and `MainActivity` only opens `AppActivity`. The icon
      // on the home screen belongs to the name `MainActivity`, so this name must not change.
      '".MainActivity"': '".AppActivity"',
      'android:exported="true">': `$&
        </activity>

        <activity
            android:name=".MainActivity"
            android:theme="@style/AppTheme.NoActionBarLaunch"
            android:exported="true">`,
      '</manifest>': `
    <!-- Scanning table codes, profile pictures -->
    <uses-permission android:name="android.permission.CAMERA" />
    <uses-feature android:name="android.hardware.camera" android:required="false" />
    <!-- Finding addresses and stores, ordering at a table -->
    <uses-permission android:name="android.permission.ACCESS_COARSE_LOCATION" />
    <uses-permission android:name="android.permission.ACCESS_FINE_LOCATION" />
    <uses-feature android:name="android.hardware.location" android:required="false" />
    <!-- Permissions that libraries add, but the app doesn't use -->
    <uses-permission android:name="android.permission.RECORD_AUDIO" tools:node="remove" />
    <uses-permission android:name="com.google.android.gms.permission.AD_ID" tools:node="remove" />
$&`,
    });
    // Required by `@capacitor/inappbrowser`.
    replace(`${path}/variables.gradle`, { 'minSdkVersion = 24': 'minSdkVersion = 26' });
    // Colours the system bars up to Android 14. On newer versions, `EdgeToEdge` colours them.
    replace(`${path}/app/src/main/res/values/styles.xml`, {
      '<item name="windowNoTitle">true</item>': `$&
        <item name="android:statusBarColor">?android:attr/colorBackground</item>
        <item name="android:navigationBarColor">?android:attr/colorBackground</item>`,
    });
  }

  if (branchKey && !read(manifest).includes('io.branch.sdk.BranchKey')) {
    const webLinks = linkHosts.map(host => `<data android:scheme="https" android:host="${host}" />`);
    replace(manifest, {
      'android:launchMode="singleTask"\n            android:exported="true">': `$&

            <intent-filter android:autoVerify="true">
                <action android:name="android.intent.action.VIEW" />
                <category android:name="android.intent.category.DEFAULT" />
                <category android:name="android.intent.category.BROWSABLE" />
                ${webLinks.join('\n                ')}
            </intent-filter>

            <!-- Used by browsers that don't open apps for web links, such as browsers inside other apps -->
            <intent-filter>
                <action android:name="android.intent.action.VIEW" />
                <category android:name="android.intent.category.DEFAULT" />
                <category android:name="android.intent.category.BROWSABLE" />
                <data android:scheme="${linkScheme}" android:host="open" />
            </intent-filter>`,
      '</application>': `    <meta-data android:name="io.branch.sdk.BranchKey" android:value="${branchKey}" />\n    $&`,
    });
  }
}

/** Texts that iPhones show when they ask for a permission, by language. */
const cameraTexts = {
  en: 'Scans the codes on tables and takes the picture for your profile.',
  el: 'Για να σαρώνετε τους κωδικούς στα τραπέζια και να βγάζετε τη φωτογραφία του προφίλ σας.',
  de: 'Damit scannen Sie die Codes auf Tischen und nehmen Ihr Profilbild auf.',
};
const locationTexts = {
  en: 'Finds your address and the stores near you, and shows that you are at your table.',
  el: 'Για να βρίσκουμε τη διεύθυνσή σας και τα κοντινά καταστήματα, και να φαίνεται ότι είστε στο τραπέζι σας.',
  de: 'Damit finden wir Ihre Adresse und Geschäfte in der Nähe und sehen, dass Sie an Ihrem Tisch sind.',
};
const permissionTexts = {
  NSCameraUsageDescription: cameraTexts,
  NSLocationWhenInUseUsageDescription: locationTexts,
  NSLocationAlwaysAndWhenInUseUsageDescription: locationTexts,
};

function completeIos() {
  const app = `${path}/App/App`;
  const projectFile = `${path}/App/App.xcodeproj/project.pbxproj`;
  const project = xcode.project(projectFile).parseSync();
  const projectBefore = project.writeSync();
  const addToProject = (file, lastKnownFileType) =>
    project.addResourceFile(file, { lastKnownFileType }, project.findPBXGroupKey({ path: 'App' }));
  const setForApp = (setting, value) => project.updateBuildProperty(setting, value, null, 'App');

  const readPlist = file => (exists(`${app}/${file}`) ? plist.parse(read(`${app}/${file}`)) : {});
  /** Adds values to a property list, and items to the lists in it. */
  function addToPlist(file, values) {
    const merged = mergeWith(readPlist(file), values, (old, added) =>
      Array.isArray(old) ? unionWith(old, added, isEqual) : undefined,
    );
    write(`${app}/${file}`, `${plist.build(merged)}\n`);
  }

  if (!exists(`${app}/App.entitlements`)) {
    // `SceneDelegate.swift` creates the app's window. The storyboard would create a second one.
    const storyboard = /\s*<key>UI(Main|Scene)StoryboardFile<\/key>\s*<string>Main<\/string>/g;
    write(`${app}/Info.plist`, read(`${app}/Info.plist`).replaceAll(storyboard, ''));
    addToPlist('Info.plist', {
      ...mapValues(permissionTexts, texts => texts.en),
      UIBackgroundModes: ['remote-notification'],
    });
    const strings = mapValues(permissionTexts, texts => ({
      localizations: mapValues(texts, value => ({ stringUnit: { state: 'translated', value } })),
    }));
    write(`${app}/InfoPlist.xcstrings`, JSON.stringify({ sourceLanguage: 'en', strings, version: '1.0' }, null, 2));
    addToProject('InfoPlist.xcstrings', 'text.json.xcstrings');
    for (const language of Object.keys(cameraTexts)) project.addKnownRegion(language);

    // Apple asks for this declaration because `@capawesome/capacitor-live-update` uses `UserDefaults`.
    const type = 'NSPrivacyAccessedAPICategoryUserDefaults';
    addToPlist('PrivacyInfo.xcprivacy', {
      NSPrivacyAccessedAPITypes: [{ NSPrivacyAccessedAPIType: type, NSPrivacyAccessedAPITypeReasons: ['CA92.1'] }],
    });
    addToProject('PrivacyInfo.xcprivacy', 'text.xml');

    // Allows push notifications. Xcode replaces the value when it prepares the app for the App Store.
    addToPlist('App.entitlements', { 'aps-environment': 'development' });
    setForApp('CODE_SIGN_ENTITLEMENTS', 'App/App.entitlements');
    // Required by Firebase Analytics.
    setForApp('OTHER_LDFLAGS', '"$(inherited) -ObjC"');
    // Oldest version of iOS on which the web app runs.
    setForApp('IPHONEOS_DEPLOYMENT_TARGET', '16.4');
  }

  if (branchKey && !readPlist('Info.plist').branch_key) {
    const domains = linkHosts.map(host => `applinks:${host}`);
    addToPlist('App.entitlements', { 'com.apple.developer.associated-domains': domains });
    addToPlist('Info.plist', { branch_key: branchKey, CFBundleURLTypes: [{ CFBundleURLSchemes: [linkScheme] }] });
  }

  const { GOOGLE_APP_ID: firebaseId = '' } = readPlist('GoogleService-Info.plist');
  // Before Firebase sends a code, it may show a page that checks for bots. The page's result arrives as a link with
  // this scheme. Without the scheme, the app would crash.
  const firebaseScheme = `app-${firebaseId.replaceAll(':', '-')}`;
  if (firebaseId && !read(`${app}/Info.plist`).includes(firebaseScheme)) {
    addToProject('GoogleService-Info.plist');
    addToPlist('Info.plist', { CFBundleURLTypes: [{ CFBundleURLSchemes: [firebaseScheme] }] });
    replace(`${app}/SceneDelegate.swift`, {
      'import Capacitor': '$&\nimport FirebaseAuth',
      'openURLContexts URLContexts: Set<UIOpenURLContext>) {': `$&
        if URLContexts.contains(where: { Auth.auth().canHandle($0.url) }) { return }`,
    });
  }

  // Removes missing values, which the library writes as "undefined".
  const projectAfter = project.writeSync().replaceAll(/ \w+ = undefined;/g, '');
  if (projectAfter !== projectBefore) write(projectFile, projectAfter);
}

if (platform === 'android') completeAndroid();
if (platform === 'ios') completeIos();
for (const [file, text] of changes) writeFileSync(file, text);
