// Requests about alliances: founding, finding, joining, editing and leaving them, and ranks.

#include <fmt/format.h>

#include <algorithm>
#include <set>

#include "client/core/data/Dot.h"
#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/Factions.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "standins/backend/Backend.h"
#include "standins/backend/chat/ChatRooms.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/ComputerActivity.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/Invites.h"
#include "standins/backend/routes/Mail.h"
#include "standins/backend/routes/PlayerTexts.h"
#include "standins/backend/routes/Sites.h"
#include "toolkit/text/Markup.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

// Handles what players ask about alliances, from founding to claiming homes on the map. The table
// at the end ties paths to handlers, which read the request from `call.data` and either refuse it
// with an error code or answer through `call.result`. Alliances live in `call.state`, and a `Json`
// shares its table with its copies, so setting a field on a local `alliance` changes the stored
// one. Joining, leaving and changes of rank all go through `SetMembership`, where alliance 0
// stands for none.
const Json& AllianceSettings(Call& call) { return call.Get<ComputerPlayers>().data["config"]; }

// Returns the player's alliance if they have that right in it. Otherwise refuses the call, and returns null.
Json OwnAllianceWithRight(Call& call, std::string_view right) {
  // The alliance is looked up first, so a player without one gets the same "no_right" as one whose
  // rank lacks the right. The refusal is made here, so callers that get null only have to return.
  const Json alliance = AllianceOf(call, call.Uid());
  if (!alliance.IsNull() && HasRight(call, call.Uid(), right)) return alliance;
  call.Refuse("no_right");
  return {};
}

Json RequestedAlliance(Call& call) { return FindAlliance(call, Dot::Long("aid", call.data)); }
// Requests may name the other player under either of these keys.
std::int64_t TargetUid(const Call& call) { return Dot::Long({"targetUid", "target"}, call.data); }
// Replaces the whole result, so anything that a handler had put there before is lost. Call it
// after the change, so that the reply shows the new state.
void SendOwnAlliance(Call& call) { call.result = AllianceReplyData(call, call.Uid()); }

// ---- Founding and editing

bool IsValidText(Call& call, std::string_view field, std::string_view text) {
  // The names of the limits are built from the field: "tag" reads "tag_min_len" and "tag_max_len".
  // A new kind of text therefore needs both entries in the settings.
  const std::int64_t min = Dot::Long(fmt::format("{}_min_len", field), AllianceSettings(call));
  const std::int64_t max = Dot::Long(fmt::format("{}_max_len", field), AllianceSettings(call));
  // A message only has an upper limit, because an alliance may do without one.
  if (field == "msg") return TypedLength(text) <= max;
  if (field == "name") return IsValidName(call, text, min, max);
  const std::string shownTag = fmt::format("[{}]", text);  // as shown beside names, where "BE" or "sub" would be markup
  return IsValidName(call, text, min, max) && toolkit::StripTags(shownTag) == shownTag;
}

// Leaves out the alliance's own entry, so that it does not collide with its present name or tag
// when it changes them. `field` is "name" or "tag", and each is compared only with the same field
// of the others.
bool IsTaken(Call& call, const char* field, std::string_view text, const Json& ownAlliance) {
  TakenNames takenNames;
  for (const auto& [aid, other] : call.state["alliances"].Members()) {
    if (aid != KeyOf(Aid(ownAlliance))) takenNames.Add(other[field].Text());
  }
  return takenNames.Has(text);
}

