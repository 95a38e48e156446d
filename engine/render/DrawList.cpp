/*
 * Collects what a camera sees, sorts it and draws it with as few calls as it can. Collect turns
 * renderers and queued draw calls into items, and Add gives each a 64-bit key; Draw walks the
 * sorted keys and merges neighbors that can share a call. With a caster material set, the same
 * path collects shadow casters instead. Items hold pointers to meshes, transforms and property
 * blocks, so a list has to be drawn while these still exist.
 */
#include "engine/render/DrawList.h"

#include <algorithm>
#include <bit>
#include <deque>

#include "engine/render/DirectionalLight.h"
#include "engine/render/Frustum.h"
#include "engine/render/Painter.h"
#include "engine/render/QualitySettings.h"
#include "engine/render/Renderer.h"
#include "engine/render/Replacement.h"
#include "engine/render/Shadows.h"
#include "engine/render/StaticObjects.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

constexpr int kLastOpaqueQueue = 2500;
constexpr std::uint32_t kMaxDistanceStep = (1u << 11) - 1;  // the highest of the steps to which distances are rounded

struct Call {
  render::DrawCall call;
  // A copy of the caller's block, which therefore need not outlive AddCall; collecting reads this
  // one and not the pointer in the call.
  PropertyBlock values;
};
std::deque<Call> calls;     // a deque, because lists point to calls while others are added
std::size_t callCount = 0;  // calls in use; the others are kept to reuse their memory

const Property kHouseColor("_HouseColor"), kUsesHouseColor("_ENABLE_HOUSE_COLOR");
const Property kMoves("_Moves");  // declared by shaders whose opaque surfaces change over time

// Returns the material that paints a shadow on the ground for objects that cast no real one.
Material* PaintedShadow() {
  static Ref<Material> material;
  if (!material) {
    material = MakeAsset<Material>(Shader::Find("PaintedShadow"));
    material->keep = material->enableInstancing = true;
  }
  return material.Get();
}

// Maps floats to integers that sort in the same order.
std::uint32_t SortableBits(float value) {
  const auto bits = std::bit_cast<std::uint32_t>(value);
  // Negative floats grow in magnitude with their bits, so all their bits are flipped; the others
  // get the top bit, which puts them above. -1 becomes 0x407fffff, 0 becomes 0x80000000 and 1
  // becomes 0xbf800000.
  return bits >> 31 ? ~bits : bits | 1u << 31;
}

}  // namespace

// A camera's frustum, which also measures distances from the camera.
class View : public Frustum {
 public:
  explicit View(const Camera& camera)
      : Frustum(camera), toCamera_(camera.WorldToCamera()), isFlat_(camera.isOrthographic) {}

  float Distance(const Vector3& point) const {
    const Vector3 viewPosition(toCamera_ * Vector4(point, 1));
    // An orthographic camera has no single eye point, so only the depth along its axis counts.
    return isFlat_ ? viewPosition.z : glm::length(viewPosition);
  }

 private:
  Matrix toCamera_;
  bool isFlat_;
};

void DrawList::Collect(const Camera& camera, bool separatesStatic) {
  items_.clear();
  drawOrder_.clear();
  separatesStatic_ = separatesStatic;
  replacement_ = casterMaterial_ ? nullptr : render::ReplacementMaterial(camera);
  // Sun() may be null, so this relies on HasShadows being true only while there is a sun, and on
  // being evaluated first.
  paintsShadows_ =
      !casterMaterial_ && !replacement_ && render::HasShadows(camera) && DirectionalLight::Sun()->hasGround;
  staticState_ = 0;
  const View view(camera);
  AddRenderers(camera, view);
  AddCalls(camera, view);
  // Sorts the small entries, while the items stay where the entries' indices expect them.
  std::ranges::sort(drawOrder_);
}

