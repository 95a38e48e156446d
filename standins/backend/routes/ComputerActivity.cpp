#include "standins/backend/routes/ComputerActivity.h"

#include <algorithm>
#include <array>
#include <ranges>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/EntityUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "standins/backend/Backend.h"
#include "standins/backend/chat/ChatRooms.h"
#include "standins/backend/chat/ChatTexts.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/ComputerArmies.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/Invites.h"
#include "standins/backend/routes/Sites.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

constexpr double kFirstApplicationSeconds = 20, kSecondApplicationSeconds = 90, kApplicationIntervalSeconds = 600;
constexpr double kInvitationReplyDelaySeconds = 10, kJoinReplyDelaySeconds = 15,
                 kHelpDelaySeconds[] = {5, 20, 60, 600, 1800};
constexpr double kHelpRequestIntervalSeconds = 240, kRallyIntervalSeconds = 480;
constexpr double kFirstPostDelaySeconds = 120, kFirstRivalsDelaySeconds = 240, kSiteFightIntervalSeconds = 600;

constexpr std::int64_t kUpgradeMS = 600'000;
constexpr std::size_t kRecentlyActive = 2;  // how many members are shown as recently active when a player signs in

using Uids = std::vector<std::int64_t>;

const ComputerPlayer* FindComputerPlayer(Call& call, std::int64_t uid) { return call.Get<ComputerPlayers>().Find(uid); }

Uids ComputerMembersOf(Call& call, const Json& alliance) {
  Uids members = MembersOf(call, Aid(alliance));
  std::erase_if(members, [&](std::int64_t uid) { return !FindComputerPlayer(call, uid); });
  return members;
}

void SendRequestAs(Call& call, std::int64_t uid, const char* route, const Json& data) {
  const ActingFor computerPlayer(call, FindOrCreatePlayer(call, uid));
  call.data = data;
  Routes::Find(route)->handler(call);
  MarkActive(call, uid);
}

// Gives a computer player the item that another player asks for, so that they always have one to pass on.
void GiveRequestedItem(Call& call, std::int64_t uid, const Json& invite) {
  const Json storedInvite = FindAlliance(call, Dot::Long("o_id", invite))["invites"][Dot::String("_id", invite)];
  if (storedInvite["c"].Text() != kItemHelp) return;
  const ActingFor computerPlayer(call, FindOrCreatePlayer(call, uid));
  Give(call, {{"inv", Dot::String("d.data.id", storedInvite), 1}});
}

void Respond(Call& call, std::int64_t uid, const Json& invite, bool accepts) {
  if (accepts) GiveRequestedItem(call, uid, invite);
  SendRequestAs(call, uid, accepts ? "POST /invites/accept" : "POST /invites/reject",
                Json::Table({{"invites", Json::List({invite})}}));
}

void RequestToJoin(Call& call, std::int64_t uid, const Json& alliance) {
  SendRequestAs(call, uid, "POST /alliances/request-join", Json::Table({{"aid", Aid(alliance)}}));
}

// Starts an upgrade, and asks the alliance for help with it. Does nothing while the previous upgrade is still running.
void AskForHelp(Call& call, std::int64_t uid) {
  Json building = FindOrCreatePlayer(call, uid)["account"]["bases"][0]["buildingData"][0];
  if (building["helpRequested"].Bool() && building["ts"].Integer() > call.NowMS()) return;
  building.Set("ts", call.NowMS() + kUpgradeMS);
  building.Set("timerHelps", 0);
  building.Set("helpRequested", /*value=*/false);
  const Json request = Json::Table({{"entityId", building["entityId"]}});
  SendRequestAs(call, uid, "POST /alliances/request-all", Json::Table({{"category", kTimerHelp}, {"data", request}}));
}

