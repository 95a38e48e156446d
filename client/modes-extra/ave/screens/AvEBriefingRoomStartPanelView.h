#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "client/modes-extra/ave/hud/AvEBossGridView.h"
#include "client/ui/kit/TapPause.h"
#include "client/ui/view/ViewComponent.h"
#include "client/ui/window/Window.h"

namespace AvE {
struct AvEDifficultyConfig;
struct AvETypeConfig;
}  // namespace AvE

// The pages of the panel: an introduction to the mode, and the choice of a difficulty.
enum class AvEBriefingRoomContentType { StartDetails, DifficultySelect };

struct AvEBriefingRoomStartPanelProperties : ReactiveViewLayer::GameObjectProperties {
  std::string aveType;
  Hux::Action<AvEBriefingRoomContentType> onContentTypeChanged;
};

// The panel for starting a run.
class AvEBriefingRoomStartPanelView : public ReactiveViewLayer::View<AvEBriefingRoomStartPanelProperties> {
 public:
  using ContentType = AvEBriefingRoomContentType;

  explicit AvEBriefingRoomStartPanelView(const Properties& properties);
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentWillUnmount() override;

 private:
  using Difficulty = AvE::AvEDifficultyConfig;

  void AddStartDetails(ReactiveViewLayer::ViewElement& panel, const AvE::AvETypeConfig& type);
  void AddDifficultySelect(ReactiveViewLayer::ViewElement& panel, const AvE::AvETypeConfig& type);
  const Difficulty* SelectedDifficulty() const;
  void OnRewardsClicked();
  void OnFeaturedTroopsClicked();
  void OnMoreClicked();
  void OnPrevClicked();
  void OnNextClicked();
  void ShowDifficulty(int index);
  void OnStartClicked();
  void OnBackClicked();

  // ---- Page transition
  void AnimateTransition(ContentType type);
  void OnFrame();
  engine::Vector3 BossGridPosition() const;

  ReactiveViewLayer::Context<engine::Ref<Hux::Window>> window{this, "window"};
  ReactiveViewLayer::Child<AvEBossGridView> bossGridView{this, "BossGridView"};
  ReactiveViewLayer::Child<toolkit::Widget> startDetailsWidget{this, "StartDetails"};
  ReactiveViewLayer::Child<toolkit::Widget> difficultySelectWidget{this, "DifficultySelect"};
  ContentType contentType = ContentType::StartDetails;
  int difficultyIndex = 0;  // index in the type's difficultyLevels
  TapPause pause;           // both pages have a button to set out at the same place
  bool isTransitioning = false;
  float transitionProgress = 0;  // 0: only the first page is visible, 1: only the second
};
