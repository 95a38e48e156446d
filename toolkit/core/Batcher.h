#pragma once

#include <cstddef>
#include <memory>
#include <vector>

#include "engine/render/Mesh.h"
#include "toolkit/core/Panel.h"

namespace toolkit {

// Combines the widgets of one panel into few meshes. A widget joins an earlier batch of the same material unless it
// covers a widget that is drawn after that batch.
class Batcher {
 public:
  void Invalidate() { isStale_ = true; }
  // Updates the geometry of widgets that have changed, and their batches.
  void Refresh(Panel& panel);
  // Draws the batches in this frame, in render queues from `queue` on, and sets `queue` to the next free one.
  void Draw(const Panel& panel, int& queue);

  std::size_t Count() const { return count_; }
  int QueueOf(int batch) const;

 private:
  struct Batch {
    Widget::BatchKey key;
    std::vector<Widget*> widgets;
    Vector4 bounds{0};
    bool isChanged = false;
    int queue = -1;
    engine::Mesh mesh;
    Ref<Material> material;
    engine::PropertyBlock values;
  };

  // Updates the geometry of a widget. Returns false if the widget has not changed.
  static bool UpdateGeometry(Widget& widget);
  void UpdateBatchOf(const Widget& widget);
  void BuildBatches(const Panel& panel);
  Batch& FindOrAddBatch(const Widget& widget);
  void Upload(Batch& batch);

  std::vector<std::unique_ptr<Batch>> batches_;
  std::size_t count_ = 0;  // batches in use; the others are kept to reuse their memory
  Geometry batchGeometry_;
  bool isStale_ = true;
};

}  // namespace toolkit