// Asks the alliance for an item that the player's side gathers or makes, unless an earlier request is still open or it
// is too early for another. Checks this first, because a refused request would undo the whole event, which would only
// be repeated after an hour.
void AskForItem(Call& call, std::int64_t uid) {
  const Json alliance = AllianceOf(call, uid);
  const bool hasAsked = std::ranges::any_of(alliance["invites"].Members(), [&](const Json::Member& each) {
    return each.value["s_uid"].Integer() == uid && each.value["c"].Text() == kItemHelp;
  });
  if (hasAsked) return;
  const ActingFor computerPlayer(call, FindOrCreatePlayer(call, uid));
  std::vector<std::string> items;
  for (const Item* item : WorldRulesFacade::Instance().GetAllItemConfigs()) {
    const bool isPlain = item->type == Item::ItemType::RawMaterial || item->type == Item::ItemType::Processed;
    if (isPlain && CanRequestItem(call, item->id)) items.push_back(item->id);
  }
  if (items.empty()) return;
  const Json request = Json::Table({{"id", items[uid % items.size()]}});
  SendRequestAs(call, uid, "POST /alliances/request-all", Json::Table({{"category", kItemHelp}, {"data", request}}));
}

// Has the player post the position of a member's base in the alliance's chat, unless they have done so before.
void ShareBasePosition(Call& call, std::int64_t uid) {
  const Json alliance = AllianceOf(call, uid);
  const std::string room = fmt::format("{}{}", Aid(alliance), ChatRooms::kPostfix);
  const bool hasShared = std::ranges::any_of(ChatRooms::MessagesIn(call, room), [&](const Json& item) {
    const Json& event = item["attributes"];
    return event["uid"].Integer() == uid && event["eventType"].Text() == "alliance-shareHex";
  });
  if (hasShared) return;
  for (const std::int64_t mate : ComputerMembersOf(call, alliance)) {
    const World::Entity home = WorldShared::EntityUtils::GetHomeBase(World::Of(call).Context(), mate);
    if (!home) continue;
    const HexPos at = home->pos.next;
    return SendRequestAs(call, uid, "POST /world/allianceShareHex/*",
                         Json::Table({{"posq", at.q}, {"posr", at.r}, {"type", ""}, {"ownerName", home->playerName}}));
  }
}

// Opens a private room with the player `to`, and schedules a message that begins a conversation there.
void SendPrivateMessage(Call& call, std::int64_t uid, std::int64_t to) {
  SendRequestAs(call, uid, "POST /chat_nox/createprivate", Json::Table({{"uids", Json::List({uid, to})}}));
  const ActingFor reader(call, FindOrCreatePlayer(call, to));
  const Json& rooms = call.player["privateRooms"];
  ScheduleAnswer(call, to, std::string(rooms[rooms.Size() - 1].Text()), "talk");
}

// ---- Scheduled actions

// Whether the player has asked the alliance for the same item as this request.
bool NeedsSameItem(const Json& alliance, std::int64_t uid, const Json& request) {
  return request["c"].Text() == kItemHelp &&
         std::ranges::any_of(alliance["invites"].Members(), [&](const Json::Member& each) {
           return each.value["s_uid"].Integer() == uid && each.value["c"].Text() == kItemHelp &&
                  each.value["d"]["data"]["id"] == request["d"]["data"]["id"];
         });
}

// Answers an invitation or request. Declines players who ask to join but can't join now: an open request could still
// take them out of their alliance hours later, when they no longer expect it.
void AnswerInvite(Call& call) {
  const Json answer = call.data, invite = answer["invite"];
  const Json alliance = FindAlliance(call, Dot::Long("o_id", invite));
  const Json storedInvite = alliance["invites"][Dot::String("_id", invite)];
  if (NeedsSameItem(alliance, answer["uid"].Integer(), storedInvite)) return;
  const bool asksToJoin = storedInvite["c"].Text() == kJoin && storedInvite["t"].Text() == "req";
  const bool canAccept =
      !asksToJoin || WhyNotJoin(call, storedInvite["s_uid"].Integer(), alliance, /*isInvited=*/true).empty();
  Respond(call, answer["uid"].Integer(), invite, answer["accepts"].Bool() && canAccept);
}

