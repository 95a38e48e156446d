#pragma once

#include <cstdint>
#include <vector>

#include "engine/render/Frame.h"
#include "engine/render/RenderTexture.h"

namespace engine {

// What one camera sees, in the order in which it is drawn: by render queue; within it, up to 2500 roughly from front
// to back and otherwise so that little changes in between, above that from far to near. Neighbours that only differ in
// their place are drawn in one call where their material has `enableInstancing`; opaque ones then stand together,
// whatever their distance. Where the material has the keyword "_ENABLE_HOUSE_COLOR", their blocks may differ: of these only
// "_HouseColor" counts, which goes along with each copy.
class DrawList {
 public:
  enum Part : unsigned { Still = 1, Moving = 2, Blended = 4 };  // the first two are what is opaque

  DrawList() = default;
  // All that throws shadows, in this material.
  explicit DrawList(const Held<Material>& caster) : caster_(caster) { caster_->enableInstancing = true; }

  // What render::Draw adds to this frame.
  static void AddCall(const render::DrawCall& call);
  static void ForgetCalls();

  // Only where `tellsStill` are things that rest told from those that move, which counts for all else.
  void Collect(const Camera& camera, bool tellsStill = false);
  void Draw(unsigned parts = Still | Moving | Blended);
  int Count(unsigned parts = Still | Moving | Blended) const;  // of what was collected
  std::uint64_t StillState() const { return stillState_; }     // another one whenever the still part has changed

  // For the camera: the still part as it was last drawn, with its depth.
  struct Picture {
    Held<RenderTexture> texture;
    std::uint64_t state = 0;      // of what it shows
    std::uint64_t lastState = 0;  // of the last frame
  } still;

 private:
  struct Item {
    Mesh* mesh;
    int submesh;
    const Material* material;
    const PropertyBlock* block;
    const Matrix* place;
    Part part = Moving;
    int queue = -1;  // -1: the material's
    bool receivesShadows = true;
  };
  struct Turn {
    std::uint64_t rank;
    std::uint32_t item;
    auto operator<=>(const Turn&) const = default;
  };
  void AddRenderers(const Camera& camera, const class View& view);
  void AddCalls(const Camera& camera, const View& view);
  void Add(Item item, float distance);
  static bool AreCopies(const Item& a, const Item& b);
  static Matrix PlaceWithColor(const Item& item);

  Held<Material> caster_;
  Held<Material> replacement_;  // in which the camera draws all
  std::vector<Item> items_;
  std::vector<Turn> turns_;
  std::vector<Matrix> places_;  // of the copies that are drawn at once
  bool tellsStill_ = false, paintsShadows_ = false;
  std::uint64_t stillState_ = 0;
};

}  // namespace engine
