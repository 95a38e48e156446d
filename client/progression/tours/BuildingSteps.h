#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>

#include "client/progression/tours/BTBehavior.h"

struct BuildingConfig;
struct BuildingData;

// Helpers for tours that lead to buildings.
struct BuildingSteps {
  static const BuildingConfig* FindRow(std::string_view configId);  // or null, which is logged
  static bool IsOfType(std::string_view configId, std::string_view buildingType);
  // Returns null if there is no such building, and logs that under the name `fieldName`.
  static std::shared_ptr<BuildingData> FindBuilding(const std::string& entityId, std::string_view fieldName);
  // Whether the window of a building of this type is open, with its upgrade bar.
  static bool IsViewingWindowOf(std::string_view buildingType);
  // If `isPending` is true and pointing is possible now, points at the building and clears `isPending`. Returns whether
  // it did so. Without `wantsPointer`, only the camera moves there.
  static bool PointOnce(bool& isPending, const std::shared_ptr<BuildingData>& building, bool wantsPointer = true);
};

// Points once at the button of the build menu, and waits until the menu is open.
class BT_PointAtBuildUIIfNotOpen : public BTBehavior {
 public:
  void Initialize() override;
  Status Update() override;

 private:
  bool m_pointedAtBuildButton = false;
};

// Leads to the build menu. Fails if the player already has a building with exactly this row.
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
