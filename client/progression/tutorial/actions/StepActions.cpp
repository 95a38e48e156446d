#include "client/progression/tutorial/actions/StepActions.h"

#include <stdexcept>
#include <unordered_map>

#include "client/progression/tutorial/store/NUEStore.h"
#include "client/ui/kit/UIUtils.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace {

// The store, and the value with its parts.
struct Call {
  NUEStore& store;
  const std::string& value;

  float Seconds() const {
    if (const auto number = engine::TextToNumber(value)) return static_cast<float>(*number);
    throw std::runtime_error("It takes a number of seconds, not " + value);
  }
};

using Action = void (*)(const Call&);

void AdvanceIfAllWindowsClosed(const Call& call) {
  if (!UIUtils::AreWindowsOpen()) call.store.AdvanceNUE();
}

void Delay(const Call& call) { call.store.SetState(call.store.GetState()->WithDelay(call.Seconds())); }

const std::unordered_map<std::string_view, Action>& Actions() {
  static const std::unordered_map<std::string_view, Action> actions{
      {"Advance", [](const Call& call) { call.store.AdvanceNUE(); }},
      {"AdvanceIfAllWindowsClosed", AdvanceIfAllWindowsClosed},
      {"Delay", Delay},
      {"CheckHasCommander", [](const Call& call) { call.store.VerifyHasCommander(); }},
  };
  return actions;
}

}  // namespace

void StepActions::Do(NUEStore& store, std::string_view keyword, const std::string& value) {
  const auto action = Actions().find(keyword);
  if (action == Actions().end()) return;
  engine::Guarded([&] { return "the tutorial's action " + std::string(keyword); },
                  [&] {
                    action->second({store, value});
                  });
}
