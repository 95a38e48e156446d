#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Hux {

// A reason for which the game may be busy. There is one record of each, which lives as long as the game and never
// changes, so a pointer to it means the flag.
struct BlockerFlag {
  std::string Name = "UNNAMED";
  bool Visual = true;    // the player is told of it
  bool Blocking = true;  // touches do not reach the screens meanwhile

  explicit operator int() const;  // its place among the flags, see BusyBlockerFlagManager::GetValue
};

namespace UI {

// The flags of the busy blocker. Of several that are raised the first in this order is what the player is told.
class BusyBlockerFlagManager {
 public:
  using Flags = std::vector<const BlockerFlag*>;

  static const BusyBlockerFlagManager* Instance();  // null until the flags are loaded
  // The text of "UI/BlockerFlagsConfig". A later list replaces the one before.
  static void Initialize(std::string_view json);

  const BlockerFlag* GetByName(std::string_view name) const;  // null when there is none
  const BlockerFlag* GetByValue(int value) const;
  int GetValue(const BlockerFlag* flag) const;  // -1 when it is not in the list

  const Flags& BlockerFlags() const { return flags_; }
  Flags::const_iterator begin() const { return flags_.begin(); }
  Flags::const_iterator end() const { return flags_.end(); }

 private:
  Flags flags_;
};

}  // namespace UI
}  // namespace Hux
