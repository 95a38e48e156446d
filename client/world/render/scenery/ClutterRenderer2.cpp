/*
 * Fills a square field with patches of randomly placed mesh copies and draws those near the main
 * camera. OnStart builds each patch as one combined mesh and registers it as a leaf of a quad
 * tree. OnLateUpdate then passes the fade distances to a private material and lets the tree draw
 * the leaves in view. The patches are owned here, while the tree only points to them.
 */
#include "client/world/render/scenery/ClutterRenderer2.h"

#include <algorithm>

#include "client/world/render/scenery/MeshTriangleSorter.h"
#include "engine/core/Random.h"
#include "engine/core/Screen.h"
#include "engine/render/Frame.h"
#include "engine/scene/Layers.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

using ClutterRendererUtils::QuadTree;
using engine::Vector3;

REGISTER_CLASS(ClutterRenderer2, engine::Component);

namespace {

struct ClutterTreeNode : ClutterRendererUtils::QuadTreeLeaf {
  // The position is a corner of the patch, and copies lie up to `size` away from it along x and z.
  // The farthest is thus about 1.41 * size away, so a reach of 1.5 * size covers it with some room
  // for the mesh itself: 150 for a size of 100.
  ClutterTreeNode(const Vector3& position, float size, int copies, const ClutterRenderer2::ClutterInfo& info)
      : QuadTreeLeaf(position, size * 1.5f), castsShadow(info.CastShadows), receivesShadows(info.ReceiveShadows) {
    std::vector<engine::Mesh::Piece> pieces;
    for (int i = 0; i < copies; ++i) {
      const float x = engine::random::Range(0.0f, size);
      const float z = engine::random::Range(0.0f, size);
      const float turn = engine::random::Range(-info.Divergence, info.Divergence);
      const Vector3 scale(engine::random::Range(info.MinSize, info.MaxSize));
      pieces.push_back({info.Mesh.Get(), 0, engine::Compose({x, 0, z}, engine::AngleAxis(turn, {0, 1, 0}), scale)});
    }
    mesh->Combine(pieces);
    // The order is computed once, as seen from a fixed point beyond the patch's corner, and is not
    // updated when the camera moves.
    MeshTriangleSorter::TriangleSort(*mesh, 0, {-5, 5, -5});
  }
  ~ClutterTreeNode() override { engine::Destroy(mesh); }

  void Render(engine::Material& material) override {
    static const int ground = engine::layers::Find("Ground");
    engine::render::Draw({.mesh = mesh,
                          .material = &material,
                          .transform = engine::Compose(Position, engine::kNoRotation, Vector3(1)),
                          .layer = ground,
                          .castsShadow = castsShadow,
                          .receivesShadows = receivesShadows});
  }

  bool castsShadow, receivesShadows;
  engine::Held<engine::Mesh> mesh = engine::MakeAsset<engine::Mesh>();
};

}  // namespace

void ClutterRenderer2::OnStart() {
  // Created before the early returns, so DrawDebug has a tree to show even if there is no clutter.
  quadTree_ = std::make_unique<QuadTree>(engine::Rect{0, 0, CLUTTER_SIZE, CLUTTER_SIZE});
  if (Collection.empty() || Collection.front().Infos.empty()) return;
  const ClutterInfo& info = Collection.front().Infos.front();
  if (!info.Mesh || !Material) return;
  // A copy, so that the keyword and the fade distances don't change the material that was
  // assigned.
  ownMaterial_ = engine::MakeAsset<engine::Material>(*Material);
  ownMaterial_->EnableKeyword("FADES_AWAY");
  constexpr float kInside = 0.1f;  // keeps patches off the edges
  // The lower limit keeps the loops below finite if ClusterSize is 0 or negative. With a size of
  // 100, patches start at 0.1, 100.1 and 200.1 along each axis, which makes nine.
  const float size = std::max(ClusterSize, 1.0f);
  for (float x = kInside; x < CLUTTER_SIZE; x += size) {
    for (float z = kInside; z < CLUTTER_SIZE; z += size) {
      patches_.push_back(
          std::make_unique<ClutterTreeNode>(Vector3(x, 0, z), size, info.Density * DensityMultiplier, info));
      // The tree keeps a pointer to the patch, which stays valid when `patches_` grows because the
      // patch itself is on the heap.
      quadTree_->AddNode(*patches_.back());
    }
  }
}

void ClutterRenderer2::DrawDebug() {
  const engine::Camera* camera = engine::Camera::Main();
  if (!Debug || !camera || !quadTree_) return;
  quadTree_->DrawDebug(QuadTree::FrustumOf(*camera, FadeEndDist), /*drawQuad=*/true);
  const engine::DevGui::Panel panel("Clutter", {0, static_cast<float>(engine::screen::Height())});
  engine::DevGui::Text(quadTree_->DebugReport());
}

void ClutterRenderer2::OnLateUpdate() {
  // Set only after the tree was created, so this check also covers `quadTree_` below.
  if (!ownMaterial_) return;
  ownMaterial_->SetRenderQueue(2050);
  ownMaterial_->SetFloat("_FadeDistStart", FadeStartDist);
  ownMaterial_->SetFloat("_FadeDistEnd", FadeEndDist);
  const engine::Camera* camera = engine::Camera::Main();
  if (camera) quadTree_->Render(*camera, FadeEndDist, {&ownMaterial_, 1}, /*bTestChildren=*/true);
}
