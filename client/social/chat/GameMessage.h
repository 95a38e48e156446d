#pragma once

#include <memory>
#include <string>

#include "client/sdk/chat/MessengerMessage.h"

// An inbox message for which the client has texts or actions of its own.
class GameMessage : public Hux::Zentro::BasicMessage {
 public:
  using BasicMessage::BasicMessage;

  virtual std::string GetTitle() const { return Title; }
  virtual std::string GetSubject() const { return Subject; }
  virtual std::string GetShortSubject() const { return ShortSubject; }
  virtual std::string GetBody() const { return Body; }
  std::string BodyWithSubstitution() const override;
  virtual void HandleCTA();  // does what the message asks for
};

// The texts of any inbox message.
class MessageWrapper {
 public:
  explicit MessageWrapper(std::shared_ptr<const Hux::Zentro::MessengerMessage> message);

  const Hux::Zentro::MessengerMessage& Message() const { return *_message; }
  std::string GetTitle() const { return _asGameMessage ? _asGameMessage->GetTitle() : _message->Title; }
  std::string GetSubject() const { return _asGameMessage ? _asGameMessage->GetSubject() : _message->Subject; }
  std::string GetShortSubject() const {
    return _asGameMessage ? _asGameMessage->GetShortSubject() : _message->ShortSubject;
  }
  std::string GetBody() const;  // with placeholders for the values sent with the message; "" if there is no text

 private:
  std::shared_ptr<const Hux::Zentro::MessengerMessage> _message;
  const GameMessage* _asGameMessage;  // the same message; null if it isn't a GameMessage
};
