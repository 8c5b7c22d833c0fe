// What the phone lets the app connect to. A company's own site may answer on its local network without
// encryption, or with a certificate that the company had installed on the phone; Android refuses both by itself.
// Public addresses without encryption are refused by the app, which can tell them apart. The maker's own hosts need
// none of that: there it would only help whoever sits between the phone and them.
const { mkdirSync, writeFileSync } = require('node:fs');
const { join } = require('node:path');
const { AndroidConfig, withAndroidManifest, withDangerousMod } = require('expo/config-plugins');

const ownHosts = ({ hk, cn }) =>
  [...Object.values(hk), ...Object.values(cn)]
    .filter((address) => address.startsWith('https:'))
    .map((address) => new URL(address).hostname);

const networkRules = (hosts) => `<?xml version="1.0" encoding="utf-8"?>
<network-security-config>
  <base-config cleartextTrafficPermitted="true">
    <trust-anchors>
      <certificates src="system" />
      <certificates src="user" />
    </trust-anchors>
  </base-config>
  <domain-config cleartextTrafficPermitted="false">
    ${[...new Set(hosts)].map((host) => `<domain>${host}</domain>`).join('\n    ')}
    <trust-anchors>
      <certificates src="system" />
    </trust-anchors>
  </domain-config>
</network-security-config>
`;

const withRulesFile = (config) =>
  withDangerousMod(config, [
    'android',
    (project) => {
      const folder = join(project.modRequest.platformProjectRoot, 'app/src/main/res/xml');
      mkdirSync(folder, { recursive: true });
      writeFileSync(join(folder, 'network_rules.xml'), networkRules(ownHosts(project.extra.sites)));
      return project;
    },
  ]);

module.exports = (config) =>
  withAndroidManifest(withRulesFile(config), (project) => {
    const application = AndroidConfig.Manifest.getMainApplicationOrThrow(project.modResults);
    application.$['android:networkSecurityConfig'] = '@xml/network_rules';
    return project;
  });
