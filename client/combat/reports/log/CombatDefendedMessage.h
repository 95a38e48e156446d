/*
 * Declares a game message that reads one more field, the attacker's name, from its JSON and gives
 * its ordinary body wherever the substituted body is asked for.
 */
#pragma once

#include <cstdint>
#include <string>

#include "client/social/chat/GameMessage.h"

// Tells the player that their base was attacked and held.
class CombatDefendedMessage : public GameMessage {
 public:
  CombatDefendedMessage(std::int32_t index, const std::string& cdn, const engine::Json& data);

  std::string AttackerName;

  std::string GetTitle() const override;
  std::string GetSubject() const override;
  std::string GetShortSubject() const override;
  std::string GetBody() const override;
  std::string BodyWithSubstitution() const override { return GetBody(); }
};
