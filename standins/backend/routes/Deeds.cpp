#include "standins/backend/routes/Deeds.h"

#include <algorithm>
#include <array>

#include "client/core/data/Dot.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "standins/backend/Backend.h"
#include "standins/backend/chat/ChatRooms.h"
#include "standins/backend/chat/Voices.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Allies.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/Invites.h"
#include "standins/backend/routes/People.h"
#include "standins/backend/routes/Sites.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

// In seconds.
constexpr double kFirstApplication = 20, kSecondApplication = 90, kApplicationInterval = 600;
constexpr double kInvitationReplyDelay = 10, kJoinReplyDelay = 15, kHelpDelays[] = {5, 20, 60, 600, 1800};
constexpr double kHelpRequestInterval = 240, kRallyInterval = 480;
constexpr double kFirstPostDelay = 120, kFirstRivalsDelay = 240, kSiteFightInterval = 600;

constexpr std::int64_t kUpgradeMS = 600'000;
constexpr std::size_t kRecentlyActive = 2;  // how many members are shown as recently active when a player signs in

using Uids = std::vector<std::int64_t>;

const ComputerPlayer* FindComputerPlayer(Call& call, std::int64_t uid) { return call.Get<PeopleBook>().Find(uid); }

Uids PeopleIn(Call& call, const Json& alliance) {
  Uids members = MembersOf(call, Aid(alliance));
  std::erase_if(members, [&](std::int64_t uid) { return !FindComputerPlayer(call, uid); });
  return members;
}

void Request(Call& call, std::int64_t uid, const char* route, const Json& data) {
  const ActingFor person(call, FindOrCreate(call, uid));
  call.data = data;
  Routes::Find(route)->handler(call);
  MarkActive(call, uid);
}

// Gives a computer player the item that somebody asks for, so that they can always help.
void FindItemFor(Call& call, std::int64_t uid, const Json& invite) {
  const Json storedInvite = FindAlliance(call, Dot::Long("o_id", invite))["invites"][Dot::String("_id", invite)];
  if (storedInvite["c"].Text() != kItemHelp) return;
  const ActingFor person(call, FindOrCreate(call, uid));
  Give(call, {{"inv", Dot::String("d.data.id", storedInvite), 1}});
}

void Respond(Call& call, std::int64_t uid, const Json& invite, bool accepts) {
  if (accepts) FindItemFor(call, uid, invite);
  Request(call, uid, accepts ? "POST /invites/accept" : "POST /invites/reject",
          Json::Table({{"invites", Json::List({invite})}}));
}

void Apply(Call& call, std::int64_t uid, const Json& alliance) {
  Request(call, uid, "POST /alliances/request-join", Json::Table({{"aid", Aid(alliance)}}));
}

// Starts an upgrade, and asks the alliance for help with it. Does nothing while the last one still runs.
void AskForHelp(Call& call, std::int64_t uid) {
  Json building = FindOrCreate(call, uid)["account"]["bases"][0]["buildingData"][0];
  if (building["helpRequested"].Bool() && building["ts"].Integer() > call.NowMS()) return;
  building.Set("ts", call.NowMS() + kUpgradeMS);
  building.Set("timerHelps", 0);
  building.Set("helpRequested", false);
  const Json request = Json::Table({{"entityId", building["entityId"]}});
  Request(call, uid, "POST /alliances/request-all", Json::Table({{"category", kTimerHelp}, {"data", request}}));
}

