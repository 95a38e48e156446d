#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace Hux {

// A reason for which the game may be busy. Flags are never changed or freed, so a pointer identifies a flag.
struct BlockerFlag {
  std::string Name = "UNNAMED";
  bool Visual = true;    // shown to the player
  bool Blocking = true;  // blocks touches to the screens

  explicit operator int() const;  // its index in the list, see BusyBlockerFlagManager::GetValue
};

namespace UI {

// The flags of the busy blocker. If several are raised, the player sees the first one in the list.
class BusyBlockerFlagManager {
 public:
  using Flags = std::vector<const BlockerFlag*>;

  static const BusyBlockerFlagManager* Instance();  // null until the flags are loaded
  // Loads the flags from the text of "UI/BlockerFlagsConfig". Replaces the previous list.
  static void Initialize(std::string_view json);

  const BlockerFlag* GetByName(std::string_view name) const;  // null if there is none
  const BlockerFlag* GetByValue(int value) const;
  int GetValue(const BlockerFlag* flag) const;  // -1 if it is not in the list

  const Flags& BlockerFlags() const { return flags_; }
  Flags::const_iterator begin() const { return flags_.begin(); }
  Flags::const_iterator end() const { return flags_.end(); }

 private:
  Flags flags_;
};

}  // namespace UI
}  // namespace Hux
