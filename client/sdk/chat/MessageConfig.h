#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Json.h"

namespace Hux::Zentro {

class MessengerMessage;

struct MessageConfig {
  // Creates messages of one type: MessageTypeMapping["combat_defended"] = MessageConfig::Make<CombatDefendedMessage>
  using Maker = std::shared_ptr<MessengerMessage> (*)(std::int32_t index, const std::string& cdn,
                                                      const engine::Json& data);
  template <class Message>
  static std::shared_ptr<MessengerMessage> Make(std::int32_t index, const std::string& cdn, const engine::Json& data) {
    return std::make_shared<Message>(index, cdn, data);
  }

  std::map<std::string, Maker> MessageTypeMapping = DefaultMapping();  // by the backend's message type
  std::vector<engine::Json> FakeMessages;                              // added to the inbox

 private:
  static std::map<std::string, Maker> DefaultMapping();
};

}  // namespace Hux::Zentro
