#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/region/BuildingActions.h"
#include "client/region/data/BaseData.h"
#include "client/region/RegionActions.h"
#include "client/ui/view/Store.h"

struct ZindleCommand;
struct BuildingConfig;

struct BuildingStoreState {
  using Building = std::shared_ptr<BuildingData>;

  std::vector<Building> buildings;  // in the base's order, without hidden features and buildings that lack a row
  std::uint32_t revision = 0;       // incremented when buildings may have changed, because they change in place

  Building ghostedBuilding;             // null for a new building
  std::string ghostedBuildingId;        // empty for a new building
  std::string ghostedBuildingConfigId;  // empty: there is no ghost
  RegionPos ghostedBuildingPos;
  std::string selectedBuildingId;  // the building whose window is open

  Building Find(std::string_view entityId) const;  // or null
  void ClearGhostState();                          // keeps the ghost's position
};

// The buildings of the displayed base. Only this store decides what a tap on a building does. Refused requests change
// nothing, but still update the views.
class BuildingStore : public ReactiveViewLayer::Store<BuildingStore, BuildingStoreState> {
 public:
  using Building = BuildingStoreState::Building;

  BuildingStore();

  const std::string& BaseId() const { return baseId; }
  Building GetBuildingData(std::string_view entityId) const { return GetState()->Find(entityId); }  // or null
  Building GetBuildingDataByBuildingConfigId(std::string_view configId) const;  // the first, or null
  bool Valid(std::string_view entityId) const { return GetBuildingData(entityId) != nullptr; }

  // Collects the finished crafts of a workshop and opens its window, because the tutorial waits for a button in it.
  void TapCraftBuilding(std::string_view entityId);

 private:
  // ---- The player's requests
  void HandleBuildingClicked(const BuildingClicked& action) { OnTapped(action.entityId, /*isPick=*/false); }
  void HandleBuildingPickClicked(const BuildingPickClicked& action) { OnTapped(action.entityId, /*isPick=*/true); }
  void HandleShowBuildingUpgradeUI(const ShowBuildingUpgradeUI& action);
  void HandleStartBuildingUpgrade(const StartBuildingUpgrade& action);
  void HandleFinalizeBuildingUpgrade(const FinalizeBuildingUpgrade& action);
  void HandleMoveBuilding(const MoveBuilding& action);

  void OnTapped(const std::string& entityId, bool isPick);
  // Returns the sound to play, or an empty string.
  std::string_view HandleTap(const Building& building, const BuildingConfig& config, bool isPick);
  std::string_view OpenWindow(const Building& building, const BuildingConfig& config);
  void Finalize(const Building& building);
  void AskForHelp(const BuildingData& building) const;
  bool Queue(std::shared_ptr<ZindleCommand> command);  // returns false if the command is refused

  // ---- The displayed base, the ghost and the selection
  void HandleRegionInitialized(const RegionInitialized& action);
  void HandleRegionShutdown(const RegionShutdown&);
  void OnBaseUpdated(const std::shared_ptr<BaseData>& base);
  void HandleSetBuildingGhostState(const SetBuildingGhostState& action);
  void HandleSetBuildingConfigGhostState(const SetBuildingConfigGhostState& action);
  void HandleSetGhostBuildingPos(const SetGhostBuildingPos& action);
  void HandleSetBuildingSelectState(const SetBuildingSelectState& action);
  void HandleTurretHealthChanged(const TurretHealthChangedState&) { Notify(); }

  static BuildingStoreState WithBuildings(BuildingStoreState state, const BaseData& base);

  std::string baseId;
};

// Taps are handled in BuildingStoreTaps.cpp.
