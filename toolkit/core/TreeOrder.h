#pragma once

#include "engine/scene/SceneObject.h"

namespace toolkit {

// Whether `a` comes before `b` in tree order: parents first, then their children in order.
bool ComesBefore(const engine::SceneObject& a, const engine::SceneObject& b);
int TreeDepth(const engine::SceneObject& object);  // number of its ancestors

}  // namespace toolkit
