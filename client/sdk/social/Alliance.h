#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "client/core/data/Dot.h"
#include "client/core/data/Id.h"
#include "client/sdk/goods/ResourcesStatus.h"
#include "client/sdk/social/AlliancesConfig.h"
#include "engine/core/Json.h"

// Times are in seconds of the server's clock.
namespace Hux::Zentro {

// A statistic of a player or an alliance. Callers choose the type to read it as.
class AllianceStatValue {
 public:
  AllianceStatValue(const engine::Json& parent, std::string_view name) : value_(Dot::Find(name, parent)) {}

  std::int32_t intValue() const { return Dot::Integer("", value_); }
  float floatValue() const { return Dot::Single("", value_); }
  std::string stringValue() const { return Dot::String("", value_); }
  engine::Json jsonValue() const { return Dot::Object("", value_); }

 private:
  engine::Json value_;
};

// All statistics of a player, such as the level "lvl", or of an alliance. Missing ones read as 0 and "".
class AllianceStats {
 public:
  AllianceStats() = default;
  explicit AllianceStats(engine::Json table) : table_(std::move(table)) {}

  bool Has(std::string_view name) const { return table_.Has(name); }
  AllianceStatValue operator[](std::string_view name) const { return {table_, name}; }
  void Set(std::string_view name, engine::Json value);  // does not change the response that the statistics came from

 private:
  engine::Json table_;
};

// A member of an alliance. Updates change this record in place, so callers can keep it.
struct AllianceMember {
  Id uid;
  std::string name;
  std::string rank;
  std::int32_t lastLogin = 0, lastActive = 0, joinTime = 0;
  // Earliest time of the member's next donation request, and earliest start of alliance events that they can join.
  std::int32_t earliestDonationRequest = 0, earliestAllianceEvent = 0;
  AllianceStats stats;
  AllianceRank::Entitlements entitlements;  // null while the rank is unknown

  AllianceMember() = default;
  explicit AllianceMember(const engine::Json& data) { ParseData(data); }

  // Missing fields get their default values. Without a table, only the statistics and entitlements are cleared.
  void ParseData(const engine::Json& data);
  void SetRankData(const AllianceRank& data) { entitlements = data.entitlements; }
  bool IsLocal() const;  // whether this is the local player
  std::int32_t GetLevel() const { return stats.Has("lvl") ? stats["lvl"].intValue() : 1; }
  bool HasEntitlement(std::string_view entitlement) const;
  bool IsOwner() const { return HasEntitlement("ownership"); }
};

// Screens should store the alliance's id, and look it up in AlliancesDB whenever they render: an update can create a
// new record, which takes over the members. Averages and sums of a statistic only count members who have it and are at
// least of the given level.
struct Alliance {
  using Member = std::shared_ptr<AllianceMember>;

  Id aid;
  std::string name, cid, tag, faction;
  std::string msg;  // announcement by its leaders
  std::string language, locale, localizedCountry, geo;
  std::int32_t creationTime = 0;
  std::string pubType;                        // see AlliancesConfig::pubTypes
  bool aveTog = true;                         // whether every member can start alliance events, not only the leaders
  engine::Json data = engine::Json::Table();  // data stored by screens; see AllianceUtils
  std::int32_t numMembers = 0;                // also set if the members themselves were not sent
  std::vector<std::string> kickedMembers;     // user IDs
  bool isUserBanned = false;                  // whether the local player is banned
  AllianceStats stats;
  ResourcesStatus resourcesStatus;
  engine::Json mjr = engine::Json::Table();  // minimum values for new members, by path such as "gamestats.pcs"

  Alliance() = default;
  explicit Alliance(const engine::Json& data) { Parse(data); }
  static bool IsValid(const engine::Json& data);

  void Parse(const engine::Json& data);  // replaces everything, including the members

  // ---- Members
  const std::vector<Member>& members() const { return members_; }
  void AddMembers(const engine::Json& list);
  Member AddMember(const engine::Json& data);  // updates the member if it exists
  void AddExistingMembers(std::vector<Member> members);
  Member UpdateMember(Id uid, const engine::Json& data);  // returns null if there is no such member
  Member RemoveMember(Id uid);                            // returns null if there is no such member
  const Member& GetMember(Id uid) const;                  // null if there is no such member
  const Member& GetLocalMember() const;                   // null if the player belongs to another alliance, or to none
  std::int32_t GetLastTimeActive(Id uid) const;
  std::string GetMemberName(Id uid) const;
  bool HasUserBeenKicked(std::string_view uid) const;

  // ---- Chat rooms
  std::string GetChatRoomName() const { return RoomName(""); }       // "" if the local player is not a member
  std::string GetActivityRoomName() const { return RoomName("a"); }  // "" if the local player is not a member
  std::string GetOfficerRoomName() const { return RoomName("o"); }   // "" if the local player is not a member

  // ---- Who may join
  engine::Json GetMemberJoinRequirement(std::string_view path, const engine::Json& defaultValue = {}) const;
  bool CheckMemberJoinRequirementsGTE(std::string_view path, std::int32_t value) const;
  bool IsPublic() const;
  bool AllowsRequests() const;

  // ---- Statistics
  std::int32_t GetAverageStatInt(std::string_view stat, std::int32_t minLevel) const;
  std::int32_t GetAggregateStatInt(std::string_view stat, std::int32_t minLevel) const;
  float GetAggregateStatFloat(std::string_view stat, std::int32_t minLevel) const;
  std::int32_t GetMemberCount(std::int32_t minLevel, std::string_view stat) const;  // empty `stat`: only checks levels
  std::int32_t GetMembersThatLoggedInWithin(std::int32_t seconds) const;

 private:
  void Index();
  std::string RoomName(std::string_view suffix) const;

  std::vector<Member> members_;
  std::unordered_map<Id, Member> byUid_;  // for fast lookups: the world map makes one for every player that it shows
};

// What a player enters to create or change an alliance. An empty name, tag or message is left unchanged.
struct AllianceCreateData {
  std::string name, tag, faction, msg, pubType, lang;
  bool aveAnyoneKickoff = true;
  engine::Json data = engine::Json::Table();
  engine::Json joinReqs = engine::Json::List();  // tables with "path" and "val"
};

struct AllianceSearchData {
  std::string name, tag, faction;
  std::string pubType;  // "": any
  bool exactMatch = false;
  bool excludeFull = true;
  std::int32_t maxResults = 25;
};

}  // namespace Hux::Zentro
