#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/region/data/BaseData.h"
#include "client/sdk/hub/ManagerShell.h"

// Holds the player's bases and their buildings.
class BaseManager : public Hux::Zentro::UpdatableShell {
 public:
  using BaseList = std::vector<std::shared_ptr<BaseData>>;

  const BaseList& Bases() const { return bases; }  // the first one is the home base; none before a login

  Hux::Action<const std::shared_ptr<BuildingData>&> onBuildingUpgradeStarted, onBuildingFinalized;

  void Connect() override;

 private:
  void Sync();
  void OnFetchedBases(const std::string& error, const Json& fetchedBases);

  BaseList bases;
};
