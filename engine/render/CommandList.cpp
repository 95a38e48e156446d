#include "engine/render/CommandList.h"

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
  static auto& turns = *new std::vector<Turn>;
  return turns;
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

void CommandList::Draw(const Ref<Mesh>& mesh, const Ref<Material>& material, const Matrix& place, int submesh) {
  const auto isSame = [&](const Copies& last) {
    return last.mesh == mesh && last.material == material && last.submesh == submesh &&
           render::IsMirrored(last.places.front()) == render::IsMirrored(place);
  };
  if (draws_.empty() || !isSame(draws_.back())) draws_.push_back({mesh, material, submesh, {}});
  draws_.back().places.push_back(place);
}

void CommandList::Run() const {
  render::Painter painter;
  for (const auto& [mesh, material, submesh, places] : draws_) {
    if (!mesh || !material) continue;
    if (material->enableInstancing) {
      painter.DrawCopies(*mesh, submesh, *material, places);
    } else {
      for (const Matrix& place : places) painter.Draw(*mesh, submesh, *material, place);
    }
  }
}

}  // namespace engine
