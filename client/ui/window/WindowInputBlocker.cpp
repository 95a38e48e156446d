/*
 * Places a collider at a panel depth so that it catches touches meant for the layers behind it.
 * The depth follows from two inputs, the base depth and the list of busy windows, and each method
 * that changes one of them calls UpdateDepth to apply the result to the collider, tint and panels.
 */
#include "client/ui/window/WindowInputBlocker.h"

#include <algorithm>

#include "client/assets/Assets.h"
#include "client/core/runtime/Util.h"
#include "client/ui/window/layers/WindowLayerManager.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Log.h"
#include "engine/gui/DevMenu.h"

namespace Hux {

REGISTER_CLASS(WindowInputBlocker, engine::Component);

using engine::Ref;
using engine::SceneObject;

void WindowInputBlocker::CreateInputBlocker(const Ref<SceneObject>& uiCamera,
                                            const Action<WindowInputBlocker*>& created) {
  // Captures copies, because the template may finish loading after CreateInputBlocker has
  // returned.
  const Action<SceneObject*> onLoaded = [uiCamera, created](SceneObject* prefab) {
    if (!prefab) engine::log::Error("Could not create input blocker! Template {} not found", Config.TemplatePath);
    SceneObject* object = Util::AddChild(uiCamera, prefab);
    // Windows cannot open without a blocker, so this creates one that lets all touches through.
    if (!object) object = SceneObject::Create("WindowInputBlocker", uiCamera.Get());
    auto* blocker = object->Get<WindowInputBlocker>();
    if (prefab) object->SetName(prefab->Name());
    if (prefab && !blocker) {
      engine::log::Error("The template {} has no WindowInputBlocker component", Config.TemplatePath);
    }
    // The callback receives a component in any case; one is added if the template lacks it or
    // could not be loaded.
    created(blocker ? blocker : object->Add<WindowInputBlocker>());
  };
  Assets::LoadNowOrAsync(WindowManager::Config.InitializeAsynchronously, Config.TemplatePath, onLoaded);
}

void WindowInputBlocker::OnCreate() {
  for (toolkit::Panel* panel : Util::FindAllComponents<toolkit::Panel>(&Owner())) panels.emplace_back(panel);
  // At least one panel is needed to carry the depth.
  if (panels.empty()) panels.emplace_back(Owner().Add<toolkit::Panel>());
  blockingCollider = Util::FindComponent<engine::BoxCollider>(&Owner());
  tint = Util::GetObjectBreadthFirstExactMatch(&Owner(), "DebugBlocker");
  DisplayWidgets(false);
  UpdateDepth();
}

// A window is listed at most once, so repeated blocking calls are undone by a single release.
// Releasing a window that is not listed changes nothing.
void WindowInputBlocker::BlockWindow(const WindowInfoPtr& windowInfo, bool blockingEnabled) {
  const auto found = std::ranges::find(blockingWindows, windowInfo);
  const bool isBlocked = found != blockingWindows.end();
  if (blockingEnabled && !isBlocked) blockingWindows.push_back(windowInfo);
  if (!blockingEnabled && isBlocked) blockingWindows.erase(found);
  UpdateDepth();
}

void WindowInputBlocker::ClearAll() {
  blockingWindows.clear();
  UpdateDepth();
}

void WindowInputBlocker::SetBaseDepth(int depth) {
  baseDepth = depth;
  UpdateDepth();
}

void WindowInputBlocker::UpdateDepth() {
  // With 20 depths per layer and numLayers 5, a busy window gives 100. A base depth of 79 then
  // yields 100, and 79 again once no window is busy. A result of 0 turns the collider off.
  currentDepth = std::max(baseDepth, CalculateBlockingWindowDepth());
  if (blockingCollider) blockingCollider->SetEnabled(currentDepth != 0);
  if (tint) tint->SetActive(currentDepth != 0);
  for (const Ref<toolkit::Panel>& panel : panels) {
    if (panel) panel->depth = currentDepth;
  }
}

const WindowLayer* WindowInputBlocker::GetBlockedLayer() const {
  // With 20 depths per layer, depth 79 gives 80 / 20 = 4, the layer that starts just in front of
  // the blocker.
  return UI::WindowLayerManager::Instance()->GetByValue((currentDepth + 1) / depthPerLayer);
}

bool WindowInputBlocker::IsBlockingLayer(const WindowLayer* layer) const {
  // At depth 79, layer 3 starts at 60 and is blocked, while layer 4 starts at 80 and is not.
  return currentDepth >= depthPerLayer * UI::WindowLayerManager::Instance()->GetValue(layer);
}

void WindowInputBlocker::DisplayWidgets(bool display) {
  isDisplayingWidgets = display;
  // Only switches the widgets. UpdateDepth separately activates their parent object, so the tint
  // appears only while something is blocked.
  for (toolkit::Widget* widget : Util::FindAllComponents<toolkit::Widget>(tint)) widget->SetEnabled(display);
}

static const engine::DevMenu blockedArea("Show/Blockers", [] {
  auto* blocker = WindowManager::Instance()->InputBlocker();
  // The blocker may not exist yet, because its template can load asynchronously.
  if (blocker) blocker->DisplayWidgets(!blocker->IsDisplayingWidgets());
});

}  // namespace Hux
