// Requests about alliances: founding, finding, joining, editing and leaving them, and ranks.

#include <fmt/format.h>

#include <algorithm>
#include <set>

#include "client/core/data/Dot.h"
#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/GlobalValues.h"
#include "engine/core/Class.h"
#include "engine/core/Text.h"
#include "standins/backend/Backend.h"
#include "standins/backend/chat/ChatRooms.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/Deeds.h"
#include "standins/backend/routes/Invites.h"
#include "standins/backend/routes/Mail.h"
#include "standins/backend/routes/People.h"
#include "standins/backend/routes/Sites.h"
#include "standins/backend/routes/Wording.h"
#include "toolkit/text/Markup.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

const Json& Settings(Call& call) { return call.Get<PeopleBook>().text["config"]; }

// Returns the player's alliance if they have that right in it. Otherwise refuses the call, and returns null.
Json OwnWith(Call& call, std::string_view right) {
  const Json own = AllianceOf(call, call.Uid());
  if (!own.IsNull() && HasRight(call, call.Uid(), right)) return own;
  call.Refuse("no_right");
  return {};
}

Json Wanted(Call& call) { return FindAlliance(call, Dot::Long("aid", call.data)); }
std::int64_t Target(const Call& call) { return Dot::Long({"targetUid", "target"}, call.data); }
void SendOwnAlliance(Call& call) { call.result = AllianceReplyFor(call, call.Uid()); }

// ---- Founding and editing

bool Fits(Call& call, std::string_view what, std::string_view text) {
  const std::int64_t min = Dot::Long(fmt::format("{}_min_len", what), Settings(call));
  const std::int64_t max = Dot::Long(fmt::format("{}_max_len", what), Settings(call));
  if (what == "msg") return LengthOf(text) <= max;
  if (what == "name") return IsName(call, text, min, max);
  const std::string shown = fmt::format("[{}]", text);  // as shown beside names, where "BE" or "sub" would be markup
  return IsName(call, text, min, max) && toolkit::StripTags(shown) == shown;
}

bool IsTaken(Call& call, const char* what, std::string_view text, const Json& own) {
  TakenNames taken;
  for (const auto& [aid, other] : call.world["alliances"].Members()) {
    if (aid != KeyOf(Aid(own))) taken.Add(other[what].Text());
  }
  return taken.Has(text);
}

// Applies the player's changes, and returns why one of them is refused, if any.
std::string_view Edit(Call& call, Json alliance) {
  for (const char* what : {"name", "tag"}) {
    const std::string text(engine::Trim(Dot::String(what, call.data, alliance[what].Text())));
    if (text == alliance[what].Text() && !text.empty()) continue;
    if (!Fits(call, what, text)) return "bad_name";
    if (IsTaken(call, what, text, alliance)) return what == std::string_view("tag") ? "tag_taken" : "name_taken";
    alliance.Set(what, text);
  }
  const std::string message = AsWritten(Dot::String("msg", call.data), kMaxLines);
  const std::string lang = Dot::String("lang", call.player);
  if (!Fits(call, "msg", message)) return "bad_name";
  // A message that the player saw translated, and has not edited, keeps its translations.
  const bool isNew = message != call.Get<PeopleBook>().TextFor(lang, alliance["msg"].Text());
  if ((isNew && !message.empty()) || !alliance.Has("msg")) alliance.Set("msg", message);
  if (const std::string type = Dot::String("pubType", call.data); Settings(call)["pubTypes"].Has(type)) {
    alliance.Set("pubType", type);
  }
  alliance.Set("aveTog", Dot::Bool("aveTog", call.data, alliance["aveTog"].Bool(true)));
  // The rest of "data" belongs to the backend: homes, and the number of free renames.
  if (const int badge = Dot::Integer("data.badge", call.data)) TableAt(alliance, "data").Set("badge", badge);
  if (!call.data.Has("joinReqs")) return {};
  Json wanted = Json::List();
  for (const Json& each : call.data["joinReqs"].Items()) {
    if (wanted.Size() > 0 || Dot::Long("val", each) <= 0) continue;
    wanted.Append(Json::Table({{"path", "gamestats.pcs"}, {"val", Dot::Long("val", each)}}));
  }
  alliance.Set("mjr", wanted);
  return {};
}

