#pragma once

#include <memory>
#include <string>

#include "client/army/rallies/RallyStore.h"
#include "client/army/rallies/RallySummaryStore.h"
#include "client/social/alliance/AllianceStore.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"
#include "engine/scene/Routine.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/text/Label.h"

// Both sides of the rally that the player fights in, who of each still stands, and the way into its next battle. When it
// is over, the winner is celebrated, the player gets what he has earned, and a tap leads back to the map. The tree needs
// "continentContext".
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

  // ---- What there is to see
  ReactiveViewLayer::ElementPtr Header();
  void AddSide(ReactiveViewLayer::ViewElement& header, const std::string& side, const Side& entity);
  ReactiveViewLayer::ElementPtr Layout();
  void AddDetails(ReactiveViewLayer::ViewElement& layout, const std::string& side, const Side& entity);
  void AddButton(ReactiveViewLayer::ViewElement& place);
  void AddProgress(ReactiveViewLayer::ViewElement& layout);
  bool AreBattlesAvailableToWatch() const;  // in none of them the player fights
  void UpdateTimer();

  // ---- What he does
  void OnPlayNow();
  void OnWatchBattles();
  void OnTapToContinueClicked();

  // ---- How it comes and ends
  void AnimIntro();
  void MaybeAnimOutcome();
  engine::Routine EndIntro(float seconds);
  engine::Routine AnimOutcome();
  engine::Routine CelebrateWinner(bool isRight);
  engine::Routine ClaimRewards(std::string eid);
  void ShowLoot(HexPos place);

  void OnCombatAdded(const std::shared_ptr<const CombatInstanceData>&) { MarkDirty(); }
  void OnCombatRemoved(const std::string&) { MarkDirty(); }

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::FromStore<RallySummaryStore> rally{this};
  ReactiveViewLayer::FromStore<AllianceStore> alliances{this};  // names that come late
  ReactiveViewLayer::FromStore<RallyStore> rallies{this};
  ReactiveViewLayer::Child<toolkit::Label> timerDescLabel{this, "TimerDescLabel"}, roundTimerLabel{this, "RoundTimerLabel"};
  ReactiveViewLayer::Child<toolkit::Label> leftResultLabel{this, "LeftResultLabel"}, rightResultLabel{this, "RightResultLabel"};
  Part leftWinnerGroup{this, "LeftWinnerGroup"}, rightWinnerGroup{this, "RightWinnerGroup"};
  Part leftHeaderContainer{this, "HeaderLeftContainer"}, rightHeaderContainer{this, "HeaderRightContainer"};
  Part leftContainer{this, "LeftContainer"}, rightContainer{this, "RightContainer"};
  Part playButtonContainer{this, "PlayButtonContainer"}, iconVS{this, "IconVS"}, progressBar{this, "ProgressBar"};
  Part rewardsContainer{this, "RewardsContainer"}, tapToContinueLabel{this, "TapToContinueLabel"}, loot{this, "Loot"};
  ReactiveViewLayer::Child<toolkit::Grid> lootGrid{this, "LootGrid"};
  bool isPlayingIntroAnim = false, hasShownOutcome = false, hasShownTapToContinue = false;
  engine::RoutineHandle animation_;  // the last that was started
};
