/*
 * Hashes each unit's id once, at the first use of the instance, so that a lookup by hash is a
 * single map search.
 */
#include "client/combat/EntityConfigManager.h"

#include "client/rules/data/EntityRows.h"
#include "client/rules/data/RulesFacade.h"

EntityConfigManager::EntityConfigManager() {
  for (const auto& [id, config] : RulesFacade::Instance().rules->EntityConfigs) {
    // Points into the rules' table, whose rows must therefore outlive this index.
    m_hashToEntityConfigs[WylCommon::HashUtils::sGenHash(id)] = &config;
  }
}

const EntityConfigManager& EntityConfigManager::Instance() {
  static const EntityConfigManager manager;
  return manager;
}

const EntityConfig* EntityConfigManager::GetEntityConfigByID(WylCommon::HashUtils::UniqId hash) const {
  const auto found = m_hashToEntityConfigs.find(hash);
  return found == m_hashToEntityConfigs.end() ? nullptr : found->second;
}