// Schedules an action that computer players repeat while a player of their alliance is online. "deeds" lists the
// scheduled actions, so that none is scheduled twice.
void ScheduleActivity(Call& call, const char* name, Call::Handler action, double seconds, std::int64_t aid) {
  Json scheduled = call.state["deeds"];
  const std::string key = fmt::format("{}-{}", name, aid);
  if (scheduled.Has(key)) return;
  scheduled.Set(key, /*value=*/true);
  const ActingFor nobody(call, {});  // runs the action on the continent, wherever the current player is
  call.LaterFromNow(seconds, action, Json::Table({{"aid", aid}}));
}

// Begins an action of `ScheduleActivity`, and lets it be scheduled again. Returns the alliance, or null if none of its
// players is online.
Json BeginActivity(Call& call, const char* name) {
  const Json alliance = FindAlliance(call, call.data["aid"].Integer());
  call.state["deeds"].Remove(fmt::format("{}-{}", name, call.data["aid"].Integer()));
  const Uids members = MembersOf(call, Aid(alliance));
  const auto isOnline = [&](std::int64_t uid) { return call.backend.IsConnected(uid); };
  return std::ranges::any_of(members, isOnline) ? alliance : Json();
}

// Whether the computer player can leave their alliance. The last member can't, because it would end the alliance, and
// nobody leaves an alliance of other players.
bool CanLeaveAlliance(Call& call, std::int64_t uid) {
  const Uids members = MembersOf(call, Aid(AllianceOf(call, uid)));
  return members.size() > 1 && std::ranges::none_of(members, IsHumanPlayer);
}

// Whether the alliance has few members, and few open requests and invitations that could bring more. Otherwise,
// computer players would go on leaving their alliances for it.
bool IsSmallAlliance(const Json& alliance) {
  constexpr std::int64_t kFewMembers = 5;
  const std::int64_t openInvites = std::ranges::count_if(
      alliance["invites"].Members(), [](const Json::Member& each) { return each.value["c"].Text() == kJoin; });
  return std::ssize(alliance["members"].Members()) + openInvites < kFewMembers;
}

// Has a computer player ask to join this alliance: one without an alliance or, if none of these may join, a member of
// another alliance.
void SendApplicant(Call& call, const Json& alliance) {
  const std::vector<ComputerPlayer>& all = call.Get<ComputerPlayers>().all;
  const auto mayJoin = [&](const ComputerPlayer& each) {
    return WhyNotRequestToJoin(call, each.uid, alliance).empty();
  };
  // Somebody whose request was declined waits a week before asking again.
  const auto hasAsked = [&](const ComputerPlayer& each) {
    constexpr std::int64_t kWeek = 7 * Hux::Time::kSecondsPerDay;
    return HasInvite(call, alliance, "req", each.uid) ||
           call.Now() - alliance["declinedAt"][KeyOf(each.uid)].Integer() < kWeek;
  };
  bool isAnybodyFree = false;
  for (const ComputerPlayer& each : all) {
    if (!AllianceOf(call, each.uid).IsNull() || !mayJoin(each)) continue;
    if (!hasAsked(each)) return RequestToJoin(call, each.uid, alliance);
    isAnybodyFree = true;
  }
  if (isAnybodyFree || !IsSmallAlliance(alliance)) return;
  // The leaders and the neighbors of players are listed first, so they are the last to leave their alliances.
  for (const ComputerPlayer& each : all | std::views::reverse) {
    if (CanLeaveAlliance(call, each.uid) && mayJoin(each) && !hasAsked(each))
      return RequestToJoin(call, each.uid, alliance);
  }
}

void SendFirstApplicant(Call& call) { SendApplicant(call, FindAlliance(call, call.data["aid"].Integer())); }