// Asks the alliance for an item that this person's side gathers or makes, unless the last such request is still open or
// it is too early for another. A refused request would also undo the event that led to it, and nobody would ask for an
// hour.
void AskForItem(Call& call, std::int64_t uid) {
  const Json alliance = AllianceOf(call, uid);
  const bool hasAsked = std::ranges::any_of(alliance["invites"].Members(), [&](const Json::Member& each) {
    return each.value["s_uid"].Integer() == uid && each.value["c"].Text() == kItemHelp;
  });
  if (hasAsked) return;
  const ActingFor person(call, FindOrCreate(call, uid));
  std::vector<std::string> items;
  for (const Item* item : WorldRulesFacade::Instance().GetAllItemConfigs()) {
    const bool isPlain = item->type == Item::ItemType::RawMaterial || item->type == Item::ItemType::Processed;
    if (isPlain && CanAskFor(call, item->id)) items.push_back(item->id);
  }
  if (items.empty()) return;
  const Json request = Json::Table({{"id", items[static_cast<std::size_t>(uid) % items.size()]}});
  Request(call, uid, "POST /alliances/request-all", Json::Table({{"category", kItemHelp}, {"data", request}}));
}

// Shares the position of a member's base in the alliance's chat, once per person.
void ShareHome(Call& call, std::int64_t uid) {
  const Json alliance = AllianceOf(call, uid);
  const std::string room = fmt::format("{}{}", Aid(alliance), ChatRooms::kPostfix);
  const bool hasShared = std::ranges::any_of(ChatRooms::SaidIn(call, room), [&](const Json& item) {
    const Json& event = item["attributes"];
    return event["uid"].Integer() == uid && event["eventType"].Text() == "alliance-shareHex";
  });
  if (hasShared) return;
  for (const std::int64_t mate : PeopleIn(call, alliance)) {
    const World::Entity home = WorldShared::EntityUtils::GetHomeBase(World::Of(call).Context(), mate);
    if (!home) continue;
    const HexPos at = home->pos.next;
    return Request(call, uid, "POST /world/allianceShareHex/*",
                   Json::Table({{"posq", at.q}, {"posr", at.r}, {"type", ""}, {"ownerName", home->playerName}}));
  }
}

// Opens a private room with the player, and posts a message as if in answer to one.
void WriteTo(Call& call, std::int64_t uid, std::int64_t to) {
  Request(call, uid, "POST /chat_nox/createprivate", Json::Table({{"uids", Json::List({uid, to})}}));
  const ActingFor reader(call, FindOrCreate(call, to));
  const Json& rooms = call.player["privateRooms"];
  AnswerTo(call, to, std::string(rooms[rooms.Size() - 1].Text()));
}

// ---- Scheduled actions

// Answers an invitation or request. Players who ask to join but cannot do so now are declined: an open request could
// still take them out of their alliance hours later, when they no longer expect it.
void AnswerInvite(Call& call) {
  const Json answer = call.data, invite = answer["invite"];
  const Json alliance = FindAlliance(call, Dot::Long("o_id", invite));
  const Json storedInvite = alliance["invites"][Dot::String("_id", invite)];
  const bool asksToJoin = storedInvite["c"].Text() == kJoin && storedInvite["t"].Text() == "req";
  const bool canAccept = !asksToJoin || WhyNotJoin(call, storedInvite["s_uid"].Integer(), alliance, true).empty();
  Respond(call, answer["uid"].Integer(), invite, answer["accepts"].Bool() && canAccept);
}

// Schedules something that people do again and again while a player of their alliance is online. "deeds" lists what is
// already scheduled.
void PlanDeed(Call& call, const char* name, Call::Handler action, double seconds, std::int64_t aid) {
  Json underWay = call.world["deeds"];
  const std::string key = fmt::format("{}-{}", name, aid);
  if (underWay.Has(key)) return;
  underWay.Set(key, true);
  const ActingFor nobody(call, {});  // so that it happens on the continent, wherever the current player is
  call.Again(seconds, action, Json::Table({{"aid", aid}}));
}

// Called by the actions of `PlanDeed`, which can then be scheduled again. Returns the alliance; null if no player of it
// is online.
Json BeginDeed(Call& call, const char* name) {
  const Json alliance = FindAlliance(call, call.data["aid"].Integer());
  call.world["deeds"].Remove(fmt::format("{}-{}", name, call.data["aid"].Integer()));
  const Uids members = MembersOf(call, Aid(alliance));
  const auto isOnline = [&](std::int64_t uid) { return call.backend.IsConnected(uid); };
  return std::ranges::any_of(members, isOnline) ? alliance : Json();
}

