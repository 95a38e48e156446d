/*
 * Gives managers their name, push messages, cache and access to the hub. Push handlers are stored
 * and looked up in lower case, so Mail and mail are the same message; one without a handler is
 * ignored. The cache is JSON text in the preferences, under a key made from the class name.
 */
#include "client/sdk/hub/Manager.h"

#include "client/core/data/JSON.h"
#include "client/sdk/hub/Hub.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "engine/core/TypeName.h"
#include "engine/platform/Preferences.h"

namespace Hux::Zentro {

std::string Manager::Name() const { return engine::ShortTypeName(typeid(*this)); }

void Manager::Async(const std::string& message, const Json& payload) {
  if (const PushHandler* handler = engine::FindByKey(pushHandlers_, engine::ToLower(message))) (*handler)(payload);
}

void Manager::AddPushHandler(std::string_view message, PushHandler handler) {
  if (!pushHandlers_.emplace(engine::ToLower(message), std::move(handler)).second) {
    throw std::logic_error(Name() + " has two handlers for the message " + std::string(message));
  }
}

// The qualified call skips any override of Name, so the key depends on the class alone:
// cache_First for First.
std::string Manager::CacheName() const { return "cache_" + Manager::Name(); }

// Must not be called without a hub, as Instance is null then.
Zentro::Hub& Manager::Hub() { return *Hub::Instance(); }

Coroutines::RoutineHandle Manager::StartRoutine(Coroutines::Routine routine) {
  return Hub().StartRoutine(std::move(routine));
}

void Manager::SaveCache(const Json& value) const {
  engine::preferences::SetText(CacheName(), JSON::Stringify(value));
  engine::preferences::Save();
}

engine::Json Manager::LoadCache() const { return JSON::Parse(engine::preferences::Text(CacheName())); }

}  // namespace Hux::Zentro
