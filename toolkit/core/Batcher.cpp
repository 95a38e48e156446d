/*
 * Turns the widgets of a panel into a list of meshes and draws them in rising render queues.
 * Refresh first brings the geometry snapshot of each widget up to date. A change that still fits
 * the widget's batch only marks that batch for upload, while one that does not makes the whole
 * list stale, and it is rebuilt from the snapshots. Only the first count_ batches are in use, and
 * each snapshot holds the index of its widget's batch, or -1 if it has none.
 */
#include "toolkit/core/Batcher.h"

#include <algorithm>
#include <map>

#include "engine/render/Frame.h"

namespace toolkit {
namespace {

constexpr int kQueueStep = 4;  // leaves render queues between two batches for the models of a window

// The comparisons are strict, so rectangles that merely share an edge, such as 0 to 10 and 10 to
// 20, do not overlap and do not keep widgets out of a common batch.
bool Overlap(const Vector4& a, const Vector4& b) { return a.x < b.z && b.x < a.z && a.y < b.w && b.y < a.w; }

bool Encloses(const Vector4& outer, const Vector4& inner) {
  return outer.x <= inner.x && outer.y <= inner.y && outer.z >= inner.z && outer.w >= inner.w;
}

Vector4 Union(const Vector4& a, const Vector4& b) {
  return {glm::min(Vector2(a), Vector2(b)), glm::max(Vector2(a.z, a.w), Vector2(b.z, b.w))};
}

Vector4 BoundsOf(const Geometry& geometry) {
  if (geometry.IsEmpty()) return Vector4(0);
  Vector2 low(geometry.vertices.front());
  Vector2 high = low;
  for (const Vector3& vertex : geometry.vertices) {
    low = glm::min(low, Vector2(vertex));
    high = glm::max(high, Vector2(vertex));
  }
  return {low, high};
}

// Returns the material that all widgets with this shader share, unless they have their own. The batch sets their
// texture.
Material* MaterialOf(Shader* shader) {
  // Keeps one material for each shader instance. Widgets with the same shader thus get equal batch
  // keys, which is what lets them share a batch.
  static std::map<int, Held<Material>> materials;
  if (!shader) return nullptr;
  Held<Material>& material = materials[shader->InstanceId()];
  if (!material) material = engine::MakeAsset<Material>(shader);
  return material.Get();
}

// Returns the vertex indices for this number of quads.
std::span<const std::uint32_t> QuadIndices(std::size_t quads) {
  static std::vector<std::uint32_t> indices;
  // The list only grows, and continues after the quads it already has. With 12 indices in it, a
  // request for three quads starts at quad 2 and adds 8, 9, 10, 10, 11, 8.
  for (auto quad = static_cast<std::uint32_t>(indices.size() / 6); quad < quads; ++quad) {
    const std::uint32_t first = quad * 4;
    indices.insert(indices.end(), {first, first + 1, first + 2, first + 2, first + 3, first});
  }
  // The span points into the shared vector, so it must be used before a later call makes the
  // vector grow.
  return std::span(indices).first(quads * 6);
}

template <class Value>
void Append(std::vector<Value>& to, const std::vector<Value>& from) {
  to.insert(to.end(), from.begin(), from.end());
}

}  // namespace

void Batcher::Refresh(Panel& panel) {
  for (Widget* widget : panel.Widgets()) {
    // UpdateGeometry has to come first in the condition: it must run for each widget even when the
    // batches are stale, because BuildBatches relies on current snapshots.
    if (UpdateGeometry(*widget) && !isStale_) UpdateBatchOf(*widget);
  }
  if (isStale_) BuildBatches(panel);
  for (std::size_t i = 0; i < count_; ++i) {
    if (batches_[i]->isChanged) Upload(*batches_[i]);
  }
}

bool Batcher::UpdateGeometry(Widget& widget) {
  Widget::Snapshot& snapshot = widget.snapshot_;
  const float alpha = widget.lastFinalAlpha_;
  const int layer = widget.Owner().Layer();
  if (!widget.isChanged_ && !widget.isMoved_ && alpha == snapshot.alpha && layer == snapshot.batchKey.layer)
    return false;
  widget.isChanged_ = widget.isMoved_ = false;
  snapshot.alpha = alpha;
  snapshot.geometry.Clear();
  const auto context = [&] { return "drawing " + widget.ObjectName(); };
  if (alpha > 0) {
    const bool isFilled = engine::Guarded(context, [&] { widget.Fill(snapshot.geometry); });
    // Drops the quads that were added before the failure, so that a widget is not drawn in part.
    if (!isFilled) snapshot.geometry.Clear();
  }
  // The vertices are stored in the panel's space, so one transform serves the whole batch. This is
  // also why a widget that has only moved needs new vertices.
  for (Vector3& vertex : snapshot.geometry.vertices) vertex = Vector3(snapshot.toPanel * Vector4(vertex, 1));
  // With a material of its own, the widget gets a key without a texture, so the batch does not set
  // one. Otherwise the texture is part of the key, and widgets with different textures stay apart.
  snapshot.batchKey = {widget.GetMaterial(), nullptr, layer};
  if (!snapshot.batchKey.material) snapshot.batchKey = {MaterialOf(widget.GetShader()), widget.MainTexture(), layer};
  if (!snapshot.batchKey.material) snapshot.geometry.Clear();
  return true;
}

// Updates the batch of a widget that has changed. If the widget no longer fits into it, all batches are rebuilt.
void Batcher::UpdateBatchOf(const Widget& widget) {
  const Widget::Snapshot& snapshot = widget.snapshot_;
  if (snapshot.geometry.IsEmpty() && snapshot.batch < 0) return;
  // The widget has just appeared or vanished, which can change how the others may be combined.
  if (snapshot.geometry.IsEmpty() || snapshot.batch < 0) return Invalidate();
  Batch& batch = *batches_[snapshot.batch];
  // The order of the batches was chosen for the reserved bounds. A widget that reserved 0 to 100
  // may shrink to 0 to 60 in place, but growing to 120 could make it cover a widget that is drawn
  // later.
  if (snapshot.batchKey != batch.key || !Encloses(snapshot.reservedBounds, BoundsOf(snapshot.geometry)))
    return Invalidate();
  batch.isChanged = true;
}

void Batcher::BuildBatches(const Panel& panel) {
  isStale_ = false;
  count_ = 0;
  for (Widget* widget : panel.Widgets()) {
    Widget::Snapshot& snapshot = widget->snapshot_;
    snapshot.batch = -1;
    if (snapshot.geometry.IsEmpty()) continue;
    // Must be set before the search below, which compares these bounds with those of the widgets
    // already placed.
    snapshot.reservedBounds = BoundsOf(snapshot.geometry);
    FindOrAddBatch(*widget).widgets.push_back(widget);
  }
  for (std::size_t i = 0; i < count_; ++i) {
    for (Widget* widget : batches_[i]->widgets) widget->snapshot_.batch = static_cast<int>(i);
  }
}

Batcher::Batch& Batcher::FindOrAddBatch(const Widget& widget) {
  const Widget::Snapshot& snapshot = widget.snapshot_;
  const auto isCovered = [&](const Widget* other) {
    return Overlap(other->snapshot_.reservedBounds, snapshot.reservedBounds);
  };
  // Searches from the last batch backwards, since joining an earlier batch means being drawn
  // before all later ones. Take A with key 1 at 0 to 10, then B with key 2 at 5 to 15. A third
  // widget with key 1 joins A if it is at 20 to 30, but at 12 to 18 it covers B and needs a new
  // batch.
  for (std::size_t i = count_; i-- > 0;) {
    Batch& batch = *batches_[i];
    if (batch.key == snapshot.batchKey) {
      batch.bounds = Union(batch.bounds, snapshot.reservedBounds);
      return batch;
    }
    // The bounds of the batch are a quick first test. They may include gaps between its widgets,
    // so the widgets themselves decide.
    if (Overlap(batch.bounds, snapshot.reservedBounds) && std::ranges::any_of(batch.widgets, isCovered)) break;
  }
  if (count_ == batches_.size()) batches_.push_back(std::make_unique<Batch>());
  Batch& batch = *batches_[count_++];
  batch.key = snapshot.batchKey;
  batch.material = snapshot.batchKey.material;
  // A reused batch may still hold the texture of its previous use.
  batch.values.Clear();
  if (snapshot.batchKey.texture) batch.values.SetTexture("_MainTex", snapshot.batchKey.texture.Get());
  batch.widgets.clear();
  batch.bounds = snapshot.reservedBounds;
  // This also covers widgets that join the batch later in the same build.
  batch.isChanged = true;
  return batch;
}

void Batcher::Upload(Batch& batch) {
  batch.isChanged = false;
  batchGeometry_.Clear();
  for (const Widget* widget : batch.widgets) {
    const Geometry& geometry = widget->snapshot_.geometry;
    Append(batchGeometry_.vertices, geometry.vertices);
    Append(batchGeometry_.uvs, geometry.uvs);
    Append(batchGeometry_.uvs2, geometry.uvs2);
    Append(batchGeometry_.colors, geometry.colors);
  }
  if (!batchGeometry_.uvs2.empty()) batchGeometry_.uvs2.resize(batchGeometry_.vertices.size());
  batch.mesh.MarkDynamic();
  batch.mesh.SetVertices(batchGeometry_.vertices);
  batch.mesh.SetUv(batchGeometry_.uvs);
  batch.mesh.SetUv2(batchGeometry_.uvs2);
  batch.mesh.SetColors(batchGeometry_.colors);
  const std::span indices = QuadIndices(batchGeometry_.vertices.size() / 4);
  // The indices depend only on the number of quads, so they are sent again only when that number
  // changes.
  if (batch.mesh.Triangles().size() != indices.size()) batch.mesh.SetTriangles(indices);
}

void Batcher::Draw(const Panel& panel, int& queue) {
  for (std::size_t i = 0; i < count_; ++i) {
    Batch& batch = *batches_[i];
    // Set in each frame, because the clip region can change without any change to the batches.
    panel.SetClip(batch.values);
    batch.queue = queue;
    queue += kQueueStep;
    engine::render::Draw({.mesh = &batch.mesh,
                          .material = batch.material,
                          .transform = panel.Owner().LocalToWorld(),
                          .layer = batch.key.layer,
                          .queue = batch.queue,
                          .values = &batch.values});
  }
}

int Batcher::QueueOf(int batch) const {
  return batch >= 0 && static_cast<std::size_t>(batch) < count_ ? batches_[batch]->queue : -1;
}

}  // namespace toolkit
