#pragma once

#include "client/rules/RACRefreshingManager.h"

struct Rules;

// The rules of the client and of battles. Who reads them asks the facades.
class RulesManager : public RACRefreshingManager {
 public:
  RulesManager();
  static RulesManager* Instance();  // null without a hub

  std::shared_ptr<const Rules> rules;  // null until they have come

 protected:
  void FinalizeLoadData(const std::shared_ptr<const void>& data) override;
};
