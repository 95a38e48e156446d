#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/data/Table.h"
#include "client/rules/world/EntityData.h"
#include "client/rules/world/Request.h"

// Players, alliances and trade.
namespace WorldShared {

struct PlayerLevelUpCommand {
  std::int64_t uid = 0;
  std::int64_t aid = 0;
  std::int32_t level = 0;

  static void describe(auto& type) {
    type.field("uid", &PlayerLevelUpCommand::uid);
    type.field("aid", &PlayerLevelUpCommand::aid);
    type.field("level", &PlayerLevelUpCommand::level);
  }
};

struct UpdatePlayerNameCommand {
  std::int64_t uid = 0;
  std::optional<std::string> name;

  static void describe(auto& type) {
    type.field("uid", &UpdatePlayerNameCommand::uid);
    type.field("name", &UpdatePlayerNameCommand::name);
  }
};

struct UpdatePlayerAllianceCommand {
  std::int64_t uid = 0;
  std::int64_t aid = 0;
  std::optional<std::string> tag;
  std::int32_t badge = 0;
  std::int32_t allianceLevel = 0;

  static void describe(auto& type) {
    type.field("uid", &UpdatePlayerAllianceCommand::uid);
    type.field("aid", &UpdatePlayerAllianceCommand::aid);
    type.field("tag", &UpdatePlayerAllianceCommand::tag);
    type.field("badge", &UpdatePlayerAllianceCommand::badge);
    type.field("allianceLevel", &UpdatePlayerAllianceCommand::allianceLevel);
  }
};

struct SetUserBuffsCommand {
  struct BuffParamData {
    std::optional<std::string> type;
    std::optional<std::string> stat;
    std::optional<std::string> tags;
    std::optional<std::string> redeemers;

    static void describe(auto& type) {
      type.field("type", &BuffParamData::type);
      type.field("stat", &BuffParamData::stat);
      type.field("tags", &BuffParamData::tags);
      type.field("redeemers", &BuffParamData::redeemers);
    }
  };

  struct BuffData {
    std::optional<std::string> id;
    std::int64_t expire = 0;
    std::int32_t count = 0;
    Table<std::int32_t> sources;
    BuffParamData paramData;
    std::int32_t value = 0;
    std::optional<std::string> valueType;

    static void describe(auto& type) {
      type.field("id", &BuffData::id);
      type.field("expire", &BuffData::expire).tag("e");
      type.field("count", &BuffData::count).tag("c");
      type.field("sources", &BuffData::sources).tag("s");
      type.field("paramData", &BuffData::paramData).tag("p");
      type.field("value", &BuffData::value);
      type.field("valueType", &BuffData::valueType);
    }
  };

  std::int64_t uid = 0;
  std::vector<BuffData> buffs;

  static void describe(auto& type) {
    type.field("uid", &SetUserBuffsCommand::uid);
    type.field("buffs", &SetUserBuffsCommand::buffs);
  }
};

struct VerifyBuffSourceValid {
  std::int64_t aid = 0;
  std::vector<std::string> source;

  static void describe(auto& type) {
    type.field("aid", &VerifyBuffSourceValid::aid);
    type.field("source", &VerifyBuffSourceValid::source);
  }
};

struct LevelUpAllianceCommand {
  std::int64_t aid = 0;
  std::int32_t allianceLevel = 0;

  static void describe(auto& type) {
    type.field("aid", &LevelUpAllianceCommand::aid);
    type.field("allianceLevel", &LevelUpAllianceCommand::allianceLevel);
  }
};

struct DisbandAllianceCommand {
  std::int64_t uid = 0;
  std::int64_t aid = 0;

  static void describe(auto& type) {
    type.field("uid", &DisbandAllianceCommand::uid);
    type.field("aid", &DisbandAllianceCommand::aid);
  }
};

struct VerifyLeaveAllianceCommand {
  std::int64_t uid = 0;
  std::int64_t aid = 0;