void DrawList::AddRenderers(const Camera& camera, const View& view) {
  const LayerMask castingLayers = QualitySettings::Instance().castingLayers;
  for (Renderer* renderer : Renderer::All()) {
    const SceneObject& owner = renderer->Owner();
    if (!camera.cullingMask.Has(owner.Layer())) continue;
    // A caster pass leaves out what casts no shadow; a normal pass leaves out what exists only as
    // a shadow.
    if (renderer->castShadows == (casterMaterial_ ? Renderer::Shadows::Off : Renderer::Shadows::Only)) continue;
    Mesh* mesh = renderer->DrawnMesh();
    if (!mesh) continue;
    const Bounds& bounds = renderer->BoundsOf(*mesh);
    if (!view.Sees(bounds)) continue;
    if (!casterMaterial_) renderer->MarkSeen();
    const render::RenderHash hash =
        separatesStatic_ ? render::UpdateRenderHash(*renderer, *mesh) : render::RenderHash();
    if (hash.isStatic) staticState_ += hash.value;  // a sum, because the order does not matter
    const Part part = hash.isStatic ? Static : Moving;
    // When static objects are kept apart, moving ones cast no real shadow and may get a painted
    // one below.
    const bool castsRealShadow = castingLayers.Has(owner.Layer()) && (hash.isStatic || !separatesStatic_);
    // The painted shadow of something lower would only darken the ground below it.
    constexpr float kMinShadowHeight = 0.3f;
    // Compares the top of the bounds: center 0.1 and height 0.3 end at 0.25 and get no shadow,
    // height 0.6 ends at 0.4 and does.
    const bool paintsShadow = paintsShadows_ && !castsRealShadow && renderer->castShadows != Renderer::Shadows::Off &&
                              bounds.center.y + bounds.size.y / 2 > kMinShadowHeight;
    const float distance = view.Distance(bounds.center);
    const auto& materials = renderer->SharedMaterials();
    for (int i = 0; i < static_cast<int>(materials.size()); ++i) {
      const Material* material = materials[i].Get();
      // Surplus materials draw the last submesh again: three materials on two submeshes draw 0, 1,
      // 1.
      const int submesh = std::min(i, mesh->SubmeshCount() - 1);
      Add({mesh, submesh, material, renderer->BlockFor(i), &owner.LocalToWorld(), part, -1, renderer->receiveShadows},
          distance);
      if (paintsShadow && material && material->RenderQueue() <= kLastOpaqueQueue) {
        Add({mesh, submesh, PaintedShadow(), nullptr, &owner.LocalToWorld()}, distance);
      }
    }
  }
}

void DrawList::AddCalls(const Camera& camera, const View& view) {
  for (std::size_t i = 0; i < callCount; ++i) {
    const auto& [call, values] = calls[i];
    // A call without a camera is meant for all of them.
    if (!call.mesh || !camera.cullingMask.Has(call.layer) || (call.camera && call.camera != &camera)) continue;
    if (casterMaterial_ && !call.castsShadow) continue;
    const Bounds bounds = call.mesh->GetBounds().Transformed(call.transform);
    if (!view.Sees(bounds)) continue;
    // CanShareCall compares blocks by address, and each queued call has its own. Null for empty
    // ones lets calls without values share.
    const PropertyBlock* block = values.IsEmpty() ? nullptr : &values;
    Add({call.mesh.Get(), call.submesh, call.material.Get(), block, &call.transform, Moving, call.queue,
         call.receivesShadows},
        view.Distance(bounds.center));
  }
}

void DrawList::Add(Item item, float distance) {
  if (!item.material || !item.material->GetShader()) return;
  // The limit keeps the queue within the 16 bits it has in the sort key.
  const int queue = std::clamp(item.queue >= 0 ? item.queue : item.material->RenderQueue(), 0, 0xffff);
  if (casterMaterial_ && item.material != casterMaterial_) {
    // Adds the item again with the caster material, which ends the recursion at the second level.
    // Without a block, casters of the same mesh can share a call. Transparent objects cast
    // nothing.
    if (queue <= kLastOpaqueQueue)
      Add({item.mesh, item.submesh, casterMaterial_.Get(), nullptr, item.transform, item.part}, distance);
    return;
  }
  if (queue > kLastOpaqueQueue) {
    // An opaque replacement would draw transparent objects as solid ones, so they are left out.
    if (replacement_ && replacement_->RenderQueue() <= kLastOpaqueQueue) return;
    item.part = Transparent;
  } else if (item.material->Has(kMoves)) {
    // Its look changes even if the object stands still, so it must not be treated as static.
    item.part = Moving;
  }
  // Takes only the low bits, so two objects may get the same id. That can cost shared calls but
  // does not mix items up, because CanShareCall compares the pointers.
  const auto id = [](const Object* object, unsigned bits) {
    return static_cast<std::uint64_t>(object->InstanceId()) & ((1u << bits) - 1);
  };
  // From the highest bit: queue (16), distance (11), shader (8), material (14), mesh (14), and whether it is mirrored.
  // In the queues of transparent objects, the whole distance (32) follows the queue.
  std::uint64_t sortKey = static_cast<std::uint64_t>(queue) << 48;
  if (queue > kLastOpaqueQueue) {
    // Inverted, so that the farthest comes first and nearer surfaces blend over it.
    sortKey |= static_cast<std::uint64_t>(~SortableBits(distance)) << 16;
  } else {  // each step is about a fifth farther than the one before
    // The top 11 bits leave two bits of the mantissa, so each doubling has four steps: 4 and 4.9
    // share one, 5 starts the next. Instanced materials all get the same step, as different
    // distances would separate items that could share a call.
    const std::uint32_t step = item.material->enableInstancing ? kMaxDistanceStep : SortableBits(distance) >> 21;
    sortKey |= static_cast<std::uint64_t>(step) << 37 | id(item.material->GetShader(), 8) << 29 |
               id(item.material, 14) << 15 | id(item.mesh, 14) << 1 | (render::IsMirrored(*item.transform) ? 1 : 0);
  }
  // The index is the item's place only because the entry is added before the item.
  drawOrder_.push_back({sortKey, static_cast<std::uint32_t>(items_.size())});
  items_.push_back(item);
}

