/*
 * Declares the views that show one rally in detail: a list body, a header and a row for one army.
 * Body and header take the same props, while a row takes the leader and its own army. Header and
 * row each have a timer label and run OncePerSecond after every update as well as on its own
 * schedule.
 */
#pragma once

#include <memory>

#include "client/rules/world/ActiveRallyData.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"
#include "toolkit/text/Label.h"

struct PendingRallyDetailsProperties : ReactiveViewLayer::GameObjectProperties {
  // Shared and const: the views can read the rally but cannot change it through this pointer.
  std::shared_ptr<const WorldShared::ActiveRallyData> pendingRally;
};

// Lists the participants, and the armies on their way to join.
class PendingRallyDetailsView : public ReactiveViewLayer::View<PendingRallyDetailsProperties> {
 public:
  static constexpr const char* kPrefab = "UI/SharedComponents/PendingRallies/PendingRallyDetailsWidget";

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
};

// Shows the number of participants, the maximum, and the time until departure.
class PendingRallyDetailsHeaderView : public ReactiveViewLayer::View<PendingRallyDetailsProperties> {
 public:
  static constexpr const char* kPrefab = "UI/SharedComponents/PendingRallies/PendingRallyDetailsHeaderWidget";

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  // This runs after each update, so OncePerSecond must not itself ask for a re-render, or the two
  // would keep triggering each other.
  void ComponentDidUpdate() override { OncePerSecond(); }

 private:
  void OncePerSecond();
  void OnInfoClicked();

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Child<toolkit::Label> timerLabel{this, "TimerLabel"};
};

struct PendingRallyDetailsListEntryProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::EntityData> groupEntity;  // the leader of the rally
  std::shared_ptr<WorldShared::EntityData> entity;       // the army that this entry shows
};

// One army, and what the player can do about it.
class PendingRallyDetailsListEntryView : public ReactiveViewLayer::View<PendingRallyDetailsListEntryProperties> {
 public:
  static constexpr const char* kPrefab = "UI/SharedComponents/PendingRallies/PendingRallyDetailsListEntryWidget";

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { OncePerSecond(); }

 private:
  // Private to this row. The list entry's button uses ActiveRallyUtils::ActionButtonState, which
  // shares names such as Leave and SpeedUp but is a different type.
  enum class ButtonState { Ready, Cancel, Kick, Leave, Moving, SpeedUp };

  // No field keeps the state, so each call has to work it out anew.
  ButtonState GetButtonState() const;
  void OnButtonClicked();
  void OnInfoClicked();
  void OncePerSecond();

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Child<toolkit::Label> timerLabel{this, "TimerLabel"};
};
