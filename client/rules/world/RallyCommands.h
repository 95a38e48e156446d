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

// Rallies: what the client asks of the world server, its answers, and what it tells unasked.
namespace WorldShared {

struct LaunchRallyCommand {
  std::int64_t uid = 0;
  std::optional<std::string> eid;  // the leader

  static void describe(auto& type) {
    type.field("uid", &LaunchRallyCommand::uid);
    type.field("eid", &LaunchRallyCommand::eid);
  }
};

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
    type.field("uid", &StartRallyCommand::uid);
    type.field("commanderId", &StartRallyCommand::commanderId);
    type.field("armyId", &StartRallyCommand::armyId);
    type.field("commanderLevel", &StartRallyCommand::commanderLevel);
    type.field("commanderHealth", &StartRallyCommand::commanderHealth);
    type.field("commanderTalents", &StartRallyCommand::commanderTalents);
    type.field("pos", &StartRallyCommand::pos);
    type.field("armyPowers", &StartRallyCommand::armyPowers);
    type.field("resources", &StartRallyCommand::resources);
    type.field("maxMarches", &StartRallyCommand::maxMarches);
    type.field("cost", &StartRallyCommand::cost);
    type.field("i", &StartRallyCommand::i);
  }
};

struct StartRallyResponse : Response {
  std::optional<std::string> cost;

  StartRallyResponse() = default;
  explicit StartRallyResponse(std::optional<std::string> cost) : cost(std::move(cost)) {}

  static void describe(auto& type) { type.field("cost", &StartRallyResponse::cost); }
};

struct CancelRallyCommand {
  std::int64_t uid = 0;
  std::optional<std::string> eid;

  static void describe(auto& type) {
    type.field("uid", &CancelRallyCommand::uid);
    type.field("eid", &CancelRallyCommand::eid);
  }
};

struct GetActiveRalliesCommand {
  std::int64_t aid = 0;

  static void describe(auto& type) { type.field("aid", &GetActiveRalliesCommand::aid); }
};

struct GetActiveRalliesResponse : Response {
  std::vector<ActiveRallyData> activeRallies;

  GetActiveRalliesResponse() = default;
  explicit GetActiveRalliesResponse(std::vector<ActiveRallyData> activeRallies)
      : activeRallies(std::move(activeRallies)) {}

  static void describe(auto& type) { type.field("activeRallies", &GetActiveRalliesResponse::activeRallies); }
};

struct GetPendingRalliesCommand {
  std::int64_t aid = 0;

  static void describe(auto& type) { type.field("aid", &GetPendingRalliesCommand::aid); }
};

struct GetPendingRalliesResponse : Response {
  std::vector<ActiveRallyData> pendingRallies;

  GetPendingRalliesResponse() = default;
  explicit GetPendingRalliesResponse(std::vector<ActiveRallyData> pendingRallies)
      : pendingRallies(std::move(pendingRallies)) {}

  static void describe(auto& type) { type.field("pendingRallies", &GetPendingRalliesResponse::pendingRallies); }
};

struct RallyStartedMessage : Message {
  static constexpr std::string_view MSG_TYPE = "rallyStarted";
  std::shared_ptr<EntityData> leaderEntity;
  std::shared_ptr<EntityData> targetEntity;
  std::shared_ptr<ObjectData> targetObject;

  RallyStartedMessage() : Message(MSG_TYPE) {}

  static void describe(auto& type) {
    Message::describe(type);
    type.field("leaderEntity", &RallyStartedMessage::leaderEntity);
    type.field("targetEntity", &RallyStartedMessage::targetEntity);
    type.field("targetObject", &RallyStartedMessage::targetObject);
  }
};

struct RallyCanceledMessage : Message {
  static constexpr std::string_view MSG_TYPE = "rallyCanceled";
  std::string eid;  // the leader
  std::string groupId;

  RallyCanceledMessage() : Message(MSG_TYPE) {}

  static void describe(auto& type) {
    Message::describe(type);
    type.field("eid", &RallyCanceledMessage::eid);
    type.field("groupId", &RallyCanceledMessage::groupId);
  }
};

struct RallyEndedMessage : Message {
  static constexpr std::string_view MSG_TYPE = "rallyEnded";
  std::string winnerEid;
  // EntityData as JSON text.
  std::string attackerEntityBlob;
  std::string defenderEntityBlob;

  RallyEndedMessage() : Message(MSG_TYPE) {}

  static void describe(auto& type) {
    Message::describe(type);
    type.field("winnerEid", &RallyEndedMessage::winnerEid);
    type.field("attackerEntityBlob", &RallyEndedMessage::attackerEntityBlob);
    type.field("defenderEntityBlob", &RallyEndedMessage::defenderEntityBlob);
  }
};

}  // namespace WorldShared