  static void describe(auto& type) {
    type.field("uid", &VerifyLeaveAllianceCommand::uid);
    type.field("aid", &VerifyLeaveAllianceCommand::aid);
  }
};

struct VerifyCanLeaveAllianceResponse : Response {
  bool canLeave = false;

  VerifyCanLeaveAllianceResponse() = default;
  explicit VerifyCanLeaveAllianceResponse(bool canLeave) : canLeave(canLeave) {}

  static void describe(auto& type) { type.field("canLeave", &VerifyCanLeaveAllianceResponse::canLeave); }
};

struct ClaimAllianceHomeCommand {
  std::optional<std::string> eid;
  std::int64_t aid = 0;
  std::int32_t allianceLevel = 0;

  static void describe(auto& type) {
    type.field("eid", &ClaimAllianceHomeCommand::eid);
    type.field("aid", &ClaimAllianceHomeCommand::aid);
    type.field("allianceLevel", &ClaimAllianceHomeCommand::allianceLevel);
  }
};

struct AbandonAllianceHomeCommand {
  std::optional<std::string> eid;
  std::int64_t aid = 0;

  static void describe(auto& type) {
    type.field("eid", &AbandonAllianceHomeCommand::eid);
    type.field("aid", &AbandonAllianceHomeCommand::aid);
  }
};

struct HomeClaimedMessage : Message {
  static constexpr std::string_view MSG_TYPE = "homeClaimed";
  std::shared_ptr<EntityData> claimedEntity;

  HomeClaimedMessage() : Message(MSG_TYPE) {}

  static void describe(auto& type) {
    Message::describe(type);
    type.field("claimedEntity", &HomeClaimedMessage::claimedEntity);
  }
};

struct HomeAbandonedMessage : Message {
  static constexpr std::string_view MSG_TYPE = "homeAbandoned";
  std::shared_ptr<EntityData> abandonedEntity;

  HomeAbandonedMessage() : Message(MSG_TYPE) {}

  static void describe(auto& type) {
    Message::describe(type);
    type.field("abandonedEntity", &HomeAbandonedMessage::abandonedEntity);
  }
};

struct DeactivateNUEPlayerCommand {
  std::int64_t uid = 0;

  static void describe(auto& type) { type.field("uid", &DeactivateNUEPlayerCommand::uid); }
};

struct LimboPlayerCommand {
  std::int64_t uid = 0;

  static void describe(auto& type) { type.field("uid", &LimboPlayerCommand::uid); }
};

struct RestartPlayerClientCommand {
  std::int64_t uid = 0;

  static void describe(auto& type) { type.field("uid", &RestartPlayerClientCommand::uid); }
};

struct SetBotProfileCommand {
  std::int64_t uid = 0;
  std::optional<std::string> profileId;
  std::optional<std::string> armyId;
  std::int64_t uidToSpawnAround = 0;

  static void describe(auto& type) {
    type.field("uid", &SetBotProfileCommand::uid);
    type.field("profileId", &SetBotProfileCommand::profileId);
    type.field("armyId", &SetBotProfileCommand::armyId);
    type.field("uidToSpawnAround", &SetBotProfileCommand::uidToSpawnAround);
  }
};

// The trading post. Here a uid is a text.
struct TradeOrderCommand {
  std::optional<std::string> eid;
  std::optional<std::string> uid;
  std::int32_t id = 0;
  Table<std::int32_t> reqs;

  static void describe(auto& type) {
    type.field("eid", &TradeOrderCommand::eid);
    type.field("uid", &TradeOrderCommand::uid);
    type.field("id", &TradeOrderCommand::id);
    type.field("reqs", &TradeOrderCommand::reqs);
  }
};

struct ClaimOrderCommand {
  std::optional<std::string> eid;
  std::optional<std::string> uid;
  std::int32_t id = 0;

  static void describe(auto& type) {
    type.field("eid", &ClaimOrderCommand::eid);
    type.field("uid", &ClaimOrderCommand::uid);
    type.field("id", &ClaimOrderCommand::id);
  }
};

}  // namespace WorldShared
