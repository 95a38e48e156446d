#pragma once

#include <string>

#include "client/sdk/chat/MessengerMessage.h"

// A message in the player's inbox that the game knows more of than the backend says.
class GameMessage : public Hux::Zentro::BasicMessage {
 public:
  using BasicMessage::BasicMessage;

  virtual std::string GetTitle() const { return Title; }
  virtual std::string GetSubject() const { return Subject; }
  virtual std::string GetShortSubject() const { return ShortSubject; }
  virtual std::string GetBody() const { return Body; }
  virtual void HandleCTA();  // the player has tapped its button
};
