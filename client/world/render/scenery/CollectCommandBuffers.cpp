/*
 * Replaces the renderers below an object with one recorded command list on a camera. OnUpdate
 * compares the current camera and the requested moment with those of the last recording, and
 * records again if either differs or an update is forced. Recording disables the renderers it
 * covers, and Restore undoes that, so the two must stay paired.
 */
#include "client/world/render/scenery/CollectCommandBuffers.h"

#include <algorithm>

#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "engine/scene/SceneObject.h"

using engine::CommandList;

REGISTER_CLASS(CollectCommandBuffers, engine::Component);

engine::Camera* CollectCommandBuffers::FindCamera() const {
  return earlyExecute ? Owner().Get<engine::Camera>() : engine::Camera::Main();
}

void CollectCommandBuffers::OnUpdate() {
  if (forceUpdate || recordedFor_ != WhenToExec || drawnBy_ != FindCamera()) UpdateCommandBuffer();
}

void CollectCommandBuffers::OnEnable() {
  StartRoutine(Test("From OnEnable"));
  // The recording itself happens in the next OnUpdate.
  forceUpdate = true;
}

void CollectCommandBuffers::UpdateCommandBuffer() {
  // Must come first: renderers that the last recording disabled would otherwise fail the IsEnabled
  // test below and be missing from the new list.
  Restore();
  forceUpdate = false;
  recordedFor_ = WhenToExec;
  engine::log::Info("UpdateCommandBuffer with order: {}", engine::EnumName(WhenToExec));
  drawnBy_ = FindCamera();
  // Without a camera, the renderers stay enabled and draw themselves. OnUpdate records again once
  // FindCamera finds one.
  if (!drawnBy_) return;
  std::vector<engine::MeshRenderer*> renderers;
  Owner().GetAllInChildren(renderers);
  for (engine::MeshRenderer* renderer : renderers) {
    // What is skipped here is left as it is, and Restore won't touch it.
    if (!renderer->IsEnabled() || !renderer->DrawnMesh() || renderer->BlockFor(0)) continue;
    const auto& materials = renderer->SharedMaterials();
    for (int i = 0; i < static_cast<int>(materials.size()); ++i) {
      // Transforms are recorded as they are now, so later movement shows only after another
      // recording. Materials beyond the last submesh draw that submesh again: three materials on
      // two submeshes draw submeshes 0, 1 and 1.
      staticCommandBuffer.Draw(renderer->DrawnMesh(), materials[i], renderer->Owner().LocalToWorld(),
                               std::min(i, renderer->DrawnMesh()->SubmeshCount() - 1));
    }
    renderer->SetEnabled(false);
    replaced_.emplace_back(renderer);
  }
  staticCommandBuffer.AddTo(*drawnBy_, earlyExecute ? CommandList::When::BeforeOpaque : WhenToExec);
}

void CollectCommandBuffers::OnDisable() {
  if (Owner().IsActiveInHierarchy()) StartRoutine(Test("From OnDisable"));
  Restore();
}

void CollectCommandBuffers::Restore() {
  staticCommandBuffer.RemoveFromAll();
  staticCommandBuffer.Clear();
  for (const auto& renderer : replaced_) {
    if (renderer) renderer->SetEnabled(true);
  }
  replaced_.clear();
}

engine::Routine CollectCommandBuffers::Test(std::string message) {
  engine::log::Info("{} Part 1", message);
  co_await engine::Seconds(1);
  engine::log::Info("{} Part 2", message);
  co_await engine::Seconds(10);
  engine::log::Info("{} Part 3", message);
  engine::log::Info("{} Part 4", message);
}
