#pragma once

#include <memory>

#include "client/rules/RACRefreshingManager.h"

struct WorldRules;

// Holds the rules that the client shares with the world's server. Read them through the facades.
class WorldRulesManager : public RACRefreshingManager {
 public:
  WorldRulesManager();
  static WorldRulesManager* Instance();  // null without a hub

  std::shared_ptr<const WorldRules> worldRules;  // null until loaded

 protected:
  void FinalizeLoadData(const std::shared_ptr<const void>& data) override;
};
