/*
 * Carries the data of commands, one response and two messages as plain structs without game logic.
 * Each struct has a static `describe` that hands pointers to its members to a description object
 * supplied by the caller. A member that is missing from that list is not described, so the two
 * have to be changed together. Numbers start at 0 and optional strings start out empty, which
 * keeps an absent text distinct from an empty one.
 */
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

// Commands about players, alliances and trade.
namespace WorldShared {

// Holds the level itself, not the number of levels gained, as far as its single plain field can
// tell; uid and aid are separate 64-bit numbers that the compiler will not keep apart.
struct PlayerLevelUpCommand {
  std::int64_t uid = 0;
  std::int64_t aid = 0;
  std::int32_t level = 0;

  static void describe(auto& type) {
    Fields<&PlayerLevelUpCommand::uid, &PlayerLevelUpCommand::aid, &PlayerLevelUpCommand::level>(type);
  }
};

struct UpdatePlayerNameCommand {
  std::int64_t uid = 0;
  // Without a value there is no name at all, which differs from a name of no characters.
  std::optional<std::string> name;

  static void describe(auto& type) { Fields<&UpdatePlayerNameCommand::uid, &UpdatePlayerNameCommand::name>(type); }
};

struct UpdatePlayerAllianceCommand {
  std::int64_t uid = 0;
  std::int64_t aid = 0;
  // Can be absent, whereas `badge` and `allianceLevel` cannot: they read 0 if nobody set them.
  std::optional<std::string> tag;
  std::int32_t badge = 0;
  std::int32_t allianceLevel = 0;

  static void describe(auto& type) {
    Fields<&UpdatePlayerAllianceCommand::uid, &UpdatePlayerAllianceCommand::aid, &UpdatePlayerAllianceCommand::tag,
           &UpdatePlayerAllianceCommand::badge, &UpdatePlayerAllianceCommand::allianceLevel>(type);
  }
};

struct SetUserBuffsCommand {
  // Has to be defined before BuffData, which holds one by value and therefore needs the complete
  // type.
  struct BuffParamData {
    std::optional<std::string> type;
    std::optional<std::string> stat;
    std::optional<std::string> tags;
    std::optional<std::string> redeemers;

    static void describe(auto& type) {
      // Inside this function plain `type` is the parameter, which hides the member of the same
      // name; the qualified `BuffParamData::type` reaches the member.
      Fields<&BuffParamData::type, &BuffParamData::stat, &BuffParamData::tags, &BuffParamData::redeemers>(type);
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
      Fields<&BuffData::id>(type);
      // These four fields get a short tag besides their name. Within this struct the tags must
      // stay distinct to tell the fields apart.
      type.field("expire", &BuffData::expire).tag("e");
      type.field("count", &BuffData::count).tag("c");
      type.field("sources", &BuffData::sources).tag("s");
      type.field("paramData", &BuffData::paramData).tag("p");
      Fields<&BuffData::value, &BuffData::valueType>(type);
    }
  };

  std::int64_t uid = 0;
  // Each buff is held by value, so copying the command copies the whole list with its tables.
  std::vector<BuffData> buffs;

  static void describe(auto& type) { Fields<&SetUserBuffsCommand::uid, &SetUserBuffsCommand::buffs>(type); }
};

struct VerifyBuffSourceValid {
  std::int64_t aid = 0;
  // A list, despite the singular name; it may be empty.
  std::vector<std::string> source;

  static void describe(auto& type) { Fields<&VerifyBuffSourceValid::aid, &VerifyBuffSourceValid::source>(type); }
};

struct LevelUpAllianceCommand {
  std::int64_t aid = 0;
  std::int32_t allianceLevel = 0;

  static void describe(auto& type) {
    Fields<&LevelUpAllianceCommand::aid, &LevelUpAllianceCommand::allianceLevel>(type);
  }
};

struct DisbandAllianceCommand {
  std::int64_t uid = 0;
  std::int64_t aid = 0;

  static void describe(auto& type) { Fields<&DisbandAllianceCommand::uid, &DisbandAllianceCommand::aid>(type); }
};

struct VerifyLeaveAllianceCommand {
  std::int64_t uid = 0;
  std::int64_t aid = 0;

  static void describe(auto& type) { Fields<&VerifyLeaveAllianceCommand::uid, &VerifyLeaveAllianceCommand::aid>(type); }
};

// The explicit constructor keeps a bare bool from turning into a response by accident. Declaring
// it suppresses the implicit default constructor, which is why that one is declared too.
struct VerifyCanLeaveAllianceResponse : Response {
  bool canLeave = false;

