#pragma once

#include <string>

#include "engine/core/Json.h"

namespace Hux::Zentro {

// The backend's reply about one data set.
struct AutoRefreshingUpdate {
  static constexpr int kNoRefreshTime = -2;

  AutoRefreshingUpdate() = default;
  explicit AutoRefreshingUpdate(const engine::Json& table);                  // reads an update that includes its name
  AutoRefreshingUpdate(const std::string& name, const engine::Json& reply);  // reads the reply about a single data set

  bool IsValid() const { return !Name.empty() && !CheckHash.empty() && NextRefresh != kNoRefreshTime; }
  std::string ToString() const;

  std::string Name;
  std::string Error;                 // empty on success; otherwise, ignore the rest
  std::string CheckHash;             // tells whether the data has changed
  int NextRefresh = kNoRefreshTime;  // when to ask again
  engine::Json Data = engine::Json::Table();
  bool UseCache = false;  // whether to cache the data on the device
};

}  // namespace Hux::Zentro
