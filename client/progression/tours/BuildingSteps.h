#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "client/progression/tours/BTBehavior.h"

struct BuildingConfig;
struct BuildingData;

// What the tours to buildings share.
struct BuildingSteps {
  static const BuildingConfig* FindRow(std::string_view configId);  // null, and a log line, for what is none
  static bool IsOfType(std::string_view configId, std::string_view buildingType);
  static std::shared_ptr<BuildingData> FindBuilding(const std::string& entityId);  // null, and a log line, without one
  static bool IsViewingWindowOf(std::string_view buildingType);  // with the bar that upgrades it
  // Points at it once the town can be pointed at, and only while that is pending. True: it did so now. Without a pointer
  // only the camera goes there.
  static bool PointOnce(bool& isPending, const std::shared_ptr<BuildingData>& building, bool wantsPointer = true);
};

// Shows the button of the build menu once, and waits for the menu.
class BT_PointAtBuildUIIfNotOpen : public BTBehavior {
 public:
  void Initialize() override;
  Status Update() override;

 private:
  bool m_pointedAtBuildButton = false;
};

// Leads to the build menu while no building of just that row stands in the town. It fails when there is one.
struct BT_BuildIfNotAlreadyBuilt : BTSequence {
  explicit BT_BuildIfNotAlreadyBuilt(const std::string& buildingConfigId);
};

struct BT_BuildBuildingSequence : BTSequence {
  explicit BT_BuildBuildingSequence(const std::string& buildingConfigId);
};

class BT_BuildingBuilt : public BTCondition {
 public:
  explicit BT_BuildingBuilt(std::string buildingConfigId) : buildingConfigId(std::move(buildingConfigId)) {}
  bool MeetsCondition() override;

 private:
  const std::string buildingConfigId;
};
