#pragma once

#include <vector>

#include "client/rules/world/EntityData.h"
#include "engine/assets/Asset.h"
#include "engine/core/Class.h"
#include "engine/render/Texture.h"

namespace WorldShared {
class ContinentContext;
}

// How lines of marches look on the map, and how high above models their signs float.
class WorldMapConfig : public engine::Asset {
 public:
  enum class LineType {
    Default,
    Attack,
    AttackIncomingOnLocal,
    AttackIncomingOnAlly,
    Rally,
    RallyAttack,
    RallyAttackIncomingOnLocal,
    RallyAttackIncomingOnAlly,
    GoHome,
    Count
  };
  enum class LineOwner { Local, Ally, Enemy, Count };  // of the army
  using Color = engine::Color;
  using Texture = engine::Held<engine::Texture>;
  using Offsets = std::vector<float>;

  Texture DefaultTexture, AttackTexture, RallyTexture, RallyAttackTexture, GoHomeTexture;
  Color LocalDefaultColor, AllyDefaultColor, EnemyDefaultColor;
  Color LocalIncomingAttackColor, AllyIncomingAttackColor;  // of enemies who attack the player, or an ally
  Color LocalGoHomeColor, AllyGoHomeColor, EnemyGoHomeColor;
  Offsets TehlaniBaseOverlayOffsets, KovantBaseOverlayOffsets;  // by the level of the commons; none has level 0
  float StratMapSacredSiteOverlayNameOffset = 0, StratMapSacredSiteOverlayTimerOffset = 0;
  float StratMapControlPointOverlayOffset = 0;
  float TehlaniControlPointOverlayOffset = 0, KovantControlPointOverlayOffset = 0;
  float TehlaniSacredSiteOverlayOffset = 0, KovantSacredSiteOverlayOffset = 0;
  float SacredSiteTimerOverlayOffset = 0;

  static const WorldMapConfig* Instance();  // null when its file is missing

  struct MarchLine {
    Color color;
    engine::Texture* texture;
  };
  MarchLine GetMarchLineColorAndTexture(LineType type, LineOwner owner) const;
  float GetBaseOverlayOffset(const WorldShared::ContinentContext& context, WorldShared::EntityData& entity) const;

  static void describe(auto& type) {
    type.field("DefaultTexture", &WorldMapConfig::DefaultTexture);
    type.field("AttackTexture", &WorldMapConfig::AttackTexture);
    type.field("RallyTexture", &WorldMapConfig::RallyTexture);
    type.field("RallyAttackTexture", &WorldMapConfig::RallyAttackTexture);
    type.field("GoHomeTexture", &WorldMapConfig::GoHomeTexture);
    type.field("LocalDefaultColor", &WorldMapConfig::LocalDefaultColor);
    type.field("AllyDefaultColor", &WorldMapConfig::AllyDefaultColor);
    type.field("EnemyDefaultColor", &WorldMapConfig::EnemyDefaultColor);
    type.field("LocalIncomingAttackColor", &WorldMapConfig::LocalIncomingAttackColor);
    type.field("AllyIncomingAttackColor", &WorldMapConfig::AllyIncomingAttackColor);
    type.field("LocalGoHomeColor", &WorldMapConfig::LocalGoHomeColor);
    type.field("AllyGoHomeColor", &WorldMapConfig::AllyGoHomeColor);
    type.field("EnemyGoHomeColor", &WorldMapConfig::EnemyGoHomeColor);
    type.field("TehlaniBaseOverlayOffsets", &WorldMapConfig::TehlaniBaseOverlayOffsets);
    type.field("KovantBaseOverlayOffsets", &WorldMapConfig::KovantBaseOverlayOffsets);
    type.field("StratMapSacredSiteOverlayNameOffset", &WorldMapConfig::StratMapSacredSiteOverlayNameOffset);
    type.field("StratMapSacredSiteOverlayTimerOffset", &WorldMapConfig::StratMapSacredSiteOverlayTimerOffset);
    type.field("StratMapControlPointOverlayOffset", &WorldMapConfig::StratMapControlPointOverlayOffset);
    type.field("TehlaniControlPointOverlayOffset", &WorldMapConfig::TehlaniControlPointOverlayOffset);
    type.field("KovantControlPointOverlayOffset", &WorldMapConfig::KovantControlPointOverlayOffset);
    type.field("TehlaniSacredSiteOverlayOffset", &WorldMapConfig::TehlaniSacredSiteOverlayOffset);
    type.field("KovantSacredSiteOverlayOffset", &WorldMapConfig::KovantSacredSiteOverlayOffset);
    type.field("SacredSiteTimerOverlayOffset", &WorldMapConfig::SacredSiteTimerOverlayOffset);
  }

 private:
  engine::Texture* TextureOf(LineType type) const;
  Color ColorOf(LineType type, LineOwner owner) const;
};
