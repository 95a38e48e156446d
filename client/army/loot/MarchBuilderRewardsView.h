#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "client/army/march/MarchActions.h"
#include "client/army/select/TargetInfo.h"
#include "client/rules/data/CommanderData.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/ui/kit/SimpleScrollViewComponent.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"

struct MarchBuilderRewardsProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const ArmySelect::TargetInfo> targetInfo;
  std::shared_ptr<CommanderData> selectedCommander;      // or null
  std::vector<std::string> selectedDeck;                 // empty: none
  std::shared_ptr<WorldShared::EntityData> groupEntity;  // the rally to join, or null
  MarchBuilder::RewardsMode rewardsMode = MarchBuilder::RewardsMode::Loot;
};

struct MarchBuilderRewardsState {
  std::int64_t uid = 0;                                               // owner of the goods
  std::shared_ptr<const std::vector<RedeemerObject>> stealableGoods;  // what an attack can steal; null: not known yet
};

// What a march can bring home: either the loot of the target or the rewards of the fight.
class MarchBuilderRewardsView
    : public ReactiveViewLayer::View<MarchBuilderRewardsProperties, MarchBuilderRewardsState> {
 public:
  static constexpr const char* kPrefab = "UI/SharedComponents/MarchBuilder/MarchBuilderRewardsWidget";

  ReactiveViewLayer::ElementPtr Render() override;

 protected:
  using ElementPtr = ReactiveViewLayer::ElementPtr;
  using Goods = std::vector<RedeemerObject>;

  const ClientContinentContext& Continent() const { return **continentContext; }
  virtual bool ShouldShowClampingIndicator() const;
  void AddScroll(const ElementPtr& container, const ElementPtr& content, const char* id,
                 toolkit::Pivot contentPivot) const;
  ElementPtr RenderLoot();  // null if there is no loot to show
  ElementPtr RenderRewards(const Goods& rewards, int elementWidth, bool isClamped) const;
  Goods CalcRewards() const;
  std::int32_t GetLocalPower() const;
  float GetPowerRatio() const;  // own power divided by the enemy's
  void OnClampingIndicatorClicked();
  bool IsPlayersEntity() const;

 private:
  static constexpr int kMaxItemsToCenter = 4, kGridElementWidth = 90;

  ElementPtr RenderHarvestableLootGrid() const;
  ElementPtr RenderBaseLoot();
  Goods GetStealableGoods();
  void OnStealableGoodsReceived(const std::shared_ptr<const Goods>& goods, std::int64_t uid);
  std::string GetLootHeaderLabel();
  std::string GetRewardsHeaderLabel() const;
  bool ShouldShowModeButton() const;
  bool ShouldShowInfoButton() const;
  void OnInfoButtonClicked();
  void OnModeClicked();

  std::int64_t requestedUid = 0;  // user whose goods were last requested
  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
};

// Shows loot and rewards side by side.
class MarchBuilderRewardsAndLootView : public MarchBuilderRewardsView {
 public:
  static constexpr const char* kPrefab = "UI/SharedComponents/MarchBuilder/MarchBuilderRewardsAndLootWidget";

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { UpdateRewardsScroll(); }
  void ComponentDidUpdate() override { UpdateRewardsScroll(); }

 protected:
  bool ShouldShowClampingIndicator() const override;

 private:
  static constexpr int kLootGridElementWidth = 80, kRewardsWidth = 256;

  void UpdateRewardsScroll();

  std::size_t numRewards = 0;
  ReactiveViewLayer::Child<SimpleScrollViewComponent> rewardsScroll{this, "RewardsScroll"};
};
