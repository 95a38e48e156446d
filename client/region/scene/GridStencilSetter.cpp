/*
 * Binds the stencil texture of BuildingBlockerManager to the object's own material once, at the
 * start.
 */
#include "client/region/scene/GridStencilSetter.h"

#include "client/region/scene/BuildingBlockerManager.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(GridStencilSetter, engine::Component);

void GridStencilSetter::OnStart() {
  const auto* blockers = BuildingBlockerManager::Instance();
  auto* renderer = Owner().Get<engine::Renderer>();
  // If the manager, renderer or material is missing, the mesh keeps its texture.
  if (!blockers || !renderer || !renderer->OwnMaterial()) return;
  renderer->OwnMaterial()->SetTexture("_MainTex", blockers->buildableAreaStencil());
}
