#pragma once

#include <cstdint>
#include <string>

#include "client/core/runtime/Action.h"
#include "engine/core/Class.h"

// A change that the player makes to what they own. It takes effect here immediately, and is sent to the game server,
// which decides. Each command is a class below Zindle::, which the server knows by its name. Only its described fields
// are sent:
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
  std::int64_t uid;         // the player who gives the command
  std::string tid;          // identifies the server's reply
  std::int64_t nowMS;       // time of the command, used by both client and server
  Hux::Action<> onRefused;  // called when the server refuses the command; not part of the request

  ZindleCommand();
  virtual ~ZindleCommand() = default;

  // Applies the change on this client. If it returns false or throws, the command is dropped and not sent. Exceptions
  // reach the caller of QueueCommand, so look up, check and pay before changing anything.
  virtual bool ExecuteClient() = 0;
  bool CallExecuteClient() { return ExecuteClient(); }
  // Receives the server's reply: an error (empty on success), and the data, which may be null.
  virtual void HandleResponse(const std::string& /*err*/, const engine::Json& /*data*/) {}

  std::string ClassName() const;                  // "Zindle.Region.MoveBuilding"
  std::string type() const;                       // "Region/MoveBuilding"
  std::string ToText() const;                     // the fields, as JSON
  const engine::Class& ClassDescription() const;  // throws for a class that is not registered

  static void describe(auto& type) { Fields<&ZindleCommand::uid, &ZindleCommand::tid, &ZindleCommand::nowMS>(type); }
};
