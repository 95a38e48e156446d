#pragma once

#include <memory>
#include <string>

#include "client/sdk/chat/MessengerMessage.h"

// A message in the player's inbox that the game knows more of than the backend says.
class GameMessage : public Hux::Zentro::BasicMessage {
 public:
  using BasicMessage::BasicMessage;

  virtual std::string GetTitle() const { return Title; }
  virtual std::string GetSubject() const { return Subject; }
  virtual std::string GetShortSubject() const { return ShortSubject; }
  virtual std::string GetBody() const { return BodyWithSubstitution(); }
  std::string BodyWithSubstitution() const override;
  virtual bool HasCTA() const { return !CallToActionButton.empty(); }
  virtual void HandleCTA();  // the player has tapped its button
};

// What the player reads of any message.
class MessageWrapper {
 public:
  explicit MessageWrapper(std::shared_ptr<const Hux::Zentro::MessengerMessage> message);

  const Hux::Zentro::MessengerMessage& Message() const { return *_message; }
  std::string GetTitle() const { return _asGameMessage ? _asGameMessage->GetTitle() : _message->Title; }
  std::string GetSubject() const { return _asGameMessage ? _asGameMessage->GetSubject() : _message->Subject; }
  std::string GetShortSubject() const {
    return _asGameMessage ? _asGameMessage->GetShortSubject() : _message->ShortSubject;
  }
  std::string GetBody() const;  // "" of what has no text

 private:
  std::shared_ptr<const Hux::Zentro::MessengerMessage> _message;
  const GameMessage* _asGameMessage;  // null when it is none
};
