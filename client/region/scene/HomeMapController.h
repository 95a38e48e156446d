#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

#include "client/region/data/BuildingData.h"
#include "client/ui/items/ItemSourceInfo.h"
#include "engine/scene/SceneObject.h"

class MaterialIntensityLerper;

// A marker without behavior, for huts in the home base.
struct HutTapDetector : engine::Component {};

// Shows a building in close-up while its window is open, forwards taps in the home base to their targets, and leads
// players to where they can get what they lack.
class HomeMapController : public engine::Component {
 public:
  // Brightness of the scene while a building is shown in close-up, if CraftUIController uses dimmed lighting.
  float CraftReflectionIntensity = 0.3f, CraftDirectionLightIntensity = 0.3f;
  // Lights on the ground that shine during a close-up; may be null.
  engine::Ref<MaterialIntensityLerper> DecalLightLerper;

  void Initialize();  // called before the base is shown

  // Flies the camera to the building and keeps it there. Distances are in units of the world.
  void OnOpenOverlayUI(const BuildingData& building, float zoomMountY, float zoomMountZ, float zoomLookAtY,
                       float horizontalOffset = 0, float verticalOffset = 0);
  void OnCloseOverlayUI(bool dragToExit);  // `dragToExit`: the camera stays over its current position

  static void MapObjectTapped(engine::SceneObject& hitObject);
  // Handles an object as if the player had tapped it. Called once the camera has reached the object.
  void SystemObjectSelected(engine::SceneObject& hitObject);

  // ---- Finding things. `type` tells what the id refers to: "Collect", "OpenUI", "RequiredBuildingType", ...
  // Returns whether RegionFindItem would lead anywhere.
  static bool HasValidGoTo(std::string_view itemId, std::int32_t amount, std::int32_t level,
                           std::string_view type = {});
  static std::optional<ItemSourceInfo> FindGotoTypes(std::string_view itemId, std::string_view type, std::int32_t level,
                                                     std::int32_t amount);
  // Leads the player to the item and closes all popups. Returns true if it only showed a hint instead.
  static bool RegionFindItem(std::string_view itemId, std::string_view type, bool needDelay = false,
                             std::int32_t amount = 1, std::int32_t level = 1);
  static bool RegionFindRegionBuilding(std::string_view regionObjectId);
  static bool RegionFindEventCenter();
  static bool RegionFindMeetGiver();
  static bool GotoItemInRegion(std::string_view itemId, std::string_view type, bool needDelay);

  static void describe(auto& type) {
    Fields<&HomeMapController::CraftReflectionIntensity, &HomeMapController::CraftDirectionLightIntensity,
           &HomeMapController::DecalLightLerper>(type);
  }

 private:
  void SetLightingForCraftUI();
  void ResetLightingFromCraftUI();
  engine::Routine Dim(float target, float fractionPerFrame);

  float m_prevCamZoom = 0;  // before the close-up
  engine::Vector3 m_prevLookat{0};
  engine::RoutineHandle dimming;
  float dimmed = 0;  // 0: daylight, 1: fully dimmed
};
