#include "client/social/chat/GameMessage.h"

#include "client/core/runtime/Debug.h"

void GameMessage::HandleCTA() { Hux::Debug::Log("Not Implemented"); }
