#pragma once

#include <string>

#include "engine/core/Json.h"

namespace Hux::Zentro {

// What the backend says of one data set.
struct AutoRefreshingUpdate {
  static constexpr int kNoRefreshTime = -2;

  AutoRefreshingUpdate() = default;
  explicit AutoRefreshingUpdate(const engine::Json& table);                  // that names its data set
  AutoRefreshingUpdate(const std::string& name, const engine::Json& reply);  // to who asked for that one alone

  std::string Name;
  std::string Error;                 // what went wrong, or nothing; then the rest does not count
  std::string CheckHash;             // tells whether the data has changed
  int NextRefresh = kNoRefreshTime;  // when to ask again
  engine::Json Data = engine::Json::Table();
  bool UseCache = false;  // the data is to be kept on the device
};

}  // namespace Hux::Zentro