void SendNextApplicant(Call& call) {
  const Json alliance = BeginActivity(call, "apply");
  if (alliance.IsNull()) return;
  ScheduleActivity(call, "apply", SendNextApplicant, kApplicationIntervalSeconds, Aid(alliance));
  SendApplicant(call, alliance);
}

void MakeMemberAskForHelp(Call& call) {
  const Json alliance = BeginActivity(call, "ask");
  if (alliance.IsNull()) return;
  ScheduleActivity(call, "ask", MakeMemberAskForHelp, kHelpRequestIntervalSeconds, Aid(alliance));
  const Uids members = ComputerMembersOf(call, alliance);
  if (members.empty()) return;
  const auto turn = static_cast<std::size_t>(call.Now() / kHelpRequestIntervalSeconds);
  const std::int64_t uid = members[turn % members.size()];
  if (turn % 3 == 0) {
    AskForItem(call, uid);
  } else {
    AskForHelp(call, uid);
  }
}

// Starts a rally, unless one is gathering. If a member can't lead one, the next member tries.
void MakeMemberStartRally(Call& call) {
  const Json alliance = BeginActivity(call, "rally");
  if (alliance.IsNull()) return;
  ScheduleActivity(call, "rally", MakeMemberStartRally, kRallyIntervalSeconds, Aid(alliance));
  const auto& context = World::Of(call).Context();
  const auto leads = [&](std::int64_t uid) { return WorldShared::RallyUtils::HasPendingRally(context, uid); };
  if (std::ranges::any_of(MembersOf(call, Aid(alliance)), leads)) return;
  for (const std::int64_t uid : ComputerMembersOf(call, alliance)) {
    if (StartAnyRally(call, uid).empty()) return;
  }
}

// ---- Sacred sites

void SendMemberToPost(Call& call) {
  const Json alliance = BeginActivity(call, "post");
  if (alliance.IsNull()) return;
  ScheduleActivity(call, "post", SendMemberToPost, kSiteFightIntervalSeconds, Aid(alliance));
  SendMemberToAnyPost(call, Aid(alliance));
}

// Sends members of an alliance of the other side to the sacred sites.
void SendRivalsToSites(Call& call) {
  const Json alliance = BeginActivity(call, "rivals");
  if (alliance.IsNull()) return;
  ScheduleActivity(call, "rivals", SendRivalsToSites, kSiteFightIntervalSeconds, Aid(alliance));
  for (const ComputerPlayer& computerPlayer : call.Get<ComputerPlayers>().all) {
    const Json rivals = AllianceOf(call, computerPlayer.uid);
    if (rivals.IsNull() || rivals["faction"] == alliance["faction"]) continue;
    for (int i = 0; i < 2; ++i) SendMemberToAnyPost(call, Aid(rivals));
    return SendMemberToNearestSite(call, Aid(rivals));
  }
}

// ---- Immediate actions, for tests and scripts

void RefuseIfAny(Call& call, const std::string& refusal) {
  if (!refusal.empty()) call.Refuse(refusal);
}

// Accepts a request or invitation by `sender`: lets them join, helps them, or joins their alliance.
void AcceptInviteFrom(Call& call, std::int64_t uid, std::int64_t sender) {
  Json invites;
  {
    const ActingFor computerPlayer(call, FindOrCreatePlayer(call, uid));
    invites = InvitesData(call)["invites"];
  }
  const Json* invite = engine::Find(invites.Items(), sender, [](const Json& each) { return each["s_uid"].Integer(); });
  if (!invite) return call.Refuse("the player has no invitation from \"to\"");
  Respond(call, uid, *invite, /*accepts=*/true);
}

