#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/army/rallies/ActiveRallyUtils.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/view/ViewComponent.h"
#include "toolkit/text/Label.h"

struct RallyListEntryProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const WorldShared::ActiveRallyData> entry;
};

// A rally that the player can still join, or a base or site that needs defenders: its leader, its target, the remaining
// time, and what the player can do.
class PendingRallyListEntryView : public ReactiveViewLayer::View<RallyListEntryProperties> {
 public:
  using ElementPtr = ReactiveViewLayer::ElementPtr;
  static constexpr const char* kEntryPrefab = "UI/SharedComponents/PendingRallies/PendingRallyListEntryWidget";
  static constexpr const char* kBaseEntryPrefab = "UI/SharedComponents/PendingRallies/PendingBaseRallyListEntryWidget";

  ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { OncePerSecond(); }

 protected:
  using ViewElement = ReactiveViewLayer::ViewElement;
  using Color = engine::Color;
  using Entity = ActiveRallyUtils::Entity;
  using ActiveRallyState = ActiveRallyUtils::ActiveRallyState;
  using ButtonState = ActiveRallyUtils::ActionButtonState;

  virtual ButtonState GetButtonState() const;
  virtual Color GetTextColor() const;
  virtual std::string GetMainActionLabel() const;
  virtual std::string GetActionTimerLabel() const;
  virtual Entity GetArmyToSpeedUp() const;
  virtual void OncePerSecond();

  // ---- Also used by ActiveRallyListEntryView
  const ActiveRallyUtils::Rally& Rally() const { return *props->entry; }
  const ClientContinentContext& Continent() const { return **continentContext; }
  void FindState();
  void AddLeader(ViewElement& row) const;
  bool AddTargetEntity(ViewElement& row) const;  // returns false and adds nothing if the rally has no target entity
  bool AddTargetObject(ViewElement& row) const;
  void AddOpponent(ViewElement& row, const Entity& opponent, const std::string& title);
  void AddActionButton(ViewElement& area);
  void AddIcons(ViewElement& row, const Color& bannerColor);
  bool WantsActionTimer() const;
  std::string HarvestTitle() const;
  int SecondsUntilArrival(const Entity& army) const;
  void ShowTimeLeftOnButton(const Entity& army);

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Child<toolkit::Label> timeRemainingLabel{this, "TimeRemainingLabel"};
  ReactiveViewLayer::Child<CTAButtonView> actionButton{this, "ActionButton"};
  ActiveRallyState rallyState = ActiveRallyState::None;
  Entity incomingEntity;  // the enemy that attacks, or is about to; null: none

 private:
  static void AddText(ViewElement& row, const char* container, const std::string& text, const std::string& count,
                      const Color& color);
  std::string GetDisplayedParticipantCount(const WorldShared::EntityData& entity) const;
  std::string LeaderName() const;
  Color BannerColor() const;
  void AddActionArea(ViewElement& area);
  std::string GetActionStateLabel() const;
  bool IsButtonEnabled(ButtonState state) const;
  std::int64_t GetMillisecondsLeft() const;
  bool HasTarget() const;  // whether the target is an entity other than the leader

  void OnActionButtonClicked();
  void OnInfoClicked();
  void OnTargetClicked();
  void OnContainer2Clicked();
};
