#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "client/core/data/Id.h"
#include "client/core/runtime/Action.h"
#include "client/region/BaseAPI.h"
#include "client/region/data/BaseData.h"
#include "client/sdk/hub/SubSystem.h"

// Holds the player's bases and their buildings, and reports their changes. Pushes and the player's commands change
// these records in place. A push may also replace a base, so look up its record again after onBaseUpdated.
class BaseManager : public Hux::Zentro::SubSystem {
 public:
  using BaseList = std::vector<std::shared_ptr<BaseData>>;
  using Building = std::shared_ptr<BuildingData>;
  using BuildingEvent = Hux::Action<const Building&>;

  const BaseList& Bases() const { return bases; }     // the first one is the home base; none before a login
  const std::shared_ptr<BaseData>& HomeBase() const;  // throws if there is none
  std::shared_ptr<BaseData> GetBase(std::string_view baseId) const;                    // or null
  Building GetBuildingData(std::string_view baseId, std::string_view entityId) const;  // or null
  void Sync(Hux::Action<const BaseList&> callback);  // after a failure, the callback receives the known bases

  Hux::Action<const BaseList&> OnFetchedBasesComplete;
  Hux::Action<const std::shared_ptr<BaseData>&> onBaseUpdated;
  Hux::Action<> onDefenderChanged;
  Hux::Action<const std::string&, const std::string&> onNewBuilding;  // config id and entity id, once it is finished
  BuildingEvent onAddBuilding, onBuildingUpgradeStarted, onBuildingUpgradeModified, onBuildingRushComplete,
      onBuildingFinalized, onBuildingMoved, onCollectorHarvested, onBuildingConfigAssigned;
  Hux::Action<const Building&, const std::string&, int> onCraftUpdated;  // the recipe, and how many were collected
  Hux::Action<int> onCaravansUpdated;                                    // index of the caravan
  Hux::Action<const std::string&> onSeenBuilding;                        // config id of the building
  Hux::Action<const std::string&> onUpgradeGotoExecuted;                 // the item that the player went to find

  // Replaces the known bases with the reply's. After an error, keeps them.
  void OnFetchedBases(const std::string& error, const Json& fetchedBases);
  // Returns null if the base can't be read, which is logged.
  static std::shared_ptr<BaseData> DeserializeBaseData(const Json& data);

  void Notify();  // called after a command has changed the bases
  void OnBuildingConfigAssigned(const Building& building);
  void OnUpgradeGotoExecuted(const std::string& item);

  void Initialize(const Hux::Zentro::Config& config) override;
  void Connect() override;
  void Disconnect(bool /*isLogout*/) override {}  // keeps the bases, since the home base stays on the screen
  void Async(const std::string& message, const Json& payload) override;

 private:
  std::shared_ptr<BaseData> FindForPush(const Json& payload) const;
  void ReplaceBase(const Json& payload);
  void UpdateHarvesters(const Json& payload);
  void UpdateCrafters(const Json& payload);
  void ChangeDefender(const Json& payload);
  void NotifyOfBuilding(const std::string& message, const Json& payload);
  void OnTimerHelp(const Json& payload);
  static void OnItemHelp(const Json& payload);

  BaseList bases;
  Hux::Zentro::Id _owner;
  std::optional<BaseAPI> _api;
};
