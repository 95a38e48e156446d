/*
 * Opens and closes a window on the overlay layer and, while the arrow's feature is active, places
 * its arrow at the label of the Kovant. The label belongs to the scene and the arrow to the
 * window, so PointAt hands the cameras of both the scene and the UI to a UIPositionHelper. With
 * the feature off, the arrow is hidden and the window's Blocker is left as it is.
 */
#include "client/startup/faction/FactionSelectOverlay.h"

#include "client/session/FeatureKillManager.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/UIPositionHelper.h"
#include "client/ui/window/WindowManager.h"
#include "engine/scene/World.h"
#include "toolkit/core/Widget.h"

namespace WylApp {

REGISTER_CLASS(FactionSelectOverlay, Hux::Window);

// Open and Close must pass the same name and layer, since these are all that Close has to identify
// the window.
static constexpr const char* kName = "FactionSelectOverlay";

static engine::Ref<engine::Camera> CameraOf(const engine::SceneObject* object) {
  return object ? object->GetInChildren<engine::Camera>() : nullptr;
}

Hux::WindowInfoPtr FactionSelectOverlay::Open() {
  return Hux::WindowManager::Instance()->Open(QueltWindowLayer::Overlay(), kName);
}

void FactionSelectOverlay::Close() { Hux::WindowManager::Instance()->Close(QueltWindowLayer::Overlay(), kName); }

void FactionSelectOverlay::SetupWindow() {
  Window::SetupWindow();
  engine::SceneObject* pointer = Owner().Find("Arrow");
  if (!pointer) return engine::log::Error("{} lacks its Arrow", Owner().Path());
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::FACTION_SELECT_ARROW_KOVANT))
    return pointer->SetActive(false);
  if (engine::SceneObject* blocker = Owner().Find("Blocker")) blocker->SetActive(false);
  PointAt(*pointer, "Label_Kovant");
}

void FactionSelectOverlay::PointAt(engine::SceneObject& pointer, std::string_view labelName) {
  const engine::World& world = engine::World::Instance();
  engine::Vector3 anchorWorldPos{0};
  engine::Vector2 offset{0};
  if (const engine::SceneObject* label = world.Find(labelName)) {
    anchorWorldPos = label->Position();
    const auto* widget = label->Get<toolkit::Widget>();
    // Half the label's width to the left and half its height up: a label of 200 by 60 gives (-100,
    // 30).
    if (widget) offset = engine::Vector2(-widget->Width(), widget->Height()) * 0.5f;
  }
  UIPositionHelper uiHelper(
      CameraOf(world.Find("AccountSelectCamera")), CameraOf(Hux::WindowManager::Instance()->GetUiRoot()),
      [=] { return anchorWorldPos; }, &Owner());
  uiHelper.SetPosition(pointer, engine::Vector3(0), offset);
}

}  // namespace WylApp
