import { execFileSync } from 'node:child_process';
import { cpSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import { expect, test } from '@playwright/test';

const appId = 'eu.velmora.Pondic';

/** Texts that the generated files must contain. Most of them matter only on real phones. */
const expectedTexts = {
  'android/variables.gradle': ['minSdkVersion = 26'],
  'android/app/src/main/AndroidManifest.xml': [
    'android:name="co.boundstate.BranchMultiDexApp"',
    // Links start `AppActivity`, the icon starts `MainActivity`.
    /"\.AppActivity"[^]*"a\.app\.link"[^]*"b\.app\.link"[^]*<\/activity>[^]*"\.MainActivity"[^]*LAUNCHER[^]*<\/activity>/,
    'android:scheme="eu.velmora.pondic"',
    'android:name="io.branch.sdk.BranchKey" android:value="key_live_1"',
    'permission.CAMERA',
    'permission.ACCESS_FINE_LOCATION',
  ],
  'android/app/src/main/java/eu/velmora/Pondic/MainActivity.java': ['package eu.velmora.Pondic;', 'extends Activity'],
  'android/app/src/main/java/eu/velmora/Pondic/AppActivity.java': ['package eu.velmora.Pondic;', 'BridgeActivity'],
  'ios/App/App/Info.plist': [
    /^(?![^]*StoryboardFile)/,
    /NSCameraUsageDescription[^]*NSLocationWhenInUseUsageDescription/,
    /UIBackgroundModes[^]*remote-notification/,
    /branch_key<\/key>\s*<string>key_live_1/,
    /CFBundleURLSchemes[^]*eu\.velmora\.pondic/,
  ],
  'ios/App/App/App.entitlements': ['aps-environment', 'applinks:a.app.link', 'applinks:b.app.link'],
  'ios/App/App.xcodeproj/project.pbxproj': [
    'CODE_SIGN_ENTITLEMENTS = App/App.entitlements',
    'OTHER_LDFLAGS = "$(inherited) -ObjC"',
    'PrivacyInfo.xcprivacy in Resources',
    'InfoPlist.xcstrings in Resources',
  ],
};

const expectedTextsWithFirebase = {
  ...expectedTexts,
  'android/variables.gradle': ['minSdkVersion = 28'],
  'ios/App/App/Info.plist': [...expectedTexts['ios/App/App/Info.plist'], 'app-1-23-ios-4'],
  'ios/App/App/SceneDelegate.swift': ['import FirebaseAuth', 'Auth.auth().canHandle'],
  'ios/App/App.xcodeproj/project.pbxproj': ['GoogleService-Info.plist in Resources'],
};

test('adds Firebase to the generated Android and iOS projects without losing manual changes', () => {
  const root = mkdtempSync(resolve('dist/phones-'));
  const project = join(root, 'phones', appId);
  const readProjectFile = (file: string) => readFileSync(join(project, file), 'utf8');
  const expectFiles = (files: Record<string, (string | RegExp)[]>) => {
    for (const [file, texts] of Object.entries(files))
      for (const text of texts) expect(readProjectFile(file), file).toMatch(text);
  };
  // Calls the CLI directly, since `npx cap` requires Node 22, but the tests don't.
  const cliScript = "process.argv.splice(1, 0, 'cap'); require('@capacitor/cli').run()";
  const env = { PATH: process.env['PATH'], APP_ID: appId };
  const cap = (...args: string[]) => execFileSync(process.execPath, ['-e', cliScript, ...args], { cwd: root, env });

  try {
    for (const name of ['capacitor.config.ts', 'package.json', 'tools'])
      cpSync(name, join(root, name), { recursive: true });
    for (const folder of [join(root, 'dist/app'), project]) mkdirSync(folder, { recursive: true });
    writeFileSync(join(root, 'dist/app/index.html'), '');
    const settings = 'APP_NAME=Pondic\nBRANCH_KEY=key_live_1\nLINK_HOSTS=a.app.link, https://b.app.link/';
    writeFileSync(join(project, 'app.env'), settings);
    cap('add', 'android');
    cap('add', 'ios');
    expectFiles(expectedTexts);

    const gradleFile = 'android/variables.gradle';
    writeFileSync(join(project, gradleFile), readProjectFile(gradleFile).replace('= 26', '= 28'));
    const firebaseSettings = '<plist><dict><key>GOOGLE_APP_ID</key><string>1:23:ios:4</string></dict></plist>';
    writeFileSync(join(project, 'ios/App/App/GoogleService-Info.plist'), firebaseSettings);
    cap('sync');
    expectFiles(expectedTextsWithFirebase);

    const files = Object.keys(expectedTextsWithFirebase);
    const previousContents = files.map(readProjectFile);
    cap('sync');
    expect(files.map(readProjectFile)).toEqual(previousContents);
  } finally {
    rmSync(root, { recursive: true });
  }
});
