import { checkForIsOwner } from './people';
import type { Company } from '../records/company';
import type { Employee } from '../records/people';

/** The theme's colours for people. */
export interface PeopleColors {
  avatarColors: readonly string[];
  highlight: string;
}

type Colored = Pick<Employee, 'color' | 'name'>;

/** The same name always gets the same colour. */
export function hexColorFromName(name: unknown, avatarColors: readonly string[]): string {
  const text = typeof name === 'string' ? name : '';
  let sum = 0;
  for (let i = 0; i < text.length; i++) sum += text.charCodeAt(i);
  return avatarColors[sum % avatarColors.length] ?? '';
}

/** An employee's colour; the owner's, with a company and no employee. */
export function getUserColor(
  company: Company | null | undefined,
  employee: (Colored & Pick<Employee, 'id'>) | null | undefined,
  theme: PeopleColors,
): string {
  if (company && (!employee || checkForIsOwner(company, employee.id))) {
    return company.color || hexColorFromName(company.displayName, theme.avatarColors);
  }
  if (employee?.color) return employee.color;
  return employee?.name ? hexColorFromName(employee.name, theme.avatarColors) : theme.highlight;
}

/** Black when the text is no colour. */
export function hexToRgb(color: string): { r: number; g: number; b: number } {
  const digits = /^#?([\da-f]{3}|[\da-f]{6})$/i.exec(color)?.[1] ?? '000000';
  const wide = digits.length === 3 ? digits.replace(/./g, '$&$&') : digits;
  const [r = 0, g = 0, b = 0] = [0, 2, 4].map((start) => parseInt(wide.slice(start, start + 2), 16));
  return { r, g, b };
}

/** The pale tint of an employee's pressed row. */
export function rgbaColorFromEmployee(employee: Colored, avatarColors: readonly string[]): string {
  return rgba(employee.color || hexColorFromName(employee.name, avatarColors), 0.1);
}

/** Makes a colour of the form "#abc" or "#aabbcc" see-through; anything else stays as it is. */
export function shadeColor<T extends string | null | undefined>(color: T, opacity: number): T | string {
  return color && /^#([\da-f]{3}|[\da-f]{6})$/i.test(color) ? rgba(color, opacity) : color;
}

function rgba(color: string, opacity: number): string {
  const { r, g, b } = hexToRgb(color);
  return `rgba(${r},${g},${b},${opacity})`;
}
