/*
 * Routes controller input and the back key to windows. HandleInput offers an input to the control
 * graph of the active window; if it is not used there, it can move the focus to a control of
 * another window, press the back button or cycle to the next layer. ReadKeys ends the use of the
 * controller on a touch. Changes of the window stack lead to ReassignControlGraph, which chooses
 * the active window again. That choice depends on the preferred layer, which is updated whenever
 * an input is used or moves the focus to another window.
 */
#include "client/ui/window/focus/FocusManager.h"

#include <algorithm>
#include <ranges>

#include "client/ui/window/focus/UIControlGraph.h"
#include "client/ui/window/layers/WindowLayerManager.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Find.h"
#include "engine/core/NotifyAll.h"
#include "engine/input/Input.h"
#include "toolkit/controls/TextInput.h"
#include "toolkit/input/Touch.h"

namespace Hux {

REGISTER_CLASS(FocusManager, engine::Component);

static engine::Ref<FocusManager> instance;

FocusManager* FocusManager::Instance() { return instance.Get(); }

void FocusManager::OnCreate() { instance = this; }

// Reads keys before any component is updated, because a text field loses the focus when it handles the back key. That
// press must not close a window as well.
void FocusManager::OnEnable() { toolkit::CustomInput() += {this, &FocusManager::ReadKeys}; }
void FocusManager::OnDisable() { toolkit::CustomInput() -= {this, &FocusManager::ReadKeys}; }

// Unsubscribes from the old manager first, so that its windows can no longer change the focus. No
// window is chosen here; that waits for the next call of ReassignControlGraph.
void FocusManager::SetWindowManager(WindowManager* manager) {
  const Action<const WindowLayer*> onStackChanged(this, &FocusManager::OnStackChanged);
  if (windowManager_) windowManager_->StackChangeNotification -= onStackChanged;
  windowManager_ = manager;
  if (manager) manager->StackChangeNotification += onStackChanged;
}

void FocusManager::SetControllerEnabled(bool enabled) {
  if (enabled == controllerEnabled_) return;
  controllerEnabled_ = enabled;
  engine::NotifyAll("FocusManager.OnControllerEnabledChange", OnControllerEnabledChange);
}

void FocusManager::ReadKeys() {
  if (engine::input::WentDown(engine::Key::Mouse0) && controllerEnabled_) {
    SetControllerEnabled(false);
    // Only the graph loses the focus. The window stays active, so the next controller input can
    // resume there.
    if (activeWindowInfo_ && activeWindowInfo_->controlGraph) activeWindowInfo_->controlGraph->SetFocus(false);
  }
  if (!engine::input::WentDown(engine::Key::Escape) || toolkit::TextInput::Focused() || !windowManager_) return;
  // If there is a handler that cannot be used right now, the press does nothing: it neither goes
  // back nor asks to close the app.
  if (windowManager_->CanPressBackButton()) {
    windowManager_->HandleBackButton();
  } else if (!windowManager_->HasBackButtonHandler() && !windowManager_->InputBlocker()->IsBusy()) {
    // A second press while the last window closes does not get here, because the blocker is busy.
    windowManager_->NotifyAppWantsClose();
  }
}

// ---- The window that has the focus

void FocusManager::SetActiveWindowInfo(const WindowInfoPtr& info) {
  if (info == activeWindowInfo_) return;
  // The new window is stored before either graph is told, so code that runs during those calls
  // already sees it. The local pointer keeps the old window alive until it has lost the focus.
  const WindowInfoPtr oldWindow = std::exchange(activeWindowInfo_, info);
  if (oldWindow && oldWindow->controlGraph) oldWindow->controlGraph->SetFocus(false);
  if (info && info->controlGraph) info->controlGraph->SetFocus(true);
}

void FocusManager::SetActiveControl(ControllerInputHandler* handler) {
  if (activeWindowInfo_ && activeWindowInfo_->controlGraph) activeWindowInfo_->controlGraph->SetActiveControl(handler);
}

void FocusManager::ReassignControlGraph() {
  const bool isWanted = controllerEnabled_ || Config.ActivateControlsWhenControllerDisabled;
  // Null takes the focus away from the current window, which is what should happen while no
  // controller is in use, unless the config keeps the focus.
  SetActiveWindowInfo(isWanted && windowManager_ ? ChooseWindow() : nullptr);
}

// A preferred layer decides first, through its last window in the list. Without a preferred layer,
// the active window stays if it is still in the list. In all other cases the last window is
// chosen, also when the preferred layer has no window left.
WindowInfoPtr FocusManager::ChooseWindow() const {
  const auto windows = windowManager_->GetTopInputHandlers();
  if (preferredLayer_) {
    const auto isPreferred = [this](const WindowInfoPtr& info) { return info->layer == preferredLayer_; };
    if (const auto lastPreferred = engine::FindIf(std::views::reverse(windows), isPreferred)) return lastPreferred;
  } else if (engine::Contains(windows, activeWindowInfo_)) {
    return activeWindowInfo_;
  }
  return windows.empty() ? nullptr : windows.back();
}

// ---- Input of a controller

void FocusManager::HandleInput(UIInput input) {
  // The first input switches the controller on and is still delivered below, so it is not lost.
  if (!controllerEnabled_) {
    SetControllerEnabled(true);
    ReassignControlGraph();
  }
  // This copy keeps the window's info alive even if handling the input closes the window or
  // activates another one.
  const WindowInfoPtr activeWindow = activeWindowInfo_;
  if (!activeWindow) {
    return engine::log::Info("FocusManager > cannot send input to activeWindowInfo because it does not exist.");
  }
  if (!activeWindow->controlGraph) {
    return engine::log::Info("FocusManager > cannot send input to > {} because it is missing a control graph.",
                             activeWindow->name);
  }
  if (SendInputToWindow(activeWindow, input)) return;
  if (input == UIInput::Back) {
    if (windowManager_ && windowManager_->CanPressBackButton()) windowManager_->HandleBackButton();
  } else if (activeWindow->controlGraph && !activeWindow->controlGraph->GetActiveControl()) {
    // Reached only if the graph has no active control. If it has one, an unused input leaves the
    // focus where it is.
    CycleActiveControlGraph();
  }
}

bool FocusManager::SendInputToWindow(const WindowInfoPtr& info, UIInput input) {
  if (info->controlGraph->HandleInput(input)) {
    preferredLayer_ = info->layer;
    return true;
  }
  return FindCompatibleGraphItemInDirection(*info, input);
}

// Moves the focus to the nearest control of another window in that direction. Returns false if there is none.
bool FocusManager::FindCompatibleGraphItemInDirection(const WindowInfo& source, UIInput input) {
  const auto link = UIGraph::LinkOf(input);
  const UIGraph::GraphItem* focusedItem = source.controlGraph ? source.controlGraph->GetActiveGraphItem() : nullptr;
  // Without a direction and a focused control there is no point to measure from.
  if (!link || !focusedItem || !windowManager_) return false;

  WindowInfoPtr window;
  ControllerInputHandler* nearest = nullptr;
  float leastDistance = 0;
  for (const WindowInfoPtr& info : windowManager_->GetTopInputHandlers()) {
    if (info.get() == &source || !info->controlGraph) continue;
    for (const UIGraph::GraphItem* item : info->controlGraph->graphItems()) {
      ControllerInputHandler* control = item->Control();
      if (!control || !control->IsEnabled()) continue;
      if (!UIGraph::IsInDirection(focusedItem->uiPosition, *link, item->uiPosition)) continue;
      const float distance = glm::distance(focusedItem->uiPosition, item->uiPosition);
      // Only a strictly smaller distance replaces the candidate. With distances 5, 3 and 3, the
      // second control wins.
      if (nearest && distance >= leastDistance) continue;
      window = info;
      nearest = control;
      leastDistance = distance;
    }
  }
  if (!nearest) return false;
  // Activating the window first makes the old graph give up the focus before the new control is
  // selected.
  SetActiveWindowInfo(window);
  window->controlGraph->SetActiveControl(nearest);
  preferredLayer_ = window->layer;
  return true;
}

// ---- Cycling through layers

void FocusManager::CycleActiveControlGraph() {
  if (!activeWindowInfo_ || !activeWindowInfo_->window) return;
  const Layers group = GetFocusCompatibleLayers(activeWindowInfo_->layer);
  if (group.size() < 2) return;
  // This always finds the layer: a group that is not empty contains the layer it was requested
  // for.
  const auto current = std::ranges::find(group, activeWindowInfo_->layer);
  // Wraps around at the end: in the group Popup, Overlay, ForegroundOverlay, the last is followed
  // by Popup.
  const WindowLayer* nextLayer = current + 1 == group.end() ? group.front() : *(current + 1);
  if (const WindowInfoPtr info = GetWindowInfoOnLayer(nextLayer)) {
    SetActiveWindowInfo(info);
    preferredLayer_ = info->layer;
  }
}

FocusManager::Layers FocusManager::GetFocusCompatibleLayers(const WindowLayer* layer) {
  const auto* manager = UI::WindowLayerManager::Instance();
  const Layers layers = manager ? manager->WindowLayers() : Layers();
  const auto start = std::ranges::find(layers, layer);
  if (start == layers.end()) {
    engine::log::Error("The layer passed into GetFocusCompatibleLayers was not recognised by the WindowLayerManager.");
    return {};
  }
  if (!layer->ReceivesInput) return {};
  // The range includes first and excludes last. From a persistent layer, first moves down to the
  // ordinary layer below; last then moves up past the persistent layers. Starting at
  // GameplayOverlay therefore gives the same range as starting at Screen.
  auto first = start, last = start + 1;
  while (first != layers.begin() && (*first)->Persistent) --first;
  while (last != layers.end() && (*last)->Persistent) ++last;

  Layers group;
  for (auto at = first; at != last; ++at) {
    // Drops persistent layers that take no input, but keeps the ordinary layer in any case.
    if ((*at)->ReceivesInput || !(*at)->Persistent) group.push_back(*at);
  }
  return group;
}

// Returns the top open window of a persistent layer, or the lowest one of another layer.
WindowInfoPtr FocusManager::GetWindowInfoOnLayer(const WindowLayer* layer) const {
  if (!windowManager_) return nullptr;
  WindowInfoPtr found;
  for (const WindowInfoPtr& info : windowManager_->GetStack(layer)) {
    if (!info->window || info->window->GetState() != Window::State::Open) continue;
    found = info;
    // Without this break, each open window replaces the one before it, which leaves the top one.
    if (!layer->Persistent) break;
  }
  return found;
}

}  // namespace Hux
