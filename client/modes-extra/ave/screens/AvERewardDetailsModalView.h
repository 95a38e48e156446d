#pragma once

#include <optional>
#include <string>
#include <vector>

#include "client/rules/ave/AvERules.h"
#include "client/ui/kit/NoxTabsView.h"
#include "client/ui/view/TransitionSlideOutIn.h"
#include "client/ui/view/ViewComponent.h"

struct AvERewardDetailsModalProperties : ReactiveViewLayer::GameObjectProperties {
  std::string aveType;
  int difficultyIndex = 0;
  bool allowDifficultyPaging = false;
};

// Shows the rewards of a type of run, by difficulty, tier and rank.
class AvERewardDetailsModalView : public ReactiveViewLayer::View<AvERewardDetailsModalProperties> {
 public:
  static void Open(const std::string& aveType, int difficultyIndex, bool allowDifficultyPaging);
  // Returns a difficulty by its index in the type's list; null if there is none.
  static const AvE::AvEDifficultyConfig* FindDifficulty(const std::string& aveType, int index);

  explicit AvERewardDetailsModalView(const Properties& properties);
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  using Difficulty = AvE::AvEDifficultyConfig;

  AvERules::Tiers Tiers() const;
  ReactiveViewLayer::ElementPtr RenderTabs(const Difficulty& difficulty, const AvERules::Tiers& tiers);
  void AddRows(const ReactiveViewLayer::ElementPtr& container, const Difficulty& difficulty,
               const AvERewardConfig& tier) const;
  void OnTabClicked(int index);
  void OnPrevDifficultyClicked();
  void OnNextDifficultyClicked();
  void ShowDifficulty(int index);

  ReactiveViewLayer::Child<toolkit::Widget> contentWidget{this, "Content"};
  ReactiveViewLayer::Child<NoxTabsView> tabsView{this, "TabsView"};
  std::optional<ReactiveViewLayer::TransitionSlideOutIn> transition;
  int difficultyIndex = 0;
  int tierIndex = 0;
};

struct AvERewardDetailsRowProperties : ReactiveViewLayer::GameObjectProperties {
  const AvERewardConfig* rewardTierConfig = nullptr;
  const AvE::RewardBracketConfig* rewardBracketConfig = nullptr;
};

// Rewards of a tier for a range of ranks.
class AvERewardDetailsRowView : public ReactiveViewLayer::View<AvERewardDetailsRowProperties> {
 public:
  static std::string RankText(const AvE::RewardBracketConfig& bracket);

  ReactiveViewLayer::ElementPtr Render() override;
  void OnClick() {}  // makes the row touchable, so that the list can be dragged by it
};

struct AvERewardDetailsFTRRowProperties : ReactiveViewLayer::GameObjectProperties {
  std::vector<RedeemerObject> rewards;
  bool hasEarnedRewards = false;
};

// First-time rewards of a tier.
class AvERewardDetailsFTRRowView : public ReactiveViewLayer::View<AvERewardDetailsFTRRowProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void OnClick() {}
};
