// Visibility and blocking of layers, and the panel depths of their windows.
#include <algorithm>
#include <ranges>

#include "client/core/runtime/Debug.h"
#include "client/core/runtime/Util.h"
#include "client/ui/window/layers/WindowLayerManager.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"

namespace Hux {

// ---- Disabling layers

void WindowManager::SetLayerEnabled(const WindowLayer* layer, bool enabled, const std::string& reason) {
  if (!layer) return engine::log::Error("WindowManager > SetLayerEnabled > layer parameter is null.");
  if (reason.empty()) return engine::log::Error("WindowManager > SetLayerEnabled > reason parameter is null or empty.");
  Debug::Log("SetLayerEnabled > layer:'{0}' enabled:'{1}' reason:'{2}'", layer->Name, enabled, reason);
  auto* reasonsOfLayer = engine::FindByKey(layerDisabledReasons, layer);
  // CreateWindowLayerObjects gives each layer its entry, so a call before that ends here with a
  // log message.
  if (!reasonsOfLayer) {
    return engine::log::Error("WindowManager > SetLayerEnabled > Error setting layer: '{}'", layer->Name);
  }
  // A layer counts as enabled while this list is empty. The same reason may be in it several
  // times: after two calls that disable with "a cinematic", it takes two calls that enable with it
  // to empty the list.
  std::vector<std::string>& reasons = *reasonsOfLayer;
  const bool wasEnabled = reasons.empty();
  if (!enabled) {
    reasons.push_back(reason);
  } else if (const auto oldReason = std::ranges::find(reasons, reason); oldReason != reasons.end()) {
    // Removes one occurrence. A reason that was never given leaves the list as it is.
    reasons.erase(oldReason);
  }
  // A second reason, or the removal of one of several, does not change the state, so the windows
  // need no update.
  if (reasons.empty() != wasEnabled) UpdateLayerVisibility();
}

// Drops the reasons of all callers at once. A caller that enables its layer later finds its reason
// gone, which does no harm.
void WindowManager::ResetLayersEnabled() {
  for (auto& [layer, reasons] : layerDisabledReasons) reasons.clear();
  UpdateLayerVisibility();
}

// A layer can be off for two causes: an open window on a higher layer hides it, or its list of
// reasons is not empty. A null layer counts as disabled, but one without an entry counts as
// enabled.
bool WindowManager::IsLayerEnabled(const WindowLayer* layer) const {
  if (!layer) {
    engine::log::Error("WindowManager > IsLayerEnabled > layer parameter is null.");
    return false;
  }
  if (blockingLayersBelow && static_cast<int>(*layer) < static_cast<int>(*blockingLayersBelow)) return false;
  if (const auto* reasons = engine::FindByKey(layerDisabledReasons, layer)) return reasons->empty();
  engine::log::Error("WindowManager > IsLayerEnabled > Error getting layer: '{}'", layer->Name);
  return true;
}

// ---- Hiding and blocking layers below

void WindowManager::UpdateLayerVisibility() {
  // The window has to be in the state Open, so the layers below stay visible while it is still
  // animating in.
  const auto hidesLayersBelow = [this](const WindowLayer* layer) {
    return layer->BlocksVisibilityBelow && std::ranges::any_of(GetActiveWindowsOnLayer(layer), [](const auto& info) {
             return info->window->GetState() == Window::State::Open;
           });
  };
  const auto coversLayersBelow = [this](const WindowLayer* layer) {
    return layer->BlocksInputBelow && std::ranges::any_of(GetActiveWindowsOnLayer(layer), [](const auto& info) {
             return info->window->CoversWindowsBelow();
           });
  };
  const auto layers = GetWindowLayers();
  // Hides only the layers below the lowest layer that hides others, but covers all layers below the highest layer that
  // covers others.
  blockingLayersBelow = engine::FindIf(layers, hidesLayersBelow);
  coveringLayersBelow = engine::FindIf(std::views::reverse(layers), coversLayersBelow);

  // Runs after both fields are set, because IsLayerEnabled and IsCovered answer from them. Entries
  // without a window are skipped.
  for (const WindowLayer* layer : layers) {
    for (const WindowInfoPtr& info : GetStack(layer)) {
      if (info->window) info->window->UpdateLayerVisibility();
    }
  }
}

// Puts the blocker directly below the highest layer that has a blocking window. If that layer has
// the value 5 and there are 20 depths per layer, its panels start at 100 and the blocker gets 99.
// Without such a window the depth is 0.
void WindowManager::UpdateInputBlocker() {
  const auto blocksInput = [this](const WindowLayer* layer) {
    return layer->BlocksInputBelow && std::ranges::any_of(GetActiveWindowsOnLayer(layer),
                                                          [](const auto& info) { return info->window->IsBlocking(); });
  };
  const auto layers = GetWindowLayers();
  const WindowLayer* highest = engine::FindIf(std::views::reverse(layers), blocksInput);
  const int depth = highest ? static_cast<int>(*highest) * Config.PanelDepthPerLayer - 1 : 0;
  windowInputBlocker->SetBaseDepth(depth);
}

bool WindowManager::IsCovered(const WindowLayer* layer) const {
  return coveringLayersBelow && static_cast<int>(*layer) < static_cast<int>(*coveringLayersBelow);
}

// ---- Depths of panels

void WindowManager::AddMissingPanel(engine::SceneObject& windowContainer) {
  windowContainer.GetOrAdd<toolkit::Panel>();
}

// Moves the depths of the panels, which count from 0 in templates, into the range of the layer.
void WindowManager::UpdatePanelDepths(const WindowInfo& info) {
  if (Config.AddMissingPanelsToWindows) AddMissingPanel(*info.screenObject);
  int minDepth, maxDepth;
  info.GetLayerPanelDepths(minDepth, maxDepth);
  for (toolkit::Panel* panel : Util::FindAllComponents<toolkit::Panel>(info.screenObject)) {
    // With a range from 100 to 118, depth 3 becomes 103, and depth 25 would become 125 but is cut
    // to 118. Call this once per window: a second call would add minDepth again and push the
    // panels to the top of the range.
    panel->depth = std::clamp(panel->depth + minDepth, minDepth, maxDepth);
  }
}

// Puts the window above all others on its layer.
void WindowManager::UpdatePanelDepthsForPersistentStacking(const WindowInfo& info) {
  if (Config.AddMissingPanelsToWindows) AddMissingPanel(*info.screenObject);
  int minDepth, maxDepth;
  info.GetLayerPanelDepths(minDepth, maxDepth);
  // Starts at minDepth, so the root panel of the first window, with depth 0, gets minDepth + 1. If
  // that window also has a panel of depth 3, it ends at minDepth + 4, and the next window starts
  // at minDepth + 5.
  int highestOther = minDepth;
  for (const WindowInfoPtr& other : GetActiveWindowsOnLayer(info.layer)) {
    // Its own panels must not count, or the window would be stacked on top of itself.
    if (other.get() == &info) continue;
    for (const toolkit::Panel* panel : Util::FindAllComponents<toolkit::Panel>(other->screenObject)) {
      highestOther = std::max(highestOther, panel->depth);
    }
  }
  int highest = highestOther;
  for (toolkit::Panel* panel : Util::FindAllComponents<toolkit::Panel>(info.screenObject)) {
    const int depth = highestOther + panel->depth + 1;
    // Keeps the depth before it is cut, because the warning below needs to know by how much the
    // range was exceeded. Panels that are cut all share maxDepth and lose their order.
    highest = std::max(highest, depth);
    panel->depth = std::min(depth, maxDepth);
  }
  if (highest <= maxDepth) return;
  engine::log::Warning(
      "depth: {} exceeds the max depth allowed: {} for layer: {}. Depth has been clamped. Consider increasing "
      "PanelDepthPerLayer or be sure your window panels do not have needlessly high initial panel depths.",
      highest, maxDepth, info.layer->Name);
}

}  // namespace Hux
