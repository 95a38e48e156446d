/*
 * Reads invites and their limits from the backend's tables and answers questions about their
 * state. An invite keeps its targets in three lists: open, accepted and rejected. Their sizes,
 * together with the limits that InvitesManager holds for the category and type, decide whether it
 * is fulfilled. Help requests refine this with their own maximum and an inventory check.
 */
#include "client/sdk/social/Invite.h"

#include <algorithm>

#include "client/core/data/Dot.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/goods/InventoryManager.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/InviteManagerConfig.h"
#include "client/sdk/social/InvitesManager.h"
#include "engine/core/Find.h"

namespace Hux::Zentro {
namespace {

using engine::Json;

// Keeps order and duplicates. GetNumAcceptsForUser relies on this, as a player can accept the same
// request several times.
std::vector<Id> GetIdList(const Json& list) {
  std::vector<Id> ids;
  for (const Json& id : list.Items()) ids.emplace_back(id);
  return ids;
}

Id LocalUid() { return Hub::Instance() ? Hub::Instance()->LocalUserId() : 0; }

// Returns the number of targets, or the backend's limit if that is lower.
std::int32_t LimitedTargetCount(const Invite& invite, std::int32_t InvitesConfig::*limit) {
  const auto* manager = Hub::Find<InvitesManager>();
  const InvitesConfig* config = manager ? manager->GetConfig(invite.category, invite.type) : nullptr;
  const std::int32_t totalTargets = invite.GetTotalTargets();
  // With 5 targets, a limit of 2 gives 2, a limit of 9 gives 5, and kAllTargets or a missing
  // config gives 5.
  return config && config->*limit != InvitesConfig::kAllTargets ? std::min(config->*limit, totalTargets) : totalTargets;
}

// Gives each record type a creator with the same signature, as the mapping stores plain function
// pointers.
template <class Record>
std::shared_ptr<Invite> MakeInvite(const Json& table) {
  return std::make_shared<Record>(table);
}

}  // namespace

Invite::Invite(const Json& table)
    : id(Dot::String("_id", table)),
      category(Dot::String("c", table)),
      type(Dot::String("t", table)),
      senderName(Dot::String("s_name", table)),
      sender(table["s_uid"]),
      organization(table["o_id"]),
      ts(Dot::Integer("ts", table)),
      expiry(Dot::Integer("e", table)),
      data(Dot::Object("d", table, Json::Table())),
      remainingTargets(GetIdList(table["t_uids"])),
      acceptedTargets(GetIdList(table["a"])),
      rejectedTargets(GetIdList(table["r"])) {}

std::int32_t Invite::GetMaxAccepts() const { return LimitedTargetCount(*this, &InvitesConfig::max_accepts); }
std::int32_t Invite::GetMaxRejects() const { return LimitedTargetCount(*this, &InvitesConfig::max_rejects); }

std::int32_t Invite::GetTotalTargets() const {
  return static_cast<std::int32_t>(remainingTargets.size() + acceptedTargets.size() + rejectedTargets.size());
}

// Either side can complete an invite. With 3 targets and no limits, 2 accepts and 1 reject do not
// fulfil it, but 3 accepts do. The checks for > 0 keep an invite without targets from counting as
// fulfilled, since 0 >= 0 would hold.
bool Invite::IsFulfilled() const {
  const std::int32_t accepts = GetMaxAccepts();
  const std::int32_t rejects = GetMaxRejects();
  return (accepts > 0 && std::ssize(acceptedTargets) >= accepts) ||
         (rejects > 0 && std::ssize(rejectedTargets) >= rejects);
}

bool Invite::IsExpired() const { return expiry != 0 && Time::Now() >= expiry; }
// Also 0 once the time has passed, so use IsExpired to tell an expired invite from one that never
// expires. With expiry 1000, the result is 10 at 990 and 0 at 1005.
std::int32_t Invite::GetExpiryCountdown() const { return expiry == 0 ? 0 : std::max(expiry - Time::Now(), 0); }
bool Invite::IsFromLocal() const { return sender == LocalUid(); }
bool Invite::IsToLocal() const { return !IsFromLocal() && engine::Contains(remainingTargets, LocalUid()); }

// Removes the first match and ignores an unknown player. This lowers the total, which can fulfil
// an invite: with 3 targets, 2 accepts and no limits, removing the last open target leaves 2 of 2.
void Invite::RemoveTarget(Id uid) {
  const auto found = std::ranges::find(remainingTargets, uid);
  if (found != remainingTargets.end()) remainingTargets.erase(found);
}

std::string Invite::ToString() const {
  return engine::Format("Hux.Zentro.Invite id={0}, sender={1}, senderName={2}, org={3}, cat={4}, type={5}, exp={6}", id,
                        sender, senderName, organization, category, type, expiry);
}

// ---- Requests for help

InviteItemHelp::InviteItemHelp(const Json& table)
    : Invite(table),
      m_max(Dot::Integer("data.max", data, Invite::GetMaxAccepts())),
      m_itemId(Dot::String("data.id", data)),
      m_timestamp(Dot::Long("data.ts", data)) {}

bool InviteItemHelp::CanUserAccept(Id) const {
  // A request without an item ID needs no item; otherwise the local player must own at least one.
  return !IsFulfilled() && (m_itemId.empty() || ItemAvailableInInventory());
}

bool InviteItemHelp::ItemAvailableInInventory() const {
  const auto* inventory = Hub::Find<InventoryManager>();
  return inventory && inventory->GetCount(m_itemId) > 0;
}

std::int32_t InviteItemHelp::GetNumAcceptsForUser(Id uid) const {
  return static_cast<std::int32_t>(std::ranges::count(acceptedTargets, uid));
}

// ---- Rules

InviteManagerConfig::Mapping InviteManagerConfig::DefaultMapping() {
  // A category that is missing here still yields a plain Invite, but InvitesManager logs an error
  // for it.
  return {{"alliance_join", &MakeInvite<Invite>},
          {"friend_join", &MakeInvite<Invite>},
          {"timer_help", &MakeInvite<InviteItemHelp>},
          {"item_help", &MakeInvite<InviteItemHelp>}};
}

InviteRedeemers::InviteRedeemers(const Json& table)
    : sendCost(Dot::List<RedeemerItem>("send.cost.redeemers", table)),
      sendReward(Dot::List<RedeemerItem>("send.reward.redeemers", table)),
      sendAcceptReward(Dot::List<RedeemerItem>("send.acceptReward.redeemers", table)),
      acceptCost(Dot::List<RedeemerItem>("accept.cost.redeemers", table)),
      acceptReward(Dot::List<RedeemerItem>("accept.reward.redeemers", table)) {}

InvitesConfig::InvitesConfig(const Json& table)
    : max(Dot::Integer("max", table, 50)),
      max_accepts(Dot::Integer("max_accept", table, kAllTargets)),
      max_rejects(Dot::Integer("max_rejects", table, kAllTargets)),
      redeemers(table["redeemers"]),
      expiry(Dot::Integer("expiry", table)) {}

InvitesDB::InvitesDB(const Json& table) {
  for (const std::string_view type : {Invite::kInvitation, Invite::kRequest}) {
    // A type without a table gets no entry, and InvitesManager then drops new invites of that
    // type.
    if (table[type].IsTable()) configs.emplace(type, InvitesConfig(table[type]));
  }
}

}  // namespace Hux::Zentro
