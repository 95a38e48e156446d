#pragma once

#include <string>
#include <utility>

#include "client/core/runtime/Action.h"
#include "client/ui/widgets/layout/AlignUIElements.h"
#include "engine/anim/Curve.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/motion/Tweens.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

// Displays the messages of the ToasterManager: one at a time slides in, stays and slides out again.
class AlertUI : public engine::Component {
 public:
  using Color = engine::Color;
  using SceneObject = engine::SceneObject;
  enum class State { Showing, Shown, Hiding, Hidden };

  static constexpr float kMotionDur = 0.2f;  // seconds to slide in, or out

  Hux::Action<> OnUserClose;  // called when the player accepts or ignores the message

  // `duration` is in seconds and includes sliding in.
  void Initialize(const std::string& message, const Color& color, Hux::Action<> ignoreCb = {},
                  Hux::Action<> acceptCb = {}, float duration = 3, bool showBorder = true, bool shouldVibrate = false);
  // Shows the message in the color of the template.
  void Initialize(const std::string& message, Hux::Action<> ignoreCb = {}, Hux::Action<> acceptCb = {},
                  float duration = 3, bool showBorder = true, bool shouldVibrate = false) {
    Initialize(message, m_origColor, std::move(ignoreCb), std::move(acceptCb), duration, showBorder, shouldVibrate);
  }
  // Moves the message down by this distance, or further if it would cover something.
  void SetDownwardOffset(float units);
  void CancelCurrentToast() { m_state = State::Hidden; }  // hides it immediately
  void InternalClose();                                   // slides it out; its callbacks are no longer called
  void UserClose();                                       // notifies the listeners of OnUserClose

  static void describe(auto& type) {
    Fields<&AlertUI::Header, &AlertUI::AcceptButton, &AlertUI::IgnoreButton, &AlertUI::AcceptButtonContainer,
           &AlertUI::IgnoreButtonContainer, &AlertUI::HeaderAligner, &AlertUI::Background, &AlertUI::BorderContainer,
           &AlertUI::BorderVignette, &AlertUI::ToasterMotion, &AlertUI::ToasterIn, &AlertUI::ToasterOut>(type);
  }

 protected:
  void OnCreate() override;
  void OnStart() override;
  void OnDestroy() override;

 private:
  void SetCollidersEnabled(bool on);  // whether touches reach the buttons
  void SetColor(const Color& color);
  void OnFrame();
  void Enter(State state);
  void Slide(const engine::Curve& curve);
  void SetRendering(bool on);
  void FadeBorder(float alpha);
  void Vibrate();
  void OnAccept(SceneObject*) { Close(AcceptActionCb); }
  void OnIgnore(SceneObject*) { Close(IgnoreActionCb); }
  void Close(Hux::Action<> answer);  // by value, because `answer` may show a message that replaces the callbacks

  engine::Ref<toolkit::Label> Header;
  engine::Ref<SceneObject> AcceptButton, IgnoreButton, AcceptButtonContainer, IgnoreButtonContainer, BorderContainer;
  engine::Ref<Hux::AlignUIElements> HeaderAligner;
  engine::Ref<toolkit::Sprite> Background, BorderVignette;
  engine::Ref<toolkit::PositionTween> ToasterMotion;
  engine::Curve ToasterIn = engine::Curve::EaseInOut(0, 0, 1, 1);
  engine::Curve ToasterOut = engine::Curve::EaseInOut(0, 1, 1, 0);

  engine::Vector3 m_restingPosition{0};  // position in the template
  Color m_origColor{};                   // color in the template
  engine::Ref<toolkit::Widget> m_alignerWidget;
  engine::Ref<toolkit::ColorTween> m_tweenColorBg, m_tweenColorBorder;

  // Current message
  Hux::Action<> AcceptActionCb, IgnoreActionCb;
  float Duration = 0;
  bool m_showBorder = false, m_shouldVibrate = false;
  State m_state = State::Hidden, m_prevState = State::Hidden;
  float m_stateDur = 0;  // remaining seconds
  float vibrateDur = 0;  // seconds until the next vibration
  int vibrateCount = 0;
};
