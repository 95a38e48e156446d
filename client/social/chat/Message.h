#pragma once

#include <memory>

#include "client/session/logs/LogEntryData.h"
#include "client/ui/view/GameObjectProperties.h"

namespace SocialActivity {

// One entry in a channel of the chat: so far only what the player was given.
struct Message {
  std::shared_ptr<LogEntryData> logEntry;
  bool isActionable = false;  // it waits for the player, who can claim it
};

struct MessageViewProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const Message> message;
};

}  // namespace SocialActivity
