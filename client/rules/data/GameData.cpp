/*
 * Builds the lookup tables of a data set and decides which set the facades' Instance() functions
 * read: the one that a `Use` has chosen for the calling thread, or else the one installed last.
 */
#include "client/rules/data/GameData.h"

#include <atomic>
#include <mutex>
#include <vector>

namespace {

const GameData noData;
// Starts at the empty set, so Current() has something to return before the first Install().
std::atomic<const GameData*> installedData = &noData;
thread_local const GameData* dataOfThread = nullptr;

}  // namespace

GameData::GameData(std::shared_ptr<const Rules> rules, std::shared_ptr<const WorldRules> worldRules,
                   std::shared_ptr<const BalanceData> balanceData)
    : rules_(std::move(rules)), worldRules_(std::move(worldRules)), balanceData_(std::move(balanceData)) {
  const Use use(*this);  // indexing may look up rows of this data
  // The order matters: the facade for rules takes the balance facade, and the one for world rules
  // takes an indexer from the facade for rules.
  balanceFacade_.Init(*balanceData_);
  rulesFacade_.Init(*rules_, *worldRules_, balanceFacade_);
  worldRulesFacade_.Init(*worldRules_, rulesFacade_.worldRulesIndexer);
}

void GameData::Install(std::shared_ptr<const GameData> data) {
  static std::mutex mutex;
  static std::vector<std::shared_ptr<const GameData>> all;  // never freed: screens may still show rows of earlier sets
  // Guards `all` against concurrent installs. Readers don't need the lock, because they only load
  // the atomic pointer.
  const std::lock_guard lock(mutex);
  installedData = all.emplace_back(std::move(data)).get();
}

const GameData& GameData::Current() { return dataOfThread ? *dataOfThread : *installedData; }

// Remembers the thread's previous choice, so nested uses work if they end in reverse order, on the
// thread that began them.
GameData::Use::Use(const GameData& data) : previous_(dataOfThread) { dataOfThread = &data; }
GameData::Use::~Use() { dataOfThread = previous_; }

const BalanceDataFacade& BalanceDataFacade::Instance() { return GameData::Current().GetBalance(); }
const RulesFacade& RulesFacade::Instance() { return GameData::Current().GetRules(); }
const WorldRulesFacade& WorldRulesFacade::Instance() { return GameData::Current().GetWorldRules(); }