// Joins the player's alliance, or if both are in the same one already, the player's rally.
void JoinAllianceOrRally(Call& call, std::int64_t uid, std::int64_t to) {
  const Json alliance = AllianceOf(call, to);
  if (alliance.IsNull() || !alliance["members"].Has(KeyOf(uid))) return SetMembership(call, uid, Aid(alliance));
  RefuseIfAny(call, JoinRallyAs(call, uid, to));
}

struct ScriptedAction {
  std::string_view name;
  void (*act)(Call& call, std::int64_t uid, std::int64_t to);
};
constexpr ScriptedAction kScriptedActions[] = {
    {"apply", [](Call& call, std::int64_t uid, std::int64_t to) { RequestToJoin(call, uid, AllianceOf(call, to)); }},
    {"accept", AcceptInviteFrom},
    {"help", AcceptInviteFrom},
    {"join", JoinAllianceOrRally},
    {"leave", [](Call& call, std::int64_t uid, std::int64_t) { SetMembership(call, uid, 0); }},
    {"ask", [](Call& call, std::int64_t uid, std::int64_t) { AskForHelp(call, uid); }},
    {"need", [](Call& call, std::int64_t uid, std::int64_t) { AskForItem(call, uid); }},
    {"invite",
     [](Call& call, std::int64_t uid, std::int64_t to) {
       SendRequestAs(call, uid, "POST /alliances/invite", Json::Table({{"target", to}}));
     }},
    {"share", [](Call& call, std::int64_t uid, std::int64_t) { ShareBasePosition(call, uid); }},
    {"write", SendPrivateMessage},
    {"rally", [](Call& call, std::int64_t uid, std::int64_t) { RefuseIfAny(call, StartAnyRally(call, uid)); }},
    {"reinforce",
     [](Call& call, std::int64_t uid, std::int64_t to) { RefuseIfAny(call, ReinforceBaseAs(call, uid, to)); }},
    {"attack",
     [](Call& call, std::int64_t uid, std::int64_t to) { RefuseIfAny(call, StartRallyAgainst(call, uid, to)); }},
};

void ActAsComputerPlayer(Call& call) {
  const std::int64_t uid = Dot::Long("uid", call.data);
  const std::int64_t to = Dot::Long("to", call.data);
  const ScriptedAction* action = engine::Find(kScriptedActions, Dot::String("does", call.data), &ScriptedAction::name);
  if (!action || !FindComputerPlayer(call, uid)) {
    return call.Refuse("\"uid\" or \"does\" is missing or unknown");
  }
  action->act(call, uid, to);
  call.result = Json::Table();
}

// Has members ask for help and for an item, write to the player and share a position, so that a player who sees the
// chat for the first time finds something to do in it.
void ScheduleGreetings(Call& call, const Uids& members) {
  constexpr std::array kGreetings = {"need", "write", "ask", "share"};
  for (std::size_t i = 0; i < std::min(kGreetings.size(), members.size()); ++i) {
    call.Later(1, ActAsComputerPlayer, Json::Table({{"uid", members[i]}, {"does", kGreetings[i]}, {"to", call.Uid()}}));
  }
}

// Without a tag, the player leaves their alliance.
void PutIntoAlliance(Call& call) {
  const std::int64_t uid = Dot::Long("uid", call.data);
  const std::string tag = Dot::String("tag", call.data);
  const std::string rank = Dot::String("rank", call.data, "member");
  const std::int64_t aid = FindAllianceIdByTag(call, tag);
  if (FindOrCreatePlayer(call, uid).IsNull() || (aid == 0 && !tag.empty()))
    return call.Refuse("unknown player or alliance");
  SetMembership(call, uid, aid, rank);
  call.result = AllianceReplyData(call, uid);
}

const Routes routes({{"EVENT people-answer", AnswerInvite},
                     {"EVENT greeting", ActAsComputerPlayer},
                     {"EVENT people-apply", SendFirstApplicant},
                     {"EVENT people-apply-again", SendNextApplicant},
                     {"EVENT people-ask", MakeMemberAskForHelp},
                     {"EVENT people-rally", MakeMemberStartRally},
                     {"EVENT people-take-post", SendMemberToPost},
                     {"EVENT people-come-as-rivals", SendRivalsToSites},
                     {"SCRIPT people", ActAsComputerPlayer},
                     {"SCRIPT alliance", PutIntoAlliance}});

}  // namespace

