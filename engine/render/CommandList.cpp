/*
 * Records draws as batches of transforms and replays them, either directly through Run or at the
 * points of a frame for which a list was added to a camera. The schedule is shared by all lists
 * and holds plain pointers to them, so a list has to leave it before it dies, which its destructor
 * ensures.
 */
#include "engine/render/CommandList.h"

#include <algorithm>

#include "engine/core/NeverDestroyed.h"
#include "engine/render/Camera.h"
#include "engine/render/Painter.h"

namespace engine {
namespace {

struct ScheduledList {
  Ref<Camera> camera;
  CommandList::When when;
  const CommandList* list;
};
std::vector<ScheduledList>& ScheduledLists() {
  static NeverDestroyed<std::vector<ScheduledList>> scheduledLists;
  return *scheduledLists;
}

}  // namespace

void CommandList::AddTo(Camera& camera, When when) { ScheduledLists().push_back({&camera, when, this}); }

void CommandList::RemoveFromAll() {
  // Also drops entries of other lists whose camera reference has become null.
  std::erase_if(ScheduledLists(),
                [&](const ScheduledList& scheduled) { return scheduled.list == this || !scheduled.camera; });
}

void CommandList::RunFor(const Camera& camera, When when) {
  for (const ScheduledList& scheduled : ScheduledLists()) {
    if (scheduled.when == when && scheduled.camera == &camera) scheduled.list->Run();
  }
}

void CommandList::Draw(const Ref<Mesh>& mesh, const Ref<Material>& material, const Matrix& transform, int submesh) {
  if (!mesh || !material) return;
  // Mirrored transforms reverse the winding of triangles, so they cannot share a batch with the
  // others.
  const auto canShareCall = [&](const Batch& other) {
    return other.mesh == mesh && other.material == material && other.submesh == submesh &&
           render::IsMirrored(other.transforms.front()) == render::IsMirrored(transform);
  };
  constexpr int kLastOpaqueQueue = 2500;  // the order of opaque draws does not matter
  // Transparent draws look only at the last batch. Materials A, B, A make three batches in queue
  // 3000, but two in queue 2000.
  const auto first =
      material->RenderQueue() <= kLastOpaqueQueue || batches_.empty() ? batches_.begin() : batches_.end() - 1;
  auto batch = std::find_if(first, batches_.end(), canShareCall);
  if (batch == batches_.end()) batch = batches_.insert(batches_.end(), {mesh, material, submesh, {}});
  batch->transforms.push_back(transform);
}

void CommandList::Run() const {
  render::Painter painter;
  for (const auto& [mesh, material, submesh, transforms] : batches_) {
    // Draw has refused null, so this skips batches whose mesh or material has become null since.
    if (!mesh || !material) continue;
    if (material->enableInstancing) {
      painter.DrawInstances(*mesh, submesh, *material, transforms);
    } else {
      for (const Matrix& transform : transforms) painter.Draw(*mesh, submesh, *material, transform);
    }
  }
}

}  // namespace engine
