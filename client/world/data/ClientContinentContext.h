#pragma once

#include <algorithm>
#include <cstdint>
#include <memory>
#include <ranges>
#include <string>
#include <string_view>
#include <vector>

#include "client/session/ClientClock.h"
#include "client/world/data/ClientContinentCacheCollection.h"

// The continent that the player is on, as far as the client knows it: what the rules of the world ask for, and what
// only the player's own device asks. WorldManager::PrimaryContinentContext() has it; views find it under
// "continentContext" as a std::shared_ptr<ClientContinentContext>, and only by exactly this type. Main thread.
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

  // The player's, and those of the player's alliance. A loop sees the list as it was when it began.
  const WorldShared::EntityList& LocalEntities() const;
  const WorldShared::EntityList& AllianceEntities() const;
  bool IsLocalEntity(const EntityData& entity) const;
  bool IsLocalEntity(std::string_view entityId) const;

  // The player's; null when there is none.
  std::shared_ptr<EntityData> GetCommanderEntity(std::string_view commanderId) const;
  std::shared_ptr<EntityData> GetHomeBaseEntity() const;  // the last one known, also when it has gone out of sight
  auto GetEntitiesOfType(EntityType type) const {
    return std::views::filter(LocalEntities(), [type](const auto& entity) { return entity->type == type; });
  }
  auto GetEntitiesOfType(std::vector<EntityType> types) const {
    return std::views::filter(LocalEntities(), [types = std::move(types)](const auto& entity) {
      return std::ranges::find(types, entity->type) != types.end();
    });
  }

 private:
  const std::unique_ptr<ClientContinentCacheCollection> caches_;
  const ClientClock clock_;
  const WorldShared::ContinentFacade continent_;
  mutable std::shared_ptr<EntityData> lastHomeBase_;
};
