#pragma once

#include "client/core/runtime/Action.h"
#include "client/ui/hud/tickers/TickerData.h"
#include "engine/anim/Curve.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/motion/Tweens.h"
#include "toolkit/text/Label.h"

// The bar that shows one message of the TickerManager for some seconds. A text that is too wide scrolls to its end,
// however long that takes, and returns to its beginning.
class TickerUI : public engine::Component {
 public:
  static constexpr float DefaultDuration = 3;  // seconds

  Hux::Action<> OnHidden;  // called when the bar has disappeared

  void Initialize(const EventTicker& ticker);

  static void describe(auto& type) {
    Fields<&TickerUI::Header, &TickerUI::AcceptButton, &TickerUI::ToasterMotion, &TickerUI::ToasterIn,
           &TickerUI::ToasterOut, &TickerUI::ToasterOutDuration, &TickerUI::ScrollSpeed,
           &TickerUI::MinScrollContentWidth>(type);
    type.method("OnClickAccept", &TickerUI::OnClickAccept);
    type.method("OnClickIgnore", &TickerUI::OnClickIgnore);
  }

 private:
  engine::Routine Show(float seconds);
  engine::Routine Hide();
  void Move(const engine::Curve& curve);
  void OnClickAccept();
  void OnClickIgnore();

  engine::Ref<toolkit::Label> Header;
  engine::Ref<engine::SceneObject> AcceptButton;
  engine::Ref<toolkit::ScaleTween> ToasterMotion;  // of the bar, which is inactive while there is nothing to show
  engine::Curve ToasterIn = engine::Curve::EaseInOut(0, 0, 1, 1);
  engine::Curve ToasterOut = engine::Curve::EaseInOut(0, 1, 1, 0);
  float ToasterOutDuration = 0.3f;
  float ScrollSpeed = 60;             // units a second
  float MinScrollContentWidth = 520;  // width of the visible text

  EventTicker m_ticker;
  engine::RoutineHandle m_routine;
  bool m_hiding = true;
};