// Has somebody without an alliance ask to join this one.
void SendApplicant(Call& call, const Json& alliance) {
  for (const ComputerPlayer& person : call.Get<PeopleBook>().people) {
    if (AllianceOf(call, person.uid).IsNull() && !HasInvite(call, alliance, "req", person.uid) &&
        WhyNotAsk(call, person.uid, alliance).empty()) {
      return Apply(call, person.uid, alliance);
    }
  }
}

void FirstApply(Call& call) { SendApplicant(call, FindAlliance(call, call.data["aid"].Integer())); }

void NextApplies(Call& call) {
  const Json alliance = BeginDeed(call, "apply");
  if (alliance.IsNull()) return;
  PlanDeed(call, "apply", NextApplies, kApplicationInterval, Aid(alliance));
  SendApplicant(call, alliance);
}

void MemberAsks(Call& call) {
  const Json alliance = BeginDeed(call, "ask");
  const Uids people = PeopleIn(call, alliance);
  if (people.empty()) return;
  PlanDeed(call, "ask", MemberAsks, kHelpRequestInterval, Aid(alliance));
  const auto turn = static_cast<std::size_t>(call.Now() / kHelpRequestInterval);
  const std::int64_t uid = people[turn % people.size()];
  if (turn % 3 == 0) {
    AskForItem(call, uid);
  } else {
    AskForHelp(call, uid);
  }
}

// Starts a rally, unless one is gathering. If a member can't lead one, the next member tries.
void MemberRallies(Call& call) {
  const Json alliance = BeginDeed(call, "rally");
  if (alliance.IsNull()) return;
  PlanDeed(call, "rally", MemberRallies, kRallyInterval, Aid(alliance));
  const auto& context = World::Of(call).Context();
  const auto leads = [&](std::int64_t uid) { return WorldShared::RallyUtils::HasPendingRally(context, uid); };
  if (std::ranges::any_of(MembersOf(call, Aid(alliance)), leads)) return;
  for (const std::int64_t uid : PeopleIn(call, alliance)) {
    if (RallySomewhere(call, uid).empty()) return;
  }
}

// ---- Sacred sites

void MemberTakesPost(Call& call) {
  const Json alliance = BeginDeed(call, "post");
  if (alliance.IsNull()) return;
  PlanDeed(call, "post", MemberTakesPost, kSiteFightInterval, Aid(alliance));
  TakeAnyPost(call, Aid(alliance));
}

// Sends members of an alliance of the other side to the sacred sites.
void RivalsCome(Call& call) {
  const Json alliance = BeginDeed(call, "rivals");
  if (alliance.IsNull()) return;
  PlanDeed(call, "rivals", RivalsCome, kSiteFightInterval, Aid(alliance));
  for (const ComputerPlayer& person : call.Get<PeopleBook>().people) {
    const Json rivals = AllianceOf(call, person.uid);
    if (rivals.IsNull() || rivals["faction"] == alliance["faction"]) continue;
    for (int i = 0; i < 2; ++i) TakeAnyPost(call, Aid(rivals));
    return GoToSite(call, Aid(rivals));
  }
}

// ---- Immediate actions, for tests and scripts

void RefuseIfAny(Call& call, const std::string& refusal) {
  if (!refusal.empty()) call.Refuse(refusal);
}

// Accepts a request or invitation by `sender`: lets them join, helps them, or joins their alliance.
void AcceptFrom(Call& call, std::int64_t uid, std::int64_t sender) {
  Json invites;
  {
    const ActingFor person(call, FindOrCreate(call, uid));
    invites = InvitesFor(call)["invites"];
  }
  const Json* invite = engine::Find(invites.Items(), sender, [](const Json& each) { return each["s_uid"].Integer(); });
  if (!invite) return call.Refuse("the player has no invitation from \"to\"");
  Respond(call, uid, *invite, true);
}

