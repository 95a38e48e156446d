#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>

#include "client/kernel/HashUtils.h"

struct EntityConfig;
class RulesIndexer;

// Finds an EntityConfig by the hash that the simulation uses for it. Main thread.
class EntityConfigManager {
 public:
  static const EntityConfigManager& Instance();  // returns the table for the current rules

  const EntityConfig* GetEntityConfigByID(WylCommon::HashUtils::UniqId hash) const;  // null if unknown
  const EntityConfig& GetEntityConfigByName(std::string_view name) const;            // throws if unknown
  std::string dump() const;                                                          // one line per entity, for logs

 private:
  EntityConfigManager();

  std::shared_ptr<const RulesIndexer> m_rules;  // the rules that the table was built from
  std::unordered_map<WylCommon::HashUtils::UniqId, const EntityConfig*> m_hashToEntityConfigs;
};
