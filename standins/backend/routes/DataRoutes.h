#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "standins/backend/Call.h"

class GameData;

namespace standins {

// Returns the data of all DATA routes, by name. Like a reply, each has "check", "refresh", "cache", and the data under
// its name.
engine::Json AllRouteData(Call& call);

// The files with the game's rules, numbers and texts, as they ship with the game or as a script has replaced them.
class DataFiles : public Service {
 public:
  using Files = std::map<std::string, std::string>;  // contents by name
  static constexpr std::string_view kSets[] = {"rules", "world", "balancedata", "pyxlocalization", "combat"};

  void Load(Call& call) override;
  Files& FilesOf(std::string_view set);  // throws std::invalid_argument if there is no such set

  std::int64_t changeCount = 0;  // how often a file has been replaced

  // Parses the game's rules and numbers again if files have been replaced. Runs before each handler, which can then
  // read them with facades such as RulesFacade. If replaced files contradict each other, the old rules stay, as they do
  // in clients.
  void UpdateRules();
  std::shared_ptr<const GameData> rules;

 private:
  std::map<std::string, Files, std::less<>> sets_;
  std::int64_t rulesChanges_ = 0;  // `changeCount` at the last attempt to read the rules
};

}  // namespace standins