// Joins the player's alliance, or if they share one already, the player's rally.
void Join(Call& call, std::int64_t uid, std::int64_t to) {
  const Json alliance = AllianceOf(call, to);
  if (alliance.IsNull() || !alliance["members"].Has(KeyOf(uid))) return SetMembership(call, uid, Aid(alliance));
  RefuseIfAny(call, JoinRallyOf(call, uid, to));
}

struct Deed {
  std::string_view name;
  void (*act)(Call& call, std::int64_t uid, std::int64_t to);
};
constexpr Deed kDeeds[] = {
    {"apply", [](Call& call, std::int64_t uid, std::int64_t to) { Apply(call, uid, AllianceOf(call, to)); }},
    {"accept", AcceptFrom},
    {"help", AcceptFrom},
    {"join", Join},
    {"leave", [](Call& call, std::int64_t uid, std::int64_t) { SetMembership(call, uid, 0); }},
    {"ask", [](Call& call, std::int64_t uid, std::int64_t) { AskForHelp(call, uid); }},
    {"need", [](Call& call, std::int64_t uid, std::int64_t) { AskForItem(call, uid); }},
    {"invite",
     [](Call& call, std::int64_t uid, std::int64_t to) {
       Request(call, uid, "POST /alliances/invite", Json::Table({{"target", to}}));
     }},
    {"share", [](Call& call, std::int64_t uid, std::int64_t) { ShareHome(call, uid); }},
    {"write", WriteTo},
    {"rally", [](Call& call, std::int64_t uid, std::int64_t) { RefuseIfAny(call, RallySomewhere(call, uid)); }},
    {"reinforce", [](Call& call, std::int64_t uid, std::int64_t to) { RefuseIfAny(call, HelpBaseOf(call, uid, to)); }},
    {"attack", [](Call& call, std::int64_t uid, std::int64_t to) { RefuseIfAny(call, RallyAgainst(call, uid, to)); }},
};

void MakePersonAct(Call& call) {
  const std::int64_t uid = Dot::Long("uid", call.data);
  const std::int64_t to = Dot::Long("to", call.data);
  const Deed* action = engine::Find(kDeeds, Dot::String("does", call.data), &Deed::name);
  if (!action || !FindComputerPlayer(call, uid)) {
    return call.Refuse("\"uid\" or \"does\" is missing or unknown");
  }
  action->act(call, uid, to);
  call.result = Json::Table();
}

// Has members ask for help and for an item, write to the player and share a position, so that a player who sees the
// chat for the first time finds something to do in it.
void Greet(Call& call, const Uids& people) {
  constexpr std::array kGreetings = {"need", "write", "ask", "share"};
  for (std::size_t i = 0; i < std::min(kGreetings.size(), people.size()); ++i) {
    call.Later(1, MakePersonAct, Json::Table({{"uid", people[i]}, {"does", kGreetings[i]}, {"to", call.Uid()}}));
  }
}

// Without a tag, the player leaves their alliance.
void PutIntoAlliance(Call& call) {
  const std::int64_t uid = Dot::Long("uid", call.data);
  const std::string tag = Dot::String("tag", call.data);
  const std::string rank = Dot::String("rank", call.data, "member");
  const std::int64_t aid = AllianceByTag(call, tag);
  if (FindOrCreate(call, uid).IsNull() || (aid == 0 && !tag.empty())) return call.Refuse("unknown player or alliance");
  SetMembership(call, uid, aid, rank);
  call.result = AllianceReplyFor(call, uid);
}

const Routes routes({{"EVENT people-answer", AnswerInvite},
                     {"EVENT greeting", MakePersonAct},
                     {"EVENT people-apply", FirstApply},
                     {"EVENT people-apply-again", NextApplies},
                     {"EVENT people-ask", MemberAsks},
                     {"EVENT people-rally", MemberRallies},
                     {"EVENT people-take-post", MemberTakesPost},
                     {"EVENT people-come-as-rivals", RivalsCome},
                     {"SCRIPT people", MakePersonAct},
                     {"SCRIPT alliance", PutIntoAlliance}});

}  // namespace

