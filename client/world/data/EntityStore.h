#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "client/army/map/ArmyActions.h"
#include "client/army/orders/MoveValidators.h"
#include "client/core/runtime/Action.h"
#include "client/economy/AttackShieldActions.h"
#include "client/region/relocation/BaseMoveActions.h"
#include "client/rules/world/SectorData.h"
#include "client/ui/view/Store.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/WorldActions.h"

class WorldManager;
namespace MarchBuilder {
struct AssembleAndSendArmy;
}

struct EntityStoreState {
  using EntityData = WorldShared::EntityData;

  std::shared_ptr<ClientContinentContext> context;  // null until there is a continent
  // Returns the entities that are in view at the time of the call.
  std::vector<std::shared_ptr<EntityData>> Entities() const;
};

// The bases, armies and sites of the continent. Fetches entities on request, and sends the player's orders to the world
// server. An order to an army is sent once all validators allow it, and dropped if one of them rejects it.
class EntityStore : public ReactiveViewLayer::Store<EntityStore, EntityStoreState> {
 public:
  using Entity = std::shared_ptr<WorldShared::EntityData>;
  using OnFetchComplete = Hux::Action<const Entity&>;
  static constexpr std::int32_t kAnyAge = -1;

  EntityStore();

  engine::Action<> onLocalEntitiesChanged;  // called when an entity of the player is added, removed or changed

  // Returns the known entity if it was requested less than `refreshSeconds` ago. Otherwise requests it, returns null,
  // and calls back when it has arrived. If several callers wait for the same entity, only the first one is called back.
  Entity GetEntity(const std::string& eid, std::int32_t refreshSeconds = kAnyAge,
                   const OnFetchComplete& onFetchComplete = {});
  // Whether the entity is known to have left the continent, because a request well after `time` (the backend's, in
  // seconds) did not find it.
  bool WasGoneAfter(const std::string& eid, std::int64_t time) const;
  // Returns the known owner of the hex. If there is none, or its record is too old, requests the sector and returns
  // null; listeners of the store are notified when the sector has arrived.
  Entity FetchOwnerAt(HexPos hex, std::int32_t refreshSeconds = kAnyAge);

  void ForceRefresh() { UpdateState(); }

 private:
  struct PendingEntityRequest {
    std::string eid;
    std::int32_t refreshTime = 0;
    OnFetchComplete onFetchComplete;
  };
  struct Fetch {
    OnFetchComplete onFetchComplete;
    float requestTime = 0;
  };

  void OnContinentContextChanged(const ContinentContextChanged& action);
  void StopListening();
  void UpdateState();
  void Tick();
  void OncePerSecond();

  // Fetching entities
  bool IsFresh(const std::string& eid, std::int32_t refreshSeconds) const;
  void OnEntityFetched(const std::vector<std::string>& requested, std::int64_t requestTime,
                       const std::vector<Entity>& entities);
  void OnSectorUpdated(const std::shared_ptr<WorldShared::SectorData>& sector);

  // Orders
  void OnAssembleAndSendArmy(const MarchBuilder::AssembleAndSendArmy& action);
  void OnMoveArmyToHex(const MoveArmyToHex& action);
  void OnMoveBaseToHex(const MoveBaseToHex& action);
  void OnActivateAttackShield(const ActivateAttackShield& action);
  void OnSendArmyHome(const SendArmyHome& action);
  void EvaluateMoveOrders();
  EntityMoveValidatorResult ValidateMove(WorldShared::EntityData& army, HexPos dest);
  void SendHome(const std::string& eid);

  void CheckShield();
  void CheckLocalEntities();

  std::shared_ptr<ClientContinentContext> context;
  const std::array<std::unique_ptr<IEntityMoveValidator>, 6> moveValidators;
  WorldShared::ById<HexPos> queuedDestinations;             // of armies, by eid
  std::vector<PendingEntityRequest> pendingEntityRequests;  // requests from before there was a continent
  WorldShared::ById<std::int64_t> lastFetchTimes;           // in seconds
  WorldShared::ById<std::int64_t> missingAt;                // time of the last request without a result, in seconds
  WorldShared::ById<Fetch> fetchesInProgress;
  std::unordered_map<WorldShared::SectorPos, float> sectorsInProgress;  // time of each request
  std::vector<std::string> toFetch;                                     // entity ids to request in the next frame
  bool ceasefireActive = false;                                         // the home base was shielded at the last check
  std::int64_t ceasefireActiveUID = 0;
  std::vector<Entity> lastLocalEntities;
};
