#pragma once

#include <memory>
#include <ranges>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "client/session/ClientClock.h"
#include "client/world/data/ClientContinentCacheCollection.h"
#include "engine/core/Find.h"

// The player's continent as far as the client knows it. The rules of the world read it through the base class. Get it
// from WorldManager::PrimaryContinentContext(); in views it is the context "continentContext", whose type is exactly
// std::shared_ptr<ClientContinentContext>. Main thread only.
class ClientContinentContext : public WorldShared::ContinentContext {
 public:
  using EntityData = WorldShared::EntityData;
  using EntityType = WorldShared::EntityType;

  ClientContinentContext(std::string cid, const WorldShared::ContinentData& continentData,
                         std::unique_ptr<ClientContinentCacheCollection> caches);

  const WorldShared::ContinentFacade& continent() const override { return continent_; }
  const WorldShared::IClock& clock() const override { return clock_; }
  bool IsInCombat(EntityData& entity) const override;
  ClientContinentCacheCollection& caches() const { return *caches_; }

  // Return the entities of the player, or of the player's alliance. Changes during a loop don't affect that loop.
  const WorldShared::EntityList& LocalEntities() const;
  const WorldShared::EntityList& AllianceEntities() const;
  bool IsLocalEntity(const EntityData& entity) const;
  bool IsLocalEntity(std::string_view entityId) const;

  // Returns the player's army with that commander, or null.
  std::shared_ptr<EntityData> GetCommanderEntity(std::string_view commanderId) const;
  // Returns the player's base as last seen, even if it is out of sight now; null if it is unknown.
  std::shared_ptr<EntityData> GetHomeBaseEntity() const;
  auto GetEntitiesOfType(EntityType type) const {
    return std::views::filter(LocalEntities(), [type](const auto& entity) { return entity->type == type; });
  }
  auto GetEntitiesOfType(std::vector<EntityType> types) const {
    return std::views::filter(LocalEntities(), [types = std::move(types)](const auto& entity) {
      return engine::Contains(types, entity->type);
    });
  }

 private:
  const std::unique_ptr<ClientContinentCacheCollection> caches_;
  const ClientClock clock_;
  const WorldShared::ContinentFacade continent_;
  mutable std::shared_ptr<EntityData> lastHomeBase_;
};