  VerifyCanLeaveAllianceResponse() = default;
  explicit VerifyCanLeaveAllianceResponse(bool canLeave) : canLeave(canLeave) {}

  // Lists only the field added here and, unlike the messages below, does not call a `describe` of
  // its base.
  static void describe(auto& type) { Fields<&VerifyCanLeaveAllianceResponse::canLeave>(type); }
};

struct ClaimAllianceHomeCommand {
  // Names the entity by id alone, while HomeClaimedMessage holds a pointer to the entity's data.
  std::optional<std::string> eid;
  std::int64_t aid = 0;
  std::int32_t allianceLevel = 0;

  static void describe(auto& type) {
    Fields<&ClaimAllianceHomeCommand::eid, &ClaimAllianceHomeCommand::aid, &ClaimAllianceHomeCommand::allianceLevel>(
        type);
  }
};

struct AbandonAllianceHomeCommand {
  std::optional<std::string> eid;
  std::int64_t aid = 0;

  static void describe(auto& type) { Fields<&AbandonAllianceHomeCommand::eid, &AbandonAllianceHomeCommand::aid>(type); }
};

// The constructor passes MSG_TYPE to the base, so an instance has its type from the start and
// callers need not set it.
struct HomeClaimedMessage : Message {
  static constexpr std::string_view MSG_TYPE = "homeClaimed";
  // Null until it is assigned, so check it before use.
  std::shared_ptr<EntityData> claimedEntity;

  HomeClaimedMessage() : Message(MSG_TYPE) {}

  static void describe(auto& type) {
    // The fields of the base come first; without this call they would be left out of the
    // description.
    Message::describe(type);
    Fields<&HomeClaimedMessage::claimedEntity>(type);
  }
};

// Built like HomeClaimedMessage, but with its own type string and field name, so neither can stand
// in for the other.
struct HomeAbandonedMessage : Message {
  static constexpr std::string_view MSG_TYPE = "homeAbandoned";
  std::shared_ptr<EntityData> abandonedEntity;

  HomeAbandonedMessage() : Message(MSG_TYPE) {}

  static void describe(auto& type) {
    Message::describe(type);
    Fields<&HomeAbandonedMessage::abandonedEntity>(type);
  }
};

// Has the same single field as the next two commands; the separate types are what distinguishes
// them.
struct DeactivateNUEPlayerCommand {
  std::int64_t uid = 0;

  static void describe(auto& type) { Fields<&DeactivateNUEPlayerCommand::uid>(type); }
};

struct LimboPlayerCommand {
  std::int64_t uid = 0;

  static void describe(auto& type) { Fields<&LimboPlayerCommand::uid>(type); }
};

struct RestartPlayerClientCommand {
  std::int64_t uid = 0;

  static void describe(auto& type) { Fields<&RestartPlayerClientCommand::uid>(type); }
};

struct SetBotProfileCommand {
  std::int64_t uid = 0;
  std::optional<std::string> profileId;
  std::optional<std::string> armyId;
  // A second player id next to `uid`; both are plain 64-bit numbers, so swapping them would go
  // unnoticed by the compiler.
  std::int64_t uidToSpawnAround = 0;

  static void describe(auto& type) {
    Fields<&SetBotProfileCommand::uid, &SetBotProfileCommand::profileId, &SetBotProfileCommand::armyId,
           &SetBotProfileCommand::uidToSpawnAround>(type);
  }
};

// Commands of the trading post. Their user ids are strings.
struct TradeOrderCommand {
  std::optional<std::string> eid;
  // Text here, so the numeric `uid` of the commands above has to be converted before it is
  // assigned.
  std::optional<std::string> uid;
  std::int32_t id = 0;
  Table<std::int32_t> reqs;

  static void describe(auto& type) {
    Fields<&TradeOrderCommand::eid, &TradeOrderCommand::uid, &TradeOrderCommand::id, &TradeOrderCommand::reqs>(type);
  }
};

// Identifies an order by the same three fields as TradeOrderCommand, but has no `reqs`.
struct ClaimOrderCommand {
  std::optional<std::string> eid;
  std::optional<std::string> uid;
  std::int32_t id = 0;

  static void describe(auto& type) {
    Fields<&ClaimOrderCommand::eid, &ClaimOrderCommand::uid, &ClaimOrderCommand::id>(type);
  }
};

}  // namespace WorldShared
