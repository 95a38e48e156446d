#pragma once

#include <cstdint>

#include "client/fx/rewards/SparkleHUDCurrencyIcons.h"
#include "client/fx/rewards/ValueLabelAnimator.h"
#include "client/ui/hud/HUDFlags.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/view/ViewComponent.h"

// What the HUD counts, and how it shows that.
struct CurrencyDisplayInfo {
  const char* displayableGoodId;
  bool showsPlus = false;      // there is more to be had
  bool animatesValue = false;  // a new amount is counted to
  bool blastValue = false;     // and a higher one sparkles
  std::int64_t (*GetValue)();

  static const CurrencyDisplayInfo& Of(HUDCurrencyType type);  // of any but the shield
};

struct CurrencyHUDResourceProps : ReactiveViewLayer::GameObjectProperties {
  HUDCurrencyType currencyType = HUDCurrencyType::HC;
};

// A currency in the HUD, which tells more when it is tapped.
class CurrencyHUDResourceView : public ReactiveViewLayer::View<CurrencyHUDResourceProps> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentWillUnmount() override;
  void ComponentWillUpdate(const Properties& newProps) override;
  void ComponentDidUpdate() override { isPlaced = false; }

 private:
  const CurrencyDisplayInfo& Info() const { return CurrencyDisplayInfo::Of(props->currencyType); }
  bool IsCounting() const { return labelAnimator && (labelAnimator->IsAnimating() || delayFeedback > 0); }
  void OnLabel(toolkit::Label* label);
  void OnFrame();
  void OnSecond();  // some change with time, or with what others do
  void CountToAmount();
  void TellChange(std::int64_t change);
  void RegisterDooberAnchor() const;
  void OnAnimationDelay(const SetHUDCurrencyAnimationDelay& action);
  void OnValue(const SetHUDCurrencyValue& action);
  void OnSparkle(const SparkleHUDCurrencyIcons& action);
  void Sparkle();
  void OnTap();

  std::int64_t lastValue = 0;
  float delayFeedback = 0;      // seconds until it counts to a new amount; 0: there is none
  float nextDelayFeedback = 0;  // for the next change, in place of the usual one
  bool needBlast = false;       // what it counts to is more than before
  bool isPlaced = false;        // whether rewards know where it stands
  engine::Ref<ValueLabelAnimator> labelAnimator;
  ReactiveViewLayer::Child<toolkit::Widget> resourceCard{this, "ResourceCard"};
  ReactiveViewLayer::Child<toolkit::Label> label{this, "Label", &CurrencyHUDResourceView::OnLabel};
  ReactiveViewLayer::Child<toolkit::Label> changeLabel{this, "Change"};
};