void MarkActive(Call& call, std::int64_t uid) {
  const Json alliance = AllianceOf(call, uid);
  if (!alliance.IsNull()) Json(alliance["members"][KeyOf(uid)]).Set("active", call.Now());
}

void ScheduleApplications(Call& call) {
  const std::int64_t aid = OwnAid(call);
  const ActingFor nobody(call, {});
  for (const double seconds : {kFirstApplicationSeconds, kSecondApplicationSeconds}) {
    call.Later(seconds, SendFirstApplicant, Json::Table({{"aid", aid}}));
  }
  ScheduleActivity(call, "apply", SendNextApplicant, kSecondApplicationSeconds + kApplicationIntervalSeconds, aid);
}

void ScheduleAnswers(Call& call, const Json& alliance, const Json& invite) {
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
    return plan(kInvitationReplyDelaySeconds, targets[0], AllianceOf(call, targets[0]).IsNull());
  if (isToJoin) {  // if a computer player leads the alliance, they decide; otherwise players do
    const std::int64_t* leader =
        engine::FindIf(targets, [&](std::int64_t uid) { return HasRight(call, uid, "ownership"); });
    if (leader) plan(kJoinReplyDelaySeconds, *leader, !alliance["declines"].Bool());
  } else {
    // Nobody gives away an item that they are asking for themselves.
    std::erase_if(targets, [&](std::int64_t uid) { return NeedsSameItem(alliance, uid, invite); });
    for (std::size_t i = 0; i < std::min(std::size(kHelpDelaySeconds), targets.size()); ++i)
      plan(kHelpDelaySeconds[i], targets[i], true);
  }
}

void ScheduleAllianceActivity(Call& call) {
  const Json alliance = AllianceOf(call, call.Uid());
  if (alliance.IsNull()) return;
  // Older saved games can contain alliances of players that are led by a computer player.
  ChooseLeader(call, alliance);
  Uids members = ComputerMembersOf(call, alliance);
  if (!call.player["isGreeted"].Bool()) {
    call.player.Set("isGreeted", /*value=*/true);
    ScheduleGreetings(call, members);
  }
  members.resize(std::min(members.size(), kRecentlyActive));
  for (const std::int64_t uid : members) Json(alliance["members"][KeyOf(uid)]).Set("active", call.Now() - 60);
  MarkActive(call, call.Uid());
  for (const std::int64_t uid : MembersOf(call, Aid(alliance))) {
    if (uid == call.Uid() || !call.backend.IsConnected(uid)) continue;
    // Tells allies who are online that the player has signed in.
    call.Push(uid, "AlliancesManager", "member-updated", Json::Table({{"member", MemberData(call, call.Uid())}}));
  }
  ScheduleMemberActivity(call, alliance);
}

void ScheduleMemberActivity(Call& call, const Json& alliance) {
  ScheduleActivity(call, "ask", MakeMemberAskForHelp, kHelpRequestIntervalSeconds, Aid(alliance));
  ScheduleActivity(call, "rally", MakeMemberStartRally, kRallyIntervalSeconds, Aid(alliance));
  ScheduleActivity(call, "post", SendMemberToPost, kFirstPostDelaySeconds, Aid(alliance));
  ScheduleActivity(call, "rivals", SendRivalsToSites, kFirstRivalsDelaySeconds, Aid(alliance));
  if (!FindComputerPlayer(call, LeaderOf(call, alliance))) {
    ScheduleActivity(call, "apply", SendNextApplicant, kApplicationIntervalSeconds, Aid(alliance));
  }
}

}  // namespace standins
