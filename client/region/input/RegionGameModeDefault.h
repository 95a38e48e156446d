#pragma once

#include <memory>

#include "client/region/data/BuildingData.h"
#include "client/region/harvest/HarvestPileView.h"
#include "client/region/input/RegionGameMode.h"

// The normal mode: drags move the camera, taps open things, and a long press on a building moves it.
class RegionGameModeDefault : public RegionGameMode {
 public:
  explicit RegionGameModeDefault(RegionManager& regionManager);
  ~RegionGameModeDefault() override;

  static RegionGameModeDefault* Instance();  // null outside the home base

  bool EnableObjectInteraction = true;  // false: fingers only move the camera

  void Activate() override;

 protected:
  void InputEventDispatcher_OnTap(Vector2 pos) override;
  void InputEventDispatcher_OnPress(Vector2 pos) override;
  void InputEventDispatcher_OnLongPressHint(Vector2 pos, float normalizedDuration) override;
  void InputEventDispatcher_OnLongPress(Vector2 pos) override;
  void InputEventDispatcher_OnRelease(Vector2 pos) override;
  void InputEventDispatcher_OnDragStart(Vector2 startPos, Vector2 curPos) override;
  void InputEventDispatcher_OnDrag(Vector2 prevPos, Vector2 curPos) override;
  void InputEventDispatcher_OnDragEnd(Vector2 prevPos, Vector2 endPos) override;
  void InputEventDispatcher_OnTwoPress(Vector2 p1, Vector2 p2) override;

 private:
  bool MayMoveBuildings() const;
  std::shared_ptr<BuildingData> GetMovableBuildingDataAtPos(Vector2 pos) const;
  void ShowLongPressHintUI(Vector2 pos, float normalizedDuration);
  void HideLongPressHintUI();

  engine::Ref<HarvestPileView> m_pile;  // the pile that is being swiped
  bool m_movesCamera = true;            // false while the player swipes a harvest away
  bool m_longPressActive = false;       // the current press was a long one, so it is no tap
};