int DrawList::Count(unsigned parts) const {
  return static_cast<int>(std::ranges::count_if(items_, [&](const Item& item) { return (item.part & parts) != 0; }));
}

bool DrawList::CanShareCall(const Item& a, const Item& b) {
  return a.mesh == b.mesh && a.material == b.material && a.submesh == b.submesh &&
         a.receivesShadows == b.receivesShadows &&
         (a.block == b.block || a.material->IsKeywordEnabled(kUsesHouseColor)) &&
         render::IsMirrored(*a.transform) == render::IsMirrored(*b.transform);
}

// The last row of a transform is unused, so it carries the house color; content/shaders/Common.glsl extracts it.
Matrix DrawList::TransformWithColor(const Item& item) {
  const bool hasOwn = item.block && item.block->Has(kHouseColor);
  const Vector4 color = hasOwn ? item.block->GetVector(kHouseColor) : item.material->GetVector(kHouseColor);
  Matrix transform = *item.transform;
  // Fills the bottom of the first three columns with red, green and blue. The fourth stays 1, and
  // alpha is not carried.
  for (int i = 0; i < 3; ++i) transform[i].w = color[i];
  return transform;
}

void DrawList::Draw(unsigned parts) {
  render::Painter painter;
  const bool sharesCalls = QualitySettings::Instance().sharesCalls;
  const auto nextEntry = [&](auto entry) {
    // Skips items of other parts, so these do not interrupt a run of items that share a call.
    return std::find_if(entry, drawOrder_.end(),
                        [&](const OrderEntry& it) { return (items_[it.item].part & parts) != 0; });
  };
  for (auto entry = nextEntry(drawOrder_.begin()); entry != drawOrder_.end();) {
    const Item& item = items_[entry->item];
    const bool usesHouseColor = item.material->IsKeywordEnabled(kUsesHouseColor);
    transforms_.clear();
    // Takes the first item in any case, then goes on while the next one can join. Entry ends up at
    // the start of the next run.
    do {
      const Item& instance = items_[entry->item];
      transforms_.push_back(usesHouseColor ? TransformWithColor(instance) : *instance.transform);
      entry = nextEntry(entry + 1);
    } while (sharesCalls && item.material->enableInstancing && entry != drawOrder_.end() &&
             CanShareCall(item, items_[entry->item]));
    painter.receivesShadows = item.receivesShadows;
    if (replacement_) {
      // The original material's properties take the place of the block, so that the replacement
      // shader can still read them.
      painter.DrawInstances(*item.mesh, item.submesh, *replacement_, transforms_, &item.material->Properties());
    } else {
      painter.DrawInstances(*item.mesh, item.submesh, *item.material, transforms_, item.block);
    }
  }
}

// ---- Draw calls

void DrawList::AddCall(const render::DrawCall& call) {
  // After ForgetCalls, old slots are filled again before the deque grows; hence the block has to
  // be cleared if the new call has no values.
  if (callCount == calls.size()) calls.emplace_back();
  auto& [added, values] = calls[callCount++];
  added = call;
  if (call.values) {
    values = *call.values;
  } else {
    values.Clear();
  }
}

// Lists collected earlier still point to these slots, which the next AddCall overwrites, so draw
// them first.
void DrawList::ForgetCalls() { callCount = 0; }

}  // namespace engine
