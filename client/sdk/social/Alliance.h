#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "client/core/data/Dot.h"
#include "client/core/data/Id.h"
#include "client/sdk/goods/ResourcesStatus.h"
#include "client/sdk/social/AlliancesConfig.h"
#include "engine/core/Json.h"

// Times are in seconds of the server's clock.
namespace Hux::Zentro {

// One thing that is counted of somebody, read as what the caller takes it for.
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

// All that is counted of a player, such as his level "lvl", or of an alliance. What is missing reads as 0 and "".
class AllianceStats {
 public:
  AllianceStats() = default;
  explicit AllianceStats(engine::Json table) : table_(std::move(table)) {}

  bool Has(std::string_view name) const { return table_.Has(name); }
  AllianceStatValue operator[](std::string_view name) const { return {table_, name}; }
  void Set(std::string_view name, engine::Json value);  // here alone, not in the reply that these came with

 private:
  engine::Json table_;
};

// Read anew in place whenever there is news of him, so whoever holds him sees it.
struct AllianceMember {
  Id uid;
  std::string name;
  std::string rank;
  std::int32_t lastLogin = 0, lastActive = 0, joinTime = 0;
  std::int32_t earliestDonationRequest = 0, earliestAllianceEvent = 0;  // from when on he may again
  AllianceStats stats;
  AllianceRank::Entitlements entitlements;  // null until his rank is known

  AllianceMember() = default;
  explicit AllianceMember(const engine::Json& data) { ParseData(data); }

  void ParseData(const engine::Json& data);  // what it leaves out is as new
  void SetRankData(const AllianceRank& data) { entitlements = data.entitlements; }
  bool IsLocal() const;  // the player of this device
  std::int32_t GetLevel() const { return stats.Has("lvl") ? stats["lvl"].intValue() : 1; }
  bool HasEntitlement(std::string_view entitlement) const;
  bool IsOwner() const { return HasEntitlement("ownership"); }
};

// Screens keep its id and ask AlliancesDB for it whenever they render: news can make another record of it, which then
// has the same members.
struct Alliance {
  using Member = std::shared_ptr<AllianceMember>;

  Id aid;
  std::string name, cid, tag, faction;
  std::string msg;  // what its leaders announce
  std::string language, locale, localizedCountry, geo;
  std::int32_t creationTime = 0;
  std::string pubType;                        // see AlliancesConfig::pubTypes
  bool aveTog = true;                         // not only its leaders start its events
  engine::Json data = engine::Json::Table();  // what screens keep there; see AllianceUtils
  std::int32_t numMembers = 0;                // also where the members themselves were not sent along
  std::vector<std::string> kickedMembers;     // their ids
  bool isUserBanned = false;                  // the player of this device
  AllianceStats stats;
  ResourcesStatus resourcesStatus;
  engine::Json mjr = engine::Json::Table();  // the least that a newcomer must have, by what it is, as "gamestats.pcs"

  Alliance() = default;
  explicit Alliance(const engine::Json& data) { Parse(data); }
  static bool IsValid(const engine::Json& data);

  void Parse(const engine::Json& data);  // all of it, members included

  // ---- Members. What looks for one gives a null when there is none.
  const std::vector<Member>& members() const { return members_; }
  void AddMembers(const engine::Json& list);
  Member AddMember(const engine::Json& data);  // who is there already is read anew
  void AddExistingMembers(std::vector<Member> members);
  Member UpdateMember(Id uid, const engine::Json& data);
  Member RemoveMember(Id uid);
  const Member& GetMember(Id uid) const;
  const Member& GetLocalMember() const;  // the player of this device
  std::int32_t GetLastTimeActive(Id uid) const;
  std::string GetMemberName(Id uid) const;
  bool HasUserBeenKicked(std::string_view uid) const;

  // ---- Names of its chat rooms; "" for who is no member.
  std::string GetChatRoomName() const { return RoomName(""); }
  std::string GetActivityRoomName() const { return RoomName("a"); }
  std::string GetOfficerRoomName() const { return RoomName("o"); }

  // ---- Who may join
  engine::Json GetMemberJoinRequirement(std::string_view path, const engine::Json& defaultValue = {}) const;
  bool CheckMemberJoinRequirementsGTE(std::string_view path, std::int32_t own) const;
  bool IsPublic() const;
  bool AllowsRequests() const;

  // ---- Of the members that have the statistic and at least that level
  std::int32_t GetAverageStatInt(std::string_view stat, std::int32_t minLevel) const;
  std::int32_t GetAggregateStatInt(std::string_view stat, std::int32_t minLevel) const;
  float GetAggregateStatFloat(std::string_view stat, std::int32_t minLevel) const;
  std::int32_t GetMemberCount(std::int32_t minLevel, std::string_view stat) const;  // "": whatever they have
  std::int32_t GetMembersThatLoggedInWithin(std::int32_t seconds) const;

 private:
  void Index();
  std::string RoomName(std::string_view suffix) const;

  std::vector<Member> members_;
  std::unordered_map<Id, Member> byUid_;  // the map asks for each player on it
};

// What a player enters to found an alliance, or to change his own. An empty name, tag or announcement stays as it is.
struct AllianceCreateData {
  std::string name, tag, faction, msg, pubType, lang;
  bool aveAnyoneKickoff = true;
  engine::Json data = engine::Json::Table();
  engine::Json joinReqs = engine::Json::List();  // tables of a "path" and its "val"
};

struct AllianceSearchData {
  std::string name, tag, faction;
  std::string pubType;  // "": any
  bool exactMatch = false;
  bool excludeFull = true;
  std::int32_t maxResults = 25;
};

}  // namespace Hux::Zentro
