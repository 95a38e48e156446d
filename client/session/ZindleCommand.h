#pragma once

#include <cstdint>
#include <string>

#include "client/core/runtime/Action.h"
#include "engine/core/Class.h"

// A change that the player makes to what he owns. It counts here at once, and goes to the game server, which decides.
// Each is a class below Zindle::, by whose name the server knows it. Its described fields are sent, and no others:
//
//   namespace Zindle::Region {
//   struct MoveBuilding : ZindleCommand {
//     std::string entityId;
//     bool ExecuteClient() override;
//     static void describe(auto& type) { type.field("entityId", &MoveBuilding::entityId); }
//   };
//   }
//   REGISTER_CLASS(Zindle::Region::MoveBuilding, ZindleCommand);   // in MoveBuilding.cpp
struct ZindleCommand {
  std::int64_t uid;         // who commands
  std::string tid;          // tells the server's reply from others
  std::int64_t nowMS;       // when; both sides reckon from this moment
  Hux::Action<> onRefused;  // by the server; not sent

  ZindleCommand();
  virtual ~ZindleCommand() = default;

  // Changes what is known here. False drops the command: it is not sent. So does what it throws, which reaches the
  // caller of QueueCommand; look up, check and pay first, so that nothing has changed by then.
  virtual bool ExecuteClient() = 0;
  // The server's reply: what went wrong, or nothing, and what it tells, or null.
  virtual void HandleResponse(const std::string& /*err*/, const engine::Json& /*data*/) {}

  std::string ClassName() const;        // "Zindle.Region.MoveBuilding"
  std::string type() const;             // "Region/MoveBuilding"
  std::string ToText() const;           // the fields, as JSON
  const engine::Class& Described() const;  // throws for a class that is not registered

  static void describe(auto& type) {
    Fields<&ZindleCommand::uid, &ZindleCommand::tid, &ZindleCommand::nowMS>(type);
  }
};