// Applies the player's changes. Returns the error code if one of them is refused, otherwise an empty string.
std::string_view ApplyRequestedChanges(Call& call, Json alliance) {
  for (const char* field : {"name", "tag"}) {
    // A field that the request leaves out falls back to the present value, so an update may send
    // only what changes. A new alliance has no such value, and ends in "no_name" if the field is
    // missing or only blanks.
    const std::string text(engine::Trim(Dot::String(field, call.data, alliance[field].Text())));
    if (text.empty()) return "no_name";
    // Unchanged text skips the checks below, so an alliance can save other settings even if its
    // name would not pass them today.
    if (text == alliance[field].Text()) continue;
    if (!IsValidText(call, field, text)) return "bad_name";
    if (IsTaken(call, field, text, alliance)) return field == std::string_view("tag") ? "tag_taken" : "name_taken";
    alliance.Set(field, text);
  }
  const std::string message = EscapePlayerText(Dot::String("msg", call.data), kMaxLines);
  const std::string lang = Dot::String("lang", call.player);
  if (!IsValidText(call, "msg", message)) return "bad_name";
  // A message that the player saw translated, and has not edited, keeps its translations.
  const bool isNew = message != call.Get<ComputerPlayers>().TextFor(lang, alliance["msg"].Text());
  // An empty message leaves an earlier one as it is. It is stored only if the alliance has no
  // "msg" yet, so that the field exists from the start.
  if ((isNew && !message.empty()) || !alliance.Has("msg")) alliance.Set("msg", message);
  // A type that the settings don't list is ignored rather than refused: the alliance keeps the one
  // it has, which is "o" for a new one.
  if (const std::string type = Dot::String("pubType", call.data); AllianceSettings(call)["pubTypes"].Has(type)) {
    alliance.Set("pubType", type);
  }
  // The request counts first, then the stored value, and true if there is neither.
  alliance.Set("aveTog", Dot::Bool("aveTog", call.data, alliance["aveTog"].Bool(true)));
  // The rest of "data" belongs to the backend: homes, and the number of free renames.
  if (call.data["data"].Has("badge")) {
    FindOrAddTable(alliance, "data").Set("badge", Dot::Integer("data.badge", call.data));
  }
  // Without this field the old requirements stay. A list without a positive value, on the other
  // hand, clears them, because the empty list is stored below.
  if (!call.data.Has("joinReqs")) return {};
  Json requirements = Json::List();
  for (const Json& each : call.data["joinReqs"].Items()) {
    // Keeps just the first positive value: 0, 500 and 900 become a single requirement of 500. The
    // path is fixed below, whatever the request says.
    if (requirements.Size() > 0 || Dot::Long("val", each) <= 0) continue;
    requirements.Append(Json::Table({{"path", "gamestats.pcs"}, {"val", Dot::Long("val", each)}}));
  }
  alliance.Set("mjr", requirements);
  return {};
}

void CreateAlliance(Call& call) {
  const std::int64_t uid = call.Uid();
  // This table belongs to no state until `AddAlliance` below, so a refusal before that leaves no
  // half-made alliance behind.
  Json alliance = Json::Table(
      {{"faction", call.player["user"]["faction"]}, {"lang", Dot::String("lang", call.data)}, {"pubType", "o"}});
  if (!HasCommonsForAlliance(call, uid)) return call.Refuse("no_right");
  if (IsInRally(call, uid)) return call.Refuse("in_rally");
  if (!IsLanguageCode(alliance["lang"].Text())) return call.Refuse("bad_name");
  if (const std::string_view refusal = ApplyRequestedChanges(call, alliance); !refusal.empty())
    return call.Refuse(refusal);
  constexpr int kFreeEdits = 1;
  // `UpdateAlliance` uses this up before it asks for payment. The table may not exist yet, since
  // the changes above only add it for a badge.
  FindOrAddTable(alliance, "data").Set("numFreeEdits", kFreeEdits);
  // Only a player's first alliance starts with the tokens for a run on the islands.
  if (call.player["hasFounded"].Bool()) FindOrAddTable(alliance, fmt::format("res.{}", kRunCurrency)).Set("v", 0);
  // Must come after the test above: set any earlier, it would take the tokens from the first
  // alliance, too.
  call.player.Set("hasFounded", /*value=*/true);
  FindOrAddTable(alliance, "res.xp").Set("v", 0);  // clients only update resources that they know
  // The alliance must be added first, because membership needs its id. The founder learns of the
  // change from this reply, which is why `SendOwnAlliance` has to follow.
  SetMembership(call, uid, Aid(AddAlliance(call, alliance)), "leader", Notify::ByReply);
  ScheduleApplications(call);
  SendOwnAlliance(call);
}

