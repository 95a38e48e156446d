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
#include "client/rules/world/Request.h"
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
  // Those in view, as they are at the time of the call.
  std::vector<std::shared_ptr<EntityData>> Entities() const;
};

// The bases, armies and sites of the continent. It fetches what somebody asks for, and takes the player's orders to the
// world server: armies march once all that speaks against it is out of the way.
class EntityStore : public ReactiveViewLayer::Store<EntityStore, EntityStoreState> {
 public:
  using Entity = std::shared_ptr<WorldShared::EntityData>;
  using OnFetchComplete = Hux::Action<const Entity&>;
  static constexpr std::int32_t kHoweverOld = -1;

  EntityStore();

  engine::Action<> onLocalEntitiesChanged;  // the player has other entities, or one of them has changed

  // What is known, if it was asked for less than `refreshSeconds` ago; 0 always asks anew. Null while it is on its way:
  // then the callback gets it. Of several that wait for one entity, the first does.
  Entity GetEntity(const std::string& eid, std::int32_t refreshSeconds = kHoweverOld,
                   const OnFetchComplete& onFetchComplete = {});
  // Who holds the hex, as far as it is known; when that is old, the store changes once there is news of it.
  Entity FetchOwnerAt(HexPos hex, std::int32_t refreshSeconds = kHoweverOld);

  void ForceRefresh() { UpdateState(); }

 private:
  struct PendingEntityRequest {
    std::string eid;
    std::int32_t refreshTime = 0;
    OnFetchComplete onFetchComplete;
  };
  struct Fetch {
    OnFetchComplete onFetchComplete;
    float askedAt = 0;
  };

  void OnContinentContextChanged(const ContinentContextChanged& action);
  void StopListening();
  void UpdateState();
  void Tick();
  void OncePerSecond();

  // Entities that somebody asked for
  bool IsFresh(const std::string& eid, std::int32_t refreshSeconds) const;
  void OnEntityFetched(const std::shared_ptr<ClientContinentContext>& from, const std::vector<Entity>& entities);
  void OnSectorUpdated(const std::shared_ptr<WorldShared::SectorData>& sector);

  // Orders
  void OnAssembleAndSendArmy(const MarchBuilder::AssembleAndSendArmy& action);
  void OnMoveArmyToHex(const MoveArmyToHex& action);
  void OnMoveBaseToHex(const MoveBaseToHex& action);
  void OnActivateAttackShield(const ActivateAttackShield& action);
  void OnSendArmyHome(const SendArmyHome& action);
  void EvaluateMoveOrders();
  EntityMoveValidatorResult Judge(WorldShared::EntityData& army, HexPos dest);
  void SendHome(const std::string& eid);

  void CheckShield();
  void CheckLocalEntities();

  std::shared_ptr<ClientContinentContext> context;
  const std::array<std::unique_ptr<IEntityMoveValidator>, 6> moveValidators;
  WorldShared::ById<HexPos> queuedDestinations;             // of armies, by eid
  std::vector<PendingEntityRequest> pendingEntityRequests;  // from before there was a continent
  WorldShared::ById<std::int64_t> lastFetchTimes;           // in seconds
  WorldShared::ById<Fetch> fetchesInProgress;
  std::unordered_map<WorldShared::SectorPos, float> sectorsInProgress;  // when they were asked for
  std::vector<std::string> toFetch;                                     // with the next frame
  bool ceasefireActive = false;                                         // the home base had a shield a second ago
  std::int64_t ceasefireActiveUID = 0;
  std::vector<Entity> lastLocalEntities;
};
