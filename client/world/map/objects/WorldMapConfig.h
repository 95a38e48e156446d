/*
 * Keeps the settings as public fields, which describe lists for the engine's class system. Callers
 * get the asset from Instance, check it for null, and then ask it for the look of a line or the
 * height of an overlay. Both lookups are const and depend on nothing but the fields and their
 * arguments.
 */
#pragma once

#include <vector>

#include "client/rules/world/EntityData.h"
#include "engine/assets/Asset.h"
#include "engine/core/Class.h"
#include "engine/render/Texture.h"

namespace WorldShared {
class ContinentContext;
}

// How march lines look on the map, and how high overlays float above models.
class WorldMapConfig : public engine::Asset {
 public:
  // A new type needs its own case in TextureOf, or asking for its look throws. ColorOf would give
  // it the owner's default color without complaint.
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
  enum class LineOwner { Local, Ally, Enemy, Count };  // owner of the army
  using Color = engine::Color;
  using Texture = engine::Held<engine::Texture>;
  using Offsets = std::vector<float>;

  Texture DefaultTexture, AttackTexture, RallyTexture, RallyAttackTexture, GoHomeTexture;
  Color LocalDefaultColor, AllyDefaultColor, EnemyDefaultColor;
  Color LocalIncomingAttackColor;  // enemies who attack the player
  Color AllyIncomingAttackColor;   // enemies who attack an ally
  Color LocalGoHomeColor, AllyGoHomeColor, EnemyGoHomeColor;
  // A list must have an entry before a base of its side is looked up. Higher levels than it covers
  // share the last one.
  Offsets TehlaniBaseOverlayOffsets, KovantBaseOverlayOffsets;  // by commons level; index 0 is unused
  float StratMapSacredSiteOverlayNameOffset = 0, StratMapSacredSiteOverlayTimerOffset = 0;
  float StratMapControlPointOverlayOffset = 0;
  float TehlaniControlPointOverlayOffset = 0, KovantControlPointOverlayOffset = 0;
  float TehlaniSacredSiteOverlayOffset = 0, KovantSacredSiteOverlayOffset = 0;
  float SacredSiteTimerOverlayOffset = 0;

  static const WorldMapConfig* Instance();  // null if its file is missing

  struct MarchLine {
    Color color;
    // Borrowed from the config's texture field, so the caller doesn't own it.
    engine::Texture* texture;
  };
  // Throws std::out_of_range if either argument is Count.
  MarchLine GetMarchLineColorAndTexture(LineType type, LineOwner owner) const;
  // Despite its name, this also handles control points and sacred sites.
  float GetBaseOverlayOffset(const WorldShared::ContinentContext& context, WorldShared::EntityData& entity) const;

  static void describe(auto& type) {
    // Add each new setting here too, or code that goes by this list won't know of it.
    Fields<&WorldMapConfig::DefaultTexture, &WorldMapConfig::AttackTexture, &WorldMapConfig::RallyTexture,
           &WorldMapConfig::RallyAttackTexture, &WorldMapConfig::GoHomeTexture, &WorldMapConfig::LocalDefaultColor,
           &WorldMapConfig::AllyDefaultColor, &WorldMapConfig::EnemyDefaultColor,
           &WorldMapConfig::LocalIncomingAttackColor, &WorldMapConfig::AllyIncomingAttackColor,
           &WorldMapConfig::LocalGoHomeColor, &WorldMapConfig::AllyGoHomeColor, &WorldMapConfig::EnemyGoHomeColor,
           &WorldMapConfig::TehlaniBaseOverlayOffsets, &WorldMapConfig::KovantBaseOverlayOffsets,
           &WorldMapConfig::StratMapSacredSiteOverlayNameOffset, &WorldMapConfig::StratMapSacredSiteOverlayTimerOffset,
           &WorldMapConfig::StratMapControlPointOverlayOffset, &WorldMapConfig::TehlaniControlPointOverlayOffset,
           &WorldMapConfig::KovantControlPointOverlayOffset, &WorldMapConfig::TehlaniSacredSiteOverlayOffset,
           &WorldMapConfig::KovantSacredSiteOverlayOffset, &WorldMapConfig::SacredSiteTimerOverlayOffset>(type);
  }

 private:
  engine::Texture* TextureOf(LineType type) const;
  Color ColorOf(LineType type, LineOwner owner) const;
};