void CreateAlliance(Call& call) {
  const std::int64_t uid = call.Uid();
  Json alliance = Json::Table(
      {{"faction", call.player["user"]["faction"]}, {"lang", Dot::String("lang", call.data)}, {"pubType", "o"}});
  if (!IsOldEnough(call, uid)) return call.Refuse("no_right");
  if (IsInRally(call, uid)) return call.Refuse("in_rally");
  if (!IsLanguage(alliance["lang"].Text())) return call.Refuse("bad_name");
  if (const std::string_view refusal = Edit(call, alliance); !refusal.empty()) return call.Refuse(refusal);
  constexpr int kFreeEdits = 1;
  TableAt(alliance, "data").Set("numFreeEdits", kFreeEdits);
  // Only a player's first alliance starts with the tokens for a run on the islands.
  if (call.player["hasFounded"].Bool()) TableAt(alliance, fmt::format("res.{}", kRunCurrency)).Set("v", 0);
  call.player.Set("hasFounded", true);
  SetMembership(call, uid, Aid(BeginAlliance(call, alliance)), "leader", Notify::ByReply);
  PlanApplications(call);
  SendOwnAlliance(call);
}

void Update(Call& call) {
  const Json own = OwnWith(call, "change_data");
  if (own.IsNull()) return;
  const std::string name(own["name"].Text());
  const std::string tag(own["tag"].Text());
  const std::string before(own["msg"].Text());
  if (const std::string_view refusal = Edit(call, own); !refusal.empty()) return call.Refuse(refusal);
  if (own["name"].Text() != name || own["tag"].Text() != tag) {
    Json data = TableAt(own, "data");
    const std::int64_t free = data["numFreeEdits"].Integer();
    const std::string& price = BalanceDataFacade::Instance().global_values().AllianceRenameCost;
    if (free > 0) {
      data.Set("numFreeEdits", free - 1);
    } else if (!Pay(call, RedeemerObject::FromRedeemerString(price))) {
      return call.Refuse("cannot_afford");
    }
  }
  if (const std::string_view message = own["msg"].Text(); !message.empty() && message != before) {
    if (ChatRooms::IsBanned(call, call.Uid(), "private")) return call.Refuse("ID_CHAT_ERR_BANNED");
    if (!call.Get<ChatRooms>().CountMessage(call)) return;
    const std::string room = fmt::format("{}announce{}", Aid(own), ChatRooms::kPostfix);
    call.Get<ChatRooms>().Say(call, call.Uid(), room, message);
  }
  TellChange(call, own);
  call.result.Set("alliance", AllianceFor(call, call.Uid(), own));
}

// ---- Finding

void Show(Call& call) {
  const Json alliance = Wanted(call);
  if (alliance.IsNull()) return call.Refuse("no_member");
  call.result.Set("alliance", AllianceFor(call, call.Uid(), alliance));
  call.result.Set("members", MembersFor(call, alliance));
}

template <class Condition>
void List(Call& call, std::int64_t maxCount, const Condition& isWanted) {
  Json found = Json::List();
  for (const auto& [aid, summary] : call.world["alliances"].Members()) {
    if (static_cast<std::int64_t>(found.Size()) >= maxCount) break;
    if (!isWanted(summary)) continue;
    const Json alliance = FindAlliance(call, IdOf(aid));
    found.Append(AllianceFor(call, call.Uid(), alliance, true));
  }
  call.result.Set("alliances", found);
}

