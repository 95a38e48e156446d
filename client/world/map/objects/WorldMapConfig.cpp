/*
 * Looks up how a march line is drawn and how high an overlay floats. For a line, the type alone
 * picks the texture, while the color depends first on the owner and then on the type. For an
 * overlay, entity type and faction pick the height, and bases also count their commons level. An
 * unknown line type throws, but an unhandled entity type is just logged and gets 0.
 */
#include "client/world/map/objects/WorldMapConfig.h"

#include <algorithm>
#include <stdexcept>

#include "client/assets/Settings.h"
#include "client/rules/world/EntityUtils.h"
#include "engine/core/Enum.h"
#include "engine/core/Log.h"

const WorldMapConfig* WorldMapConfig::Instance() { return Settings::Find<WorldMapConfig>(); }

WorldMapConfig::MarchLine WorldMapConfig::GetMarchLineColorAndTexture(LineType type, LineOwner owner) const {
  return {ColorOf(type, owner), TextureOf(type)};
}

engine::Texture* WorldMapConfig::TextureOf(LineType type) const {
  switch (type) {
    case LineType::Default: return DefaultTexture.Get();
    case LineType::Attack:
    case LineType::AttackIncomingOnLocal:
    case LineType::AttackIncomingOnAlly: return AttackTexture.Get();
    case LineType::Rally: return RallyTexture.Get();
    case LineType::RallyAttack:
    case LineType::RallyAttackIncomingOnLocal:
    case LineType::RallyAttackIncomingOnAlly: return RallyAttackTexture.Get();
    case LineType::GoHome: return GoHomeTexture.Get();
    case LineType::Count: break;
  }
  // Count and values outside the enum end up here.
  throw std::out_of_range("Unknown type of march line");
}

engine::Color WorldMapConfig::ColorOf(LineType type, LineOwner owner) const {
  const bool goesHome = type == LineType::GoHome;
  switch (owner) {
    case LineOwner::Local: return goesHome ? LocalGoHomeColor : LocalDefaultColor;
    case LineOwner::Ally: return goesHome ? AllyGoHomeColor : AllyDefaultColor;
    case LineOwner::Enemy: break;
    case LineOwner::Count: throw std::out_of_range("Unknown owner of a march line");
  }
  // Only enemy lines are colored by their target. A Local line of type AttackIncomingOnAlly, for
  // example, has already returned LocalDefaultColor above.
  switch (type) {
    case LineType::AttackIncomingOnLocal:
    case LineType::RallyAttackIncomingOnLocal: return LocalIncomingAttackColor;
    case LineType::AttackIncomingOnAlly:
    case LineType::RallyAttackIncomingOnAlly: return AllyIncomingAttackColor;
    default: return goesHome ? EnemyGoHomeColor : EnemyDefaultColor;
  }
}

float WorldMapConfig::GetBaseOverlayOffset(const WorldShared::ContinentContext& context,
                                           WorldShared::EntityData& entity) const {
  using WorldShared::EntityType;
  // Any other faction gets the Kovant offsets.
  const bool isTehlani = entity.faction == WorldShared::EntityFaction::Tehlani;
  switch (entity.type) {
    case EntityType::ControlPoint:
      return isTehlani ? TehlaniControlPointOverlayOffset : KovantControlPointOverlayOffset;
    case EntityType::SacredSite: return isTehlani ? TehlaniSacredSiteOverlayOffset : KovantSacredSiteOverlayOffset;
    case EntityType::Base: {
      const Offsets& offsets = isTehlani ? TehlaniBaseOverlayOffsets : KovantBaseOverlayOffsets;
      const auto level = static_cast<std::size_t>(WorldShared::EntityUtils::GetCommonsLevel(context, entity));
      // Levels past the end use the last entry: with 4 offsets, level 7 reads index 3. An empty
      // list gives index 0, for which at() throws.
      return offsets.at(std::min(level, offsets.empty() ? 0 : offsets.size() - 1));
    }
    default: break;
  }
  engine::log::Error("Unhandled entity type: {}", engine::EnumName(entity.type));
  return 0;
}

REGISTER_CLASS(WorldMapConfig, engine::Asset);
