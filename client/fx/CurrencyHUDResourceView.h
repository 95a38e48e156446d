#pragma once

#include <cstdint>

#include "client/fx/rewards/SparkleHUDCurrencyIcons.h"
#include "client/fx/rewards/ValueLabelAnimator.h"
#include "client/ui/hud/HUDFlags.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/view/ViewComponent.h"

// A currency in the HUD, and how it is shown.
struct CurrencyDisplayInfo {
  const char* displayableGoodId;
  bool showsPlus = false;      // the player can get more
  bool animatesValue = false;  // counts up or down to a new amount
  bool blastValue = false;     // sparkles when the amount has grown
  std::int64_t (*GetValue)();

  static const CurrencyDisplayInfo& Of(HUDCurrencyType type);  // throws for Shield
};

struct CurrencyHUDResourceProps : ReactiveViewLayer::GameObjectProperties {
  HUDCurrencyType currencyType = HUDCurrencyType::HC;
};

// A currency in the HUD. A tap opens the store for "hc", and details of the other currencies.
class CurrencyHUDResourceView : public ReactiveViewLayer::View<CurrencyHUDResourceProps> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentWillUnmount() override;
  void ComponentWillUpdate(const Properties& newProps) override;
  void ComponentDidUpdate() override { isAnchorRegistered = false; }

 private:
  const CurrencyDisplayInfo& Info() const { return CurrencyDisplayInfo::Of(props->currencyType); }
  bool IsCounting() const { return labelAnimator && (labelAnimator->IsAnimating() || delayFeedback > 0); }
  void OnLabel(toolkit::Label* label);
  void OnFrame();
  void OnSecond();  // redraws the amount if time or other players have changed it
  void CountToAmount();
  void RegisterDooberAnchor() const;
  void OnAnimationDelay(const SetHUDCurrencyAnimationDelay& action);
  void OnValue(const SetHUDCurrencyValue& action);
  void OnSparkle(const SparkleHUDCurrencyIcons& action);
  void Sparkle();
  void OnTap();

  std::int64_t lastValue = 0;
  float delayFeedback = 0;          // seconds until it starts counting to a new amount; 0: nothing to count
  float nextDelayFeedback = 0;      // delay before counting to the next new amount; 0: the default
  bool needBlast = false;           // the new amount is higher than the old one
  bool isAnchorRegistered = false;  // whether DooberAnchors has the card's current position
  engine::Ref<ValueLabelAnimator> labelAnimator;
  ReactiveViewLayer::Child<toolkit::Widget> resourceCard{this, "ResourceCard"};
  ReactiveViewLayer::Child<toolkit::Label> label{this, "Label", &CurrencyHUDResourceView::OnLabel};
};
