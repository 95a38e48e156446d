#include "client/devtools/automation/TargetFinder.h"

#include <optional>
#include <vector>

#include "engine/app/Driver.h"
#include "engine/core/Find.h"
#include "engine/physics/Rays.h"
#include "toolkit/input/HitTest.h"
#include "toolkit/input/TouchCamera.h"
#include "toolkit/text/Label.h"
#include "toolkit/text/TextOnScreen.h"

using engine::Driver;
using engine::SceneObject;
using engine::Vector2;

namespace Vardel::Gorvane {
namespace {

// Returns a text by which a script can find the touched object; empty if there is none.
std::string TextOf(const SceneObject& touched) {
  const SceneObject* control = touched.Parent() ? touched.Parent() : &touched;
  for (const SceneObject* where : {&touched, control}) {
    std::vector<toolkit::Label*> labels;
    where->GetAllInChildren(labels);
    for (toolkit::Label* label : labels) {
      const std::string text = toolkit::TextOnScreen(*label);
      const auto position = text.empty() ? std::nullopt : toolkit::FindTextOnScreen(text, /*isTouchable=*/true);
      if (position && toolkit::HitTest(*position).object == &touched) return text;
    }
  }
  return {};
}

// Returns a name by which a script can find the touched object; empty if there is none.
std::string NameOf(const SceneObject& touched) {
  for (const SceneObject* ancestor = &touched; ancestor; ancestor = ancestor->Parent()) {
    const auto target = Driver::findTarget(ancestor->Name());
    if (target && target->isTouchable && toolkit::HitTest(target->at).object == &touched) return ancestor->Name();
  }
  return {};
}

SceneObject* WorldObjectAt(Vector2 position) {
  const std::vector<engine::Camera*> ofWidgets = toolkit::TouchCamera::All();
  for (const engine::Camera* camera : engine::Camera::All()) {
    if (camera->target || engine::Contains(ofWidgets, camera)) continue;
    if (const auto hit = engine::CastRay(camera->ScreenToRay(position), engine::kInfiniteLength, camera->cullingMask)) {
      return &hit->collider->Owner();
    }
  }
  return nullptr;
}

// Returns the name of the touched building or army. Ignores the ground: scripts touch an object's center, which may be
// far from `position`. Takes the outermost name, because inner names also occur in other buildings.
std::string NameInScene(Vector2 position) {
  constexpr float kNear = 80;  // pixels
  const SceneObject* object = WorldObjectAt(position);
  std::string name;
  for (const SceneObject* ancestor = object; ancestor; ancestor = ancestor->Parent()) {
    const auto target = Driver::findTarget(ancestor->Name());
    if (target && target->isTouchable && !target->isWidget && glm::distance(target->at, position) < kNear &&
        WorldObjectAt(target->at) == object) {
      name = ancestor->Name();
    }
  }
  return name;
}

}  // namespace

SceneObject* TargetFinder::ObjectAt(Vector2 position) {
  SceneObject* widget = toolkit::HitTest(position).object;
  return widget ? widget : WorldObjectAt(position);
}

GorvaneCommand::Ptr TargetFinder::CommandAt(Vector2 position) const {
  GorvaneCommandData data;
  data._commandType = GorvaneCommandType::ClickElement;
  data._localPositionX = position.x;
  data._localPositionY = position.y;
  if (const SceneObject* widget = toolkit::HitTest(position).object) {
    data._targetHierarchyPath = HierarchyPath(*widget);
    data._targetText = TextOf(*widget);
    if (!data._targetText.empty()) {
      data._commandType = GorvaneCommandType::ClickTextElement;
    } else {
      data._originalTargetName = NameOf(*widget);
    }
  } else {
    data._originalTargetName = NameInScene(position);
  }
  return GorvaneCommand::Instantiate(data);
}

}  // namespace Vardel::Gorvane
