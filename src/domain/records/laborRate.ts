/** The hourly rate of a piece of work and how it came about. Never changed in place. */
export interface LaborRate {
  /** The wage as decimal text, "0" when none is set. */
  baseRate: string;
  /** Applied in this order. */
  modifications: LaborRateModification[];
  /** The resulting rate as decimal text, also the key under which breakdowns are filed. */
  modifiedRate: string;
}

/** One step of a rate. */
export interface LaborRateModification {
  source: LaborRateSource;
  modifier: WageModifierType;
  value: number | string;
  rule: LaborRateRule;
}

export type LaborRateSource = 'task' | 'premium' | 'overtime' | 'holiday';

/**
 * What a percentage is taken of: the rate reached so far ("compound") or the base rate ("addition"); "overwrite" counts like
 * "addition" and makes the result the new base rate.
 */
export type LaborRateRule = 'compound' | 'addition' | 'overwrite';

/** "fixed" sets the rate, "flatAmount" is added per hour, "percent" is a multiplier: 1.5 raises by half. */
export type WageModifierType = 'fixed' | 'flatAmount' | 'percent';