void MarkActive(Call& call, std::int64_t uid) {
  const Json alliance = AllianceOf(call, uid);
  if (!alliance.IsNull()) Json(alliance["members"][KeyOf(uid)]).Set("active", call.Now());
}

void PlanApplications(Call& call) {
  const std::int64_t aid = OwnAid(call);
  const ActingFor nobody(call, {});
  for (const double seconds : {kFirstApplication, kSecondApplication}) {
    call.Later(seconds, FirstApply, Json::Table({{"aid", aid}}));
  }
  PlanDeed(call, "apply", NextApplies, kSecondApplication + kApplicationInterval, aid);
}

void AnswerLater(Call& call, const Json& alliance, const Json& invite) {
  if (FindComputerPlayer(call, invite["s_uid"].Integer())) return;  // computer players do not answer each other
  const bool isToJoin = invite["c"].Text() == kJoin;
  const bool isInvited = isToJoin && invite["t"].Text() == "inv";
  Uids targets;
  for (const Json& target : invite["t_uids"].Items()) {
    if (FindComputerPlayer(call, target.Integer())) targets.push_back(target.Integer());
  }
  const auto plan = [&](double seconds, std::int64_t uid, bool accepts) {
    const Json answer = Json::Table({{"_id", invite["_id"]}, {"o_id", invite["o_id"]}});
    call.Later(seconds, AnswerInvite, Json::Table({{"uid", uid}, {"invite", answer}, {"accepts", accepts}}));
  };
  if (isInvited && !targets.empty())
    return plan(kInvitationReplyDelay, targets[0], AllianceOf(call, targets[0]).IsNull());
  if (isToJoin) {  // a leader who is a computer player decides; otherwise players do
    const std::int64_t* leader =
        engine::FindIf(targets, [&](std::int64_t uid) { return HasRight(call, uid, "ownership"); });
    if (leader) plan(kJoinReplyDelay, *leader, !alliance["declines"].Bool());
  } else {
    for (std::size_t i = 0; i < std::min(std::size(kHelpDelays), targets.size()); ++i)
      plan(kHelpDelays[i], targets[i], true);
  }
}

void StartDeeds(Call& call) {
  const Json alliance = AllianceOf(call, call.Uid());
  if (alliance.IsNull()) return;
  Uids people = PeopleIn(call, alliance);
  if (!call.player["isGreeted"].Bool()) {
    call.player.Set("isGreeted", true);
    Greet(call, people);
  }
  people.resize(std::min(people.size(), kRecentlyActive));
  for (const std::int64_t uid : people) Json(alliance["members"][KeyOf(uid)]).Set("active", call.Now() - 60);
  MarkActive(call, call.Uid());
  for (const std::int64_t uid : MembersOf(call, Aid(alliance))) {
    if (uid == call.Uid() || !call.backend.IsConnected(uid)) continue;
    call.Push(uid, "AlliancesManager", "member-updated",
              Json::Table({{"member", MemberFor(call, call.Uid())}}));  // so that they see who has come online
  }
  PlanDeed(call, "ask", MemberAsks, kHelpRequestInterval, Aid(alliance));
  PlanDeed(call, "rally", MemberRallies, kRallyInterval, Aid(alliance));
  PlanDeed(call, "post", MemberTakesPost, kFirstPostDelay, Aid(alliance));
  PlanDeed(call, "rivals", RivalsCome, kFirstRivalsDelay, Aid(alliance));
  if (!FindComputerPlayer(call, LeaderOf(call, alliance))) {
    PlanDeed(call, "apply", NextApplies, kApplicationInterval, Aid(alliance));
  }
}

}  // namespace standins
