/** Browser windows keep their own bars and turn as they like. */
export function prepareDevice(): void {}
