#pragma once

#include <optional>
#include <string>

#include "client/region/data/BuildingData.h"
#include "client/region/input/RegionGameMode.h"
#include "client/rules/data/RegionPos.h"
#include "engine/scene/SceneObject.h"

struct BuildingConfig;

// Lets a ghost of the building follow the finger from cell to cell. When released, the ghost stays until the player
// confirms its position. Near the edge of the screen the camera pans. The HUD is hidden while this mode is active.
class RegionGameModeDragBuilding : public RegionGameMode {
 public:
  RegionGameModeDragBuilding(RegionManager& regionManager, const BuildingConfig& buildingConfig, Vector2 startTouchPos,
                             bool buyMissing);

  void Activate() override;
  void Deactivate() override;

 protected:
  void InputEventDispatcher_OnPress(Vector2 pos) override;
  void InputEventDispatcher_OnRelease(Vector2 pos) override;
  void InputEventDispatcher_OnDragStart(Vector2 startPos, Vector2 curPos) override;
  void InputEventDispatcher_OnDrag(Vector2 prevPos, Vector2 curPos) override;
  void InputEventDispatcher_OnDragEnd(Vector2 prevPos, Vector2 endPos) override;

  virtual void EndGhost() = 0;
  virtual RegionPos FallbackPos() const { return {}; }  // fallback if there is no free position
  void PlaceGhost(RegionPos pos);
  void ShowPos(RegionPos pos);  // moves the camera to `pos`

  const BuildingConfig& m_buildingConfig;
  const bool m_buyMissing;
  std::optional<RegionPos> m_lastCursorPos;  // last position of the ghost, once it has one
  RegionPos m_pressOffset;                   // from the finger to the ghost

 private:
  engine::SceneObject* HitGhostBuilding(Vector2 pos) const;  // or null
  void ConfigCursorForTouchPos(Vector2 touchPos);
  void PanAtEdge(Vector2 curPos);
  void EndPan();

  const Vector2 m_startTouchPos;
  bool dragOnBuilding = false;          // the finger drags the ghost instead of the camera
  bool m_initialPressReleased = false;  // false: the finger that started this mode drags the ghost from anywhere
  float m_edgeScreenFactor = 0;         // fraction of its full speed that the pan has reached
};

// Moves an existing building.
class RegionGameModeMoveBuilding : public RegionGameModeDragBuilding {
 public:
  RegionGameModeMoveBuilding(RegionManager& regionManager, const BuildingData& building, Vector2 startTouchPos,
                             bool buyMissing);

  void Activate() override;
  void ConfirmAndExit() override;

 protected:
  void EndGhost() override;
  RegionPos FallbackPos() const override;

 private:
  const std::string entityId_;
};

// Places a new building from the build menu.
class RegionGameModePlaceBuilding : public RegionGameModeDragBuilding {
 public:
  using RegionGameModeDragBuilding::RegionGameModeDragBuilding;

  void Activate() override;
  void ConfirmAndExit() override;

 protected:
  void EndGhost() override;
};
