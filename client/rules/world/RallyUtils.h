#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/rules/world/ContinentContext.h"
#include "client/rules/world/EntityData.h"

namespace WorldShared {

struct ActiveRallyData;

// Groups of armies: rallies, which an army leads, and the defenders of bases, sacred sites and control points.
// Functions that return an entity return null if there is none. The pointer is valid as long as the continent keeps the
// entity. An entity without a group has no participants, but IsRallyFull, GetGroupAction and
// CanCommanderPerformGroupAction need a group.
struct RallyUtils {
  using Entities = std::vector<std::shared_ptr<EntityData>>;

  enum class MatchType : std::int32_t { Individual, Group };

  // Whether a rally may start.
  enum class CanRally : std::int32_t {
    Success,
    Failure,
    CanAttackFailure,
    InvalidPos,
    InvalidBiome,
    NotARally,
    DefeatedBase,
  };

  // Keys of a LootTable that are not factions:
  static constexpr std::string_view kPerParticipantLootID = "PerParticipant";
  static constexpr std::string_view kHiddenLootID = "hidden";

  static constexpr std::string_view kDonatorClassID = "Donator";  // the class of commanders who lead caravans

  // ---- Joining a rally
  // Checks the commander only if there is a `commanderId`.
  static RallyJoinOutcome CanJoinGroup(const ContinentContext& context, EntityData& groupEntity, std::int64_t joinerUID,
                                       std::int64_t joinerAID, std::string_view commanderId = {});
  static RallyJoinOutcome CanJoinGroup(const ContinentContext& context, EntityData& groupEntity,
                                       const EntityData& joiner);
  static bool IsRallyFull(const ContinentContext& context, const EntityData& groupEntity);
  static bool DoesRallyTargetPlayer(const ContinentContext& context, const EntityData& groupEntity);
  // Returns the action that commanders must be capable of to take part, such as "Attack".
  static std::string GetGroupAction(const ContinentContext& context, const EntityData& groupEntity);
  static bool CanCommanderPerformGroupAction(const ContinentContext& context, const EntityData& groupEntity,
                                             std::string_view commanderId);
  static bool IsCaravan(std::string_view commanderId);

  // ---- Starting a rally
  static bool IsAllowedToStartRallies(std::int64_t aid) { return aid != 0; }
  static CanRally CanStartRallyAt(const ContinentContext& context, HexPos pos, std::int64_t uid, std::int64_t aid);
  static bool CanStartRallyHarvest(const ContinentContext& context, HexPos pos);
  static CanRally CanStartRallyAttack(const ContinentContext& context, HexPos pos, std::int64_t uid, std::int64_t aid);
  // Whether menus offer a rally to this hex.
  static bool IsRallyableLocation(const ContinentContext& context, HexPos pos, std::int64_t uid, std::int64_t aid);

  // ---- Launching a rally
  // Whether the rally can march before its time is up, which is not possible against players.
  static bool CanLaunchNow(const ContinentContext& context, const EntityData* groupEntity);
  static bool CanLaunchNow(const ContinentContext& context, const ActiveRallyData& activeRally);
  static bool CanLaunchGroupAtTarget(const ContinentContext& context, const EntityData& groupEntity,
                                     const EntityData* targetEntity);

  static std::int32_t GetMinCommonsLevelForNPCRally(std::int32_t rallyCommanderLevel);
  static std::string_view GetParticipantStatusText(ParticipantState state);  // id of the text
  static std::string_view GetParticipantStatusIcon(ParticipantState state);  // name of a sprite; may be empty

  // ---- Groups on a hex
  static bool HasGroup(const EntityData& entity) { return entity.groupData.has_value(); }
  static bool IsGathering(const EntityData& entity) {
    return HasGroup(entity) && entity.groupData->state == GroupState::Waiting;
  }
  static Entities GetGroupsAt(const ContinentContext& context, HexPos pos);
  static bool AnyGroupsAt(const ContinentContext& context, HexPos pos);
  static Entities GetIncomingRallies(const ContinentContext& context, HexPos pos);
  static EntityData* GetOwnerGroup(const ContinentContext& context, HexPos pos);  // the hex's owner, if it has a group
  static EntityData* FindGroupWithParticipant(const ContinentContext& context, HexPos pos,
                                              std::string_view participantEID);

