#pragma once

#include <cstdint>
#include <vector>

#include "engine/render/Frame.h"
#include "engine/render/RenderTexture.h"

namespace engine {

// Everything that one camera sees, in drawing order: by render queue; within a queue up to 2500 roughly from front to
// back, then by shader, material and mesh, to save state changes; within a higher queue from far to near. Neighbors
// that differ only in their transform are drawn in one call if their material has `enableInstancing`; opaque ones are
// then grouped regardless of their distance. If the material has the keyword "_ENABLE_HOUSE_COLOR", their property
// blocks may differ: each instance then gets its own "_HouseColor", and all other values are ignored.
class DrawList {
 public:
  enum Part : unsigned { Still = 1, Moving = 2, Blended = 4 };  // the first two are opaque

  DrawList() = default;
  // Collects only what casts shadows, and draws it with this material.
  explicit DrawList(const Held<Material>& caster) : caster_(caster) { caster_->enableInstancing = true; }

  // Adds a mesh to draw in this frame, or forgets all that were added. For render::Draw and render::ForgetDraws.
  static void AddCall(const render::DrawCall& call);
  static void ForgetCalls();

  // Collects what the camera sees. Unless `tellsStill` is set, still objects count as moving, too.
  void Collect(const Camera& camera, bool tellsStill = false);
  void Draw(unsigned parts = Still | Moving | Blended);
  int Count(unsigned parts = Still | Moving | Blended) const;  // number of collected items
  std::uint64_t StillState() const { return stillState_; }     // changes whenever the still part does

  // For the camera: the still part as it was last drawn, with its depth.
  struct Picture {
    Held<RenderTexture> texture;
    std::uint64_t state = 0;      // the state that it shows
    std::uint64_t lastState = 0;  // the state in the last frame
  } still;

 private:
  struct Item {
    Mesh* mesh;
    int submesh;
    const Material* material;
    const PropertyBlock* block;
    const Matrix* place;
    Part part = Moving;
    int queue = -1;  // -1: uses the material's queue
    bool receivesShadows = true;
  };
  struct OrderEntry {
    std::uint64_t rank;
    std::uint32_t item;
    auto operator<=>(const OrderEntry&) const = default;
  };
  void AddRenderers(const Camera& camera, const class View& view);
  void AddCalls(const Camera& camera, const View& view);
  void Add(Item item, float distance);
  static bool AreCopies(const Item& a, const Item& b);
  static Matrix TransformWithColor(const Item& item);

  Held<Material> caster_;
  Held<Material> replacement_;  // replaces the materials of everything that the camera draws; may be null
  std::vector<Item> items_;
  std::vector<OrderEntry> drawOrder_;
  std::vector<Matrix> transforms_;  // the instances of the current call
  bool tellsStill_ = false, paintsShadows_ = false;
  std::uint64_t stillState_ = 0;
};

}  // namespace engine
