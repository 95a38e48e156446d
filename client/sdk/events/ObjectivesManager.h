#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "client/core/runtime/Action.h"
#include "client/sdk/goods/RedeemerItem.h"
#include "client/sdk/hub/SubSystem.h"

namespace Hux::Zentro {

// A task that the player must do `Target` times. CompleteTime and NextTime are in seconds of server time.
struct ObjectiveItem {
  std::string Id, Category, Description, Name;
  engine::Json Data = engine::Json::List();
  std::int32_t Current = 0, Target = 0;
  std::vector<RedeemerItem> Rewards;
  bool IsNew = false;
  std::int32_t CompleteTime = 0, NextTime = 0;
  std::string ObjectiveType;
  bool Rewarded = false;

  ObjectiveItem() = default;
  explicit ObjectiveItem(const engine::Json& table);
  std::string ToString() const;
  bool IsComplete() const { return Current >= Target; }
  bool IsValid() const { return Target > 0; }
  std::int32_t SecondsUntilNext() const;
  void IncrementProgress(std::int32_t progress);  // stops at the target
};

// Progress that the player made on an objective.
struct ObjectiveReport {
  std::string Category, Id;
  std::int32_t Increment = 0;

  bool IsValid() const { return !Category.empty() && !Id.empty() && Increment > 0; }
  void IncrementCount() { ++Increment; }
};

// Holds the player's objectives. The game does not use this manager: its daily goals come from the StatsManager.
class ObjectivesManager : public SubSystem {
 public:
  static constexpr std::int32_t ObjectivesAPIVersion = 1;
  using Objectives = std::vector<ObjectiveItem>;
  using Callback = Action<const Objectives&>;  // all objectives; none if the request failed

  Callback OnFetchedObjectivesComplete;
  const Objectives& GetObjectives() const { return objectives; }
  void Sync(const Callback& cb);
  void Report(const std::vector<ObjectiveReport>& updates, const Callback& cb);  // sends the last update per category
  void ResetObjectives();

  void Initialize(const Config&) override {}
  void Connect() override;
  void Disconnect(bool /*isLogout*/) override {}

 private:
  void OnFetchedObjectives(const std::string& error, const Json& table);
  OnReply MakeReplyHandler(const Callback& cb);

  Objectives objectives;
};

}  // namespace Hux::Zentro
