#pragma once

#include <cstdint>
#include <string>

#include "client/combat/session/CombatManager.h"
#include "client/ui/widgets/UITextureRef.h"
#include "engine/anim/Curve.h"
#include "toolkit/text/Label.h"

struct ToggleBattleNotification {  // a battle's card switched to its short or long form
  std::string battleKnobId;
  bool bShort = false;
};

// A small card for a battle: its remaining time, and a button to join it. A tap toggles between the short and the long
// form; holding the card shows the units.
class BattleNotificationCard : public engine::Component {
 public:
  using SceneObject = engine::SceneObject;

  // ---- Set by the template
  engine::Ref<toolkit::Widget> frame;
  engine::Ref<Hux::UITextureRef> portraitTexture;
  engine::Ref<toolkit::Label> description, timerLabel;
  engine::Ref<toolkit::Label> portraitTimer;  // visible in the short form
  engine::Ref<SceneObject> textContainer;     // visible in the long form
  engine::Ref<SceneObject> joinButton, checkmark, unitsPanel;
  engine::Curve animationCurve;
  float animationDuration = 0.3f;  // seconds

  // ---- Content
  CombatManager::Combat combatInstance;  // null: there is no countdown

  const std::string& BattleKnobId() const { return combatInstance->BattleKnobId; }
  bool HasJoined() const { return hasJoined; }
  void SetHasJoined(bool isJoined);

  void IntroAnim();
  void JoinButtonClicked();
  void HandlePress(bool pressed);
  void OnClick();
  void ElongateFrame() { SetShort(false); }
  void ShortenFrame() { SetShort(true); }

  static void describe(auto& type) {
    using Self = BattleNotificationCard;
    type.method("JoinButtonClicked", &Self::JoinButtonClicked);
    type.method("HandlePress", &Self::HandlePress);
    type.method("OnClick", &Self::OnClick);
    Fields<&Self::frame, &Self::portraitTexture, &Self::description, &Self::timerLabel, &Self::portraitTimer,
           &Self::textContainer, &Self::joinButton, &Self::checkmark, &Self::unitsPanel, &Self::animationCurve,
           &Self::animationDuration>(type);
  }

 protected:
  void OnUpdate() override;

 private:
  static constexpr float kMaxTapDuration = 0.3f;  // seconds; a longer press is not a tap

  void ShowTime(std::int32_t elapsed);
  void SetShort(bool isShort);

  bool hasJoined = false;
  bool bShort = false;
  bool bWantsPreview = false;
  float pressStarted = 0;
  std::int32_t shownSecond_ = -1;
};
