#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/army/select/TargetInfo.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/ui/view/ViewComponent.h"

struct DisplayableGood;
struct Item;

struct RewardClampingInfoProperties : ReactiveViewLayer::GameObjectProperties {
  std::vector<RedeemerObject> rewards;
  float powerRatio = 1;  // own power divided by the enemy's
};

// Explains why a fight pays less or more than usual when one army is stronger.
struct RewardClampingInfoControllerView : ReactiveViewLayer::View<RewardClampingInfoProperties> {
  static constexpr const char* kLayoutPrefab = "UI/SharedComponents/MarchBuilder/RewardClampingInfoWidget";

  static void Open(Properties properties);
  ReactiveViewLayer::ElementPtr Render() override;
};

// A reward, with a text on each side.
struct RewardClampingRowView {
  static ReactiveViewLayer::ElementPtr Element(std::string id, const Item* item, const DisplayableGood* good,
                                               std::string_view leftText, std::string_view rightText);
};

struct RecomendationInfoProperties : ReactiveViewLayer::GameObjectProperties {
  ArmySelect::RecommendationType type = ArmySelect::RecommendationType::None;
};

// Explains why a commander is recommended.
struct RecomendationInfoControllerView : ReactiveViewLayer::View<RecomendationInfoProperties> {
  static constexpr const char* kLayoutPrefab = "UI/SharedComponents/ArmySelect/RecommendationInfoWidget";

  static void Open(ArmySelect::RecommendationType type);
  ReactiveViewLayer::ElementPtr Render() override;
};

// Returns a card with a reward and its amount, or with the text that replaces the amount. A tap explains the reward,
// and offers a way to get more of it unless `disableFinder` is set.
ReactiveViewLayer::ElementPtr ExpectedRewardCard(std::string id, const RedeemerObject& reward, bool isDebuffed,
                                                 bool disableFinder = false);
