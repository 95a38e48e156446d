#pragma once

#include <memory>

#include "client/ui/view/ViewComponent.h"

struct LumoraTVEvent;

// A card that slides in from the right when a battle worth watching has begun. Tapping it leads to the battle. If the
// battle is the player's own, the card only says that others are watching. It disappears after a while, or when it is
// swiped away.
class SocialNotif : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentWillUnmount() override;

 private:
  enum class State { Hidden, AnimatingToVisible, Visible, AnimatingToHidden, Dragging };

  void HandleLumoraTVEvent(const LumoraTVEvent& event);
  void OnFrame();
  void ShowOrDropPending();
  void Slide(State state, float seconds = 0.5f);
  void MoveTo(float x);
  void OnTap(engine::SceneObject*);
  void OnDragStart(engine::SceneObject*);
  void OnDrag(engine::SceneObject*, engine::Vector2 delta);
  void OnDragEnd(engine::SceneObject*);

  ReactiveViewLayer::Child<engine::SceneObject> anchor{this, "Anchor"};
  std::shared_ptr<const LumoraTVEvent> m_currentEvent;
  // Event that can't be shown yet, the first if there were several.
  std::shared_ptr<const LumoraTVEvent> m_pendingEvent;
  float m_pendingTime = 0;  // game time at which the pending event began to wait
  float m_visibleTime = 0;  // game time at which the current event became visible
  State m_state = State::Hidden;
  float m_animSourcePos = 0;  // x at which the slide starts
  float m_animTime = 0;       // duration of the slide
  float m_animTimeout = 0;    // remaining time of the slide
  float m_dragAmount = 0;
};
