// Whoever starts the site by hand looks at it on this computer: the company's clocks show the same as its own, or a
// meeting at ten would stand in the app's calendar at another hour.
process.env.OFFICE_ZONE ??= '';
