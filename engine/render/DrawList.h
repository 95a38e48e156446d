#pragma once

#include <cstdint>
#include <vector>

#include "engine/render/Frame.h"

namespace engine {

// What one camera sees, in the order in which it is drawn: by render queue; within it, up to 2500 roughly from front
// to back and otherwise so that little changes in between, above that from far to near. Neighbours that only differ in
// their place are drawn in one call where their material has `enableInstancing`; opaque ones then stand together,
// whatever their distance.
class DrawList {
 public:
  DrawList() = default;
  // All that throws shadows, in this material.
  explicit DrawList(const Held<Material>& caster) : caster_(caster) { caster_->enableInstancing = true; }

  // What render::Draw adds to this frame.
  static void AddCall(const render::DrawCall& call);
  static void ForgetCalls();

  void Collect(const Camera& camera);
  void Draw();
  int Count() const { return static_cast<int>(turns_.size()); }  // of what was collected

 private:
  struct Item {
    Mesh* mesh;
    int submesh;
    const Material* material;
    const PropertyBlock* block;
    const Matrix* place;
    int queue = -1;  // -1: the material's
  };
  struct Turn {
    std::uint64_t rank;
    std::uint32_t item;
    auto operator<=>(const Turn&) const = default;
  };
  void AddRenderers(const Camera& camera, const class View& view);
  void AddCalls(const Camera& camera, const View& view);
  void Add(const Item& item, float distance);
  static bool AreCopies(const Item& a, const Item& b);

  Held<Material> caster_;
  std::vector<Item> items_;
  std::vector<Turn> turns_;
  std::vector<Matrix> places_;  // of the copies that are drawn at once
};

}  // namespace engine
