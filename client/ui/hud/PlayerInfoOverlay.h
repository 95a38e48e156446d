#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/ui/hud/MenuStore.h"
#include "client/ui/kit/FromScreen.h"
#include "client/ui/view/ViewComponent.h"
#include "toolkit/core/Widget.h"
#include "toolkit/text/Label.h"

namespace Hux::Zentro {
struct UserProfile;
}

// The player's portrait, level and renown in the upper left corner. The portrait opens the profile; a ring around it
// shows the progress to the next level. Tapping the renown explains it, and holding it shows what it consists of.
class PlayerInfoOverlay : public ReactiveViewLayer::View<> {
 public:
  static PlayerInfoOverlay* Instance();  // the latest one, or null
  // When renown has risen, updates its counter after `delay` seconds, so that a celebration can first make the gain fly
  // to it. The counter keeps the old value until this is called.
  static void SetChaseFeedbackDelay(float delay) { m_chaseFeedbackDelay = delay; }
  static void DebugSetChaseScore(std::int32_t delta);  // lowers the displayed value, which then counts up again
  static std::string ChaseSprite();                    // the picture of renown

  ReactiveViewLayer::Child<toolkit::Widget> PlayerIconContainer{this, "PortraitContainer"};

  bool IsValidClick() const { return wasTap; }  // whether the latest touch of the renown was short
  void OnClickAvEScore();                       // not connected to anything yet

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { isPlaced = false; }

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

  static inline std::int32_t m_oldChaseScore = -1;  // the displayed value
  static inline float m_chaseFeedbackDelay = 0;     // remaining seconds; 0: not set

  bool pressed = false, wantsBreakdown = false, wasTap = false, isPlaced = false;
  float pressTime = 0;
  Child<toolkit::Label> chaseScoreLabel{this, "ChaseScoreValue"};
  Child<engine::SceneObject> chaseScoreContainer{this, "ChaseScoreContainer"}, chaseVfxTarget{this, "FakeButton"},
      dooberDestAnchor{this, "DooberDestAnchor"}, chaseBreakdown{this, "ChaseBreakdown"};
  ReactiveViewLayer::FromStore<MenuStore> m_menu{this};
  FromScreen screen{this};
};
