import { expect, test } from 'vitest';
import { cleanMarkup, escapeMarkup } from './markup';

test.each([
  ['<b>Bold</b><br>next', '<b>Bold</b><br>next'],
  ['<img src=x onerror=alert(1)>', '<img>'],
  ['<img src="data:image/png;base64,AA==" alt="Shelf">', '<img src="data:image/png;base64,AA==" alt="Shelf">'],
  ['<script>alert(1)</script>Text<iframe src="//x"></iframe>', 'Text'],
  ['<a href="javascript:alert(1)">go</a><a href="data:text/html,x">on</a>', '<a>go</a><a>on</a>'],
  ['<a href="#callreport/1/2" onclick="x()">go</a>', '<a href="#callreport/1/2">go</a>'],
  [
    '<a href="https://example.com">out</a>',
    '<a href="https://example.com" target="_blank" rel="noopener noreferrer">out</a>',
  ],
  ['<p style="color: red; position: fixed; background: url(//x)">red</p>', '<p style="color: red">red</p>'],
  ['<form action="//x"><input name="q"></form>', ''],
])('%s is shown as %s', (text, shown) => expect(cleanMarkup(text)).toBe(shown));

test('an inserted value is text only', () => {
  expect(cleanMarkup(`<b>${escapeMarkup('<img src=x>')}</b>`)).toBe('<b>&lt;img src=x&gt;</b>');
});
