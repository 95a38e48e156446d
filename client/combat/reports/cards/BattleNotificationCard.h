#pragma once

#include <memory>
#include <string>

#include "client/combat/session/CombatManager.h"
#include "client/ui/widgets/UITextureRef.h"
#include "engine/anim/Curve.h"
#include "toolkit/text/Label.h"

struct ToggleBattleNotification {  // the card of a battle has become short, or long
  std::string battleKnobId;
  bool bShort = false;
};

// A small card of a battle: how long it takes, and a button to join it. A tap makes it short or long; held down, it shows
// the units.
class BattleNotificationCard : public engine::Component {
 public:
  using SceneObject = engine::SceneObject;

  // ---- What its template sets
  engine::Ref<toolkit::Widget> frame;
  engine::Ref<Hux::UITextureRef> portraitTexture;
  engine::Ref<toolkit::Label> description, timerLabel;
  engine::Ref<toolkit::Label> portraitTimer;  // of the short form
  engine::Ref<SceneObject> textContainer;     // of the long one
  engine::Ref<SceneObject> joinButton, checkmark, unitsPanel;
  engine::Curve animationCurve;
  float animationDuration = 0.3f;  // seconds

  // ---- What it shows. Without a battle it does nothing by itself.
  CombatManager::Combat combatInstance;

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
  static constexpr float kMaxTapDuration = 0.3f;  // seconds; longer is no tap

  void ShowTime(std::int32_t elapsed);
  void SetShort(bool isShort);

  bool hasJoined = false;
  bool bShort = false;
  bool bWantsPreview = false, wasTap = false;
  float pressStarted = 0;
  std::int32_t shownSecond_ = -1;
};
