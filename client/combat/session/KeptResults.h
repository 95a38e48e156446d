#pragma once

#include <string>
#include <string_view>

#include "engine/core/Json.h"

// Stores the results of battles that ran on this device until the backend has answered, so that neither a lost
// connection nor quitting the game costs the player a victory. Each player on the device has their own results.
class KeptResults {
 public:
  explicit KeptResults(std::string_view kind);  // the kind of battle, such as "combat"

  engine::Json All() const;  // a table of results by battle ID, in the order in which the battles ended
  void Keep(const std::string& id, const engine::Json& result);
  void Remove(std::string_view id);

 private:
  void Save(const engine::Json& results) const;

  const std::string key_;  // of the preference
};
