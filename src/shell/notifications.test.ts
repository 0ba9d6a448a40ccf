import { expect, test } from 'vitest';
import { openNotification } from './notifications';

test.each([
  ['#stats', true, '#stats'],
  ['#stats', false, ''],
  ['https://evil.example/#stats', true, ''],
  ['javascript:void(document.title = "hacked")', true, ''],
  ['', true, ''],
])('a notification with the route "%s", tapped: %s, leads to "%s"', (route, wasTapped, fragment) => {
  const address = location.href.split('#')[0];
  location.hash = '';
  openNotification({ wasTapped, route });
  expect([location.hash, location.href.split('#')[0]]).toEqual([fragment, address]);
});
