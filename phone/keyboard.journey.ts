import { expect } from '@playwright/test';
import { test } from './fixtures';

test('the page of an enterprise app makes room for the keyboard', async ({ startAs }) => {
  const phone = startAs('lin', { link: 'velmora://apps/hr' });
  const { person, views } = phone;
  await person.sees('人事服务');
  const height = () =>
    views.inFront().flatMap((view) => (view.name === 'RNCWebView' ? views.boxOf(view).height : []))[0];
  await expect.poll(height).toBeGreaterThan(300);
  await phone.rests();
  const whole = height()!;
  views.cover(300);
  expect(height()).toBe(whole - 300);
});
