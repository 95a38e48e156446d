#pragma once

#include "engine/scene/SceneObject.h"

namespace toolkit {

// Whether `a` comes before `b` when one walks the trees from above: parents first, then their children in order.
bool ComesFirst(const engine::SceneObject& a, const engine::SceneObject& b);
int Generation(const engine::SceneObject& object);  // how many stand above it

}  // namespace toolkit
