// Whoever starts the site by hand looks at it on this computer: the company's clocks show the same as its own, or a
// meeting at ten would stand in the app's calendar at another hour.
const ahead = -new Date().getTimezoneOffset();
const [hours, minutes] = [Math.floor(Math.abs(ahead) / 60), Math.abs(ahead) % 60];
const clock = [hours, minutes].map((part) => String(part).padStart(2, '0')).join(':');
process.env.OFFICE_ZONE ??= `${ahead < 0 ? '-' : '+'}${clock}`;
