#pragma once

#include <memory>

#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/RulesFacade.h"
#include "client/rules/data/WorldRulesFacade.h"

// One set of the game's rules and numbers, with all its lookup tables. It never changes after construction, so any
// thread may read it. New data create a new set; what earlier sets returned stays valid until the end of the run.
class GameData {
 public:
  GameData() = default;  // without any data
  // Throws if the three contradict each other.
  GameData(std::shared_ptr<const Rules> rules, std::shared_ptr<const WorldRules> worldRules,
           std::shared_ptr<const BalanceData> balanceData);
  GameData(const GameData&) = delete;

  const BalanceDataFacade& GetBalance() const { return balanceFacade_; }
  const RulesFacade& GetRules() const { return rulesFacade_; }
  const WorldRulesFacade& GetWorldRules() const { return worldRulesFacade_; }

  // Makes `data` the client's current set.
  static void Install(std::shared_ptr<const GameData> data);
  // Returns the set that facades read: the one this thread uses (see `Use`), by default the client's.
  static const GameData& Current();

  // While a `Use` exists, its thread reads `data` instead of the client's set. The local backend and tests need this.
  class Use {
   public:
    explicit Use(const GameData& data);
    ~Use();
    Use(const Use&) = delete;

   private:
    const GameData* const previous_;
  };

 private:
  std::shared_ptr<const ::Rules> rules_;
  std::shared_ptr<const ::WorldRules> worldRules_;
  std::shared_ptr<const ::BalanceData> balanceData_;
  BalanceDataFacade balanceFacade_;
  RulesFacade rulesFacade_;
  WorldRulesFacade worldRulesFacade_;
};
