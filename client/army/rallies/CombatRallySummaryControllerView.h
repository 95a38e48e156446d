#pragma once

#include <memory>
#include <string>

#include "client/army/rallies/RallyStore.h"
#include "client/army/rallies/RallySummaryStore.h"
#include "client/social/alliance/AllianceStore.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"
#include "engine/scene/Routine.h"
#include "toolkit/text/Label.h"

// Shows both sides of the rally in which the player fights, how many armies they have left, and a button for the next
// battle. When the rally is over, it celebrates the winner and claims the player's rewards; then a tap leads back to
// the map. The view tree must provide "continentContext".
class CombatRallySummaryControllerView : public ReactiveViewLayer::View<> {
 public:
  CombatRallySummaryControllerView();

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;
  void ComponentWillUnmount() override;

 private:
  using Side = RallySummaryState::Side;
  using Part = ReactiveViewLayer::Child<toolkit::Widget>;

  // ---- Rendering
  ReactiveViewLayer::ElementPtr Header();
  void AddSide(ReactiveViewLayer::ViewElement& header, const std::string& side, const Side& entity);
  ReactiveViewLayer::ElementPtr Layout();
  void AddDetails(ReactiveViewLayer::ViewElement& layout, const std::string& side, const Side& entity);
  void AddButton(ReactiveViewLayer::ViewElement& container);
  void AddProgress(ReactiveViewLayer::ViewElement& layout);
  bool AreBattlesAvailableToWatch() const;  // false if the player fights in any of the battles
  void UpdateTimer();

  // ---- Buttons
  void OnPlayNow();
  void OnWatchBattles();
  void OnTapToContinueClicked();

  // ---- Animations
  void AnimIntro();
  void MaybeAnimOutcome();
  engine::Routine EndIntro(float seconds);
  engine::Routine AnimOutcome();
  engine::Routine CelebrateWinner(bool isRightSide);
  engine::Routine ClaimRewards(std::string eid);

  void OnCombatAdded(const std::shared_ptr<const CombatInstanceData>&) { MarkDirty(); }
  void OnCombatRemoved(const std::string&) { MarkDirty(); }

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::FromStore<RallySummaryStore> rally{this};
  ReactiveViewLayer::FromStore<AllianceStore> alliances{this};  // alliance names may arrive late
  ReactiveViewLayer::FromStore<RallyStore> rallies{this};
  ReactiveViewLayer::Child<toolkit::Label> timerDescLabel{this, "TimerDescLabel"},
      roundTimerLabel{this, "RoundTimerLabel"};
  ReactiveViewLayer::Child<toolkit::Label> leftResultLabel{this, "LeftResultLabel"},
      rightResultLabel{this, "RightResultLabel"};
  Part leftWinnerGroup{this, "LeftWinnerGroup"}, rightWinnerGroup{this, "RightWinnerGroup"};
  Part leftHeaderContainer{this, "HeaderLeftContainer"}, rightHeaderContainer{this, "HeaderRightContainer"};
  Part leftContainer{this, "LeftContainer"}, rightContainer{this, "RightContainer"};
  Part playButtonContainer{this, "PlayButtonContainer"}, iconVS{this, "IconVS"}, progressBar{this, "ProgressBar"};
  Part rewardsContainer{this, "RewardsContainer"}, tapToContinueLabel{this, "TapToContinueLabel"};
  bool isPlayingIntroAnim = false, hasShownOutcome = false, hasShownTapToContinue = false;
  engine::RoutineHandle animation_;  // the latest animation
};
