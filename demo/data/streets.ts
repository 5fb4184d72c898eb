import { parseLatLngs } from '../../src/ordering/address/areas';
import type { LatLng } from '../../src/platform/position';
import type { Translations } from './words';

/** Straight street with evenly spaced house numbers. */
export interface Street {
  name: Translations;
  district: Translations;
  postal_code: string;
  ends: LatLng[];
  lastNumber: number;
  /** True for a new street that maps don't contain yet. */
  isUnmapped?: boolean;
}

const districts = {
  koukaki: [['Κουκάκι', 'Koukaki', 'Koukaki'], '117 41'],
  petralona: [['Πετράλωνα', 'Petralona', 'Petralona'], '118 53'],
  plaka: [['Πλάκα', 'Plaka', 'Plaka'], '105 58'],
  pangrati: [['Παγκράτι', 'Pangrati', 'Pangrati'], '116 34'],
  kolonaki: [['Κολωνάκι', 'Kolonaki', 'Kolonaki'], '106 73'],
  kypseli: [['Κυψέλη', 'Kypseli', 'Kypseli'], '113 61'],
  galatsi: [['Γαλάτσι', 'Galatsi', 'Galatsi'], '111 46'],
  piraeus: [['Πειραιάς', 'Piraeus', 'Piräus'], '185 31'],
} as const satisfies Record<string, [Translations, string]>;

function street(name: Translations, districtName: keyof typeof districts, ends: string, lastNumber: number): Street {
  const [district, postal_code] = districts[districtName];
  return { name, district, postal_code, ends: parseLatLngs(ends), lastNumber };
}

export const streets: Street[] = [
  street(['Οδός Ελιάς', 'Elias Street', 'Elias-Straße'], 'koukaki', '37.9618,23.7232,37.9662,23.7258', 60),
  street(['Οδός Συκιάς', 'Sykias Street', 'Sykias-Straße'], 'koukaki', '37.9655,23.7205,37.9632,23.7290', 44),
  street(
    ['Οδός Κυπαρισσιού', 'Kyparissiou Street', 'Kyparissiou-Straße'],
    'koukaki',
    '37.9588,23.7195,37.9615,23.7300',
    80,
  ),
  street(['Οδός Καρυδιάς', 'Karydias Street', 'Karydias-Straße'], 'petralona', '37.9700,23.7040,37.9600,23.7100', 96),
  street(
    ['Οδός Αμυγδαλιάς', 'Amygdalias Street', 'Amygdalias-Straße'],
    'petralona',
    '37.9660,23.7000,37.9640,23.7130',
    70,
  ),
  street(['Οδός Λεμονιάς', 'Lemonias Street', 'Lemonias-Straße'], 'plaka', '37.9722,23.7310,37.9745,23.7368', 40),
  street(['Οδός Γιασεμιού', 'Giasemiou Street', 'Giasemiou-Straße'], 'plaka', '37.9755,23.7240,37.9716,23.7300', 36),
  street(['Πλατεία Σταδίου', 'Stadiou Square', 'Stadiou-Platz'], 'pangrati', '37.9682,23.7398,37.9692,23.7406', 6),
  street(['Πλατεία Πλατάνου', 'Platanou Square', 'Platanou-Platz'], 'pangrati', '37.9677,23.7440,37.9683,23.7450', 10),
  street(['Οδός Ροδιάς', 'Rodias Street', 'Rodias-Straße'], 'pangrati', '37.9700,23.7430,37.9640,23.7510', 88),
  street(['Οδός Δάφνης', 'Dafnis Street', 'Dafnis-Straße'], 'pangrati', '37.9662,23.7420,37.9710,23.7535', 102),
  street(['Λεωφόρος Πάρκου', 'Parkou Avenue', 'Parkou-Allee'], 'kolonaki', '37.9712,23.7392,37.9786,23.7428', 90),
  street(['Οδός Αμπελιού', 'Ampeliou Street', 'Ampeliou-Straße'], 'kolonaki', '37.9768,23.7412,37.9792,23.7470', 50),
  street(['Οδός Μουριάς', 'Mourias Street', 'Mourias-Straße'], 'kypseli', '37.9950,23.7375,38.0030,23.7405', 96),
  street(
    ['Οδός Φλαμουριάς', 'Flamourias Street', 'Flamourias-Straße'],
    'kypseli',
    '37.9995,23.7330,37.9965,23.7450',
    72,
  ),
  street(['Οδός Καστανιάς', 'Kastanias Street', 'Kastanias-Straße'], 'galatsi', '38.0140,23.7380,38.0220,23.7490', 120),
  street(['Ακτή Φάρου', 'Farou Coast', 'Farou-Ufer'], 'piraeus', '37.9440,23.6440,37.9418,23.6492', 30),
  {
    ...street(
      ['Οδός Νεραντζιάς', 'Nerantzias Street', 'Nerantzias-Straße'],
      'kypseli',
      '38.0000,23.7360,38.0010,23.7420',
      20,
    ),
    isUnmapped: true,
  },
];

export const parks: LatLng[][] = [
  parseLatLngs('37.9705,23.7365,37.9745,23.7375,37.9750,23.7393,37.9712,23.7388'),
  parseLatLngs('37.9640,23.7150,37.9690,23.7160,37.9720,23.7205,37.9700,23.7232,37.9665,23.7198,37.9632,23.7180'),
  parseLatLngs('37.9800,23.7410,37.9835,23.7395,37.9850,23.7440,37.9815,23.7470'),
  parseLatLngs('38.0050,23.7440,38.0105,23.7435,38.0110,23.7490,38.0060,23.7500'),
];

export const sea: LatLng[] = parseLatLngs(
  '37.9300,23.5800,37.9530,23.6250,37.9455,23.6395,37.9405,23.6440,37.9370,23.6560,37.9420,23.6700,37.9300,23.6860,37.9080,23.7030,37.8700,23.7200,37.8300,23.7000,37.8300,23.5500',
);

/** Main roads without house numbers. */
export const avenues: LatLng[][] = [
  '37.9350,23.6600,37.9500,23.6950,37.9590,23.7130,37.9672,23.7280,37.9720,23.7385,37.9800,23.7530,37.9960,23.7720',
  '37.9380,23.7080,37.9530,23.7270,37.9660,23.7365,37.9778,23.7330,37.9900,23.7310,38.0100,23.7290,38.0350,23.7250',
  '37.9990,23.6800,37.9880,23.7060,37.9810,23.7230,37.9778,23.7330,37.9760,23.7480,37.9700,23.7650,37.9620,23.7900',
  '37.9480,23.7900,37.9560,23.7620,37.9590,23.7440,37.9585,23.7290,37.9590,23.7130,37.9680,23.6980,37.9880,23.6930',
  '38.0300,23.7650,38.0120,23.7520,37.9930,23.7520,37.9800,23.7530,37.9560,23.7620',
  '38.0200,23.6980,38.0100,23.7290,38.0120,23.7520,38.0080,23.7800',
].map(parseLatLngs);