void Search(Call& call) {
  constexpr std::int64_t kMost = 25;
  const std::string name = engine::ToLower(Dot::String("name", call.data));
  const std::string faction = Dot::String("faction", call.data);
  const std::string tag = engine::ToLower(Dot::String("tag", call.data));
  const std::string type = Dot::String("pub", call.data);
  const bool isExact = Dot::Bool("exact", call.data);
  const bool excludesFull = Dot::Bool("excludeFull", call.data, true);
  const auto fits = [&](const std::string& wanted, const Json& text) {
    if (wanted.empty()) return false;
    const std::string found = engine::ToLower(text.Text());
    return isExact ? found == wanted : found.find(wanted) != found.npos;
  };
  FindAlliance(call, 0);  // creates the first alliances if there are none yet
  List(call, std::min(Dot::Long("maxResults", call.data, kMost), kMost), [&](const Json& each) {
    return (faction.empty() || each["faction"].Text() == faction) && (type.empty() || each["pubType"].Text() == type) &&
           !(excludesFull && each["isFull"].Bool()) &&
           ((name.empty() && tag.empty()) || fits(name, each["name"]) || fits(tag, each["tag"]));
  });
}

void Recommend(Call& call) {
  constexpr std::int64_t kMost = 10;
  const std::string faction = Dot::String("faction", call.data);
  FindAlliance(call, 0);
  List(call, kMost, [&](const Json& each) {
    return each["faction"].Text() == faction && !each["isFull"].Bool() &&
           Settings(call)["pubTypes"][each["pubType"].Text()]["allowRequests"].Bool();
  });
  call.result.Set("expiry", call.Now());  // players join and leave at any time, so the client must ask again
}

// ---- Joining and leaving

void JoinAlliance(Call& call) {
  const std::int64_t uid = call.Uid();
  const Json alliance = Wanted(call);
  std::string_view refusal = WhyNotJoin(call, uid, alliance, HasInvite(call, alliance, "inv", uid));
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
    const std::int64_t aid = PublicAllianceFor(call, uid);
    if (aid == 0) return call.Refuse("full");
    if (!call.Get<ChatRooms>().CountMessage(call)) return;
    SetMembership(call, uid, aid, "recruit", Notify::ByReply);
  }
  SendOwnAlliance(call);
}

void Leave(Call& call) {
  const std::int64_t uid = call.Uid();
  if (IsInRally(call, uid)) return call.Refuse("in_rally");
  SetMembership(call, uid, 0);
}

void Kick(Call& call) {
  const std::int64_t target = Target(call);
  const Json own = OwnWith(call, "kick");
  if (own.IsNull()) return;
  if (!own["members"].Has(KeyOf(target))) return call.Refuse("no_member");
  if (RankValueOf(call, target) >= RankValueOf(call, call.Uid())) return call.Refuse("no_right");
  if (IsInRally(call, target)) return call.Refuse("in_rally");
  TableAt(own, "kickedMembers").Set(KeyOf(target), call.Now());
  SetMembership(call, target, 0);
  SendMail(call, target,
           Json::Table({{"mtype", "alliance_kick"},
                        {"subject", "ID_MAIL_KICK_SUBJECT"},
                        {"title", "ID_MAIL_KICK_SUBJECT"},
                        {"body", "ID_MAIL_KICK_BODY"},
                        {"extra", Json::Table({{"alliancename", own["name"]}})}}));
}

// ---- Ranks

template <int way>  // 1: up, -1: down
void SetRank(Call& call) {
  const std::int64_t target = Target(call);
  const std::int64_t own = RankValueOf(call, call.Uid());
  const Json alliance = OwnWith(call, way > 0 ? "promote" : "demote");
  if (alliance.IsNull()) return;
  if (!alliance["members"].Has(KeyOf(target))) return call.Refuse("no_member");
  const std::string rank = Dot::String("rank", call.data);
  const Json& row = Settings(call)["ranks"][rank];
  const std::int64_t before = RankValueOf(call, target);
  const std::int64_t after = row["value"].Integer();
  const auto holders = std::ranges::count(alliance["members"].Members(), rank,
                                          [](const Json::Member& each) { return each.value["rank"].Text(); });
  const bool hasRoom = way < 0 || holders < row["max"].Integer();
  if (after == 0 || before >= own || after >= own || (after - before) * way <= 0) return call.Refuse("no_right");
  if (!hasRoom) return call.Refuse("full");
  SetMembership(call, target, Aid(alliance), rank);
  call.result = MemberFor(call, target);
}

