/*
 * Swaps the mesh of a base's body for one that also contains the houses of a town. Show saves the
 * plain mesh on its first successful pass, uses it as half of the key for the shared combined
 * meshes, and puts it back for 0.
 */
#include "client/world/map/objects/BaseHouses.h"

#include <map>
#include <utility>
#include <vector>

#include "client/rules/world/TownHouses.h"
#include "engine/render/MeshFilter.h"

REGISTER_CLASS(BaseHouses, engine::Component);

void BaseHouses::Show(std::int32_t built) {
  auto* filter = body ? body->Get<engine::MeshFilter>() : nullptr;
  // A call that fails here leaves shown_ as it was, so a later one with the same value tries
  // again.
  if (built == shown_ || !filter || !filter->mesh || !houses) return;
  shown_ = built;
  if (!plain_) plain_ = filter->mesh;
  if (built == 0) {
    filter->mesh = plain_;
    return;
  }
  // Combined meshes, by body and town. Each is destroyed with the last base that shows it.
  static auto& joined = *new std::map<std::pair<int, std::int32_t>, engine::Ref<engine::Mesh>>;
  auto& mesh = joined[{plain_->InstanceId(), built}];
  if (!mesh) {
    std::vector<engine::Mesh::Piece> pieces{{.mesh = plain_.Get()}};
    // Pieces are given in the body's space, so the body's own needs no matrix. With an unrotated,
    // unscaled body at x = 10, a house at x = 12 gets x = 2.
    const engine::Matrix fromWorld = glm::inverse(body->LocalToWorld());
    for (std::size_t i = 0; i < houses->ChildCount(); ++i) {
      const engine::SceneObject* house = houses->Child(i);
      const auto* form = house->Get<engine::MeshFilter>();
      if (!form || !form->mesh || !WorldShared::TownHouses::Has(built, house->Name())) continue;
      pieces.push_back({.mesh = form->mesh.Get(), .matrix = fromWorld * house->LocalToWorld()});
    }
    mesh = engine::MakeAsset<engine::Mesh>();
    mesh->Combine(pieces);
  }
  filter->mesh = mesh;
}

void BaseHouses::Remember(engine::MadeState& made) {
  Component::Remember(made);
  // This also resets shown_, which OnStart tests before it applies `town`.
  made.Add([this] { Show(0); });
}
