#pragma once

#include <string>

#include "client/combat/scene/entity/EntityListeners.h"
#include "engine/render/Renderer.h"

enum class ScrollingTextureDriverMode { Never, WhileMoving, MeshPositionDriven, Always };

// Moves a texture over a mesh: water that flows, or the tracks of a machine.
class ScrollingTexture : public engine::Component, public IEntityInfoListener {
 public:
  engine::Ref<engine::Renderer> TargetMesh;  // null: the renderer on this object
  int MaterialIndex = 0;
  std::string TextureIDName;         // shader property with the texture's scale and offset, such as "_MainTex_ST"
  engine::Vector2 ScrollRate{1, 0};  // texture offset per second, or per unit that the mesh moves
  ScrollingTextureDriverMode ScrollMode = ScrollingTextureDriverMode::Always;
  bool bForceOn = false;  // scrolls as in mode Always

  void Initialize(const EntityConfig& entityConfig, const WylCombatSim::EntityInfo& entityInfo) override;
  void UpdateFromEntityInfo(const WylCombatSim::EntityInfo& entityInfo) override;
  const engine::Vector2& Offset() const { return ScrollOffset; }

  static void describe(auto& type) {
    Fields<&ScrollingTexture::TargetMesh, &ScrollingTexture::MaterialIndex, &ScrollingTexture::TextureIDName,
           &ScrollingTexture::ScrollRate, &ScrollingTexture::ScrollMode, &ScrollingTexture::bForceOn>(type);
  }

 protected:
  void OnCreate() override;

 private:
  void OnUpdate() override;
  void FollowMesh();

  bool bIsMoving = false;
  engine::Vector2 ScrollOffset{0};
  engine::Vector3 LastMeshPosition{0};
  engine::PropertyBlock AffectedProperties;
};
