#pragma once

#include <memory>
#include <vector>

#include "engine/render/Mesh.h"
#include "toolkit/core/Panel.h"

namespace toolkit {

// Turns the widgets of one panel into few meshes. A widget joins an earlier batch of the same material when nothing that
// lies between the two would be covered by it.
class Batcher {
 public:
  void Renew() { isStale_ = true; }
  // Asks the widgets that changed for what they show.
  void Refresh(Panel& panel);
  // Adds the batches to what is drawn in this frame, from `queue` on.
  void Draw(const Panel& panel, int& queue);

  std::size_t Count() const { return count_; }
  int QueueOf(int batch) const;

 private:
  struct Batch {
    Widget::Look look;
    std::vector<Widget*> widgets;
    Vector4 bounds{0};
    bool isChanged = false;
    int queue = -1;
    engine::Mesh mesh;
    Ref<Material> material;
    engine::PropertyBlock values;
  };

  // False when it is as it was.
  static bool Fill(Widget& widget);
  void Take(const Widget& widget);
  void Arrange(const Panel& panel);
  Batch& BatchFor(const Widget& widget);
  void Upload(Batch& batch);

  std::vector<std::unique_ptr<Batch>> batches_;
  std::size_t count_ = 0;  // those behind are kept for their memory
  Geometry gathered_;
  bool isStale_ = true;
};

}  // namespace toolkit
