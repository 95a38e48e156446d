/*
 * Handles invitations and requests to join an alliance, and members' requests for items or for
 * help with a building. They all are the same kind of table: SendInvite stores it in the
 * alliance's "invites" and notifies those involved, TakeAnswerableInvites picks the ones a player
 * may answer, StoreAnswer adds the player to "a" or "r", and RemoveInvite deletes the table. Those
 * about joining are also indexed by the outsider's uid in `call.state`, because the outsider's own
 * alliance does not lead to them. A Json refers to shared data, so changes through a copied handle
 * reach the stored table, and DeepCopy separates what is sent from what is stored.
 */
#include "standins/backend/routes/Invites.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <utility>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/DonationUtils.h"
#include "client/rules/data/GameData.h"
#include "client/rules/data/GlobalValues.h"
#include "client/rules/region/BuildingRules.h"
#include "engine/core/Find.h"
#include "engine/core/Saturate.h"
#include "engine/core/Text.h"
#include "standins/backend/Routes.h"
#include "standins/backend/routes/Alliances.h"
#include "standins/backend/routes/Commands.h"
#include "standins/backend/routes/ComputerActivity.h"
#include "standins/backend/routes/ComputerPlayers.h"
#include "standins/backend/routes/Facts.h"
#include "standins/backend/routes/Mail.h"
#include "standins/backend/routes/Stats.h"

