/*
 * Places copies of widget templates over an anchor, keeps overlapping copies apart in depth, moves
 * and fades parts of the UI, and reports which windows are open. Most functions act at once on the
 * objects passed in. The depth functions share a table with one entry per `layerId`: raising or
 * setting a copy measures the template when needed, while lowering and resetting change just the
 * offset for the next raised copy. Fades outlast the call that starts them, as a tween component
 * on the object or as a coroutine that runs frame by frame.
 */
#include "client/ui/kit/UIUtils.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/Debug.h"
#include "client/core/runtime/Flag.h"
#include "client/progression/tutorial/overlays/NUEHUD.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/ui/window/blockers/BusyBlockerManager.h"
#include "client/ui/window/layers/WindowLayerManager.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Find.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"
#include "toolkit/core/Panel.h"
#include "toolkit/motion/Tweens.h"
#include "toolkit/scroll/ScrollView.h"

namespace Hux::UIUtils {

// ---- Widgets from templates, placed like an anchor

SceneObject* InstantiateWidget(SceneObject* prefab, Widget* anchor, InstantiateWidgetFlags flags) {
  if (!prefab) throw std::invalid_argument("No prefab passed to InstantiateAnchoredWidget");
  if (!anchor) throw std::invalid_argument("No anchor passed to InstantiateAnchoredWidget");
  SceneObject* parent = anchor->Owner().Parent();
  if (!parent) throw std::invalid_argument("Anchor passed to InstantiateAnchoredWidget has no parent!");
  // The checks all come before the template is instantiated, so a throw leaves no half-placed copy
  // in the scene.
  if (!prefab->Get<Widget>()) {
    throw std::invalid_argument("prefab passed to InstantiateAnchoredWidget does not have a UIWidget component");
  }
  SceneObject* instance = prefab->Instantiate(parent);
  Util::SetLayerRecursive(instance, parent->Layer());
  auto& widget = *instance->Get<Widget>();
  instance->SetLocalPosition(anchor->Owner().LocalPosition());
  SetSizeAndAnchors(widget, *anchor, flags);
  // One offset is used for the whole copy, so its widgets keep their order among themselves. With
  // an anchor at 7 and a template whose root is at 2 and icon at 3, the offset is 5 and the icon
  // ends at 8.
  const int offset = anchor->Depth() - widget.Depth();
  if (!Flag::IsSet(flags, InstantiateWidgetFlags::SkipSetDepth) && offset != 0) {
    UIHelper::AddDepthOffsetToWidgets(instance, offset);
  }
  return instance;
}

// A pivot mismatch is logged but doesn't stop the placement. The same local position then puts the
// widget's rectangle elsewhere than the anchor's.
void SetSizeAndAnchors(Widget& widget, const Widget& anchor, InstantiateWidgetFlags flags) {
  if (widget.GetPivot() != anchor.GetPivot()) {
    Debug::LogError("Widget pivot doesn't match anchor pivot. Widget=" + widget.ObjectName() +
                    " anchor=" + anchor.ObjectName());
  }
  // An axis on which the anchor is itself anchored keeps the widget's own size here, since its
  // extent is left to the anchors copied below.
  if (!Flag::IsSet(flags, InstantiateWidgetFlags::SkipResize)) {
    widget.SetDimensions(anchor.IsAnchoredHorizontally() ? widget.Width() : anchor.Width(),
                         anchor.IsAnchoredVertically() ? widget.Height() : anchor.Height());
  }
  widget.leftAnchor = anchor.leftAnchor;
  widget.rightAnchor = anchor.rightAnchor;
  widget.topAnchor = anchor.topAnchor;
  widget.bottomAnchor = anchor.bottomAnchor;
  // Runs after all four sides are copied, so that the update doesn't work with a mix of old and
  // new anchors.
  widget.UpdateAnchors();
}

// A child without an Area ends the descent on its branch, even if there are areas further down.
void ResetAndUpdateAnchorsInChildren(toolkit::Area& area) {
  area.UpdateAnchors();
  for (const auto& child : area.Owner().Children()) {
    if (auto* inner = child->Get<toolkit::Area>()) ResetAndUpdateAnchorsInChildren(*inner);
  }
}

// ---- Depths of overlapping copies

namespace {

// What is known of one template. The depths are stored in the order in which the widgets were
// found, and are matched to later copies by index, so copies under one id need the same structure.
struct LayerInfo {
  int DepthDelta = 0;  // depth range of the template's widgets
  int DepthAdd = 0;    // offset of the next raised copy
  std::vector<int> OriginalDepths;
};

// Created at the first use and kept until the program ends. `std::less<>` allows a lookup by
// string_view without building a string.
std::map<std::string, LayerInfo, std::less<>>& DepthLayers() {
  static std::map<std::string, LayerInfo, std::less<>> layers;
  return layers;
}

void Measure(LayerInfo& layer, const std::vector<Widget*>& widgets) {
  layer.OriginalDepths.clear();
  for (const Widget* widget : widgets) layer.OriginalDepths.push_back(widget->Depth());
  const auto [lowest, highest] = std::ranges::minmax_element(layer.OriginalDepths);
  // Without widgets both iterators are at the end and must not be read. Depths of 10, 12 and 15
  // give a range of 5.
  layer.DepthDelta = widgets.empty() ? 0 : *highest - *lowest;
}

// Measures again only if the number of widgets differs from the stored one. `findOffset` must run
// after that, because it reads the range. Depths are set from the stored originals, not from the
// current ones, so placing the same copy twice doesn't add up offsets.
void PutOnDepthLayer(const std::string& layerId, const std::vector<Widget*>& widgets, auto findOffset) {
  LayerInfo& layer = DepthLayers()[layerId];
  if (layer.OriginalDepths.size() != widgets.size()) Measure(layer, widgets);
  const int offset = findOffset(layer);
  for (std::size_t i = 0; i < widgets.size(); ++i) widgets[i]->SetDepth(layer.OriginalDepths[i] + offset);
}

}  // namespace

// The offset is read before it grows, so the first copy keeps the template's depths. With a range
// of 5, the next copies are offset by 5 and 10, each starting where the previous one ended.
void RaiseDepthLayer(const std::string& layerId, const Ref<SceneObject>& object) {
  PutOnDepthLayer(layerId, Util::FindAllComponents<Widget>(object), [](LayerInfo& layer) {
    const int offset = layer.DepthAdd;
    layer.DepthAdd += layer.DepthDelta;
    return offset;
  });
}

// Leaves `DepthAdd` alone, so it doesn't affect where the next raised copy goes.
void SetDepthLayer(const std::string& layerId, const Ref<SceneObject>& object, int factor) {
  PutOnDepthLayer(layerId, Util::FindAllComponents<Widget>(object),
                  [factor](const LayerInfo& layer) { return factor * layer.DepthDelta; });
}

// Copies already placed keep their depths. An unknown id is ignored, and the offset doesn't fall
// below 0 if this is called more often than RaiseDepthLayer.
void LowerDepthLayer(std::string_view layerId) {
  const auto found = DepthLayers().find(layerId);
  if (found == DepthLayers().end()) return;
  LayerInfo& layer = found->second;
  layer.DepthAdd = std::max(0, layer.DepthAdd - layer.DepthDelta);
}

void ResetDepthLayer(std::string_view layerId) {
  const auto found = DepthLayers().find(layerId);
  if (found != DepthLayers().end()) found->second.DepthAdd = 0;
}

// ---- Trees

std::string GetFullGameObjectPath(const SceneObject& object) {
  const SceneObject* parent = object.Parent();
  return parent ? GetFullGameObjectPath(*parent) + "." + object.Name() : object.Name();
}

void ClearGrid(const Ref<SceneObject>& grid) { UIHelper::DestroyChildren(grid); }

void SetChildrenWithTagActive(const Ref<SceneObject>& object, std::string_view tag, bool active) {
  SetChildrenWithTagsActive(object, {std::string(tag)}, active);
}

void SetChildrenWithTagsActive(const Ref<SceneObject>& object, const std::vector<std::string>& tags, bool active) {
  for (SceneObject* each : Util::GetObjects(object)) {
    if (engine::Contains(tags, each->tag)) each->SetActive(active);
  }
}

// ---- Positions

void MoveScrollToTarget(const SceneObject& target, toolkit::ScrollView& scrollView) {
  const toolkit::Panel* panel = scrollView.GetPanel();
  if (!panel) return;
  // The target is converted to the scroll view's space before it is compared with the panel's
  // center. A center at 150 and a target at 400 move the content by -250.
  scrollView.MoveRelative({panel->Center().x - scrollView.Owner().ToLocal(target.Position()).x, 0});
}

Vector3 GetWorldToScreenPos(const engine::Camera& camera, const Vector3& worldPoint, const Vector3& worldOffset,
                            const Vector3& screenOffset) {
  // The world offset is projected along with the point, so under a perspective camera it looks
  // smaller from afar. The screen offset is added afterwards and keeps its size.
  const Vector3 point = camera.WorldToScreen(worldPoint + worldOffset) + screenOffset;
  return {point.x, point.y, 0};
}

Vector3 GetPointOnCircle(const Vector3& center, float radius, float radians) {
  return {center.x + std::sin(radians) * radius, center.y + std::cos(radians) * radius, 0};
}

// Not clamped: with `initial` 10 units from the center, a distance of 4 gives 0.4 and one of 25
// gives 2.5.
float GetClosenessValue(Vector2 center, Vector2 initial, Vector2 current) {
  const float fullDistance = glm::distance(center, initial);
  return fullDistance > 0 ? glm::distance(center, current) / fullDistance : 1;
}

// ---- Fades

void UpdateFadeOutTween(SceneObject& object, bool wantsFadeOut, float fadeOutEndTime) {
  auto* fade = object.Get<toolkit::AlphaTween>();
  if (!fade) {
    fade = object.Add<toolkit::AlphaTween>();
    // A new tween must start disabled, or the check below would take it for a fade that is already
    // running.
    fade->SetEnabled(false);
  }
  // Comes first, so an end time of 0 wins even if `wantsFadeOut` is set.
  if (fadeOutEndTime == 0) {
    fade->SetEnabled(false);
    fade->SetValue(1);
  } else if (wantsFadeOut && !fade->IsEnabled()) {
    // Reached only while no fade is running, so this can be called every frame without restarting
    // it. The duration is the time left: an end at 12.5 and a game time of 12 give half a second.
    toolkit::AlphaTween::Begin(object, fadeOutEndTime - engine::time::Game(), 0)->from = 1;
  }
}

// Takes the list by value, because the coroutine goes on after its caller has returned. Each panel
// is checked in every frame, since it may go away during the fade.
static engine::Routine FadeIn(std::vector<Ref<toolkit::Panel>> panels, int frameDelay) {
  constexpr float kFadeInDuration = 0.3f;  // in seconds
  while (frameDelay-- > 0) co_await engine::NextFrame();
  // Opacity starts from 0 whatever alpha the panels had, which stays untouched during the delay.
  // The cap makes the last step exactly 1, which also ends the loop.
  for (float opacity = 0; opacity < 1; co_await engine::NextFrame()) {
    opacity = std::min(opacity + engine::time::FrameTime() / kFadeInDuration, 1.0f);
    for (const auto& panel : panels) {
      if (panel) panel->alpha = opacity;
    }
  }
}

void FadeInPanels(std::vector<Ref<toolkit::Panel>> panels, int frameDelay) {
  Coroutines::Run(FadeIn(std::move(panels), frameDelay));
}

// ---- Open windows

static bool HasWindows(std::string_view layerName) {
  const auto* windows = WindowManager::Instance();
  const WindowLayer* layer = windows ? UI::WindowLayerManager::Instance()->GetByName(layerName) : nullptr;
  return layer && windows->Peek(layer);
}

bool ArePopupsOpen() { return HasWindows("Popup"); }
bool AreModalsOpen() { return HasWindows("Modal"); }

// Queued screens don't count while a character speaks: they wait for the end of the speech, which may itself wait until
// all windows are closed.
bool AreWindowsOpen() {
  const auto* surfaces = UISurfaceQueueManager::Instance();
  const bool isScreenQueued = surfaces && !surfaces->IsQueueEmpty() && !NUEHUD::IsSpeaking();
  return ArePopupsOpen() || AreModalsOpen() || isScreenQueued;
}

void AddBlocker() { BusyBlockerManager::Instance().AddBlocker(QueltBlockerFlag::ServerCommunication()); }
void RemoveBlocker() { BusyBlockerManager::Instance().RemoveBlocker(QueltBlockerFlag::ServerCommunication()); }

}  // namespace Hux::UIUtils
