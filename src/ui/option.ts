/** One of several things to choose from. */
export type Option<Value> = { value: Value; label: string };

/** What every control takes that lets one of them be chosen. */
export type ChoiceProps<Value> = {
  options: readonly Option<Value>[];
  /** One that isn't among the options leaves all of them unchosen. */
  value: Value;
  /** Hears of every press, also on what is chosen already. */
  onChange: (value: Value) => void;
};
