#include "client/world/render/scenery/CollectCommandBuffers.h"

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"

using engine::CommandList;

REGISTER_CLASS(CollectCommandBuffers, engine::Component);

void CollectCommandBuffers::OnUpdate() {
  if (forceUpdate || recordedFor_ != WhenToExec) UpdateCommandBuffer();
}

void CollectCommandBuffers::UpdateCommandBuffer() {
  OnDisable();
  forceUpdate = false;
  recordedFor_ = WhenToExec;
  engine::Camera* camera = earlyExecute ? Owner().Get<engine::Camera>() : engine::Camera::Main();
  if (!camera) return;
  std::vector<engine::MeshRenderer*> renderers;
  Owner().GetAllInChildren(renderers);
  for (engine::MeshRenderer* renderer : renderers) {
    if (!renderer->IsEnabled() || !renderer->DrawnMesh()) continue;
    staticCommandBuffer.Draw(renderer->DrawnMesh(), renderer->SharedMaterial(), renderer->Owner().LocalToWorld());
    renderer->SetEnabled(false);
    replaced_.emplace_back(renderer);
  }
  staticCommandBuffer.AddTo(*camera, earlyExecute ? CommandList::When::BeforeOpaque : WhenToExec);
}

void CollectCommandBuffers::OnDisable() {
  staticCommandBuffer.RemoveFromAll();
  staticCommandBuffer.Clear();
  for (const auto& renderer : replaced_) {
    if (renderer) renderer->SetEnabled(true);
  }
  replaced_.clear();
}
