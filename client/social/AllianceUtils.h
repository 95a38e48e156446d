#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/runtime/Action.h"

struct AllianceConfig;
class CombatLogData;
struct CombatShareData;
namespace engine {
class Json;
}
namespace toolkit {
class Widget;
}
namespace WorldShared {
class ContinentContext;
struct EntityData;
}  // namespace WorldShared
namespace Hux::Zentro {
struct Alliance;
struct AllianceMember;
struct UserProfile;
class AlliancesDB;
}  // namespace Hux::Zentro

// Describes alliances for screens and rules, and carries out the alliance actions that take a single tap. The
// permissions of a rank are called entitlements: see AllianceMember. JoinAlliance shows players why they can't join an
// alliance.
struct AllianceUtils {
  using Alliance = Hux::Zentro::Alliance;
  using AllianceMember = Hux::Zentro::AllianceMember;
  using Callback = Hux::Action<const std::string&, const Hux::Zentro::AlliancesDB&>;
  using LocalizedCallback = Hux::Action<const std::string&, const std::string&, const Hux::Zentro::AlliancesDB&>;

  // ---- The player's own alliance and its members
  static std::shared_ptr<Alliance> GetLocalAlliance();  // null without one
  static std::int64_t LocalAID();                       // 0 without one
  static bool IsInAlliance() { return LocalAID() != 0; }
  static bool IsLocalPlayerInAlliance() { return IsInAlliance(); }
  static bool CanRequestHelp() { return IsInAlliance(); }
  static bool IsAlly(std::int64_t uid);  // whether the player is in the local player's alliance
  static const AllianceMember* GetMember(const Alliance& alliance, std::int64_t uid);  // null if not a member
  static const AllianceMember* GetLeader(const Alliance& alliance);                    // null without one
  // Returns the other members whose last victory in the campaign was at this node, in the alliance's order.
  static std::vector<std::shared_ptr<AllianceMember>> GetOtherMembersWithTrialsProgressAt(const std::string& nid);
  static bool HasEntitlement(std::int64_t uid, const Alliance& alliance, std::string_view entitlement);
  static bool IsOfficerOrHigher();                                   // whether the local player is at least an officer
  static std::string GetAllianceRank(const AllianceMember* member);  // display name of the rank; "" for null
  static std::string GetAllianceRankByUid(std::int64_t uid, const Alliance& alliance);

  // ---- Levels and statistics
  static std::int32_t GetAllianceXP(const Alliance& alliance);
  static const AllianceConfig* GetAllianceConfig(const Alliance& alliance);  // row for its level; null without rules
  static std::int32_t GetLevel(const Alliance& alliance);
  static std::int32_t GetChaseScore(const Alliance& alliance);
  static std::int32_t GetMinJoinRequirement(const Alliance& alliance, std::string_view stat);
  static std::int64_t GetLocalAllianceAVECurrency();
  static std::int32_t GetNumFreeEdits(const Alliance& alliance);

  // ---- Names and badges
  static std::string GetAllianceTagName(const Alliance& alliance);  // "[TAG] Name"
  static std::string GetPlayerNameWithTag(const WorldShared::EntityData& entity);
  static std::int32_t GetAllianceBadgeId(const Alliance& alliance);
  static constexpr std::string_view GetAllianceIconBasePath() { return "Bundles/UITextures/"; }
  static void AddAllianceBadge(const Alliance& alliance, toolkit::Widget& parent);  // adds a badge as wide as `parent`
  static void AddOrUpdateAllianceBadge(const Alliance& alliance, toolkit::Widget& parent);
  static void AddOrUpdateAllianceBadge(std::int32_t badgeId, toolkit::Widget& parent);
  static void RemoveAllianceBadge(const toolkit::Widget& parent);

  // ---- Details of any alliance
  // Called with every alliance that GetAlliance delivers, before the caller's own callback.
  static Hux::Action<const std::shared_ptr<Alliance>&> OnAllianceDetails;
  // Passes the alliance to the callback: immediately if it is cached, otherwise once it is fetched. After an error the
  // callback is never called.
  static void GetAlliance(std::int64_t aid, Hux::Action<const std::shared_ptr<Alliance>&> callback);
  static void FetchAllianceMembers(Hux::Action<> cb = {});  // updates their bases and armies on the map

  // ---- Joining and leaving
  static bool CanJoinAlliance();
  static std::string WhyCantJoinAlliance();
  static void ShowCantJoinAllianceModal();
  static bool CanLeaveCurrentAlliance();  // false during a rally
  static bool CanLeaveAlliance(const WorldShared::ContinentContext& context, const Alliance& alliance,
                               const AllianceMember* member = nullptr);  // null: the player
  static void JoinAlliance(std::int64_t aid, Callback cb);               // asks before leaving the current alliance
  // Asks first if the player is in an alliance, because they leave it as soon as the other one lets them in.
  static void RequestJoin(std::int64_t aid, LocalizedCallback cb);
  static void NotifyJoined(std::int64_t aid);  // 0: the player's current alliance
  static void NotifyQuit();

  // ---- Invitations
  static bool CanLocalPlayerInvite(const Hux::Zentro::UserProfile& player);
  // Invites the player. The optional callback receives whether they are invited now, possibly by an earlier invitation.
  static void InvitePlayer(const Hux::Zentro::UserProfile& player, Hux::Action<bool> cb = {});

  // ---- Help requests and shared battles
  static void RequestTimerHelp(std::string_view baseId, std::string_view entityId, std::string_view name,
                               std::string_view buildingConfigId, std::int32_t buildingLvl, std::int32_t maxHelps,
                               Callback cb);
  static int GetShareCooldownSeconds();
  static void ShareCombat(const CombatLogData& battle);
  static void ShareCombat(const std::string& description, const CombatShareData& battle);
  static void GetStartingDescription(const CombatLogData& battle, Hux::Action<const std::string&> cb);

  // ---- Alliance homes
  static engine::Json GetElderspireList(const Alliance& alliance);  // ids of the alliance's homes on the map
  static std::int32_t GetNumClaimedElderspires(const Alliance& alliance);
  static bool CanClaimElderspire(const Alliance& alliance);  // whether the player may claim and abandon homes for it

 private:
  static void OnAllianceJoined(const std::string& error, const Hux::Zentro::AlliancesDB& db, const Callback& cb);
};
