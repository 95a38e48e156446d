#include "client/rules/progression/TutorialRules.h"

#include "client/rules/data/GameData.h"
#include "client/rules/data/TutorialRows.h"
#include "engine/core/Text.h"

std::optional<TutorialRules::Wound> TutorialRules::WoundOf(std::string_view stepId) {
  const NUEStepsConfig* step = RulesFacade::Instance().GetNUEStepsConfig(stepId);
  std::string_view value = step ? std::string_view(step->exitActionValue) : std::string_view();
  if (value.find('|') == std::string_view::npos) return {};
  const std::string commanderId(engine::TakeUntil('|', value));
  return Wound{commanderId, static_cast<float>(engine::TextToNumber(engine::TakeUntil('|', value)).value_or(0))};
}
