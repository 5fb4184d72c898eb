import { execFileSync } from 'node:child_process';
import { appendFileSync, mkdirSync, mkdtempSync, readFileSync, rmSync, symlinkSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join, resolve } from 'node:path';
import { expect, test } from '@playwright/test';

const group = 'phones/eu.velmora.pondic';

/** What most of these lack would show on phones alone, and only to some customers. */
const complete: Record<string, (string | RegExp)[]> = {
  'android/variables.gradle': ['minSdkVersion = 26'],
  'android/app/src/main/AndroidManifest.xml': [
    'android:name="co.boundstate.BranchMultiDexApp"',
    /"\.AppActivity"[^]*android:host="b.app.link"[^]*<\/activity>[^]*"\.MainActivity"[^]*LAUNCHER[^]*<\/activity>/,
    'android:name="io.branch.sdk.BranchKey" android:value="key_live_1"',
    'permission.CAMERA',
    'permission.ACCESS_FINE_LOCATION',
  ],
  'android/app/src/main/java/eu/velmora/pondic/MainActivity.java': ['extends Activity', 'isTaskRoot()'],
  'android/app/src/main/java/eu/velmora/pondic/AppActivity.java': ['package eu.velmora.pondic;', 'setIntent(again)'],
  'ios/App/App/Info.plist': [
    /NSCameraUsageDescription[^]*NSLocationWhenInUseUsageDescription/,
    /UIBackgroundModes[^]*remote-notification/,
    /branch_key<\/key>\s*<string>key_live_1/,
    /CFBundleURLSchemes[^]*app-1-23-ios-4/,
  ],
  'ios/App/App/App.entitlements': ['aps-environment', 'applinks:a.app.link', 'applinks:b.app.link'],
  'ios/App/App/SceneDelegate.swift': ['Auth.auth().canHandle'],
  'ios/App/App.xcodeproj/project.pbxproj': [
    'CODE_SIGN_ENTITLEMENTS = App/App.entitlements',
    'OTHER_LDFLAGS = "$(inherited) -ObjC"',
    'PrivacyInfo.xcprivacy in Resources',
    'InfoPlist.xcstrings in Resources',
    'GoogleService-Info.plist in Resources',
  ],
};

test('Capacitor leaves complete projects, and what is changed there stays', () => {
  const root = mkdtempSync(join(tmpdir(), 'phones-'));
  const at = (file: string) => join(root, group, file);
  // The command itself refuses to run with Node 20.
  const start = "process.argv.splice(1, 0, 'cap'); require('@capacitor/cli').run()";
  const env = { PATH: process.env['PATH'], APP_ID: 'eu.velmora.pondic' };
  const cap = (...words: string[]) => execFileSync(process.execPath, ['-e', start, ...words], { cwd: root, env });
  try {
    for (const name of ['capacitor.config.ts', 'node_modules', 'package.json', 'tools'])
      symlinkSync(resolve(name), join(root, name));
    for (const folder of ['dist/app', group]) mkdirSync(join(root, folder), { recursive: true });
    writeFileSync(join(root, 'dist/app/index.html'), '');
    writeFileSync(at('app.env'), 'APP_NAME=Pondic\n');
    cap('add', 'android');
    cap('add', 'ios');

    // These may come later.
    appendFileSync(at('app.env'), 'BRANCH_KEY=key_live_1\nLINK_HOSTS=a.app.link, b.app.link');
    const firebase = '<plist><dict><key>GOOGLE_APP_ID</key><string>1:23:ios:4</string></dict></plist>';
    writeFileSync(at('ios/App/App/GoogleService-Info.plist'), firebase);
    cap('sync');
    const texts = () => Object.keys(complete).map(file => readFileSync(at(file), 'utf8'));
    const made = texts();
    Object.values(complete).forEach((parts, i) => parts.forEach(part => expect(made[i]).toMatch(part)));

    const gradle = at('android/variables.gradle');
    writeFileSync(gradle, readFileSync(gradle, 'utf8').replace('= 26', '= 28'));
    const changed = texts();
    cap('sync');
    expect(texts()).toEqual(changed);
  } finally {
    rmSync(root, { recursive: true });
  }
});
