#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/army/march/MarchBuilderStore.h"
#include "client/army/rallies/PowerProperties.h"
#include "client/army/select/ArmySelectStore.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/view/ViewComponent.h"
#include "client/world/data/ClientContinentContext.h"

struct MarchComparison;

struct MarchBuilderTargetProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const ArmySelect::ArmySelectState> armySelectState;
  std::shared_ptr<const MarchBuilder::MarchBuilderState> marchBuilderState;
};

// The target of the march, a comparison of strengths, and the button that sends the army.
class MarchBuilderTargetView : public ReactiveViewLayer::View<MarchBuilderTargetProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void AddRewards(ReactiveViewLayer::ViewElement& container, const MarchComparison& march) const;
  CTAButtonProperties GetSendButtonProps() const;
  bool IsSendButtonEnabled() const;

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
};

struct MarchBuilderTargetHeaderProperties : ReactiveViewLayer::GameObjectProperties {
  bool showBadge = false;
  std::shared_ptr<const ArmySelect::TargetInfo> targetInfo;
  MarchBuilder::TargetMode targetMode = MarchBuilder::TargetMode::Portrait;
};

// The target's name, and a switch between its picture and its stats.
class MarchBuilderTargetHeaderView : public ReactiveViewLayer::View<MarchBuilderTargetHeaderProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  std::string GetTargetName() const;
  bool IsCommanderTarget() const;
  std::int32_t GetReinforcements() const;
  void OnInfoClicked();

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
};

// The army and its target.
struct MarchComparison {
  std::shared_ptr<const ArmySelect::TargetInfo> targetInfo;
  std::shared_ptr<CommanderData> selectedCommander;      // or null
  std::vector<std::string> selectedDeck;                 // empty: none
  std::shared_ptr<WorldShared::EntityData> groupEntity;  // the rally to join, or null
  std::optional<PowerProperties> powerProps;             // used while no commander is selected
};

struct MarchBuilderTargetPortraitProperties : ReactiveViewLayer::GameObjectProperties, MarchComparison {};

// Shows a picture of the target, with the duration of the harvest or the difficulty of the fight.
class MarchBuilderTargetPortraitView : public ReactiveViewLayer::View<MarchBuilderTargetPortraitProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  std::string GetTexturePath() const;  // empty: the target's model is shown instead
  ReactiveViewLayer::ElementPtr RenderTargetView() const;

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
};

// Shows how long the harvest takes.
struct MarchBuilderHarvestInfoView {
  static ReactiveViewLayer::ElementPtr Element(std::string id, const ClientContinentContext& context,
                                               const MarchComparison& march);
};

// Shows how hard the fight will be.
struct MarchBuilderCombatInfoView {
  static ReactiveViewLayer::ElementPtr Element(std::string id, const ClientContinentContext& context,
                                               const MarchComparison& march);
};
