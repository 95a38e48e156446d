#pragma once

#include <cstdint>
#include <string>

#include "client/social/chat/GameMessage.h"

// An alliance invites the player.
class AllianceInviteMessage : public GameMessage {
 public:
  AllianceInviteMessage(std::int32_t index, const std::string& cdn, const Json& data);
  std::int64_t GetAid() const { return aid; }
  void HandleCTA() override;  // accepts the invitation

  std::int64_t aid;
};

// A player asks to join the local player's alliance.
class AllianceRequestMessage : public GameMessage {
 public:
  AllianceRequestMessage(std::int32_t index, const std::string& cdn, const Json& data);
  void HandleCTA() override;  // accepts the request

  std::int64_t aid;
  std::string inviteId;  // id of the request; empty if the backend doesn't send it
};

// A player has accepted or declined the local player's invitation.
class AllianceInviteResultMessage : public GameMessage {
 public:
  AllianceInviteResultMessage(std::int32_t index, const std::string& cdn, const Json& data);
  std::string GetBody() const override;
  std::string BodyWithSubstitution() const override { return GetBody(); }

  std::string SenderName, AllianceName;
};

// Lists which alliance holds each sacred site after an event, one site per line.
class SacredSiteEndMessage : public Hux::Zentro::BasicMessage {
 public:
  using BasicMessage::BasicMessage;
  std::string BodyWithSubstitution() const override;
};
