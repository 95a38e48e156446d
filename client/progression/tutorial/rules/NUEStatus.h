#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Entry.h"

namespace Hux {
class WindowInfo;
}
struct NUEData;

// A condition on the player's state that a module or quest requires, such as "BuildingLevel|FirePit|2": a keyword and
// its arguments.
class NUERequirement {
 public:
  NUERequirement(const NUEData* progress, std::string_view text);

  std::size_t Count() const { return parts_.size() - 1; }  // number of arguments
  std::string_view Keyword() const { return parts_.front(); }
  std::string Text(std::size_t i = 1) const;     // throws if the argument is missing
  std::int32_t Number(std::size_t i = 1) const;  // throws if the argument is missing or not a number
  std::string TextOrNone(std::size_t i) const { return i < parts_.size() ? std::string(parts_[i]) : std::string(); }

  const NUEData* const progress;

 private:
  std::string_view text_;
  std::vector<std::string_view> parts_;
};

// The check behind a keyword. Each family registers its own:
//
//   static const NUEStatus allianceStatus[] = {{"HasAlliance", &AllianceUtils::IsInAlliance}, ...};
struct NUEStatus : engine::Entry<NUEStatus> {
  using Requirement = const NUERequirement&;

  NUEStatus(std::string_view keyword, bool (*holds)(Requirement)) : Entry(keyword), holds(holds) {}
  NUEStatus(std::string_view keyword, bool (*holds)())
      : Entry(keyword), holds([holds](Requirement) { return holds(); }) {}

  const std::function<bool(Requirement)> holds;
};

// Checks whether an open window is about the subject of a condition such as "OpenUI|UnlockPopup|gate". Windows without
// an entry match any subject.
struct WindowSubject : engine::Entry<WindowSubject> {
  using Test = bool (*)(const Hux::WindowInfo& window, const std::string& subject);

  WindowSubject(std::string_view window, Test matches) : Entry(window), matches(matches) {}

  const Test matches;
};