void UpdateAlliance(Call& call) {
  const Json alliance = OwnAllianceWithRight(call, "change_data");
  if (alliance.IsNull()) return;
  // Real copies, not views: the call below changes this same table, and the comparisons after it
  // need the old texts.
  const std::string name(alliance["name"].Text());
  const std::string tag(alliance["tag"].Text());
  const std::string previousMessage(alliance["msg"].Text());
  if (const std::string_view refusal = ApplyRequestedChanges(call, alliance); !refusal.empty())
    return call.Refuse(refusal);
  // A new name and a new tag in one request count as one edit. With one free edit left, changing
  // both brings it to 0, and the next change costs `AllianceRenameCost`.
  if (alliance["name"].Text() != name || alliance["tag"].Text() != tag) {
    Json data = FindOrAddTable(alliance, "data");
    const std::int64_t free = data["numFreeEdits"].Integer();
    const std::string& price = BalanceDataFacade::Instance().global_values().AllianceRenameCost;
    if (free > 0) {
      data.Set("numFreeEdits", free - 1);
    } else if (!Pay(call, RedeemerObject::FromRedeemerString(price))) {
      return call.Refuse("cannot_afford");
    }
  }
  // A new message is also posted in the alliance's announcement room in the player's name, so bans
  // and the count of messages apply as in chat. Saving other settings with the same message posts
  // nothing.
  if (const std::string_view message = alliance["msg"].Text(); !message.empty() && message != previousMessage) {
    if (ChatRooms::IsBanned(call, call.Uid(), "private")) return call.Refuse("ID_CHAT_ERR_BANNED");
    if (!call.Get<ChatRooms>().CountMessage(call)) return;
    const std::string room = fmt::format("{}announce{}", Aid(alliance), ChatRooms::kPostfix);
    call.Get<ChatRooms>().PostMessage(call, call.Uid(), room, message);
  }
  NotifyOfAllianceChange(call, alliance);
  call.result.Set("alliance", AllianceData(call, call.Uid(), alliance));
}

// ---- Finding

void SendAlliance(Call& call) {
  const Json alliance = RequestedAlliance(call);
  if (alliance.IsNull()) return call.Refuse("no_member");
  call.result.Set("alliance", AllianceData(call, call.Uid(), alliance));
  call.result.Set("members", MembersData(call, alliance));
}

template <class Condition>
void SendMatchingAlliances(Call& call, std::int64_t maxCount, const Condition& isWanted) {
  Json found = Json::List();
  for (const auto& [aid, summary] : call.state["alliances"].Members()) {
    // Tested before each entry, so a maximum of 0 or less gives an empty list. The cast keeps the
    // comparison signed; otherwise a negative maximum would count as a huge one.
    if (static_cast<std::int64_t>(found.Size()) >= maxCount) break;
    // The condition sees the entry in the state, and only those that pass are fetched and written
    // out with their members.
    if (!isWanted(summary)) continue;
    const Json alliance = FindAlliance(call, IdOf(aid));
    found.Append(AllianceData(call, call.Uid(), alliance, /*hasMembers=*/true));
  }
  call.result.Set("alliances", found);
}

void Search(Call& call) {
  constexpr std::int64_t kMaxResults = 25;
  const std::string name = engine::ToLower(Dot::String("name", call.data));
  const std::string faction = Dot::String("faction", call.data);
  const std::string tag = engine::ToLower(Dot::String("tag", call.data));
  const std::string type = Dot::String("pub", call.data);
  const bool isExact = Dot::Bool("exact", call.data);
  const bool excludesFull = Dot::Bool("excludeFull", call.data, /*defaultValue=*/true);
  const auto matches = [&](const std::string& pattern, const Json& text) {
    // An empty pattern is contained in every text. Without this line, a search for the tag "fox"
    // alone would match all alliances through their names.
    if (pattern.empty()) return false;
    const std::string found = engine::ToLower(text.Text());
    return isExact ? found == pattern : engine::ContainsText(found, pattern);
  };
  FindAlliance(call, 0);  // creates the first alliances if there are none yet
  SendMatchingAlliances(
      call, std::min(Dot::Long("maxResults", call.data, kMaxResults), kMaxResults), [&](const Json& each) {
        return (faction.empty() || each["faction"].Text() == faction) &&
               (type.empty() || each["pubType"].Text() == type) && !(excludesFull && each["isFull"].Bool()) &&
               ((name.empty() && tag.empty()) || matches(name, each["name"]) || matches(tag, each["tag"]));
      });
}

