#include "engine/render/StaticObjects.h"

#include <algorithm>
#include <unordered_map>

#include "engine/core/SetIfChanged.h"
#include "engine/core/Time.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "engine/scene/SceneObject.h"

namespace engine::render {
namespace {

struct History {
  std::uint64_t state = 0;
  std::int64_t staticFromFrame = 0;     // first frame in which the renderer counts as static
  std::int64_t framesUntilStatic = 15;  // unchanged frames needed to count as static
  std::int64_t lastUsedFrame = 0;
};
std::unordered_map<int, History> histories;  // by the renderer's id

constexpr std::int64_t kMaxFramesUntilStatic = 1000;
constexpr std::int64_t kKeptFrames = 300;  // frames for which a renderer is remembered after its last use

// Removes renderers that have not been used for kKeptFrames. Searches rarely, because it visits all of them.
void ForgetOld() {
  static std::int64_t next = 0;
  const std::int64_t now = time::FrameNumber();
  if (now < next || histories.size() < 2 * Renderer::All().size() + 64) return;
  next = now + kKeptFrames;
  std::erase_if(histories, [now](const auto& entry) { return entry.second.lastUsedFrame + kKeptFrames < now; });
}

std::uint64_t MaterialHash(const Material* material) {
  if (!material || !material->GetShader()) return 0;
  return CombineHashes(
      CombineHashes(static_cast<std::uint64_t>(material->InstanceId()), material->Properties().Version()),
      material->KeywordBits() + static_cast<std::uint64_t>(material->GetShader()->InstanceId()));
}

}  // namespace

RenderHash UpdateRenderHash(Renderer& renderer, const Mesh& drawnMesh) {
  std::uint64_t state = CombineHashes(static_cast<std::uint64_t>(renderer.InstanceId()), drawnMesh.Version());
  state = CombineHashes(state, renderer.Owner().PlacementVersion() * 2 + (renderer.receiveShadows ? 1 : 0));
  const auto& materials = renderer.SharedMaterials();
  for (int i = 0; i < static_cast<int>(materials.size()); ++i) {
    state = CombineHashes(state, MaterialHash(materials[i].Get()));
    if (const PropertyBlock* block = renderer.BlockFor(i)) state = CombineHashes(state, block->Version());
  }
  ForgetOld();
  const std::int64_t now = time::FrameNumber();
  const auto [entry, isNew] =
      histories.try_emplace(renderer.InstanceId(), History{.state = state, .staticFromFrame = now});
  History& history = entry->second;
  if (SetIfChanged(history.state, state)) {
    // Whenever an object starts or stops moving, all static objects are drawn again, which is expensive. So a renderer
    // that moves again needs a longer pause to count as static the next time.
    if (now >= history.staticFromFrame)
      history.framesUntilStatic = std::min(4 * history.framesUntilStatic, kMaxFramesUntilStatic);
    history.staticFromFrame = now + history.framesUntilStatic;
  }
  history.lastUsedFrame = now;
  return {state, now >= history.staticFromFrame};
}

}  // namespace engine::render
