#pragma once

#include <memory>

#include "client/rules/RACRefreshingManager.h"

struct Rules;

// Holds the rules of the client and of battles. Read them through the facades.
class RulesManager : public RACRefreshingManager {
 public:
  RulesManager();
  static RulesManager* Instance();  // null without a hub

  std::shared_ptr<const Rules> rules;  // null until loaded

 protected:
  void FinalizeLoadData(const std::shared_ptr<const void>& data) override;
};