  // ---- Participants of a group
  static bool DoesGroupHaveParticipant(const EntityData& entity, std::string_view participantEID);
  static bool IsEntityInvolved(const EntityData& groupEntity, std::string_view eid) {
    return DoesGroupHaveParticipant(groupEntity, eid);
  }
  static bool IsParticipating(const EntityData& rallyEntity, std::string_view eid) {
    return DoesGroupHaveParticipant(rallyEntity, eid);
  }
  static ParticipantData* FindParticipant(EntityData& groupEntity, std::string_view eid);
  static const ParticipantData* FindParticipant(const EntityData& groupEntity, std::string_view eid);
  static ParticipantData* FindParticipant(EntityData& groupEntity, std::int64_t uid);
  static bool IsUserInvolved(const EntityData& groupEntity, std::int64_t uid);
  static bool IsParicipantDone(const ParticipantData& participant) {
    return participant.state >= ParticipantState::Defeated;
  }
  static std::int32_t CountDone(const EntityData& groupEntity);
  static EntityData* GetParticipatingEntity(const ContinentContext& context, std::int64_t uid,
                                            const GroupData* groupData);
  static Entities GetRallyParticipantEntities(const ContinentContext& context, const EntityData& groupEntity);
  // Returns the base itself, followed by the armies in its group.
  static Entities GetBaseRallyParticipants(const ContinentContext& context,
                                           const std::shared_ptr<EntityData>& groupEntity);

  // Returns the entity whose group the army is in, which may be the army itself. Null for armies that defend another
  // player's base, because they act alone.
  static EntityData* GetRallyEntity(const ContinentContext& context, EntityData& entity);
  // Returns the rally with which an army is harvesting, unless the army leads it. Null while the rally fights. The army
  // may leave the rally at any time.
  static EntityData* GetSharedHarvest(const ContinentContext& context, EntityData& army);
  static EntityData* FindOpponentGroup(const ContinentContext& context, const EntityData& entity);

  // ---- Rallies of players and alliances
  static bool IsUserInvolvedOrEnrouteTo(const ContinentContext& context, const EntityData& groupEntity,
                                        std::int64_t uid);
  static Entities GetAllianceActiveGroups(const ContinentContext& context, std::int64_t aid);
  static bool IsUserInAnyNonBaseGroup(const ContinentContext& context, std::int64_t uid, std::int64_t aid);

  // Returns the armies on their way to join the group, the earliest first.
  static Entities GetEnrouteEntities(const ContinentContext& context, const EntityData& groupEntity);
  // Returns the alliance's rally that is marching to its target on the hex.
  static EntityData* GetEnrouteToRally(const ContinentContext& context, HexPos pos, std::int64_t aid);

  // ---- Rallies that are gathering at their leader's base
  // Returns the alliance's first gathering rally on the hex; with `eid`, only the one led by that army.
  static EntityData* GetPendingRallyAt(const ContinentContext& context, HexPos pos, std::int64_t aid);
  static EntityData* GetPendingRallyAt(const ContinentContext& context, HexPos pos, std::int64_t aid,
                                       std::string_view eid);
  static bool HasPendingRally(const ContinentContext& context, std::int64_t uid);
  static EntityData* GetPendingRallyWithTargetPos(const ContinentContext& context, HexPos targetPos, std::int64_t aid);

  static std::int64_t GetIncomingRallyTS(const EntityData& targetEntity, std::string_view rallyEID);  // 0: not coming

  // Returns false if the group's state does not match its position or its opponent.
  static bool IsValidRally(const ContinentContext& context, const EntityData& entity);

  static void SetParticipantState(const ContinentContext& context, ParticipantData& participant,
                                  ParticipantState state);
  // Stores the health of the participant's buildings. Later calls ignore buildings that the first one did not store.
  static void SetParticipantHealthBackData(EntityData& groupEntity, std::string_view eid,
                                           const std::vector<HealthBackBuildingData>& hbbd);
};

}  // namespace WorldShared
