#pragma once

#include "client/core/runtime/Action.h"
#include "client/ui/hud/tickers/TickerData.h"
#include "engine/anim/Curve.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/motion/Tweens.h"
#include "toolkit/text/Label.h"

// The bar that shows one message of the TickerManager for some seconds. A text that is too wide repeatedly runs through
// the bar from right to left.
class TickerUI : public engine::Component {
 public:
  static constexpr float DefaultDuration = 3;  // seconds

  Hux::Action<> OnUserClose;  // called when the player has tapped one of the buttons
  Hux::Action<> OnHidden;     // called when the bar has disappeared

  void Initialize(const EventTicker& ticker);
  void UserClose();  // only calls OnUserClose

  static void describe(auto& type) {
    Fields<&TickerUI::Header, &TickerUI::AcceptButton, &TickerUI::IgnoreButton, &TickerUI::ToasterMotion,
           &TickerUI::ToasterIn, &TickerUI::ToasterOut, &TickerUI::ToasterOutDuration, &TickerUI::ScrollSpeed,
           &TickerUI::MinScrollContentWidth>(type);
    type.method("OnClickAccept", &TickerUI::OnClickAccept);
    type.method("OnClickIgnore", &TickerUI::OnClickIgnore);
  }

 private:
  void ShowToaster();
  engine::Routine PlayTextScroll(float seconds);  // shows the text, scrolls it if it is too wide, then hides the bar
  void UpdateScrollPosition();
  engine::Routine HideToaster();
  void Move(const engine::Curve& curve);
  void OnClickAccept();
  void OnClickIgnore();

  engine::Ref<toolkit::Label> Header;
  engine::Ref<engine::SceneObject> AcceptButton, IgnoreButton;
  engine::Ref<toolkit::ScaleTween> ToasterMotion;  // scales the bar, which is inactive while there is nothing to show
  engine::Curve ToasterIn = engine::Curve::EaseInOut(0, 0, 1, 1);
  engine::Curve ToasterOut = engine::Curve::EaseInOut(0, 1, 1, 0);
  float ToasterOutDuration = 0.3f;
  float ScrollSpeed = 300;            // units a second; in DefaultDuration, 900 units of a text come into view
  float MinScrollContentWidth = 700;  // width of the visible text; wider texts scroll

  EventTicker m_ticker;
  engine::RoutineHandle m_routine;
  float m_scrollStartTime = 0;  // game time
  bool m_hiding = true;
};
