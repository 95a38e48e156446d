#pragma once

#include <cstdint>
#include <memory>
#include <vector>

#include "client/session/logs/LogData.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"

struct LogPopupState {
  std::vector<LogData::Entry> logEntries;
};

// The log of recent events for the player, with the latest first, and a button that claims all rewards for milestones.
class LogPopupControllerView : public ReactiveViewLayer::View<ReactiveViewLayer::GameObjectProperties, LogPopupState> {
 public:
  static void Open();

  LogPopupControllerView();
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentWillUnmount() override;

 private:
  static constexpr float kElementHeight = 240, kScrollerViewWidth = 1304, kScrollViewHeight = 472;

  static State GetState();
  ReactiveViewLayer::ElementPtr CreateCard(const LogData::Entry& entry) const;  // null if the entry has no card
  bool CanClaim() const;
  void UpdateState() { SetState(GetState()); }
  void OnLogChanged(const LogData&) { UpdateState(); }
  void OnLogEntryUpdated(const LogData::Entry&, std::int32_t) { UpdateState(); }
  void OnClaimAll();
  static void OnClaimed(bool isGranted, const engine::Json& reply);

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  std::shared_ptr<ClientContinentContext> watched_;  // the context whose entities the view listens to
};
