/*
 * Plain data types that carry rally traffic between client and server; they hold values and do no
 * checking of their own. Each one passes pointers to its members to `Fields` through a `describe`
 * template, so a new member must be added there as well or code that works through `describe` will
 * not see it. Messages also hand their MSG_TYPE to the `Message` base and describe the base's
 * fields before their own, while responses describe only the members they add.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/rules/data/HexPos.h"
#include "client/rules/data/Table.h"
#include "client/rules/world/ActiveRallyData.h"
#include "client/rules/world/EntityData.h"
#include "client/rules/world/ObjectData.h"
#include "client/rules/world/Request.h"

// Rallies: commands to the world server, its responses, and the messages that it sends on its own.
namespace WorldShared {

struct LaunchRallyCommand {
  std::int64_t uid = 0;
  // Starts out absent, which is a different state from an empty string.
  std::optional<std::string> eid;  // id of the leading army

  static void describe(auto& type) { Fields<&LaunchRallyCommand::uid, &LaunchRallyCommand::eid>(type); }
};

// Describes the leader, the army, the place and the costs in one flat command. Numbers start at 0
// and the two ids start absent, so a sender that forgets a member gets no error from this type.
struct StartRallyCommand {
  std::int64_t uid = 0;
  std::optional<std::string> commanderId;
  std::optional<std::string> armyId;
  std::int32_t commanderLevel = 0;
  float commanderHealth = 0;
  Table<std::int32_t> commanderTalents;
  HexPos pos;
  Table<std::int32_t> armyPowers;
  Table<std::int32_t> resources;
  std::int32_t maxMarches = 0;
  std::int32_t cost = 0;
  std::int32_t i = 0;

  static void describe(auto& type) {
    Fields<&StartRallyCommand::uid, &StartRallyCommand::commanderId, &StartRallyCommand::armyId,
           &StartRallyCommand::commanderLevel, &StartRallyCommand::commanderHealth,
           &StartRallyCommand::commanderTalents, &StartRallyCommand::pos, &StartRallyCommand::armyPowers,
           &StartRallyCommand::resources, &StartRallyCommand::maxMarches, &StartRallyCommand::cost,
           &StartRallyCommand::i>(type);
  }
};

struct StartRallyResponse : Response {
  // Optional text, unlike the 32-bit integer `cost` of StartRallyCommand, so the two cannot be
  // assigned to each other without a conversion.
  std::optional<std::string> cost;

  // Has to be spelled out, because the constructor below suppresses the implicit default one, and
  // a response needs to exist before its fields can be filled in.
  StartRallyResponse() = default;
  explicit StartRallyResponse(std::optional<std::string> cost) : cost(std::move(cost)) {}

  static void describe(auto& type) { Fields<&StartRallyResponse::cost>(type); }
};

struct CancelRallyCommand {
  std::int64_t uid = 0;
  std::optional<std::string> eid;

  static void describe(auto& type) { Fields<&CancelRallyCommand::uid, &CancelRallyCommand::eid>(type); }
};

struct GetActiveRalliesCommand {
  // Id of the alliance. The default of 0 is the value for which
  // RallyUtils::IsAllowedToStartRallies returns false.
  std::int64_t aid = 0;

  static void describe(auto& type) { Fields<&GetActiveRalliesCommand::aid>(type); }
};

struct GetActiveRalliesResponse : Response {
  std::vector<ActiveRallyData> activeRallies;

  GetActiveRalliesResponse() = default;
  // Takes the list by value and moves it into place, so a caller that passes a temporary or uses
  // std::move avoids copying the rallies.
  explicit GetActiveRalliesResponse(std::vector<ActiveRallyData> activeRallies)
      : activeRallies(std::move(activeRallies)) {}

  static void describe(auto& type) { Fields<&GetActiveRalliesResponse::activeRallies>(type); }
};

struct GetPendingRalliesCommand {
  std::int64_t aid = 0;

  static void describe(auto& type) { Fields<&GetPendingRalliesCommand::aid>(type); }
};

struct GetPendingRalliesResponse : Response {
  // Has the same element type as `activeRallies` in GetActiveRalliesResponse but a different
  // member name, so the two responses are not interchangeable when described.
  std::vector<ActiveRallyData> pendingRallies;

  GetPendingRalliesResponse() = default;
  explicit GetPendingRalliesResponse(std::vector<ActiveRallyData> pendingRallies)
      : pendingRallies(std::move(pendingRallies)) {}

  static void describe(auto& type) { Fields<&GetPendingRalliesResponse::pendingRallies>(type); }
};

struct RallyStartedMessage : Message {
  static constexpr std::string_view MSG_TYPE = "rallyStarted";
  // All three pointers are null until filled in, and nothing here ties them together, so test each
  // one before use. Copies of the message share the same entities instead of duplicating them.
  std::shared_ptr<EntityData> leaderEntity;
  std::shared_ptr<EntityData> targetEntity;
  std::shared_ptr<ObjectData> targetObject;

  RallyStartedMessage() : Message(MSG_TYPE) {}

  static void describe(auto& type) {
    Message::describe(type);
    Fields<&RallyStartedMessage::leaderEntity, &RallyStartedMessage::targetEntity, &RallyStartedMessage::targetObject>(
        type);
  }
};

struct RallyCanceledMessage : Message {
  // Refers to a string literal, which lives as long as the program, so views of it never dangle.
  static constexpr std::string_view MSG_TYPE = "rallyCanceled";
  std::string eid;  // id of the leading army
  std::string groupId;

  RallyCanceledMessage() : Message(MSG_TYPE) {}

  static void describe(auto& type) {
    Message::describe(type);
    Fields<&RallyCanceledMessage::eid, &RallyCanceledMessage::groupId>(type);
  }
};

struct RallyIncomingMessage : Message {
  static constexpr std::string_view MSG_TYPE = "rallyIncoming";
  // Both entities may be null. With an empty `targetName` the name has to come from `rallyTarget`,
  // so check that pointer first.
  std::shared_ptr<EntityData> rallyTarget;
  std::shared_ptr<EntityData> rallyInitiator;  // the rally's leader
  std::string targetName;                      // empty: the player's name in `rallyTarget`

  RallyIncomingMessage() : Message(MSG_TYPE) {}

  static void describe(auto& type) {
    Message::describe(type);
    Fields<&RallyIncomingMessage::rallyTarget, &RallyIncomingMessage::rallyInitiator,
           &RallyIncomingMessage::targetName>(type);
  }
};

struct ControlPointClaimedMessage : Message {
  static constexpr std::string_view MSG_TYPE = "controlPointClaimed";
  // Null until filled in; check the entity's type to tell the two kinds of place apart.
  std::shared_ptr<EntityData> controlPoint;  // or a sacred site

  ControlPointClaimedMessage() : Message(MSG_TYPE) {}

  static void describe(auto& type) {
    Message::describe(type);
    Fields<&ControlPointClaimedMessage::controlPoint>(type);
  }
};

struct RallyEndedMessage : Message {
  static constexpr std::string_view MSG_TYPE = "rallyEnded";
  std::string winnerEid;
  // EntityData as JSON text.
  std::string attackerEntityBlob;
  // Text, not a shared EntityData as in the other messages, so it must be parsed before its fields
  // can be read. It is empty by default, which is not valid JSON.
  std::string defenderEntityBlob;

  RallyEndedMessage() : Message(MSG_TYPE) {}

  static void describe(auto& type) {
    Message::describe(type);
    Fields<&RallyEndedMessage::winnerEid, &RallyEndedMessage::attackerEntityBlob,
           &RallyEndedMessage::defenderEntityBlob>(type);
  }
};

}  // namespace WorldShared
