export function generateApi(): void
