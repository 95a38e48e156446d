#pragma once

#include <string>
#include <string_view>

#include "engine/assets/FileSet.h"
#include "engine/core/Json.h"

namespace standins {

// A continent as the folder content/text/standins/<cid>/ draws it.
struct Continent {
  engine::Json data;     // continent.json: its properties, and what stands on it
  std::string hexTypes;  // a number for each hex, as clients read them once they have unpacked them
  std::string hexTiers;
};
Continent ReadContinent(const engine::FileSet& content, std::string_view cid);  // throws where something is wrong

}  // namespace standins
