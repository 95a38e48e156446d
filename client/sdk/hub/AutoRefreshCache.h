#pragma once

#include <filesystem>
#include <optional>
#include <string>

#include "client/core/data/Hmac.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

// Caches data sets on the device, one per name, encrypted and signed, so that the backend need not send them again. The
// keys arrive with each login, and one player's files are useless to another. Main thread only.
class AutoRefreshCache {
 public:
  using Json = engine::Json;
  void SetKeys(const Json& loginData);

  std::string GetCacheCheck(const std::string& system) const;  // check value of the cached data; empty if there is none
  void SaveCache(const std::string& system, const Json& data, const std::string& check);  // replaces the old data
  Json LoadCache(const std::string& system);  // null if there is none, or if the file was changed
  void ClearCache(const std::string& system);

 private:
  std::filesystem::path GetCachePath(const std::string& system) const;

  mutable std::optional<Hmac> _clientCacheKey;
  std::string _encryptKey;
};

}  // namespace Hux::Zentro
