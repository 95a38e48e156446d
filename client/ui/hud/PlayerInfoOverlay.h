#pragma once

#include <cstdint>
#include <string>

#include "client/ui/hud/MenuStore.h"
#include "client/ui/kit/FromScreen.h"
#include "client/ui/view/ViewComponent.h"
#include "toolkit/core/Widget.h"
#include "toolkit/text/Label.h"

namespace Hux::Zentro {
struct UserProfile;
}

// The player in the upper left corner: his portrait, which leads to his profile, his level in a ring that fills with his
// experience, and his renown. A tap on that explains it; while a finger rests there he sees what it is made of.
class PlayerInfoOverlay : public ReactiveViewLayer::View<> {
 public:
  static PlayerInfoOverlay* Instance();  // the latest; null when there is none
  // A higher renown is counted to when somebody has said so, after so many seconds: a celebration sends it flying there.
  static void SetChaseFeedbackDelay(float delay) { m_chaseFeedbackDelay = delay; }
  static void DebugSetChaseScore(std::int32_t delta);  // the next time it counts over so many more
  static std::string ChaseSprite();  // the picture of renown

  ReactiveViewLayer::Child<toolkit::Widget> PlayerIconContainer{this, "PortraitContainer"};

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;

 private:
  template <class T>
  using Child = ReactiveViewLayer::Child<T>;
  using Profile = std::shared_ptr<Hux::Zentro::UserProfile>;

  template <class... Changes>
  void Refresh(Changes...) {
    MarkDirty();
  }
  void OnFrame();
  void TickUpScore();
  void OnPortrait();
  void OnPressScore(engine::SceneObject*, bool isDown);
  void OnClickScore();
  void ShowBreakdown(const std::string& error, const Profile& profile);

  static inline std::int32_t m_currentChaseScore = -1, m_oldChaseScore = -1;  // what it is, and what shows
  static inline float m_chaseFeedbackDelay = 0;                               // what is left of it; 0: nobody has said so

  bool pressed = false, wantsBreakdown = false, wasTap = false, isPlaced = false;
  float pressTime = 0;
  Child<toolkit::Label> chaseScoreLabel{this, "ChaseScoreValue"};
  Child<engine::SceneObject> chaseScoreContainer{this, "ChaseScoreContainer"}, chaseVfxTarget{this, "FakeButton"},
      dooberDestAnchor{this, "DooberDestAnchor"}, chaseBreakdown{this, "ChaseBreakdown"};
  ReactiveViewLayer::FromStore<MenuStore> m_menu{this};
  FromScreen screen{this};
};
