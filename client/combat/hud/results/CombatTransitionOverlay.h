#pragma once

#include "client/kernel/GameFlowEvents.h"
#include "client/ui/hud/radial/MenuItemData.h"
#include "client/ui/window/Window.h"

class CombatResultsWidget;

// Shows the results of a battle over the battlefield. Closes by itself once the player has seen them.
class CombatTransitionOverlay : public Hux::Window, public WylCommon::IGameFlowEarlobe {
 public:
  // `initInfo` has the results as a std::shared_ptr<CombatResultsWidgetInfo>. `OnCombatResultsComplete` is called
  // exactly once, even if the results cannot be shown.
  static void Open(const Hux::WindowInitInfoPtr& initInfo, const Hux::Action<>& OnCombatResultsComplete);

  void HurryClose();                    // acts like a tap
  void AutoClose();                     // closes the results without waiting for a tap
  void TurnOffBackgroundClickObject();  // stops handling taps, because windows over the results need them

  void SetupWindow() override;
  void CloseWindow() override;  // closes only this battle's overlay
  void GameFlow_Event(WylCommon::enGameFlowEvent flowEvent) override;

  static void describe(auto& type) {
    Fields<&CombatTransitionOverlay::CombatResultsWidgetPrefab, &CombatTransitionOverlay::BackgroundClickObject>(type);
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
  bool m_autoClose = false;  // AutoClose() was called; applied to results that are created later
};
