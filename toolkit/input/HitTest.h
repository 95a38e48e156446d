#pragma once

#include <string_view>

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

namespace toolkit {

// The object that a touch hits at a point of the screen, in pixels. Among the objects with an enabled collider that a
// camera shows at this point, it is the one drawn last. Colliders are clipped in the same way as widgets, and objects
// that have faded out are ignored.
struct TouchHit {
  engine::SceneObject* object = nullptr;  // null: the touch is for the world behind the widgets
  engine::Camera* camera = nullptr;
};
TouchHit HitTest(engine::Vector2 point);

// Returns the nearest object that handles the touch event `event`, such as "OnDrag": `object` itself or an ancestor.
// Null if there is none.
engine::SceneObject* FindHandler(std::string_view event, engine::SceneObject* object);

inline bool IsOverUI(engine::Vector2 point) { return HitTest(point).object; }

}  // namespace toolkit
