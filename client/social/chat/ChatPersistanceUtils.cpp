#include "client/social/chat/ChatPersistanceUtils.h"

#include <string>

#include "client/core/runtime/Time.h"
#include "client/session/LocalPlayerUtils.h"
#include "engine/platform/Preferences.h"

static std::string SharedCombatKey() { return "nox_chat_sharecombat" + std::to_string(LocalPlayerUtils::uid()); }

int ChatPersistanceUtils::GetLastTimeSharedCombatTS() { return engine::preferences::Integer(SharedCombatKey()); }
void ChatPersistanceUtils::SetSharedCombatTS() { engine::preferences::SetInteger(SharedCombatKey(), Hux::Time::Now()); }