void Recommend(Call& call) {
  constexpr std::int64_t kMaxResults = 10;
  const std::string faction = Dot::String("faction", call.data);
  // As in `Search`, this must come before the loop over the state, which would otherwise find
  // nothing in a new world.
  FindAlliance(call, 0);
  SendMatchingAlliances(call, kMaxResults, [&](const Json& each) {
    // Unlike in `Search`, an empty faction is no wildcard here. The settings decide which types of
    // alliance qualify, so a type that they don't list is left out.
    return each["faction"].Text() == faction && !each["isFull"].Bool() &&
           AllianceSettings(call)["pubTypes"][each["pubType"].Text()]["allowRequests"].Bool();
  });
  call.result.Set("expiry", call.Now());  // players join and leave at any time, so the client must ask again
}

// ---- Joining and leaving

void JoinAlliance(Call& call) {
  const std::int64_t uid = call.Uid();
  const Json alliance = RequestedAlliance(call);
  std::string_view refusal = WhyNotJoin(call, uid, alliance, HasInvite(call, alliance, "inv", uid));
  // Replaces any reason found above: whoever is in an alliance must say explicitly that they want
  // to switch.
  if (!AllianceOf(call, uid).IsNull() && !Dot::Bool("allowSwitchAlliance", call.data)) refusal = "no_right";
  if (!refusal.empty()) return call.Refuse(refusal);
  if (!call.Get<ChatRooms>().CountMessage(call)) return;  // joining posts a message in the alliance's chat
  SetMembership(call, uid, Aid(alliance), "recruit", Notify::ByReply);
  SendOwnAlliance(call);
}

// Joins the first public alliance of the player's side that has room, unless they are in one already.
void AutoJoin(Call& call) {
  const std::int64_t uid = call.Uid();
  if (AllianceOf(call, uid).IsNull()) {
    const std::int64_t aid = FindOpenAllianceId(call, uid);
    // An id of 0 means that no alliance is open to this player. Those who already have one skip
    // all this and get their own alliance as the answer.
    if (aid == 0) return call.Refuse("full");
    if (!call.Get<ChatRooms>().CountMessage(call)) return;
    SetMembership(call, uid, aid, "recruit", Notify::ByReply);
  }
  SendOwnAlliance(call);
}

void Leave(Call& call) {
  const std::int64_t uid = call.Uid();
  // A rally blocks leaving here just as it blocks founding an alliance and being kicked.
  if (IsInRally(call, uid)) return call.Refuse("in_rally");
  SetMembership(call, uid, 0);
}

void Kick(Call& call) {
  const std::int64_t target = TargetUid(call);
  const Json alliance = OwnAllianceWithRight(call, "kick");
  if (alliance.IsNull()) return;
  if (!alliance["members"].Has(KeyOf(target))) return call.Refuse("no_member");
  // Equal ranks are refused, too, so officers can't remove each other, and nobody can kick
  // themselves.
  if (RankValueOf(call, target) >= RankValueOf(call, call.Uid())) return call.Refuse("no_right");
  if (IsInRally(call, target)) return call.Refuse("in_rally");
  FindOrAddTable(alliance, "kickedMembers").Set(KeyOf(target), call.Now());
  SetMembership(call, target, 0);
  SendMail(call, target,
           Json::Table({{"mtype", "alliance_kick"},
                        {"subject", "ID_MAIL_KICK_SUBJECT"},
                        {"title", "ID_MAIL_KICK_SUBJECT"},
                        {"body", "ID_MAIL_KICK_BODY"},
                        {"extra", Json::Table({{"alliancename", alliance["name"]}})}}));
}

// ---- Ranks

