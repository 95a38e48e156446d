/*
 * Declares the results window for finished runs, which works either as a prompt for one run or as
 * a history to page through. The mode given to Open decides how aves is filled and what happens
 * after a claim; aves and currentIndex together select the run that the Add methods draw.
 */
#pragma once

#include <string>
#include <vector>

#include "client/modes-extra/ave/data/AvEManager.h"
#include "client/ui/view/ViewComponent.h"
#include "client/ui/window/Window.h"
#include "client/ui/window/WindowInfo.h"

enum class AvEResultsMode { EndedPrompt, History };  // the run that has just ended, or all finished runs

struct AvEResultsModalProperties : ReactiveViewLayer::GameObjectProperties {
  // Picks the run for EndedPrompt; the history doesn't read it.
  std::string aveId;
  AvEResultsMode mode = AvEResultsMode::EndedPrompt;
};

// Shows the results of finished runs.
class AvEResultsModalView : public ReactiveViewLayer::View<AvEResultsModalProperties> {
 public:
  using Mode = AvEResultsMode;

  static Hux::WindowInfoPtr Open(Mode mode, const std::string& aveId);  // the returned WindowInfo tells when it closes
  static void TryToMarkRewardsViewed(const std::string& aveId);

  explicit AvEResultsModalView(const Properties& properties);
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  using Run = AvEManager::Run;

  // Points into aves. OnAvEUpdated can put another run in the same place, so what is needed later
  // has to be copied.
  const Run* Current() const;  // null if there are no runs
  void AddHeader(ReactiveViewLayer::ViewElement& content, const AvE::AvEData& run);
  void AddStanding(ReactiveViewLayer::ViewElement& content, const AvE::AvEData& run) const;
  void AddProgress(ReactiveViewLayer::ViewElement& content, const AvE::AvEData& run) const;
  void AddRewards(ReactiveViewLayer::ViewElement& content, const AvE::AvEData& run);
  void AddNavButtons(ReactiveViewLayer::ViewElement& layout);
  static std::string GetRewardsExplaination(const AvE::AvEData& run);
  static ReactiveViewLayer::ElementPtr RenderRewardsGrid(const AvE::ParticipantResultsData& results);

  void OnAvEUpdated(const Run& run);
  void OnOverviewButtonClicked();
  void OnPrevClicked() { SwitchRun(-1); }
  void OnNextClicked() { SwitchRun(1); }
  void SwitchRun(int step);
  void OnClaimClicked();
  void OnClaimed(const std::vector<RedeemerObject>& rewards);

  ReactiveViewLayer::Context<engine::Ref<Hux::Window>> window{this, "window"};
  // The names here and on the next field must match the ones bound while rendering, or the fade
  // and the reward effect are skipped.
  ReactiveViewLayer::Child<toolkit::Widget> contentWidget{this, "Content"};
  ReactiveViewLayer::Child<engine::SceneObject> rewardsContainer{this, "RewardsContainer"};
  std::vector<Run> aves;  // the oldest first
  // Kept at 0 even when aves is empty, so it is an index to check and not proof that a run exists.
  int currentIndex = 0;   // index of the run on display
};
