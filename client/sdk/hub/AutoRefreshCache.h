#pragma once

#include <filesystem>
#include <optional>
#include <string>

#include "client/core/data/Hmac.h"
#include "engine/core/Json.h"

namespace Hux::Zentro {

// Keeps data sets on the device, one of each name, encrypted and signed, so that the backend need not send them again.
// The keys come with each login, and a player's files are of no use to another. Main thread.
class AutoRefreshCache {
 public:
  using Json = engine::Json;
  void SetKeys(const Json& loginData);

  std::string GetCacheCheck(const std::string& system) const;  // of what is kept; empty when there is nothing
  void SaveCache(const std::string& system, const Json& data, const std::string& check);  // in place of the old one
  Json LoadCache(const std::string& system);  // null when there is none, or it is not as it was saved
  void ClearCache(const std::string& system);

 private:
  std::filesystem::path GetCachePath(const std::string& system) const;

  mutable std::optional<Hmac> _clientCacheKey;
  std::string _encryptKey;
};

}  // namespace Hux::Zentro
