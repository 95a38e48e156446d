#pragma once

#include <string_view>

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

namespace toolkit {

// What a touch at a point of the screen, in pixels, means. It needs a collider that is on, and a camera that sees it;
// of several, the one that is drawn last counts. Regions that cut widgets off cut their colliders off too,
// and what has faded away is not there for touches either.
struct TouchHit {
  engine::SceneObject* object = nullptr;  // null: the touch is for the world behind the widgets
  engine::Camera* camera = nullptr;
};
TouchHit HitTest(engine::Vector2 point);

// Who hears of a drag or the wheel, by the notice's name: the object itself, or the nearest one above that has a use for
// it. Null when none has.
engine::SceneObject* FindUseFor(std::string_view notice, engine::SceneObject* object);

inline bool IsOverUI(engine::Vector2 point) { return HitTest(point).object; }

}  // namespace toolkit
