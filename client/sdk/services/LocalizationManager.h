#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>

#include "client/sdk/hub/SubSystem.h"

namespace Hux::Zentro {

// Holds texts from the backend. Some of them replace texts that ship with the game. Each of the others belongs to a
// system of the backend, whose data refers to it by a key: "#!#" + system + "." + name.
class LocalizationManager : public SubSystem {
 public:
  LocalizationManager() { On<Json>("loc-cache-update", &LocalizationManager::LoadCache); }

  // Implements Dot::Loc. The value can be a text, a text ID, a table of texts by language, or the key of a cached text.
  std::string L(std::string_view name, const Json& obj, std::string_view defaultValue) const;
  std::string GetCachedString(std::string_view key, std::string_view defaultValue) const;
  std::string GetLocHash(const std::string& system) const;  // the version of a system's texts
  static bool isCacheKey(std::string_view text) { return text.starts_with(kCacheKey); }

  void Initialize(const Config& config) override;
  void Connect() override;
  void Disconnect(bool) override { SetState(SubSystemState::Disconnected); }
  void Dispose() override;

 private:
  static constexpr std::string_view kCacheKey = "#!#";

  void LoadCaches(const Json& data, bool isTop);
  void LoadCache(const Json& systems);

  std::map<std::string, Json, std::less<>> locCache;  // by system
};

}  // namespace Hux::Zentro
