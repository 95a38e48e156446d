#include "client/world/render/WorldMapTools.h"

#include <algorithm>

#include "client/assets/Assets.h"
#include "client/world/render/TerrainChunkManager.h"
#include "engine/gui/DevMenu.h"
#include "engine/render/Globals.h"
#include "engine/render/Replacement.h"
#include "engine/scene/SceneObject.h"

REGISTER_CLASS(WorldMapDebugCamera, engine::Component);
REGISTER_CLASS(WorldMapTreePermutations, engine::Component);
REGISTER_CLASS(TerrainToggleMaterialManager, engine::Component);

using engine::Camera;
using engine::DevMenu;

void WorldMapDebugCamera::OnEnable() {
  engine::render::Globals().SetColor("_OverdrawColor", treeColor);
  if (const auto* camera = Owner().Get<Camera>()) engine::render::Replace(*camera, replaceShader.Get());
}

void WorldMapDebugCamera::OnDisable() {
  if (const auto* camera = Owner().Get<Camera>()) engine::render::Replace(*camera, nullptr);
}

void WorldMapTreePermutations::GatherTrees() {
  const auto renderers = engine::Renderer::All();
  engine::log::Info("Found Renderables: {}", renderers.size());
  for (const engine::Renderer* renderer : renderers) {
    for (const auto& material : renderer->SharedMaterials()) {
      const auto isLike = [&](const auto& known) { return known->Name() == material->Name(); };
      if (material && std::ranges::none_of(treeMaterials, isLike)) treeMaterials.push_back(material);
    }
  }
}

void TerrainToggleMaterialManager::SetTerrainMode(int index) {
  if (index < 0 || index > 2) return;
  const bool isPretty = index == 2;
  if (PrettyTerrain) PrettyTerrain->SetActive(isPretty);
  if (FastTerrain) FastTerrain->SetActive(!isPretty);
  SetTerrainByIndex(isPretty ? 0 : index);
}

void TerrainToggleMaterialManager::SetTerrainByIndex(int index) {
  if (!Mesh || index < 0 || index >= static_cast<int>(Materials.size())) return;
  Mesh->SetSharedMaterial(Materials[static_cast<std::size_t>(index)]);
  Mesh->OwnMaterials();
}

// ---- In the menu

static const DevMenu overdraw("Show/How often pixels are drawn", [] {
  Camera* camera = Camera::Main();
  if (!camera) return;
  if (auto* open = camera->Owner().Get<WorldMapDebugCamera>()) return engine::DestroyNow(open);
  auto* tool = camera->Owner().Add<WorldMapDebugCamera>();
  tool->SetEnabled(false);
  tool->replaceShader = Hux::Assets::Load<engine::Shader>("Debug/CameraOverdraw");
  tool->SetEnabled(true);
});

static const DevMenu materials("Log/Materials of what is seen", [] {
  WorldMapTreePermutations found;
  found.GatherTrees();
  for (const auto& material : found.treeMaterials) engine::log::Info("{}", material->Name());
});

static const DevMenu terrainModes("Drawing/The map's terrain in another way", [] {
  auto* terrain = TerrainChunkManager::GetInstance();
  if (!terrain) return;
  const auto modes = engine::EnumMembers<TerrainChunkManager::Mode>();
  const auto next =
      static_cast<TerrainChunkManager::Mode>((static_cast<std::size_t>(terrain->GetMode()) + 1) % modes.size());
  terrain->SetMode(next);
  engine::log::Info("The terrain is drawn by {}", engine::EnumName(next));
});
