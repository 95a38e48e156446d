#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/data/Id.h"
#include "client/sdk/goods/RedeemerItem.h"
#include "engine/core/Json.h"

// Times are in seconds of the server's clock.
namespace Hux::Zentro {

// An invitation or a request that a player has sent to others, such as to join an alliance or to help, and their
// answers. InvitesManager holds the ones that concern the local player; an update can replace a record with a new one.
struct Invite {
  static constexpr std::string_view kInvitation = "inv", kRequest = "req";  // values of `type`

  std::string id;
  std::string category;  // "alliance_join", "friend_join", "timer_help", "item_help"
  std::string type;
  std::string senderName;
  Id sender, organization;           // `organization`: the alliance concerned
  std::int32_t ts = 0, expiry = 0;   // time of sending, and of expiry (0: never)
  engine::Json data;                 // depends on the category
  std::vector<Id> remainingTargets;  // players who have not answered yet
  std::vector<Id> acceptedTargets;   // can contain the same player several times
  std::vector<Id> rejectedTargets;

  explicit Invite(const engine::Json& table);
  virtual ~Invite() = default;

  virtual bool CanUserAccept(Id /*uid*/) const { return !IsFulfilled(); }
  virtual std::int32_t GetMaxAccepts() const;
  std::int32_t GetMaxRejects() const;
  std::int32_t GetTotalTargets() const;
  bool IsFulfilled() const;
  bool IsExpired() const;
  std::int32_t GetExpiryCountdown() const;  // in seconds; 0 if it never expires
  bool IsValid() const { return !IsFulfilled() && !IsExpired(); }
  bool IsFromLocal() const;  // whether the local player sent it
  bool IsToLocal() const;    // whether the local player has yet to answer
  void RemoveTarget(Id uid);
  std::string ToString() const;
};

// A request for help with a building, or for an item.
struct InviteItemHelp : Invite {
  explicit InviteItemHelp(const engine::Json& table);

  bool CanUserAccept(Id uid) const override;
  std::int32_t GetMaxAccepts() const override { return m_max; }
  bool ItemAvailableInInventory() const;
  const std::string& GetItemId() const { return m_itemId; }  // "" if it is about a building
  std::int64_t GetTimestamp() const { return m_timestamp; }
  std::int32_t GetNumAccepts() const { return static_cast<std::int32_t>(acceptedTargets.size()); }
  std::int32_t GetNumAcceptsForUser(Id uid) const;

 private:
  std::int32_t m_max;
  std::string m_itemId;
  std::int64_t m_timestamp;
};

// Costs and rewards of sending and accepting an invite.
struct InviteRedeemers {
  std::vector<RedeemerItem> sendCost, sendReward, sendAcceptReward;
  std::vector<RedeemerItem> acceptCost, acceptReward;

  explicit InviteRedeemers(const engine::Json& table);
};

// The backend's limits for one category and type.
struct InvitesConfig {
  static constexpr std::int32_t kAllTargets = -1;

  std::int32_t max;                                                   // maximum invites per list; see PruneInvites
  std::int32_t max_accepts = kAllTargets, max_rejects = kAllTargets;  // answers that complete an invite
  InviteRedeemers redeemers;
  std::int32_t expiry = 0;  // seconds until an invite expires

  explicit InvitesConfig(const engine::Json& table);
};

// The limits of one category, by type.
struct InvitesDB {
  std::map<std::string, InvitesConfig, std::less<>> configs;

  explicit InvitesDB(const engine::Json& table);
};

}  // namespace Hux::Zentro
