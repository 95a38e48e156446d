#pragma once

#include "client/rules/RACRefreshingManager.h"

struct WorldRules;

// The rules that the client shares with the world's server. Who reads them asks the facades.
class WorldRulesManager : public RACRefreshingManager {
 public:
  WorldRulesManager();
  static WorldRulesManager* Instance();  // null without a hub

  std::shared_ptr<const WorldRules> worldRules;  // null until they have come

 protected:
  void FinalizeLoadData(const std::shared_ptr<const void>& data) override;
};
