#pragma once

#include "engine/core/TypeName.h"
#include "engine/render/Camera.h"
#include "engine/scene/World.h"

// Opens a tool of the developers' menu as a component on an object of its own, which survives scene changes. Closes the
// tool if it is already open.
template <class Tool>
void OpenOrClose() {
  if (auto* openTool = engine::World::Instance().FindComponent<Tool>()) return engine::Destroy(&openTool->Owner());
  auto* object = engine::SceneObject::Create(engine::TypeName<Tool>());
  object->KeepAcrossScenes();
  object->template Add<Tool>();
}

// Opens a tool on the main camera's object, so that it ends with the camera. Closes the tool if it is already open.
template <class Tool>
void OpenOrCloseOnCamera() {
  static engine::Ref<Tool> open;
  if (open) return engine::Destroy(open);
  if (auto* camera = engine::Camera::Main()) open = camera->Owner().template Add<Tool>();
}
