/*
 * Turns names into bits of one shared set, in which everything starts enabled. A call to
 * ToggleElements gives all its names the same value, so their order and duplicates don't matter.
 */
#include "client/session/FeatureBlockerManager.h"

#include "engine/core/Enum.h"

FeatureBlockerManager& FeatureBlockerManager::Instance() {
  static FeatureBlockerManager blockers;
  return blockers;
}

void FeatureBlockerManager::ToggleElement(std::string_view name, bool value) {
  if (const auto element = GameFlagFromString(name)) ToggleGameElement(*element, value);
}

void FeatureBlockerManager::ToggleElements(const std::vector<std::string>& names, bool value) {
  for (const std::string& name : names) {
    if (name != ALL_ELEMENTS) {
      ToggleElement(name, value);
    } else if (value) {
      gameFlags.set();
    } else {
      gameFlags.reset();
    }
  }
}

std::optional<GameElement> FeatureBlockerManager::GameFlagFromString(std::string_view name) {
  for (const engine::EnumMember& member : engine::EnumMembers<GameElement>()) {
    const auto element = static_cast<GameElement>(member.value);
    // COUNT is rejected although it is a member of the enum: it lies one past the last bit, and
    // bitset's set would throw for it.
    if (member.name == name && element != GameElement::COUNT) return element;
  }
  return {};
}