template <int direction>  // 1: up, -1: down
void SetRank(Call& call) {
  const std::int64_t target = TargetUid(call);
  const std::int64_t ownRank = RankValueOf(call, call.Uid());
  const Json alliance = OwnAllianceWithRight(call, direction > 0 ? "promote" : "demote");
  if (alliance.IsNull()) return;
  if (!alliance["members"].Has(KeyOf(target))) return call.Refuse("no_member");
  const std::string rank = Dot::String("rank", call.data);
  const Json& row = AllianceSettings(call)["ranks"][rank];
  const std::int64_t before = RankValueOf(call, target);
  const std::int64_t after = row["value"].Integer();
  // The target is not among those counted if the change goes through, because the check below
  // demands a different rank from the present one.
  const auto holders = std::ranges::count(alliance["members"].Members(), rank,
                                          [](const Json::Member& each) { return each.value["rank"].Text(); });
  // The limit only matters on the way up: with a maximum of 5, the fifth holder is accepted and
  // the sixth refused. A demotion may exceed it.
  const bool hasRoom = direction < 0 || holders < row["max"].Integer();
  // An unknown rank has value 0. Both the old and the new rank must be below the player's own, and
  // the change must go the way of the request: from 2 to 3, the product is 1 for a promotion, but
  // -1 for a demotion, which is refused.
  if (after == 0 || before >= ownRank || after >= ownRank || (after - before) * direction <= 0)
    return call.Refuse("no_right");
  if (!hasRoom) return call.Refuse("full");
  SetMembership(call, target, Aid(alliance), rank);
  call.result = MemberData(call, target);
}

void AssignOwner(Call& call) {
  const std::int64_t target = TargetUid(call);
  const Json alliance = OwnAllianceWithRight(call, "ownership");
  if (alliance.IsNull()) return;
  if (!alliance["members"].Has(KeyOf(target))) return call.Refuse("no_member");
  if (!IsHumanPlayer(target)) return call.Refuse("declined");  // computer players would never hand over again
  // Asks about the target's rank, not the player's: the new leader must already hold a rank that
  // may take over.
  if (!HasRight(call, target, "become_owner")) return call.Refuse("no_right");
  // Copied before the change of membership, so that the text stays valid whatever happens to the
  // player's own entry.
  const std::string rank(alliance["members"][KeyOf(call.Uid())]["rank"].Text());  // the leader's rank
  SetMembership(call, target, Aid(alliance), rank);
  call.result =
      Json::Table({{"updatedTarget", MemberData(call, target)}, {"updatedUser", MemberData(call, call.Uid())}});
}

// ---- Members

// Marks the player and all others who are online as active, and lists the members who were active recently.
void Ping(Call& call) {
  constexpr std::int64_t kActiveSeconds = 120;
  const Json alliance = AllianceOf(call, call.Uid());
  for (Json::Member each : alliance["members"].Members()) {
    const auto uid = IdOf(each.name);
    // Comes before the test of the time, so those who are online are listed even after a long
    // silence. `each` is a copy, but its value shares the stored table, so the time is kept.
    if (uid == call.Uid() || call.backend.IsConnected(uid)) each.value.Set("active", call.Now());
    // At time 1000, a member last active at 880 is still listed, and one at 879 is not. Without a
    // recorded time the value is 0, so such members are left out.
    if (each.value["active"].Integer() < call.Now() - kActiveSeconds) continue;
    call.result.Set(each.name, MemberData(call, uid));
  }
}

// Lists the buffs that the members of an alliance have from sacred sites.
void ListBuffs(Call& call) {
  const Json alliance = RequestedAlliance(call);
  const bool isKovant = Factions::IsKovant(alliance["faction"].Text());
  std::set<std::string_view> listedBuffs;  // several sites can bring the same buff, but it counts only once
  call.result = Json::List();
  for (const SSConfig* site : SitesOwnedBy(call, Aid(alliance))) {
    for (const RedeemerObject& line : isKovant ? site->redeemsKovant : site->redeemsTehlani) {
      // The type is tested first, so only buffs enter the set. When a second site brings the same
      // buff, the insertion fails, and the quantity from the first site stands.
      if (line.type != "buff" || !listedBuffs.insert(line.data).second) continue;
      call.result.Append(Json::Table({{"id", line.data}, {"c", line.quantity}}));
    }
  }
}

