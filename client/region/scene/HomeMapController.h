#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string_view>

#include "client/region/data/BuildingData.h"
#include "client/ui/items/ItemSourceInfo.h"
#include "engine/scene/SceneObject.h"

class MaterialIntensityLerper;

// Shows a building from near while its window is open, takes taps in the home base to whom they are for, and leads the
// player to where he gets what he lacks.
class HomeMapController : public engine::Component {
 public:
  // How bright the scene is while such a window is open, if CraftUIController wants its light to dim.
  float CraftReflectionIntensity = 0.3f, CraftDirectionLightIntensity = 0.3f;
  engine::Ref<MaterialIntensityLerper> DecalLightLerper;  // the lights on the ground that shine then; may be absent

  void Initialize();  // the base is about to be seen

  // The camera flies to the building and stays there. Distances are in units of the world.
  void OnOpenOverlayUI(const BuildingData& building, float zoomMountY, float zoomMountZ, float zoomLookAtY,
                       float horizontalOffset = 0, float verticalOffset = 0);
  void OnCloseOverlayUI(bool dragToExit);  // `dragToExit`: it stays over the place where it is now

  static void MapObjectTapped(engine::SceneObject& hitObject);
  void SystemObjectSelected(engine::SceneObject& hitObject);  // the camera has brought the player to it

  // ---- Finding things. `type` says what the id names: "Collect", "OpenUI", "RequiredBuildingType", ...
  // Whether RegionFindItem would lead anywhere.
  static bool HasValidGoTo(std::string_view itemId, std::int32_t amount, std::int32_t level, std::string_view type = {});
  static std::optional<ItemSourceInfo> FindGotoTypes(std::string_view itemId, std::string_view type, std::int32_t level,
                                                     std::int32_t amount);
  // True: the player was only told of it. Otherwise he is on his way, and all popups have closed.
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
  engine::Routine Dim(float target, float share);

  float m_prevCamZoom = 0;  // of the player's own view
  engine::Vector3 m_prevLookat{0};
  engine::RoutineHandle dimming;
  float dimmed = 0;  // from 0, the light of the day, to 1
};
