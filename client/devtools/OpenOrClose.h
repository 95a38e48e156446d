#pragma once

#include "engine/core/TypeName.h"
#include "engine/scene/World.h"

// For the developers' menu: a tool that is a component comes on an object of its own, which outlives scenes, and goes again.
template <class Tool>
void OpenOrClose() {
  if (auto* open = engine::World::Instance().FindComponent<Tool>()) return engine::Destroy(&open->Owner());
  auto* object = engine::SceneObject::Create(engine::TypeName<Tool>());
  object->KeepAcrossScenes();
  object->template Add<Tool>();
}
