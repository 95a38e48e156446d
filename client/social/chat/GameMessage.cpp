/*
 * Supplies the body texts of inbox messages, with a fallback for types that have none.
 */
#include "client/social/chat/GameMessage.h"

#include "client/core/runtime/Debug.h"
#include "client/core/text/Localizer.h"
#include "client/social/PlayerNameUtils.h"

// Fills in the values, and closes style tags that names of players and alliances may leave open.
std::string GameMessage::BodyWithSubstitution() const {
  if (ExtraData.IsNull()) return Body;
  auto values = Flatten(ExtraData);
  // Only the values are formatted, so tags in Body itself stay as they are. A value "[b]Bo"
  // becomes "[b]Bo[-][/b]".
  for (auto& [key, value] : values) value = PlayerNameUtils::UIFormat(value);
  return Hux::Localizer::Substitute(Body, values);
}

void GameMessage::HandleCTA() { Hux::Debug::Log("Not Implemented"); }

MessageWrapper::MessageWrapper(std::shared_ptr<const Hux::Zentro::MessengerMessage> message)
    : _message(std::move(message)), _asGameMessage(dynamic_cast<const GameMessage*>(_message.get())) {}

std::string MessageWrapper::GetBody() const {
  if (_asGameMessage) return _asGameMessage->GetBody();
  // Message types without a body fail this cast and give "".
  const auto* text = dynamic_cast<const Hux::Zentro::BasicMessage*>(_message.get());
  return text ? text->Body : "";
}
