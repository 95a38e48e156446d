/*
 * Takes texts from the login data and answers lookups by name. Connect puts replacements for
 * shipped texts into Localizer and stores each system's texts in locCache. Through
 * Dot::LocOverride, lookups made with Dot::Loc reach L, which resolves a cache key to its text.
 */
#include "client/sdk/services/LocalizationManager.h"

#include "client/core/data/Dot.h"
#include "client/core/text/Localizer.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/login/LoginManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"

namespace Hux::Zentro {

void LocalizationManager::Initialize(const Config&) {
  // The lambda holds a bare pointer to this object, so Dispose has to remove it before the object
  // goes away.
  Dot::LocOverride = [this](std::string_view name, const Json& obj, std::string_view defaultValue) {
    return L(name, obj, defaultValue);
  };
}
void LocalizationManager::Dispose() { Dot::LocOverride = nullptr; }

void LocalizationManager::Connect() {
  const Json& data = Hub().LoginManager->LoginData();
  for (const Json& entry : data["loc"].Items()) {
    const std::string key = Dot::String("k", entry);
    const std::string value = Dot::Loc("v", entry);
    if (!key.empty() && !value.empty()) Localizer::Strings().Set(key, value);
  }
  LoadCaches(data, /*isTop=*/true);
  SetState(SubSystemState::Connected);
}

// Loads the tables called "__loc", which are at the top level of the login data or one level below.
void LocalizationManager::LoadCaches(const Json& data, bool isTop) {
  for (const auto& [name, value] : data.Members()) {
    if (!value.IsTable()) continue;
    if (name == "__loc") {
      LoadCache(value);
    } else if (isTop) {
      LoadCaches(value, /*isTop=*/false);
    }
  }
}

void LocalizationManager::LoadCache(const Json& systems) {
  for (const auto& [system, texts] : systems.Members()) {
    // Replaces the system's whole table: texts missing from an update are dropped, while systems
    // that it doesn't mention keep theirs.
    if (texts.IsTable()) locCache[std::string(system)] = texts;
  }
}

std::string LocalizationManager::L(std::string_view name, const Json& obj, std::string_view defaultValue) const {
  // For "title", a value under "title_loc" wins, and "title" itself is read only if that is null.
  const Json& localized = Dot::Find(std::string(name) + "_loc", obj);
  const Json& found = localized.IsNull() ? Dot::Find(name, obj) : localized;
  if (found.IsNull()) return std::string(defaultValue);
  const std::string text = Localizer::GetLocalization(found);
  return isCacheKey(text) ? GetCachedString(text, defaultValue) : text;
}

std::string LocalizationManager::GetCachedString(std::string_view key, std::string_view defaultValue) const {
  if (!isCacheKey(key)) return std::string(defaultValue);
  // In "#!#shop.title" the dot is at index 7, so 7 - 3 = 4 characters give "shop". Without a dot,
  // everything after the prefix is taken as the system.
  const std::string_view system = key.substr(kCacheKey.size(), key.find('.') - kCacheKey.size());
  const Json* cache = engine::FindByKey(locCache, system);
  if (!cache) {
    engine::log::Error("[Localization Manager] request for unknown cache {}", system);
    return std::string(defaultValue);
  }
  // The tables are keyed by the full text, prefix and system included, so the key isn't shortened
  // here.
  const Json& text = (*cache)[key];
  return text.IsNull() ? std::string(defaultValue) : engine::Printable(text).ToText();
}

std::string LocalizationManager::GetLocHash(const std::string& system) const {
  const Json* cache = engine::FindByKey(locCache, system);
  return cache ? std::string((*cache)["_hash"].Text()) : "";
}

}  // namespace Hux::Zentro
