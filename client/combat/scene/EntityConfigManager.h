#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

#include "client/kernel/HashUtils.h"

struct EntityConfig;
class RulesIndexer;

// Finds the rows of what fights by the hashes that the simulation knows them by. Main thread.
class EntityConfigManager {
 public:
  static const EntityConfigManager& Instance();  // of the rules that are in force

  const EntityConfig* GetEntityConfigByID(WylCommon::HashUtils::UniqId hash) const;  // null for an unknown one
  const EntityConfig& GetEntityConfigByName(std::string_view name) const;            // throws for an unknown one
  std::string dump() const;  // all of them, a line each, for logs

 private:
  EntityConfigManager();

  std::shared_ptr<const RulesIndexer> m_rules;  // tells the rules in force from others
  std::unordered_map<WylCommon::HashUtils::UniqId, const EntityConfig*> m_hashToEntityConfigs;
};
