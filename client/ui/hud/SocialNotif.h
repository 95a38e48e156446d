#pragma once

#include <memory>

#include "client/ui/view/ViewComponent.h"

struct LumoraTVEvent;

// A card that slides in from the right when a battle has begun that is worth watching. A tap leads there; who fights in it
// himself only reads that others watch. It goes by itself, or is swiped away.
class SocialNotif : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentWillUnmount() override;

 private:
  enum class State { Hidden, AnimatingToVisible, Visible, AnimatingToHidden, Dragging };

  void HandleLumoraTVEvent(const LumoraTVEvent& event);
  void OnFrame();
  void OfferPending();
  void Slide(State way, float seconds = 0.5f);
  void MoveTo(float x);
  void OnTap(engine::SceneObject*);
  void OnDragStart(engine::SceneObject*);
  void OnDrag(engine::SceneObject*, engine::Vector2 delta);
  void OnDragEnd(engine::SceneObject*);

  ReactiveViewLayer::Child<engine::SceneObject> anchor{this, "Anchor"};
  std::shared_ptr<const LumoraTVEvent> m_currentEvent, m_pendingEvent;  // the other waits until it may be shown
  float m_pendingTime = 0, m_visibleTime = 0;                           // since when, by the frame's clock
  State m_state = State::Hidden;
  float m_animSourcePos = 0, m_animTime = 0, m_animTimeout = 0;  // where a slide began, its length and what is left of it
  float m_dragAmount = 0;
};
