/** A phone lays out the screens below the one in front, too, so that their lists know where they are. */
export function retellScrollPlaces(): void {}
