/*
 * Shows a live text of the window manager's layers, the windows in their stacks and the preloaded
 * objects. Create instantiates the overlay from a template under the UI root, hands it the manager
 * and keeps it in a reference that the developer menu uses to show or hide it. On each update the
 * Describe overloads build the whole text again, and the label gets it if it differs from the last
 * one.
 */
#include "client/ui/window/WindowManagerDebug.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/ui/widgets/UIUtils.h"
#include "client/ui/window/blockers/BusyBlockerManager.h"
#include "client/ui/window/layers/WindowLayerManager.h"
#include "client/ui/window/WindowManager.h"
#include "engine/assets/Resources.h"
#include "engine/core/Enum.h"
#include "engine/gui/DevMenu.h"
#include "toolkit/core/Panel.h"

namespace Hux {

REGISTER_CLASS(WindowManagerDebug, engine::Component);

static engine::Ref<WindowManagerDebug> windowList;

WindowManagerDebug* WindowManagerDebug::Create(WindowManager& manager) {
  const auto* source = engine::resources::Find<engine::SceneObject>(AssetPath);
  if (!source) return nullptr;
  engine::SceneObject* object = source->Instantiate(manager.GetUiRoot());
  object->SetName("WindowManagerDebug");
  auto* overlay = object->Get<WindowManagerDebug>();
  // OnStart and OnUpdate return at once while there is no manager, so an instance made in another
  // way stays without text.
  overlay->windowManager = &manager;
  overlay->Show(false);
  windowList = overlay;
  return overlay;
}

static void ToggleWindowList() {
  // The reference is empty until Create has succeeded, and the menu entry does nothing until then.
  if (windowList) windowList->Show(!windowList->IsShowing());
}

const engine::DevMenu windowListEntry("Screens/Windows", &ToggleWindowList);

// Moves the list above the windows of all layers.
void WindowManagerDebug::OnStart() {
  if (!windowManager) return;
  std::vector<toolkit::Panel*> panels;
  Owner().GetAllInChildren(panels, engine::Inactive::Included);
  const int layers = static_cast<int>(WindowManager::GetWindowLayers().size());
  // Adds to the depths from the template instead of replacing them, so the panels of the overlay
  // keep their order. With 10 layers and 20 depths per layer, for example, a panel of depth 2
  // moves to 20 * 11 + 2 = 222.
  for (toolkit::Panel* panel : panels) panel->depth += WindowManager::Config.PanelDepthPerLayer * (layers + 1);
}

void WindowManagerDebug::OnUpdate() {
  if (!windowManager) return;
  std::string text = Describe();
  if (text == lastTxt) return;
  lastTxt = std::move(text);
  UIUtils::SetLabelContents(&Owner(), "DebugLabel", lastTxt);
}

// ---- Text

std::string WindowManagerDebug::Describe() const {
  constexpr const char* kDisabled = "[808080]disabled[-]";
  const bool isOn = windowManager->IsEnabled();
  std::string text = fmt::format("[ffffff]WindowManager({})[-]\n", isOn ? "enabled" : kDisabled);
  for (const WindowLayer* layer : WindowManager::GetWindowLayers()) {
    // This is also false for a layer that is merely hidden by an open window above it, so
    // "disabled" does not prove that somebody called SetLayerEnabled.
    const bool isLayerOn = windowManager->IsLayerEnabled(layer);
    text += fmt::format("[c0c0c0]{} {}[-]\n", layer->Name, isLayerOn ? "" : fmt::format("({})", kDisabled));
    const auto stack = windowManager->GetStack(layer);
    std::size_t index = 0;
    for (const auto& entry : stack) text += Describe(*entry, index++);
  }
  text += "[ffffff]Preloaded[-]\n";
  for (const auto& child : windowManager->GetPreloadContainer()->Children()) {
    text += fmt::format("[606060]{}[-]\n", child->Name());
  }
  return text;
}

static std::string DescribeDependencies(const engine::Ref<Window>& window) {
  std::string text = "\nDependencies:\n";
  for (const UIDependency* dependency : UIUtils::GetUIDependencies(window)) {
    const auto* part = dynamic_cast<const engine::Component*>(dependency);
    const bool isReady = dependency->IsReady();
    // A dependency that is no component or is inactive counts as off and is green even if it is
    // not ready. Red is left for active ones that are not ready.
    const bool isOff = !part || !part->IsActiveAndEnabled();
    text += fmt::format("  [{}]{} Rdy:{} DeAct:{}[-]\n", isReady || isOff ? "00FF00" : "FF0000",
                        part ? part->Owner().Name() : "", isReady ? 'Y' : 'N', isOff ? 'Y' : 'N');
  }
  return text;
}

static std::string DescribeBlockers() {
  std::string text;
  for (const BlockerFlag* flag : *UI::BusyBlockerFlagManager::Instance()) {
    if (BusyBlockerManager::Instance().HasFlag(flag)) text += " + " + flag->Name;
  }
  return text;
}

std::string WindowManagerDebug::Describe(const WindowInfo& entry, std::size_t index) const {
  // An entry has no window while its template loads or if the template is missing, so there is
  // just a load state to print.
  if (!entry.window) return fmt::format("{} ({})\n", entry.name, engine::EnumName(entry.state));
  using State = Window::State;
  const State state = entry.window->GetState();
  const bool isSeen = state == State::Animating || state == State::Open;
  std::vector<toolkit::Widget*> widgets;
  entry.window->Owner().GetAllInChildren(widgets);
  // An open window at the bottom of its stack gives "  [c0c0c0] [0] Letters (Open) (12)[-]", where
  // 12 is the number of its widgets.
  std::string text = fmt::format("  [{}] [{}] {} ({}) ({})[-]", isSeen ? "c0c0c0" : "808080", index, entry.name,
                                 engine::EnumName(state), widgets.size());
  if (entry.layer->Name == "BusyBlocker" && entry.name == "BusyBlocker") text += DescribeBlockers();
  if (state == State::WaitingForDependencies) text += DescribeDependencies(entry.window);
  if (!windowManager->IsLayerEnabled(entry.layer)) text = "[808080]" + text + "[-]";
  return text + "\n";
}

}  // namespace Hux
