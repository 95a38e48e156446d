#pragma once

#include <unordered_map>

#include "client/kernel/HashUtils.h"

struct EntityConfig;

// Finds the units of battles by the hashes that the simulation knows them by. Main thread.
class EntityConfigManager {
 public:
  static const EntityConfigManager& Instance();  // of the rules that there are at its first use

  const EntityConfig* GetEntityConfigByID(WylCommon::HashUtils::UniqId hash) const;  // null for an unknown one

 private:
  EntityConfigManager();

  std::unordered_map<WylCommon::HashUtils::UniqId, const EntityConfig*> m_hashToEntityConfigs;
};
