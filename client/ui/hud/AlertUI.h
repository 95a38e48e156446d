#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "client/ui/widgets/layout/AlignUIElements.h"
#include "engine/anim/Curve.h"
#include "engine/scene/SceneObject.h"
#include "toolkit/motion/Tweens.h"
#include "toolkit/sprites/Sprite.h"
#include "toolkit/text/Label.h"

// What the player sees of the ToasterManager: one message that slides in, stays and slides out again.
class AlertUI : public engine::Component {
 public:
  using Color = engine::Color;
  using SceneObject = engine::SceneObject;
  enum class State { Showing, Shown, Hiding, Hidden };

  static constexpr float kMotionDur = 0.2f;  // seconds, for each of the ways

  Hux::Action<> OnUserClose;  // the player has accepted or ignored it

  // `duration` counts from the moment at which it begins to slide in.
  void Initialize(const std::string& message, const Color& color, Hux::Action<> ignoreCb = {},
                  Hux::Action<> acceptCb = {}, float duration = 3, bool showBorder = true, bool shouldVibrate = false);
  // So much lower than its template has it, or more where it would cover something.
  void Lower(float units);
  void CancelCurrentToast() { m_state = State::Hidden; }  // it is gone at once
  void InternalClose();                                   // it slides out, and nobody answers it any more
  void UserClose();                                       // tells that the player is done with it

  static void describe(auto& type) {
    Fields<&AlertUI::Header, &AlertUI::AcceptButton, &AlertUI::IgnoreButton, &AlertUI::AcceptButtonContainer,
           &AlertUI::IgnoreButtonContainer, &AlertUI::HeaderAligner, &AlertUI::Background,
           &AlertUI::BorderContainer, &AlertUI::BorderVignette, &AlertUI::ToasterMotion, &AlertUI::ToasterIn,
           &AlertUI::ToasterOut>(type);
  }

 protected:
  void OnCreate() override;
  void OnStart() override;
  void OnDestroy() override;

 private:
  void TakeTaps(bool on);
  void SetColor(const Color& color);
  void OnFrame();
  void Enter(State state);
  void Slide(const engine::Curve& curve);
  void SetRendering(bool on);
  void FadeBorder(float alpha);
  void Vibrate();
  void OnAccept(SceneObject*);
  void OnIgnore(SceneObject*) { Close(IgnoreActionCb); }
  void OnTap(SceneObject* message) {  // where there is more to see
    if (AcceptActionCb) OnAccept(message);
  }
  void Close(Hux::Action<> answer);

  engine::Ref<toolkit::Label> Header;
  engine::Ref<SceneObject> AcceptButton, IgnoreButton, AcceptButtonContainer, IgnoreButtonContainer, BorderContainer;
  engine::Ref<Hux::AlignUIElements> HeaderAligner;
  engine::Ref<toolkit::Sprite> Background, BorderVignette;
  engine::Ref<toolkit::PositionTween> ToasterMotion;
  engine::Curve ToasterIn = engine::Curve::EaseInOut(0, 0, 1, 1), ToasterOut = engine::Curve::EaseInOut(0, 1, 1, 0);

  engine::Vector3 m_place{0};  // where it rests by its template
  engine::Ref<toolkit::Widget> m_alignerWidget;
  engine::Ref<toolkit::ColorTween> m_tweenColorBg, m_tweenColorBorder;

  // Of the present message
  Hux::Action<> AcceptActionCb, IgnoreActionCb;
  float Duration = 0;
  bool m_showBorder = false, m_shouldVibrate = false;
  State m_state = State::Hidden, m_prevState = State::Hidden;
  float m_stateDur = 0;  // what is left of it
  float m_cameAt = 0;
  bool m_takesTaps = true;
  float vibrateDur = 0;  // until the next time
  int vibrateCount = 0;
};
