#pragma once

#include <string>

#include "client/core/data/Dot.h"

// A message in the player's inbox. Kinds of their own say more than what the backend sends.
class GameMessage {
 public:
  GameMessage(std::int32_t /*index*/, const std::string& /*cdn*/, const engine::Json& data)
      : Title(Hux::Dot::Loc("title", data)),
        Subject(Hux::Dot::Loc("subject", data)),
        ShortSubject(Hux::Dot::Loc("short_subject", data)),
        Body(Hux::Dot::String("body", data)) {}
  virtual ~GameMessage() = default;

  virtual std::string GetTitle() const { return Title; }
  virtual std::string GetSubject() const { return Subject; }
  virtual std::string GetShortSubject() const { return ShortSubject; }
  virtual std::string GetBody() const { return Body; }

  std::string Title, Subject, ShortSubject, Body;
};
