#pragma once

#include <cstdint>
#include <string>

#include "client/social/chat/GameMessage.h"

// An alliance would like to have the player.
class AllianceInviteMessage : public GameMessage {
 public:
  AllianceInviteMessage(std::int32_t index, const std::string& cdn, const Json& data);
  std::int64_t GetAid() const { return aid; }
  bool HasCTA() const override;
  void HandleCTA() override;  // he comes

  std::int64_t aid;
};

// Somebody would like to come into the player's alliance.
class AllianceRequestMessage : public GameMessage {
 public:
  AllianceRequestMessage(std::int32_t index, const std::string& cdn, const Json& data);
  bool HasCTA() const override;
  void HandleCTA() override;  // he may

  std::int64_t aid;
  std::string inviteId;  // of his request; empty where the backend does not tell
};

// Whom the player has invited says yes, or no.
class AllianceInviteResultMessage : public GameMessage {
 public:
  AllianceInviteResultMessage(std::int32_t index, const std::string& cdn, const Json& data);
  std::string GetBody() const override;

  std::string SenderName, AllianceName;
};

// Who holds which sacred site after an event: a line for each.
class SacredSiteEndMessage : public Hux::Zentro::BasicMessage {
 public:
  using BasicMessage::BasicMessage;
  std::string BodyWithSubstitution() const override;
};
