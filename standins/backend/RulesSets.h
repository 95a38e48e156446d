#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/FileSet.h"

namespace standins {

// A set of the game's data, such as "world", in the form that clients download. content/README.md explains how to write
// one.
struct RulesSet {
  std::map<std::string, std::string> files;  // contents by file name, such as "Items.json" or "combat/config.json"
  std::vector<std::string> errors;           // "rules/world/Items/080-tokens.json: ..."; `files` lacks these tables
};
RulesSet JoinSet(const engine::FileSet& content, std::string_view set);

}  // namespace standins
