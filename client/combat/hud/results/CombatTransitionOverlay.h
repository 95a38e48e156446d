#pragma once

#include "client/kernel/GameFlowEvents.h"
#include "client/ui/hud/radial/MenuItemData.h"
#include "client/ui/window/Window.h"

class CombatResultsWidget;

// Shows what came of a battle, over its field. It closes by itself when the player has seen it.
class CombatTransitionOverlay : public Hux::Window, public WylCommon::IGameFlowEarlobe {
 public:
  // `initInfo` has the results, a std::shared_ptr<CombatResultsWidgetInfo>. Who waits for their end hears of it once,
  // also when they could not be shown.
  static void Open(const Hux::WindowInitInfoPtr& initInfo, const Hux::Action<>& OnCombatResultsComplete);

  void HurryClose();  // what a tap does
  void AutoClose();   // without waiting for a tap
  void TurnOffBackgroundClickObject();  // for windows over the results

  void SetupWindow() override;
  void CloseWindow() override;  // this one, and not that of another battle
  void GameFlow_Event(WylCommon::enGameFlowEvent flowEvent) override;

  static void describe(auto& type) {
    Fields<&CombatTransitionOverlay::CombatResultsWidgetPrefab,
           &CombatTransitionOverlay::BackgroundClickObject>(type);
  }

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  void OnClickBackground(engine::SceneObject*) { HurryClose(); }
  void HandleMenuItemReleased(const MenuItemReleased& action);
  void ShowResults();
  engine::Routine AnimateResults();

  engine::Ref<engine::SceneObject> CombatResultsWidgetPrefab, BackgroundClickObject;
  engine::Ref<CombatResultsWidget> resultsWidget;
  bool m_autoClose = false;  // somebody asked for it before there were results
};
