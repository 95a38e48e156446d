#pragma once

#include "engine/core/TypeName.h"
#include "engine/render/Camera.h"
#include "engine/scene/World.h"

// For the developers' menu: opens a tool as a component on an object of its own, which survives scene changes, or
// closes it if it is already open.
template <class Tool>
void OpenOrClose() {
  if (auto* openTool = engine::World::Instance().FindComponent<Tool>()) return engine::Destroy(&openTool->Owner());
  auto* object = engine::SceneObject::Create(engine::TypeName<Tool>());
  object->KeepAcrossScenes();
  object->template Add<Tool>();
}

// Opens or closes a tool that works on the main camera, and ends with it.
template <class Tool>
void OpenOrCloseOnCamera() {
  static engine::Ref<Tool> open;
  if (open) return engine::Destroy(open);
  if (auto* camera = engine::Camera::Main()) open = camera->Owner().template Add<Tool>();
}
