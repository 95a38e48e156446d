#include "toolkit/input/HitTest.h"

#include <algorithm>
#include <tuple>
#include <vector>

#include "engine/physics/Rays.h"
#include "toolkit/core/Panel.h"
#include "toolkit/core/TreeOrder.h"
#include "toolkit/input/Touch.h"
#include "toolkit/input/TouchCamera.h"

namespace toolkit {
namespace {

// The position of a collider in the drawing order.
struct DrawingPosition {
  SceneObject* object;
  std::ptrdiff_t panel;  // index in drawing order; -1: none
  int depth;
  bool IsBehind(const DrawingPosition& other) const {
    if (std::tie(panel, depth) != std::tie(other.panel, other.depth)) {
      return std::tie(panel, depth) < std::tie(other.panel, other.depth);
    }
    return ComesBefore(*object, *other.object);
  }
};

const Panel* PanelOf(const SceneObject& object) {
  for (const SceneObject* at = &object; at; at = at->Parent()) {
    if (const auto* panel = at->Get<Panel>(); panel && panel->IsActiveAndEnabled()) return panel;
  }
  return nullptr;
}

// Returns the depth of the object's own widget; if it has none, the highest depth of the widgets below it.
int DepthOf(const SceneObject& object) {
  if (const auto* widget = object.Get<Widget>()) return widget->Depth();
  std::vector<Widget*> widgets;
  object.GetAllInChildren(widgets);
  const auto highest = std::ranges::max_element(widgets, {}, &Widget::Depth);
  return highest == widgets.end() ? 0 : (*highest)->Depth();
}

DrawingPosition DrawingPositionOf(SceneObject& object, const Panel* panel) {
  const auto panels = Panel::InDrawingOrder();
  return {&object, panel ? std::ranges::find(panels, panel) - panels.begin() : -1, DepthOf(object)};
}

// Objects that have faded out are invisible, so players cannot mean to touch them. Objects that only catch touches have
// a widget that draws nothing, but has a normal alpha.
bool HasFaded(const SceneObject& object) {
  constexpr float kMinAlpha = 0.001f;
  const Area* area = object.Get<Widget>();
  if (!area) area = object.GetInParents<Area>();
  return area && area->FinalAlpha() < kMinAlpha;
}

SceneObject* FindHit(const engine::Camera& camera, Vector2 point) {
  static std::vector<engine::RayHit> hits;
  engine::CastRayThrough(camera.ScreenToRay(point), hits, engine::kInfiniteLength, camera.cullingMask);
  DrawingPosition front{};
  for (const engine::RayHit& hit : hits) {
    SceneObject& object = hit.collider->Owner();
    const Panel* panel = PanelOf(object);
    if ((panel && !panel->Shows(hit.point)) || HasFaded(object)) continue;
    const DrawingPosition candidate = DrawingPositionOf(object, panel);
    if (!front.object || front.IsBehind(candidate)) front = candidate;
  }
  return front.object;
}

}  // namespace

TouchHit HitTest(Vector2 point) {
  for (engine::Camera* camera : TouchCamera::All()) {
    if (camera->target || !camera->PixelRect().Contains(point)) continue;
    if (SceneObject* object = FindHit(*camera, point)) return {object, camera};
  }
  return {};
}

static bool Handles(const SceneObject& object, std::string_view event) {
  return std::ranges::any_of(object.Components(), [event](const auto& component) {
    const engine::Class* type = engine::Class::Of(*component);
    if (!component->IsEnabled() || !type || !type->FindMethod(event)) return false;
    const auto* filter = dynamic_cast<const TouchFilter*>(component.get());
    return !filter || filter->Handles(event);
  });
}

SceneObject* FindHandler(std::string_view event, SceneObject* object) {
  while (object && !Handles(*object, event)) object = object->Parent();
  return object;
}

}  // namespace toolkit
