#pragma once

#include <cstdint>
#include <vector>

#include "engine/render/Frame.h"
#include "engine/render/RenderTexture.h"

namespace engine {

// Everything that one camera sees, sorted by render queue. Within a queue up to 2500, whose objects are opaque, the
// order is roughly from front to back, then by shader, material and mesh, to save state changes. Higher queues are
// drawn from far to near.
// Neighbors that differ only in their transform are drawn in one call if their material has `enableInstancing`. Opaque
// objects with such a material are not sorted by distance, so that more of them are neighbors. If the material also has
// the keyword "_ENABLE_HOUSE_COLOR", their property blocks may differ: each instance has its own "_HouseColor", but all
// other values come from the first instance's block.
class DrawList {
 public:
  enum Part : unsigned { Static = 1, Moving = 2, Transparent = 4 };  // static and moving items are opaque

  DrawList() = default;
  // Collects only what casts shadows, and draws it with this material.
  explicit DrawList(const Held<Material>& casterMaterial) : casterMaterial_(casterMaterial) {
    casterMaterial_->enableInstancing = true;
  }

  // Adds a mesh to draw in this frame, or forgets all that were added. For render::Draw and render::ForgetDraws.
  static void AddCall(const render::DrawCall& call);
  static void ForgetCalls();

  // Collects what the camera sees. Unless `separatesStatic` is set, static objects count as moving, too.
  void Collect(const Camera& camera, bool separatesStatic = false);
  void Draw(unsigned parts = Static | Moving | Transparent);
  int Count(unsigned parts = Static | Moving | Transparent) const;  // number of collected items
  std::uint64_t StaticState() const { return staticState_; }        // changes whenever the static part does

  // For the camera: the static part as it was last drawn, with its depth.
  struct Cache {
    Held<RenderTexture> texture;
    std::uint64_t state = 0;      // hash of the objects and the view in `texture`
    std::uint64_t lastState = 0;  // hash of the objects and the view in the last frame
  } staticCache;

 private:
  struct Item {
    Mesh* mesh;
    int submesh;
    const Material* material;
    const PropertyBlock* block;
    const Matrix* transform;
    Part part = Moving;
    int queue = -1;  // -1: uses the material's queue
    bool receivesShadows = true;
  };
  struct OrderEntry {
    std::uint64_t sortKey;
    std::uint32_t item;
    auto operator<=>(const OrderEntry&) const = default;
  };
  void AddRenderers(const Camera& camera, const class View& view);
  void AddCalls(const Camera& camera, const View& view);
  void Add(Item item, float distance);
  static bool CanShareCall(const Item& a, const Item& b);
  static Matrix TransformWithColor(const Item& item);

  Held<Material> casterMaterial_;
  Held<Material> replacement_;  // replaces the materials of everything that the camera draws; may be null
  std::vector<Item> items_;
  std::vector<OrderEntry> drawOrder_;
  std::vector<Matrix> transforms_;  // the instances of the current call
  bool separatesStatic_ = false, paintsShadows_ = false;
  std::uint64_t staticState_ = 0;
};

}  // namespace engine
