import { channelOf } from './app-channel';

it.each([
  ['Production', 'TravoV7'],
  ['Travo', 'TravoV7'],
  ['TravoV7', 'TravoV7'],
  ['Development', 'mastertravov7'],
  ['mastertravo', 'mastertravov7'],
  ['mastertravov7', 'mastertravov7'],
  ['beta', 'TravoV7'],
  [null, 'TravoV7'],
])(
  'returns the channel for live updates, even if the phone has saved a former name of it: %s becomes %s',
  (saved, channel) => {
    expect(channelOf(saved)).toBe(channel);
  },
);
