#pragma once

#include <vector>

#include "engine/render/Renderer.h"

// For who works on how the map looks.

// On a camera: it draws all with one shader, such as Debug/CameraOverdraw, which shows how often each pixel is drawn.
struct WorldMapDebugCamera : engine::Component {
  engine::Held<engine::Shader> replaceShader;
  engine::Color treeColor{0.03f, 0.03f, 0.03f, 1};  // of what is drawn once, as "_OverdrawColor"

  void OnEnable() override;
  void OnDisable() override;
  static void describe(auto& type) {
    Fields<&WorldMapDebugCamera::replaceShader, &WorldMapDebugCamera::treeColor>(type);
  }
};

// Finds out of which materials a scene is made.
struct WorldMapTreePermutations : engine::Component {
  std::vector<engine::Held<engine::Material>> treeMaterials;  // one of each name

  void GatherTrees();
  static void describe(auto& type) { Fields<&WorldMapTreePermutations::treeMaterials>(type); }
};

// Compares a detailed ground with a fast one, and materials on them.
struct TerrainToggleMaterialManager : engine::Component {
  std::vector<engine::Held<engine::Material>> Materials;
  engine::Ref<engine::Renderer> Mesh;  // whose material changes
  engine::Ref<engine::SceneObject> PrettyTerrain, FastTerrain;

  void SetTerrainMode(int index);  // 0, 1: the fast one with that material; 2: the detailed one
  void SetTerrainByIndex(int index);
  static void describe(auto& type) {
    Fields<&TerrainToggleMaterialManager::Materials, &TerrainToggleMaterialManager::Mesh,
           &TerrainToggleMaterialManager::PrettyTerrain, &TerrainToggleMaterialManager::FastTerrain>(type);
  }
};
