/*
 * Renders the timer prefab of the chosen style, starts its countdown after mounting and on each
 * update, and moves it along with a point in the world if one is given.
 */
#include "client/ui/kit/TimerOverlay.h"

#include "client/session/NoxTimeManager.h"
#include "client/ui/kit/UIPositionHelper.h"
#include "client/world/camera/CameraUtils.h"

ReactiveViewLayer::ElementPtr TimerOverlay::Render() {
  // Indexed by Style, so the order must match the enum: WorldOverlay, SSWidget, MOTDTimer.
  constexpr const char* kPrefabs[] = {"UI/SharedComponents/Widgets/ui_timer2_01_pre",
                                      "UI/SharedComponents/Widgets/ui_timer4_01_pre",
                                      "UI/SharedComponents/Widgets/ui_timer5_01_pre"};
  auto root = GetComponentRoot();
  root->Add(Prefab("TimerGO", kPrefabs[static_cast<int>(props->style)], GOP().SetLocalPosition(props->localPos)));
  return root;
}

void TimerOverlay::ComponentDidMount() {
  Listen(NoxTimeManager::Instance().OnLateUpdate, &TimerOverlay::Tick);
  Refresh();
}

void TimerOverlay::Refresh() {
  // An override text replaces the countdown altogether, and InitTimer is not called.
  if (!props->textOverride.empty()) return timerUI->SetTextOverride(props->textOverride);
  timerUI->InitTimer(props->secondsRemaining, props->secondsRemaining, /*bWantsBar=*/false, {}, /*selfUpdate=*/true,
                     props->shortFormat);
}

void TimerOverlay::Tick() {
  // Without a world position, the timer stays at the `localPos` from Render.
  if (!props->getWorldPos || !timerUI) return;
  UIPositionHelper helper(engine::Camera::Main(), CameraUtils::UICamera(), props->getWorldPos, refGameObject);
  helper.SetPosition(timerUI->Owner(), kAboveWorldOffset);
}
