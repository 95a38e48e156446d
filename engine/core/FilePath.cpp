/*
 * Walks a name step by step and counts how deep it is below its start, refusing it once it climbs
 * above the start or if it ends there.
 */
#include "engine/core/FilePath.h"

#include <algorithm>

namespace engine {

bool StaysInside(std::string_view name) {
  constexpr std::string_view kSeparators = "/\\";
  if (name.find('\0') != name.npos || kSeparators.find(name.substr(0, 1)) != name.npos) return false;
  if (name.substr(0, name.find_first_of(kSeparators)).find(':') != name.npos) return false;
  int depth = 0;
  while (!name.empty() && depth >= 0) {
    const std::string_view step = name.substr(0, name.find_first_of(kSeparators));
    // The separator goes too; min covers the last step, which has none.
    name.remove_prefix(std::min(step.size() + 1, name.size()));
    if (step == "..") --depth;
    if (step != ".." && step != "." && !step.empty()) ++depth;
  }
  return depth > 0;
}

}  // namespace engine
