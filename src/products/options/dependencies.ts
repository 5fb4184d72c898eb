import type { OptionChoice, OptionDependency, ProductOption } from '../../core/records/product';
import { isAvailable } from '../availability/availability';
import { conditionsMet } from './choices';

/** Sets which options are active, depending on the choices in other options. */
export function resolveDependencies(options: ProductOption[]): ProductOption[] {
  const conditions = options.flatMap(option => (option.choices ?? []).flatMap(choice => conditionsOf(option, choice)));
  const linkedOptions = options.map(option => {
    const dependenciesVariable = conditions
      .filter(({ dependentId }) => dependentId === option.option_id)
      .map(({ condition }) => condition);
    return { ...option, dependenciesVariable, ...(dependenciesVariable.length && { showDependent: false }) };
  });
  // An activated option can activate others, also earlier ones in the list, so this repeats until none is found. Options
  // that only depend on each other stay inactive.
  const findActivated = () =>
    linkedOptions.filter(
      option =>
        !conditionsMet(option) &&
        option.dependenciesVariable.some(condition => isConditionMet(condition, linkedOptions)),
    );
  for (let activated = findActivated(); activated.length; activated = findActivated())
    activated.forEach(option => (option.showDependent = true));
  return linkedOptions;
}

/**
 * Checks whether a condition is met. A condition on an unavailable choice is never met, even if it requires that the
 * choice is not ticked.
 */
export function isConditionMet(condition: OptionDependency, options: ProductOption[]): boolean {
  const option = options.find(({ option_id }) => option_id === condition.option_id);
  const choice = option?.choices?.find(({ choice_id }) => choice_id === condition.choice_id);
  if (!option || !choice || !conditionsMet(option) || !isAvailable(option) || !isAvailable(choice)) return false;
  return !!choice.is_preselected === condition.when_is_preselected;
}

function conditionsOf(option: ProductOption, choice: OptionChoice) {
  const createCondition = (when_is_preselected: boolean): OptionDependency => ({
    when_is_preselected,
    option_id: option.option_id,
    optionTitle: option.title,
    choiceTitle: choice.title,
    choice_id: choice.choice_id,
    option_id_choice_id: choice.option_id_choice_id,
  });
  return [
    ...(choice.dependentOptions ?? []).map(({ option_id }) => ({
      dependentId: option_id,
      condition: createCondition(true),
    })),
    ...(choice.dependenciesWhenNotPreselected ?? []).map(({ option_id }) => ({
      dependentId: option_id,
      condition: createCondition(false),
    })),
  ];
}
