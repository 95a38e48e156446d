#include "engine/render/CommandList.h"

#include <algorithm>

#include "engine/core/NeverDestroyed.h"
#include "engine/render/Camera.h"
#include "engine/render/Painter.h"

namespace engine {
namespace {

struct Turn {
  Ref<Camera> camera;
  CommandList::When when;
  const CommandList* list;
};
std::vector<Turn>& Turns() {
  static NeverDestroyed<std::vector<Turn>> turns;
  return *turns;
}

}  // namespace

void CommandList::AddTo(Camera& camera, When when) { Turns().push_back({&camera, when, this}); }

void CommandList::RemoveFromAll() {
  std::erase_if(Turns(), [&](const Turn& turn) { return turn.list == this || !turn.camera; });
}

void CommandList::RunFor(const Camera& camera, When when) {
  for (const Turn& turn : Turns()) {
    if (turn.when == when && turn.camera == &camera) turn.list->Run();
  }
}

void CommandList::Draw(const Ref<Mesh>& mesh, const Ref<Material>& material, const Matrix& transform, int submesh) {
  if (!mesh || !material) return;
  const auto isLike = [&](const Copies& other) {
    return other.mesh == mesh && other.material == material && other.submesh == submesh &&
           render::IsMirrored(other.transforms.front()) == render::IsMirrored(transform);
  };
  constexpr int kLastOpaqueQueue = 2500;  // the order of opaque draws does not matter
  const auto first = material->RenderQueue() <= kLastOpaqueQueue || draws_.empty() ? draws_.begin() : draws_.end() - 1;
  auto like = std::find_if(first, draws_.end(), isLike);
  if (like == draws_.end()) like = draws_.insert(draws_.end(), {mesh, material, submesh, {}});
  like->transforms.push_back(transform);
}

void CommandList::Run() const {
  render::Painter painter;
  for (const auto& [mesh, material, submesh, transforms] : draws_) {
    if (!mesh || !material) continue;
    if (material->enableInstancing) {
      painter.DrawCopies(*mesh, submesh, *material, transforms);
    } else {
      for (const Matrix& transform : transforms) painter.Draw(*mesh, submesh, *material, transform);
    }
  }
}

}  // namespace engine
