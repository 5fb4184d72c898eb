/**
 * Completes a phone project that `cap add` has made: runs at its end, and at that of each `cap sync`. What it has once
 * written belongs to the project, and it never touches it again.
 */
import { mapValues } from 'es-toolkit';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import plist from 'plist';
import xcode from 'xcode';

const { CAPACITOR_PLATFORM_NAME: platform, CAPACITOR_CONFIG, BRANCH_KEY: branchKey, LINK_HOSTS = '' } = process.env;
const config = JSON.parse(CAPACITOR_CONFIG);
// `cap sync` also runs this for the web.
const { path } = config[platform] ?? {};
// However they are written: a blank or "https://" in front would silence all links.
const hosts = LINK_HOSTS.match(/[\w-]+(\.[\w-]+)+/g);
if (!branchKey !== !hosts) throw new Error('Links need both BRANCH_KEY and LINK_HOSTS');

const read = file => readFileSync(file, 'utf8');

/** Changes all of the files or none; fails when Capacitor's template looks different one day. */
function change(files) {
  const texts = Object.entries(files).map(([file, changes]) => {
    let text = read(file);
    for (const [found, wanted] of Object.entries(changes)) {
      if (!text.includes(found)) throw new Error(`tools/phones.mjs finds no ${found} in ${file}`);
      text = text.replace(found, wanted);
    }
    return [file, text];
  });
  for (const [file, text] of texts) writeFileSync(file, text);
}

function completeAndroid() {
  const manifest = `${path}/app/src/main/AndroidManifest.xml`;
  const code = `${path}/app/src/main/java/${config.appId.replaceAll('.', '/')}`;

  if (!existsSync(`${code}/AppActivity.java`)) {
    change({
      // What banks' pages need.
      [`${path}/variables.gradle`]: { 'minSdkVersion = 24': 'minSdkVersion = 26' },
      [manifest]: {
        '<manifest': '$& xmlns:tools="http://schemas.android.com/tools"',
        // Started by anything else, Branch never tells of a link.
        '<application': '$&\n        android:name="co.boundstate.BranchMultiDexApp"',
        '".MainActivity"': '".AppActivity"',
        // The filter behind it is for the icon, which the screens of phones know by this name.
        'android:exported="true">': `$&
        </activity>

        <activity
            android:name=".MainActivity"
            android:theme="@style/AppTheme.NoActionBarLaunch"
            android:exported="true">`,
        '</manifest>': `
    <!-- Codes on tables, portraits -->
    <uses-permission android:name="android.permission.CAMERA" />
    <uses-feature android:name="android.hardware.camera" android:required="false" />
    <!-- Addresses, tables -->
    <uses-permission android:name="android.permission.ACCESS_COARSE_LOCATION" />
    <uses-permission android:name="android.permission.ACCESS_FINE_LOCATION" />
    <uses-feature android:name="android.hardware.location" android:required="false" />
    <!-- Only libraries ask for these. -->
    <uses-permission android:name="android.permission.RECORD_AUDIO" tools:node="remove" />
    <uses-permission android:name="com.google.android.gms.permission.AD_ID" tools:node="remove" />
$&`,
      },
      [`${path}/app/src/main/res/values/styles.xml`]: {
        // From Android 15 on, the page colours the bars itself.
        '<item name="windowNoTitle">true</item>': `$&
        <item name="android:statusBarColor">?android:attr/colorBackground</item>
        <item name="android:navigationBarColor">?android:attr/colorBackground</item>`,
      },
      [`${code}/MainActivity.java`]: {
        'import com.getcapacitor.BridgeActivity;': `import android.app.Activity;
import android.content.Intent;
import android.os.Bundle;

/**
 * What the icon on the phone's screen starts. Were it the app itself, Android would close whatever lies over that: also
 * the page of a bank whose customer has just agreed in the bank's own app.
 */`,
        '\npublic class MainActivity extends BridgeActivity {}': `public class MainActivity extends Activity {
    @Override
    protected void onCreate(Bundle state) {
        super.onCreate(state);
        if (isTaskRoot()) startActivity(new Intent(this, AppActivity.class));
        finish();
    }
}`,
      },
    });
    const app = `package ${config.appId};

import android.content.Intent;
import android.os.Bundle;
import com.getcapacitor.BridgeActivity;

public class AppActivity extends BridgeActivity {
    @Override
    protected void onCreate(Bundle state) {
        Intent again = new Intent(this, AppActivity.class);
        // Where Android has ended the app, the link that once opened it would be followed anew.
        if (state != null) setIntent(again);
        super.onCreate(state);
        // A bank's page that has outlived the app leaves something invisible above it, which this clears away.
        if (state != null) startActivity(again);
    }
}
`;
    writeFileSync(`${code}/AppActivity.java`, app);
  }

  if (branchKey && !read(manifest).includes('io.branch.sdk.BranchKey')) {
    const data = hosts.map(host => `<data android:scheme="https" android:host="${host}" />`);
    change({
      [manifest]: {
        'android:exported="true">': `$&

            <intent-filter android:autoVerify="true">
                <action android:name="android.intent.action.VIEW" />
                <category android:name="android.intent.category.DEFAULT" />
                <category android:name="android.intent.category.BROWSABLE" />
                ${data.join('\n                ')}
            </intent-filter>`,
        '</application>': `    <meta-data android:name="io.branch.sdk.BranchKey" android:value="${branchKey}" />\n    $&`,
      },
    });
  }
}

