#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/army/select/UnitIconView.h"
#include "client/core/runtime/Action.h"
#include "client/rules/ave/AvEData.h"
#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/FromScreen.h"
#include "client/ui/view/ViewComponent.h"
#include "client/ui/window/Window.h"
#include "engine/scene/Routine.h"

struct AvESelectBuffProperties : ReactiveViewLayer::GameObjectProperties {
  bool showCombatStyleBG = false;
  bool showUnlockHeader = false;  // whether the options unlock units, instead of raising their levels
  std::shared_ptr<const AvE::InstanceData> instanceData;
  std::vector<AvE::RewardOptionData> options;  // up to three
  Hux::Action<int> onRewardSelected;           // called with the option's index
  Hux::Action<> onClosed;                      // called if closed without a choice
};

// Lets the player choose one of the rewards on offer.
class AvESelectBuffView : public ReactiveViewLayer::View<AvESelectBuffProperties> {
 public:
  static void Open(Properties props);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentWillUnmount() override;

 private:
  void OnCloseClicked();
  void OnRewardSelected(int index);
  engine::Routine AnimateSelectedReward(int index);
  void NotifyChoice(int index);
  bool AreAllOptionsInvalid() const;

  ReactiveViewLayer::Context<engine::Ref<Hux::Window>> window{this, "window"};
  FromScreen screen{this};
  int selectedRewardIndex = -1;
  bool isChoiceReported_ = false;
  bool areAllOptionsInvalid_ = false;  // stored because it cannot be determined after the session has ended
};

struct AvESelectRewardOptionProperties : ReactiveViewLayer::GameObjectProperties {
  UnitIconView::Style iconStyle{};
  std::shared_ptr<const AvE::InstanceData> instanceData;
  AvE::RewardOptionData data;
  bool showButton = true;
  Hux::Action<> onSelected;
};

// One of the options: the unit, and what it gains.
class AvESelectRewardOptionView : public ReactiveViewLayer::View<AvESelectRewardOptionProperties> {
 public:
  enum class DisplayStateID { UnlockNew, UnlockUpgrade, UnlockIneffective, BuffUpgrade, BuffIneffective };
  struct DisplayState {
    DisplayStateID id{};
    std::string labelText, buttonText;
    CTAButton::Style buttonStyle = CTAButton::Style::Active;
    CTAButton::StyleColor buttonColor = CTAButton::StyleColor::Primary;
  };
  static DisplayState GetDisplayState(const AvE::InstanceData* instance, const AvE::RewardOptionData& option);

  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnSelectClicked();
};
