#pragma once

#include <map>
#include <string>
#include <string_view>

#include "standins/backend/Call.h"

namespace standins {

// What all routes of the kind DATA give, each by its name and as the reply has it: {"check", "refresh", "cache", and
// the data under the name}.
engine::Json RefreshedData(Call& call);

// The files of the game's rules, numbers and texts: those that ship, until somebody replaces one.
class DataFiles : public Service {
 public:
  using Files = std::map<std::string, std::string>;  // texts by name
  static constexpr std::string_view kSets[] = {"rules", "world", "balancedata", "pyxlocalization", "combat"};

  void Load(Call& call) override;
  Files& Of(std::string_view set);  // throws std::invalid_argument when there is none of that name

 private:
  std::map<std::string, Files, std::less<>> sets_;
};

}  // namespace standins