// Answers requests by developers to remove probation or season buffs. This backend has neither, so it only replies with
// the player's data.
void SendOwnMemberData(Call& call) {
  if (!call.backend.Settings().allowsCheats) return call.Refuse();
  call.result = MemberData(call, call.Uid());
}

void SendAllianceEntities(Call& call) {
  // Set even if nothing follows, so that the client gets an empty list rather than no list.
  call.result = Json::List();
  for (const std::int64_t uid : MembersOf(call, OwnAid(call))) {
    for (const World::Entity& entity : World::Of(call).Context().continent().GetEntitiesByUID(uid)) {
      call.result.Append(engine::WriteRecord(entity));
    }
  }
}

// ---- Homes on the map

template <bool claims>
void ChangeHome(Call& call) {
  const Json alliance = OwnAllianceWithRight(call, "elderspire");
  if (alliance.IsNull()) return;
  World& world = World::Of(call);
  const std::string eid = Dot::String("eid", call.data);
  const std::vector<World::Entity> homes = AllianceHomesOf(call, Aid(alliance));
  // To claim, the home must belong to alliance 0, that is, to nobody; to abandon, it must be the
  // alliance's own. A home of another alliance is in neither list, so it is not found and the call
  // is refused.
  const std::vector<World::Entity> candidates = claims ? AllianceHomesOf(call, 0) : homes;
  const World::Entity home = engine::Find(candidates, eid, [](const World::Entity& each) { return each->eid; });
  // With `numElderspires` at 2, an alliance with one home may claim another, and one with two may
  // not. Giving up a home needs no room.
  const bool hasRoom = !claims || static_cast<std::int32_t>(homes.size()) < LevelConfigOf(alliance).numElderspires;
  if (!home || !hasRoom) return call.Refuse("no_right");
  // A null alliance removes the owner.
  SetOwningAlliance(call, home, claims ? alliance : Json());
  // The entity is looked up again after the change, so that the message carries the new owner.
  const Json message =
      Json::Table({{claims ? "claimedEntity" : "abandonedEntity", engine::WriteRecord(world.FindEntity(eid))}});
  // The alliance's data is written anew for each member, because it depends on who looks at it;
  // the message about the home is the same for all.
  for (const std::int64_t uid : MembersOf(call, Aid(alliance))) {
    call.Push(uid, "AlliancesManager", "update", Json::Table({{"alliance", AllianceData(call, uid, alliance)}}));
    call.Notify(uid, claims ? "homeClaimed" : "homeAbandoned", message);
  }
}

// The template arguments choose the direction here, so promoting and demoting share one function,
// as do claiming and abandoning. A change to either function affects both of its paths.
const Routes routes({{"POST /alliances/refresh", SendOwnAlliance},
                     {"POST /alliances/create", CreateAlliance},
                     {"POST /alliances/update", UpdateAlliance},
                     {"POST /alliances/details", SendAlliance},
                     {"POST /alliances/find", Search},
                     {"POST /alliances/find-recommended", Recommend},
                     {"POST /alliances/join", JoinAlliance},
                     {"POST /alliances/leave", Leave},
                     {"POST /alliances/kick", Kick},
                     {"POST /alliances/promote", SetRank<1>},
                     {"POST /alliances/demote", SetRank<-1>},
                     {"POST /alliances/assignOwner", AssignOwner},
                     {"POST /alliances_nox/autoJoin", AutoJoin},
                     {"POST /alliances_nox/ping", Ping},
                     {"POST /alliances_nox/getBuffs", ListBuffs},
                     {"POST /alliances_nox/removeseasonbuffs", SendOwnMemberData},
                     {"POST /alliances_nox/debugRemoveAllianceProbation", SendOwnMemberData},
                     {"POST /alliances_nox/claimHome/*", ChangeHome<true>},
                     {"POST /alliances_nox/abandonHome/*", ChangeHome<false>},
                     {"GET /world/allianceEntities/*", SendAllianceEntities}});

}  // namespace
}  // namespace standins