namespace standins {
namespace {

using engine::Json;
using Hux::Dot;

// The alliance gets this for each donated item and each time a building is helped.
constexpr std::int64_t kXPForHelp = 10;
// `category` and `type` together are the key by which SendInvite finds the lifetime. InvitesData
// sends the lifetime and `maxCount` to the client.
struct InviteKind {
  std::string_view category, type;
  std::int64_t lifetime;  // in seconds
  int maxCount;           // maximum that a client keeps
};
// SendInvite expects a row for each pair of category and type that it is called with, so a new
// kind of request needs a row here first. SetPrivacy also accepts just the categories listed here.
constexpr InviteKind kInviteKinds[] = {{kJoin, "inv", 7 * Hux::Time::kSecondsPerDay, 50},
                                       {kJoin, "req", 7 * Hux::Time::kSecondsPerDay, 50},
                                       {"friend_join", "inv", 7 * Hux::Time::kSecondsPerDay, 50},
                                       {kTimerHelp, "req", 60 * Hux::Time::kSecondsPerHour, 100},
                                       {kItemHelp, "req", Hux::Time::kSecondsPerDay, 100}};

// Names the table in `call.state` that maps ids of invitations and requests to join to the id of
// their alliance. For the player 42 it is "invites-42".
std::string InvitesPart(std::int64_t uid) { return fmt::format("invites-{}", uid); }

bool ContainsUid(const Json& uids, std::int64_t uid) { return engine::Contains(uids.Items(), Json(uid)); }

// Takes the list by value, but still changes the stored one, since the copy refers to the same
// data.
void RemoveUid(Json uids, std::int64_t uid) {
  // Going backwards keeps the indexes of the entries not yet visited valid after a removal. The
  // test comes before the decrement takes effect, so the unsigned index ends at 0, and an empty
  // list is left alone.
  for (std::size_t i = uids.Size(); i-- > 0;) {
    if (uids[i].Integer() == uid) uids.Remove(i);
  }
}

// The end itself counts as expired: an invite with an "e" of 1000 can't be answered any more at
// second 1000.
bool IsInviteExpired(const Call& call, const Json& invite) { return invite["e"].Integer() <= call.Now(); }

// Notifies the sender of an invitation or request, and everybody who can still answer it.
void NotifyInvolved(Call& call, const Json& invite, std::string_view message) {
  // Uses "t_uids" as it is at this moment. Callers that take a player off that list first have to
  // notify this player themselves, as StoreAnswer does.
  std::vector<std::int64_t> involvedUids{invite["s_uid"].Integer()};
  for (const Json& target : invite["t_uids"].Items()) involvedUids.push_back(target.Integer());
  for (const std::int64_t uid : involvedUids) call.Push(uid, "InvitesManager", message, invite.DeepCopy());
}

// Sends mail about joining an alliance. `name` is a part of the ids of its texts, such as INVITE in
// "ID_MAIL_INVITE_BODY".
void SendInviteMail(Call& call, std::int64_t uid, std::string_view kind, std::string_view name, const Json& alliance,
                    std::string_view invite = {}) {
  const std::string subject = fmt::format("ID_MAIL_{}_SUBJECT", name);
  // The sender named in the mail is the player who makes the call. In a mail about an accepted
  // invitation, this is the player who accepted, not the one who invited.
  const Json names = Json::Table({{"sendername", NameOf(call, call.Uid())}, {"alliancename", alliance["name"]}});
  Json message = Json::Table({{"mtype", kind},
                              {"subject", subject},
                              {"title", subject},
                              {"body", fmt::format("ID_MAIL_{}_BODY", name)},
                              {"aid", Aid(alliance)},
                              {"invite", invite},
                              {"extra", names}});
  // The names are sent twice: in "extra", and as fields of the message itself.
  for (const auto& [key, value] : names.Members()) message.Set(key, value);
  SendMail(call, uid, message);
}

// Stores the player's answer, and removes the invitation or request from their list unless they may answer again.
void StoreAnswer(Call& call, Json invite, const char* answers, std::string_view message, bool mayAnswerAgain = false) {
  const std::int64_t uid = call.Uid();
  // This comes before the notification, so that the others receive the list without this player.
  if (!mayAnswerAgain) RemoveUid(invite["t_uids"], uid);
  // A player who may answer again is added once for each gift. CountLeftToGive relies on these
  // repeated entries.
  FindOrAddList(invite, answers).Append(uid);
  NotifyInvolved(call, invite, message);
  // NotifyInvolved has missed the player if they were just taken off "t_uids". If they may answer
  // again, they are still on it and have already got the message.
  if (!mayAnswerAgain) call.Push(uid, "InvitesManager", message, invite.DeepCopy());
}

// Removes an invitation or request, and its mail from the inboxes of those who have not answered it.
void RemoveInvite(Call& call, Json alliance, const Json& invite) {
  // The lists of people are needed for the messages and for the mail, so all this happens before
  // the invite is deleted.
  NotifyInvolved(call, invite, "remove");
  const std::string id(invite["_id"].Text());
  if (invite["c"].Text() == kJoin) {
    for (const Json& target : invite["t_uids"].Items()) RemoveInviteMail(call, target.Integer(), id);
  }
  // Checks that the player has an index before using it, so that players without one are skipped.
  const auto forget = [&](const Json& uid) {
    if (const std::string part = InvitesPart(uid.Integer()); call.state.Has(part)) call.state[part].Remove(id);
  };
  forget(invite["s_uid"]);
  // SendInvite indexes a request under its sender, and an invitation under its first target. By
  // now the invited player may have answered: if 7 has invited 42, then 42 is first in "t_uids"
  // before the answer, but first in "a" or "r" after it. Trying other players as well does no
  // harm, as just this id is removed.
  for (const char* list : {"t_uids", "a", "r"}) forget(invite[list][0]);
  FindOrAddTable(alliance, "invites").Remove(id);
}

// Returns the invitations and requests that the player has sent or received, each with its alliance.
std::vector<std::pair<Json, Json>> InvitesOf(Call& call, std::int64_t uid) {
  // The result is a separate list, so callers can remove invites while they go through it.
  std::vector<std::pair<Json, Json>> found;
  // Requests for help are found through the player's own alliance, as they are not in the index.
  // The index then adds invitations from other alliances and requests to join them.
  const Json ownAlliance = AllianceOf(call, uid);
  for (const auto& [id, invite] : ownAlliance["invites"].Members()) {
    if (invite["s_uid"].Integer() == uid || ContainsUid(invite["t_uids"], uid)) found.emplace_back(ownAlliance, invite);
  }
  if (!call.state.Has(InvitesPart(uid))) return found;
  for (const auto& [id, aid] : call.state[InvitesPart(uid)].Members()) {
    const Json alliance = FindAlliance(call, aid.Integer());
    // The index may still name an invite that its alliance no longer has. Such an entry is
    // skipped.
    if (alliance["invites"].Has(id)) found.emplace_back(alliance, alliance["invites"][id]);
  }
  return found;
}

// ---- Effects

Json FindHelpedBuilding(const Json& player, const Json& request) {
  // Looks in the player's first base alone. The result refers to the stored building, so callers
  // can change it directly; it is null if no building matches.
  for (const Json& building : player["account"]["bases"][0]["buildingData"].Items()) {
    if (building["entityId"] == request["entityId"]) return building;
  }
  return {};
}

// Sends the player how often their building has been helped, and whether they have asked for help. `helper` is the
// member who has just helped, or 0.
void NotifyOfHelps(Call& call, const Json& player, const Json& building, std::int64_t helper) {
  // Call this after "timerHelps" has been raised: if a member's help has just raised it to 3, the
  // client gets 2 as "prev" and 3 as "helps". Without a helper, both are 3.
  const int helps = Dot::Integer("timerHelps", building);
  call.Push(Uid(player), "BaseManager", "timer-help",
            Json::Table({{"uid", Uid(player)},
                         {"bid", player["account"]["bases"][0]["baseId"]},
                         {"eid", building["entityId"]},
                         {"prev", helper == 0 ? helps : helps - 1},
                         {"helps", helps},
                         {"sent", building["helpRequested"].Bool()},
                         {"source", helper}}));
}

// Lets the player ask again for help with a building. The limit on how often it can be helped remains.
void ResetHelpRequest(Call& call, const Json& player, const Json& request) {
  Json building = FindHelpedBuilding(player, request);
  if (building.IsNull()) return;
  building.Set("helpRequested", /*value=*/false);
  NotifyOfHelps(call, player, building, 0);
}

// Whether the building of the player who asks can still be helped.
bool CanHelp(Call& call, const Json& player, const Json& building) {
  // The limits depend on the player who asks, not on the one who helps. Therefore the call has to
  // act for the asking player before Facts is created from it.
  const ActingFor asking(call, player);
  const Facts facts(call);
  const std::int32_t helps = Dot::Integer("timerHelps", building);
  const std::int64_t end = BuildingRules::UpgradeEnd(Dot::Long("ts", building), helps, facts, call.NowMS());
  // The building must still be under construction, and have helps left. With a maximum of 5, a
  // building with 4 helps can get one more, and one with 5 can't.
  return end > call.NowMS() && helps < BuildingRules::MaxTimerHelps(facts, call.NowMS());
}

// Adds one help by the calling player to the building. Returns false, without changing or sending
// anything, if the building can't be helped any more. The caller has to store the answer.
bool HelpBuilding(Call& call, const Json& invite) {
  const Json player = FindOrCreatePlayer(call, invite["s_uid"].Integer());
  Json building = FindHelpedBuilding(player, invite["d"]["data"]);
  if (!CanHelp(call, player, building)) return false;
  building.Set("timerHelps", Dot::Integer("timerHelps", building) + 1);
  NotifyOfHelps(call, player, building, call.Uid());
  return true;
}

// Returns how many more of the requested item the player may give.
std::int64_t CountLeftToGive(const Call& call, const Json& invite) {
  const Json& request = invite["d"]["data"];
  // "a" has one entry for each item given, so the player's uid occurs in it as often as they have
  // given one.
  const auto givenCount = std::ranges::count(invite["a"].Items(), Json(call.Uid()));
  // The smaller of two limits applies. If 10 items are wanted and 8 have been given, 2 are
  // missing; if the player may give 5 and has given 2, they have 3 left. The result is 2. It can
  // be 0 or less, which callers treat as nothing left.
  return std::min<std::int64_t>(request["max"].Integer() - std::ssize(invite["a"].Items()),
                                DonationUtils::GetPersonalDonationSendCap(request["id"].Text()) - givenCount);
}

// Gives an item, which the player has already paid for, to the member who asked for it. The request stays until it
// expires, so that this member can see who has helped.
void GivePaidItem(Call& call, const Json& alliance, Json invite) {
  const std::string id = Dot::String("d.data.id", invite);
  // Kept here because the call acts for the receiving player further down, and the message must
  // still name the helper.
  const std::int64_t helper = call.Uid();
  const std::int64_t uid = invite["s_uid"].Integer();
  // Counted before this gift is stored, hence 1 and not 0: if 2 are left now, 1 is left
  // afterwards, and the player may answer again.
  const bool mayAnswerAgain = CountLeftToGive(call, invite) > 1;
  StoreAnswer(call, invite, "a", "accept", mayAnswerAgain);
  // TakeAnswerableInvites has set this id to true. It becomes false if the player can give more,
  // so that their client keeps the request.
  FindOrAddTable(call.result, "remove").Set(invite["_id"].Text(), !mayAnswerAgain);
  // Once the last wanted item is given, nobody can answer any more. The list is emptied after
  // StoreAnswer, which needs it to tell the remaining members about this gift.
  if (std::ssize(invite["a"].Items()) >= invite["d"]["data"]["max"].Integer()) invite.Set("t_uids", Json::List());
  AddAllianceXP(call, alliance, kXPForHelp);
  // From here on the call acts for the member who asked, so Give adds the item to their inventory
  // and not to the helper's.
  const ActingFor asking(call, FindOrCreatePlayer(call, uid));
  Give(call, {{"inv", id, 1}});
  call.Push(uid, "BaseManager", "item-help", Json::Table({{"uid", uid}, {"source", helper}, {"itemId", id}}));
}

// Whether a request for help is still unfulfilled.
bool IsHelpNeeded(Call& call, const Json& invite) {
  // An item is needed until "a" has as many entries as were asked for; help with a building, as
  // long as CanHelp says so. For invitations and requests to join the answer is false.
  const Json& request = invite["d"]["data"];
  if (invite["c"].Text() == kItemHelp) return std::ssize(invite["a"].Items()) < request["max"].Integer();
  const Json player = call.players.Find(invite["s_uid"].Integer());
  return invite["c"].Text() == kTimerHelp && CanHelp(call, player, FindHelpedBuilding(player, request));
}

// Takes the item from the player's inventory and passes it on. Nothing is paid or given if a limit
// has been reached.
void GiveItem(Call& call, const Json& alliance, const Json& invite) {
  // Checked again for each answer, because the same request may be listed twice, and the first
  // gift may have used up what was left.
  if (CountLeftToGive(call, invite) < 1) return;
  if (!Pay(call, {{"inv", Dot::String("d.data.id", invite), 1}})) return call.Refuse("cannot_afford");
  GivePaidItem(call, alliance, invite);
}

// Lets a player join the alliance, and leave any other. Returns why this is impossible; empty on success.
std::string_view AcceptJoin(Call& call, const Json& alliance, const Json& invite) {
  const bool isRequest = invite["t"].Text() == "req";
  // The one who joins is the sender of a request, but the receiver of an invitation. In the first
  // case the calling player merely approves, and needs the right to do so.
  const std::int64_t uid = isRequest ? invite["s_uid"].Integer() : call.Uid();
  // Being in "t_uids" is not enough: the player may have lost the right since the request was
  // sent.
  if (isRequest && !HasRight(call, call.Uid(), "invite")) return "no_right";
  if (const std::string_view refusal = WhyNotJoin(call, uid, alliance, /*isInvited=*/true); !refusal.empty())
    return refusal;
  StoreAnswer(call, invite, "a", "accept");
  // Sent to the member who invited the player. A player whose request is approved gets no such
  // mail here.
  if (!isRequest) SendInviteMail(call, invite["s_uid"].Integer(), "alliance_invite-accept", "ACCEPTED", alliance);
  SetMembership(call, uid, Aid(alliance));
  return {};
}

// ---- Answers

// Returns the invitations and requests in `answers` that the player can still answer, each with its alliance. The reply
// makes the client remove all that are in `answers`, except for requests that GivePaidItem keeps open. The alliance's
// id is a number, or a table with a "Value".
std::vector<std::pair<Json, Json>> TakeAnswerableInvites(Call& call, const Json& answers) {
  std::vector<std::pair<Json, Json>> answeredInvites;
  Json removedIds = Json::Table();
  for (const Json& answer : answers.Items()) {
    const std::string id = Dot::String("_id", answer);
    const Json alliance = FindAlliance(call, Dot::Long("o_id.Value", answer));
    // Null if the alliance or the invite no longer exists. Then there is no target to match, and
    // the id is merely reported as removed.
    const Json invite = alliance["invites"][id];
    removedIds.Set(id, /*value=*/true);
    // Nothing is answered yet at this point, so an id that is listed twice is also returned twice.
    // The callers have to cope with this.
    if (ContainsUid(invite["t_uids"], call.Uid()) && !IsInviteExpired(call, invite))
      answeredInvites.emplace_back(alliance, invite);
  }
  call.result.Set("remove", removedIds);
  return answeredInvites;
}

void AcceptHelpRequest(Call& call, const Json& alliance, const Json& invite) {
  const bool isFirstTime = ContainsUid(invite["t_uids"], call.Uid());  // clients may list the same request twice
  // The order of the two conditions matters, since HelpBuilding already counts the help.
  // StoreAnswer then takes the player off "t_uids", which makes a second listing of the same
  // request have no effect on the count.
  if (isFirstTime && HelpBuilding(call, invite)) {
    StoreAnswer(call, invite, "a", "accept");
    AddAllianceXP(call, alliance, kXPForHelp);
  }
  // Checked even if this player's help did not count: a building that is finished or has reached
  // its limit needs no request, so it is removed for all members.
  const Json player = FindOrCreatePlayer(call, invite["s_uid"].Integer());
  if (!CanHelp(call, player, FindHelpedBuilding(player, invite["d"]["data"]))) RemoveInvite(call, alliance, invite);
}

void AcceptInvites(Call& call) {
  for (const auto& [alliance, invite] : TakeAnswerableInvites(call, call.data["invites"])) {
    if (invite["c"].Text() == kItemHelp) {
      GiveItem(call, alliance, invite);
    } else if (invite["c"].Text() == kTimerHelp) {
      AcceptHelpRequest(call, alliance, invite);
    } else if (const std::string_view refusal = AcceptJoin(call, alliance, invite); !refusal.empty()) {
      // The first refused attempt to join ends the loop. Answers before it remain in effect, and
      // those after it are not handled.
      return call.Refuse(refusal);
    }
  }
  call.result.Set("acceptReward", Json::List());
}

// Buys an item and gives it to a member who has asked for it. Clients send this if the player has none to give.
void BuyItemToDonate(Call& call, const Json& command) {
  const std::string id = Dot::String("itemId", command);
  const Item* item = WorldRulesFacade::Instance().GetItemConfig(id);
  // From here on, `call.result` collects the reply to this command alone.
  Json replies = std::exchange(call.result, Json::Table());
  const auto answeredInvites = TakeAnswerableInvites(call, command["invitesData"]);
  // The player must answer exactly one request, and it must ask for the item being bought. The
  // size is tested before the first element is used.
  const bool canGive = item && item->isBuyable && answeredInvites.size() == 1 &&
                       Dot::String("d.data.id", answeredInvites[0].second) == id &&
                       CountLeftToGive(call, answeredInvites[0].second) > 0;
  // Fractions are rounded up, so a value of 2.1 costs 3. Saturate limits prices that do not fit
  // into 32 bits.
  const auto price = canGive ? engine::Saturate<std::int32_t>(std::ceil(double{item->calculatedValue})) : 0;
  // Pay is not reached unless the gift is possible, so a refusal for another reason costs nothing.
  if (!canGive || !Pay(call, {{"res", "hc", price}})) return call.Refuse();
  GivePaidItem(call, answeredInvites[0].first, answeredInvites[0].second);
  // Puts the earlier replies back into `call.result`, and stores the reply to this command among
  // them under its "tid".
  replies.Set(command["tid"].Text(), std::exchange(call.result, replies));
}

void Reject(Call& call) {
  for (const auto& [alliance, invite] : TakeAnswerableInvites(call, call.data["invites"])) {
    StoreAnswer(call, invite, "r", "reject");
    // A member who declines to help just drops out of the request, which stays open for the
    // others. An invitation or a request to join ends with the first rejection.
    if (invite["c"].Text() != kJoin) continue;
    if (invite["t"].Text() == "inv") {
      SendInviteMail(call, invite["s_uid"].Integer(), "alliance_invite-reject", "DECLINED", alliance);
    } else {
      // The alliance remembers when it turned this player down. An invitation that is declined
      // leaves no such entry.
      FindOrAddTable(alliance, "declinedAt").Set(KeyOf(invite["s_uid"].Integer()), call.Now());
    }
    RemoveInvite(call, alliance, invite);
  }
}

// ---- Invitations and requests

void InviteToJoin(Call& call) {
  const std::int64_t uid = call.Uid();
  const std::int64_t target = Dot::Long("target", call.data);
  const Json alliance = AllianceOf(call, uid);
  if (!HasRight(call, uid, "invite")) return call.Refuse("no_right");
  // A player without a name is treated like one who does not exist.
  if (NameOf(call, target).empty() || call.players.Find(target)["hasLeft"].Bool()) return call.Refuse("no_member");
  if (FactionOf(call, target) != alliance["faction"].Text()) return call.Refuse("faction");
  // Players who have never changed their privacy settings can be invited. The dot is a part of the
  // key, which has the form that SetPrivacy writes.
  if (!call.players.Find(target)["privacy"]["alliance_join.inv"].Bool(true)) return call.Refuse("closed");
  // Inviting a member of the same alliance, or somebody with an open invitation from it, does
  // nothing and is not refused.
  if (!AllianceOf(call, target).IsSameTree(alliance) && !HasInvite(call, alliance, "inv", target))
    SendInvite(call, alliance, kJoin, "inv", {target});
}

void AskToJoin(Call& call) {
  const std::int64_t uid = call.Uid();
  const Json alliance = FindAlliance(call, Dot::Long("aid", call.data));
  if (const std::string_view refusal = WhyNotRequestToJoin(call, uid, alliance); !refusal.empty())
    return call.Refuse(refusal);
  std::vector<std::int64_t> approvers = MembersOf(call, Aid(alliance));
  // Leaves the members who may decide about the request. Those who get the right later can receive
  // it through SendOpenJoinRequests.
  std::erase_if(approvers, [&](std::int64_t member) { return !HasRight(call, member, "invite"); });
  // Asking again while a request is open has no effect, and is not refused.
  if (!HasInvite(call, alliance, "req", uid)) SendInvite(call, alliance, kJoin, "req", approvers);
}

// Asks all members for help. They get the backend's own data about the request, not the client's.
void RequestHelp(Call& call) {
  const std::int64_t uid = call.Uid();
  const Json alliance = AllianceOf(call, uid);
  const Json request = call.data["data"];
  const std::string category = Dot::String({"category", "request_cat"}, call.data);
  const std::string item = Dot::String("id", request);
  // CanRequestItem checks the waiting time too, but would lead to the general "no_right" below.
  // This check comes first to give the more exact reason.
  if (category == kItemHelp && !alliance.IsNull() && call.player["mayAskForItem"].Integer() > call.Now()) {
    return call.Refuse("ID_REQUEST_TOO_EARLY");
  }
  const Facts facts(call);
  Json building = FindHelpedBuilding(call.player, request);
  // Stays null unless one of the two cases below applies. Other categories and requests that are
  // not possible now are thus refused together.
  Json requestData;
  if (category == kItemHelp && CanRequestItem(call, item)) {
    requestData =
        Json::Table({{"id", item}, {"max", DonationUtils::GetPersonalDonationRequestCap(item)}, {"ts", call.Now()}});
  } else if (category == kTimerHelp && !building["helpRequested"].Bool() && CanHelp(call, call.player, building)) {
    const std::int64_t maxHelps = BuildingRules::MaxTimerHelps(facts, call.NowMS());
    // "buildingLvl" is the level being built: 5 for a building that is at level 4.
    requestData = Json::Table({{"entityId", building["entityId"]},
                               {"baseId", call.player["account"]["bases"][0]["baseId"]},
                               {"playerName", call.player["user"]["name"]},
                               {"buildingConfigId", building["buildingConfigId"]},
                               {"buildingLvl", building["level"].Integer() + 1},
                               {"maxHelps", maxHelps},
                               {"max", maxHelps}});
  }
  if (alliance.IsNull() || requestData.IsNull()) return call.Refuse("no_right");
  std::vector<std::int64_t> others = MembersOf(call, Aid(alliance));
  std::erase(others, uid);
  // Help with a building can be given until its original end, which is stored in milliseconds:
  // 90500 becomes second 90. Without a building this is 0, and SendInvite uses the lifetime of the
  // kind.
  SendInvite(call, alliance, category, "req", others, requestData, Dot::Long("ts", building) / 1000);
  if (category == kTimerHelp) {
    // Prevents a second request for the same building until ResetHelpRequest clears it.
    building.Set("helpRequested", /*value=*/true);
    NotifyOfHelps(call, call.player, building, 0);
  } else {
    Json stats = FindOrAddTable(call.player, "account.gamestats");
    stats.Set("arqd", stats["arqd"].Integer() + 1);
    // Requests are possible again from this second on: asked at 1000 with a cooldown of 600, the
    // next one is accepted at 1600, but not at 1599.
    call.player.Set("mayAskForItem",
                    call.Now() + BalanceDataFacade::Instance().global_values().DonationRequestCooldown);
    NotifyOfStats(call, uid);
  }
  call.result = AllianceReplyData(call, uid);
}

void CancelInvite(Call& call) {
  const std::int64_t aid = Dot::Long("orgId", call.data);
  // Without an alliance id the player's own alliance is meant. For a request to join, clients have
  // to name the other alliance.
  const Json alliance = aid == 0 ? AllianceOf(call, call.Uid()) : FindAlliance(call, aid);
  const Json invite = alliance["invites"][Dot::String("inviteId", call.data)];
  const bool isTheirs = !invite.IsNull() && invite["s_uid"].Integer() == call.Uid();
  // A request for an item stays, so that the player can see who has helped.
  if (!isTheirs || invite["c"].Text() == kItemHelp) return call.Refuse();
  // Copied before the removal, so that the reply shows the invite as it was.
  call.result = Json::List({invite.DeepCopy()});
  RemoveInvite(call, alliance, invite);
}

void SetPrivacy(Call& call) {
  const std::string category = Dot::String("category", call.data);
  Json privacy = FindOrAddTable(call.player, "privacy");
  // The category becomes a part of the stored keys, so unknown ones must be refused before
  // anything is written.
  if (!engine::Contains(kInviteKinds, category, &InviteKind::category)) return call.Refuse();
  privacy.Set(category + ".inv", Dot::Bool("allowInv", call.data));
  privacy.Set(category + ".req", Dot::Bool("allowReq", call.data));
  call.result = privacy.DeepCopy();
}

// Both routes for requests share one handler, which asks all other members in either case.
// BuyItemToDonate is run by DoCommand, and its reply is stored per command.
const Routes routes({{"POST /invites/refresh", [](Call& call) { call.result = InvitesData(call); }},
                     {"POST /invites/accept", AcceptInvites},
                     {"POST /invites/reject", Reject},
                     {"POST /invites/privacy", SetPrivacy},
                     {"POST /invites/remove-invite", CancelInvite},
                     {"POST /alliances/invite", InviteToJoin},
                     {"POST /alliances/request-join", AskToJoin},
                     {"POST /alliances/request-all", RequestHelp},
                     {"POST /alliances/request-members", RequestHelp},
                     {"POST /world/zindleCommand/Player/BuyItemToDonate", DoCommand<BuyItemToDonate>}});

}  // namespace

// Creates an invite from the calling player to `targets`. An invitation to join needs at least one
// target, as it is indexed under the first. `expiresAt` is in seconds; 0 stands for the normal
// lifetime of this kind.
void SendInvite(Call& call, Json alliance, std::string_view category, std::string_view type,
                const std::vector<std::int64_t>& targets, const Json& data, std::int64_t expiresAt) {
  const auto kind = std::ranges::find_if(
      kInviteKinds, [&](const InviteKind& each) { return each.category == category && each.type == type; });
  const std::int64_t uid = call.Uid();
  const std::string id = std::to_string(call.state.NewId());
  // "t_uids" has those who can still answer, "a" and "r" those who have accepted and rejected.
  const Json invite = Json::Table({{"_id", id},
                                   {"c", category},
                                   {"t", type},
                                   {"s_name", NameOf(call, uid)},
                                   {"s_uid", uid},
                                   {"o_id", Aid(alliance)},
                                   {"ts", call.Now()},
                                   {"e", expiresAt > 0 ? expiresAt : call.Now() + kind->lifetime},
                                   {"d", Json::Table({{"data", data.DeepCopy()}})},
                                   {"t_uids", targets},
                                   {"a", Json::List()},
                                   {"r", Json::List()}});
  // Expired invites are cleared whenever a new one is added. The loop runs over a copy, because
  // RemoveInvite deletes from the table itself.
  const Json earlier = alliance["invites"].DeepCopy();
  for (const auto& [each, old] : earlier.Members()) {
    if (IsInviteExpired(call, old)) RemoveInvite(call, alliance, old);
  }
  FindOrAddTable(alliance, "invites").Set(id, invite);
  if (category == kJoin) {
    const bool isInvitation = type == "inv";
    // The index belongs to the player outside the alliance: if 7 invites 42 it is "invites-42",
    // and if 42 asks to join it is "invites-42" as well.
    call.state[InvitesPart(isInvitation ? targets[0] : uid)].Set(id, Aid(alliance));
    for (const std::int64_t target : targets) {
      SendInviteMail(call, target, isInvitation ? "alliance_invite" : "alliance_request",
                     isInvitation ? "INVITE" : "REQUEST", alliance, id);
    }
  }
  // The type, "inv" or "req", is also the name of the message that announces the invite to the
  // clients.
  NotifyInvolved(call, invite, type);
  ScheduleAnswers(call, alliance, invite);
}

// Shows a member who may decide about requests to join the open ones they have not received yet.
// It does nothing for members without this right.
void SendOpenJoinRequests(Call& call, std::int64_t uid) {
  if (!HasRight(call, uid, "invite")) return;
  for (const auto& [id, invite] : AllianceOf(call, uid)["invites"].Members()) {
    const bool isOpen = invite["c"].Text() == kJoin && invite["t"].Text() == "req" && !IsInviteExpired(call, invite);
    if (!isOpen || ContainsUid(invite["t_uids"], uid)) continue;
    // Without this entry, TakeAnswerableInvites would ignore the member's answer. It is added
    // before the push, so that the client sees itself among the targets.
    FindOrAddList(invite, "t_uids").Append(uid);
    call.Push(uid, "InvitesManager", "req", invite.DeepCopy());
  }
}

// Leaves out requests that the member has already answered, before they left the alliance and came back.
void SendOpenHelpRequests(Call& call, std::int64_t uid) {
  const Json alliance = AllianceOf(call, uid);
  for (const auto& [id, invite] : alliance["invites"].Members()) {
    const bool isKnown =
        ContainsUid(invite["t_uids"], uid) || ContainsUid(invite["a"], uid) || ContainsUid(invite["r"], uid);
    const bool isFromPlayer = IsHumanPlayer(invite["s_uid"].Integer());
    if (isKnown || !isFromPlayer || IsInviteExpired(call, invite) || !IsHelpNeeded(call, invite)) continue;
    FindOrAddList(invite, "t_uids").Append(uid);
    call.Push(uid, "InvitesManager", "req", invite.DeepCopy());
    // ScheduleAnswers gets a copy with this member as the sole target, because the other targets
    // were already scheduled when the request was sent or when they joined.
    Json forMember = invite.DeepCopy();
    forMember.Set("t_uids", Json::List({uid}));
    ScheduleAnswers(call, alliance, forMember);
  }
}

// The outsider is the target of an invitation, but the sender of a request. Expired invites do not
// count, so a new one can replace them even before they are cleared.
bool HasInvite(const Call& call, const Json& alliance, std::string_view type, std::int64_t outsider) {
  return std::ranges::any_of(alliance["invites"].Members(), [&](const Json::Member& each) {
    const Json& invite = each.value;
    const bool isTheirs =
        type == "inv" ? ContainsUid(invite["t_uids"], outsider) : invite["s_uid"].Integer() == outsider;
    return isTheirs && invite["c"].Text() == kJoin && invite["t"].Text() == type && !IsInviteExpired(call, invite);
  });
}

std::string_view WhyNotRequestToJoin(Call& call, std::int64_t uid, const Json& alliance) {
  const Json& type = call.Get<ComputerPlayers>().data["config"]["pubTypes"][alliance["pubType"].Text()];
  // An alliance that does not exist is not called closed; the reason for it is left to WhyNotJoin.
  if (!alliance.IsNull() && !type["allowRequests"].Bool()) return "closed";
  if (alliance["kickedMembers"].Has(KeyOf(uid))) return "banned";
  const std::string_view refusal = WhyNotJoin(call, uid, alliance, /*isInvited=*/true);
  // The renown is checked last, so "low_score" means that nothing else stands in the way.
  return refusal.empty() && !HasEnoughRenown(call, uid, alliance) ? "low_score" : refusal;
}

// Applies to the calling player: the item must exist, their waiting time must be over, and their
// faction and level must permit the request.
bool CanRequestItem(Call& call, std::string_view itemId) {
  const Item* item = WorldRulesFacade::Instance().GetItemConfig(itemId);
  const std::int64_t uid = call.Uid();
  return item && call.player["mayAskForItem"].Integer() <= call.Now() &&
         DonationUtils::CanBeRequested(*item, FactionOf(call, uid), StatsOf(call, uid)["lvl"].Integer());
}

// Withdraws what the player has sent, and takes them off what they have received.
void RemoveInvitesOf(Call& call, std::int64_t uid) {
  for (const auto& [alliance, invite] : InvitesOf(call, uid)) {
    const bool isOwn = invite["s_uid"].Integer() == uid;
    // The building's mark would otherwise outlive the request, and the player could not ask for
    // help with it again.
    if (isOwn && invite["c"].Text() == kTimerHelp)
      ResetHelpRequest(call, FindOrCreatePlayer(call, uid), invite["d"]["data"]);
    // A request for help stays even if nobody is left to answer it, because others may still join the alliance.
    if (isOwn || (invite["c"].Text() == kJoin && invite["t_uids"].Size() < 2)) {
      RemoveInvite(call, alliance, invite);
      continue;
    }
    RemoveUid(invite["t_uids"], uid);
    RemoveInviteMail(call, uid, invite["_id"].Text());
    // Sent to the player alone, whose client drops the invite; the remaining targets are not told.
    call.Push(uid, "InvitesManager", "remove-target", Json::Table({{"_id", invite["_id"]}, {"target", uid}}));
  }
}

Json InvitesData(Call& call) {
  constexpr int kRefreshSeconds = 300;
  const std::int64_t uid = call.Uid();
  Json limits = Json::Table();
  Json receivedInvites = Json::List();
  Json sentInvites = Json::List();
  for (const InviteKind& kind : kInviteKinds) {
    // A category can have two rows, one for each type, so the table made for the first is reused
    // for the second.
    FindOrAddTable(limits, kind.category)
        .Set(kind.type, Json::Table({{"max", kind.maxCount}, {"expiry", kind.lifetime}}));
  }
  for (const auto& [alliance, invite] : InvitesOf(call, uid)) {
    // Expired invites are removed for everybody here, so reading the list also changes the stored
    // data.
    if (IsInviteExpired(call, invite)) {
      RemoveInvite(call, alliance, invite);
    } else {
      Json& invites = invite["s_uid"].Integer() == uid ? sentInvites : receivedInvites;
      invites.Append(invite.DeepCopy());
    }
  }
  return Json::Table({{"invite_max_helps", 1},
                      {"invitesDB", limits},
                      {"invites", receivedInvites},
                      {"sentInvites", sentInvites},
                      {"imri", kRefreshSeconds},
                      {"privacySettings", FindOrAddTable(call.player, "privacy").DeepCopy()}});
}

}  // namespace standins
