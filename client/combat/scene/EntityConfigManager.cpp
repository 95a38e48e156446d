/*
 * Builds a table from the hash of each entity's id to its config and answers lookups from it.
 * Lookups by name hash the name first and use the same table.
 */
#include "client/combat/scene/EntityConfigManager.h"

#include <fmt/format.h>

#include <iterator>
#include <stdexcept>

#include "client/rules/data/EntityRows.h"
#include "client/rules/data/RulesFacade.h"
#include "engine/core/Find.h"

using WylCommon::HashUtils;

EntityConfigManager::EntityConfigManager() : m_rules(RulesFacade::Instance().rulesIndexer) {
  for (const auto& [id, config] : RulesFacade::Instance().rules->EntityConfigs) {
    // Stores pointers into the rules rather than copies, so the table must be rebuilt when the
    // rules are replaced.
    m_hashToEntityConfigs[HashUtils::sGenHash(id)] = &config;
  }
}

const EntityConfigManager& EntityConfigManager::Instance() {
  static EntityConfigManager manager;
  // Holding m_rules keeps the old indexer alive, so a new one can't reuse its address and pass for
  // it.
  if (manager.m_rules != RulesFacade::Instance().rulesIndexer)
    manager = EntityConfigManager();  // a login replaces the rules
  return manager;
}

const EntityConfig* EntityConfigManager::GetEntityConfigByID(HashUtils::UniqId hash) const {
  return engine::FindByKey(m_hashToEntityConfigs, hash);
}

const EntityConfig& EntityConfigManager::GetEntityConfigByName(std::string_view name) const {
  if (const EntityConfig* config = GetEntityConfigByID(HashUtils::sGenHash(name))) return *config;
  throw std::out_of_range(fmt::format("GetEntityConfigByID: no EntityConfig with name={}", name));
}

std::string EntityConfigManager::dump() const {
  std::string text;
  for (const auto& [hash, config] : m_hashToEntityConfigs) {
    fmt::format_to(std::back_inserter(text), "{}={}\n", hash.ToString(), config->id);
  }
  return text;
}