void AssignOwner(Call& call) {
  const std::int64_t target = Target(call);
  const Json own = OwnWith(call, "ownership");
  if (own.IsNull()) return;
  if (!own["members"].Has(KeyOf(target))) return call.Refuse("no_member");
  if (!HasRight(call, target, "become_owner")) return call.Refuse("no_right");
  const std::string rank(own["members"][KeyOf(call.Uid())]["rank"].Text());  // the leader's rank
  SetMembership(call, target, Aid(own), rank);
  call.result = Json::Table({{"updatedTarget", MemberFor(call, target)}, {"updatedUser", MemberFor(call, call.Uid())}});
}

// ---- Members

// Marks the player and all others who are online as active, and lists the members who were active recently.
void Ping(Call& call) {
  constexpr std::int64_t kRecently = 120;
  const Json own = AllianceOf(call, call.Uid());
  for (Json::Member each : own["members"].Members()) {
    const auto uid = IdOf(each.name);
    if (uid == call.Uid() || call.backend.IsConnected(uid)) each.value.Set("active", call.Now());
    if (each.value["active"].Integer() < call.Now() - kRecently) continue;
    call.result.Set(each.name, MemberFor(call, uid));
  }
}

// Lists the buffs that the members of an alliance have from sacred sites.
void ListBuffs(Call& call) {
  const Json alliance = Wanted(call);
  const bool isKovant = alliance["faction"].Text() == "Kovant";
  std::set<std::string_view> listed;  // several sites can bring the same buff, but it counts only once
  call.result = Json::List();
  for (const SSConfig* site : SitesWonBy(call, Aid(alliance))) {
    for (const RedeemerObject& line : isKovant ? site->redeemsKovant : site->redeemsTehlani) {
      if (line.type != "buff" || !listed.insert(line.data).second) continue;
      call.result.Append(Json::Table({{"id", line.data}, {"c", line.quantity}}));
    }
  }
}

// For developers. There is nothing to remove: this backend has neither probation nor season buffs.
void ShowMember(Call& call) {
  if (!call.backend.Settings().allowsCheats) return call.Refuse();
  call.result = MemberFor(call, call.Uid());
}

void ShowEntities(Call& call) {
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
  const Json own = OwnWith(call, "elderspire");
  if (own.IsNull()) return;
  World& world = World::Of(call);
  const std::string eid = Dot::String("eid", call.data);
  const std::vector<World::Entity> held = HomesOf(call, Aid(own));
  const std::vector<World::Entity> candidates = claims ? HomesOf(call, 0) : held;
  const auto home = std::ranges::find(candidates, eid, [](const World::Entity& each) { return each->eid; });
  const bool hasRoom = !claims || static_cast<std::int32_t>(held.size()) < LevelOf(own).numElderspires;
  if (home == candidates.end() || !hasRoom) return call.Refuse("no_right");
  GiveHome(call, *home, claims ? own : Json());
  const Json message =
      Json::Table({{claims ? "claimedEntity" : "abandonedEntity", engine::WriteRecord(world.FindEntity(eid))}});
  for (const std::int64_t uid : MembersOf(call, Aid(own))) {
    call.Push(uid, "AlliancesManager", "update", Json::Table({{"alliance", AllianceFor(call, uid, own)}}));
    call.Tell(uid, claims ? "homeClaimed" : "homeAbandoned", message);
  }
}

const Routes routes({{"POST /alliances/refresh", SendOwnAlliance},
                     {"POST /alliances/create", CreateAlliance},
                     {"POST /alliances/update", Update},
                     {"POST /alliances/details", Show},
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
                     {"POST /alliances_nox/removeseasonbuffs", ShowMember},
                     {"POST /alliances_nox/debugRemoveAllianceProbation", ShowMember},
                     {"POST /alliances_nox/claimHome/*", ChangeHome<true>},
                     {"POST /alliances_nox/abandonHome/*", ChangeHome<false>},
                     {"GET /world/allianceEntities/*", ShowEntities}});

}  // namespace
}  // namespace standins
