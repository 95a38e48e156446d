/*
 * Builds the ordered list of flags from JSON and converts between a flag, its name and its index.
 * Instance is null until Initialize has run once. Each later call puts a new manager in place, so
 * a flag from an older list keeps a valid pointer but is no longer found by GetValue.
 */
#include "client/ui/window/blockers/BusyBlockerFlagManager.h"

#include <memory>

#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"

namespace Hux {

BlockerFlag::operator int() const {
  const auto* manager = UI::BusyBlockerFlagManager::Instance();
  return manager ? manager->GetValue(this) : -1;
}

namespace UI {

static std::unique_ptr<BusyBlockerFlagManager> instance;

const BusyBlockerFlagManager* BusyBlockerFlagManager::Instance() { return instance.get(); }

void BusyBlockerFlagManager::Initialize(std::string_view json) {
  static std::vector<std::unique_ptr<const BlockerFlag>> all;  // includes old lists, whose flags may still be in use
  const engine::Json list = JSON::Parse(json);
  // A wrong format is logged but does not stop the load: there are no items to read, so the new
  // list stays empty.
  if (!list.IsList()) {
    engine::log::Error("Incorrectly formatted JSON given as BusyBlockerFlagManager data. JSON follows:\n{}",
                       json.empty() ? "<null>" : json);
  }
  instance = std::make_unique<BusyBlockerFlagManager>();
  for (const engine::Json& data : list.Items()) {
    // Missing keys take these defaults. An entry that is no object, such as null, still becomes a
    // flag "UNNAMED", which keeps the entries after it at their JSON index.
    const BlockerFlag defaults;
    all.push_back(std::make_unique<const BlockerFlag>(BlockerFlag{
        .Name = Dot::String("Name", data, defaults.Name),
        .Visual = Dot::Bool("Visual", data, defaults.Visual),
        .Blocking = Dot::Bool("Blocking", data, defaults.Blocking),
    }));
    instance->flags_.push_back(all.back().get());
  }
}

const BlockerFlag* BusyBlockerFlagManager::GetByName(std::string_view name) const {
  return engine::Find(flags_, name, &BlockerFlag::Name);
}

const BlockerFlag* BusyBlockerFlagManager::GetByValue(int value) const {
  return value >= 0 && value < std::ssize(flags_) ? flags_[value] : nullptr;
}

int BusyBlockerFlagManager::GetValue(const BlockerFlag* flag) const { return engine::IndexOf(flags_, flag); }

}  // namespace UI
}  // namespace Hux