/** For what an iPhone asks its owner, in its own language. */
const camera = {
  en: 'Scans the codes on tables and takes the picture for your profile.',
  el: 'Για να σαρώνετε τους κωδικούς στα τραπέζια και να βγάζετε τη φωτογραφία του προφίλ σας.',
  de: 'Damit scannen Sie die Codes auf Tischen und nehmen Ihr Profilbild auf.',
};
const location = {
  en: 'Finds your address and the stores near you, and shows that you are at your table.',
  el: 'Για να βρίσκουμε τη διεύθυνσή σας και τα κοντινά καταστήματα, και να φαίνεται ότι είστε στο τραπέζι σας.',
  de: 'Damit finden wir Ihre Adresse und Geschäfte in der Nähe und sehen, dass Sie an Ihrem Tisch sind.',
};
const reasons = {
  NSCameraUsageDescription: camera,
  NSLocationWhenInUseUsageDescription: location,
  NSLocationAlwaysAndWhenInUseUsageDescription: location,
};

function completeIos() {
  const app = `${path}/App/App`;
  const projectFile = `${path}/App/App.xcodeproj/project.pbxproj`;
  const project = xcode.project(projectFile).parseSync();
  const before = project.writeSync();
  const addToApp = (file, lastKnownFileType) =>
    project.addResourceFile(file, { lastKnownFileType }, project.findPBXGroupKey({ path: 'App' }));

  const valuesIn = file => (existsSync(`${app}/${file}`) ? plist.parse(read(`${app}/${file}`)) : {});
  /** Lists grow by what is added to them. */
  function add(file, values) {
    const old = valuesIn(file);
    const grown = mapValues(values, (value, key) => (Array.isArray(value) ? [...(old[key] ?? []), ...value] : value));
    writeFileSync(`${app}/${file}`, `${plist.build({ ...old, ...grown })}\n`);
  }

  if (addToApp('PrivacyInfo.xcprivacy', 'text.xml')) {
    const type = 'NSPrivacyAccessedAPICategoryUserDefaults';
    add('PrivacyInfo.xcprivacy', {
      NSPrivacyAccessedAPITypes: [{ NSPrivacyAccessedAPIType: type, NSPrivacyAccessedAPITypeReasons: ['CA92.1'] }],
    });

    add('Info.plist', { ...mapValues(reasons, ({ en }) => en), UIBackgroundModes: ['remote-notification'] });
    // SceneDelegate.swift makes the window: with a storyboard that brings one, too, the app might run twice.
    const info = read(`${app}/Info.plist`);
    const storyboard = /\s*<key>UI(Main|Scene)StoryboardFile<\/key>\s*<string>Main<\/string>/g;
    writeFileSync(`${app}/Info.plist`, info.replaceAll(storyboard, ''));
    const strings = mapValues(reasons, texts => ({
      localizations: mapValues(texts, value => ({ stringUnit: { state: 'translated', value } })),
    }));
    const catalog = { sourceLanguage: 'en', strings, version: '1.0' };
    writeFileSync(`${app}/InfoPlist.xcstrings`, `${JSON.stringify(catalog, null, 2)}\n`);
    addToApp('InfoPlist.xcstrings', 'text.json.xcstrings');
    for (const language of Object.keys(camera)) project.addKnownRegion(language);

    add('App.entitlements', { 'aps-environment': 'development' });
    project.updateBuildProperty('CODE_SIGN_ENTITLEMENTS', 'App/App.entitlements', null, 'App');
    // Firebase counts nobody without this.
    project.updateBuildProperty('OTHER_LDFLAGS', '"$(inherited) -ObjC"', null, 'App');
    // Older iPhones could only tell that they are too old.
    project.updateBuildProperty('IPHONEOS_DEPLOYMENT_TARGET', '16.4', null, 'App');
  }

  if (branchKey && !valuesIn('Info.plist').branch_key) {
    const domains = hosts.map(host => `applinks:${host}`);
    add('App.entitlements', { 'com.apple.developer.associated-domains': domains });
    add('Info.plist', { branch_key: branchKey });
  }

  const { GOOGLE_APP_ID: firebaseId = '' } = valuesIn('GoogleService-Info.plist');
  // Without this address, the first sign-in would end the app.
  const scheme = `app-${firebaseId.replaceAll(':', '-')}`;
  if (firebaseId && !read(`${app}/Info.plist`).includes(scheme)) {
    change({
      [`${app}/SceneDelegate.swift`]: {
        'import Capacitor': '$&\nimport FirebaseAuth',
        'openURLContexts URLContexts: Set<UIOpenURLContext>) {': `$&
        // So ends the page on which Firebase checks that a person is asking.
        if URLContexts.contains(where: { Auth.auth().canHandle($0.url) }) { return }`,
      },
    });
    add('Info.plist', { CFBundleURLTypes: [{ CFBundleURLSchemes: [scheme] }] });
    addToApp('GoogleService-Info.plist');
  }

  // The library also writes what it doesn't know.
  const after = project.writeSync().replaceAll(/ \w+ = undefined;/g, '');
  if (after !== before) writeFileSync(projectFile, after);
}

({ android: completeAndroid, ios: completeIos })[platform]?.();
