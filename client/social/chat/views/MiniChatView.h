#pragma once

#include <array>

#include "client/social/chat/TranslationStore.h"
#include "client/social/chat/views/FollowedMode.h"
#include "client/ui/kit/StyleGuide.h"
#include "engine/core/Math.h"

namespace SocialActivity {

// The mini chat over the HUD, with the latest messages of the continent or of the alliance. A swipe switches between
// the two, and a tap opens the full-screen chat.
class MiniChatView : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;

 private:
  using SceneObject = engine::SceneObject;

  void OnClick(SceneObject* zone);
  void OnDrag(SceneObject* zone, engine::Vector2 delta);
  void OnDragEnd(SceneObject* zone);
  static void SwitchTo(ModeType mode);
  static constexpr float kSlideSeconds = 0.33f;
  void SlideTo(ModeType mode, float seconds);

  ReactiveViewLayer::FromStore<Store> chat_{this};
  ReactiveViewLayer::FromStore<TranslationStore> translations_{this};
  FollowedMode mode_{this};
  ReactiveViewLayer::Child<SceneObject> dragZone{this, "DragZone"}, textContainerObject{this, "TextContainer"};
  ReactiveViewLayer::Child<SceneObject> textContainerAlliance{this, "TextContainerAlliance"};
  ReactiveViewLayer::Child<SceneObject> textContainerContinent{this, "TextContainerContinent"};
  float dragMagnitude = 0;  // how far the finger has moved to the right; negative: to the left
  ModeType shownMode_ = ModeType::CONTINENT;
};

// The button that opens the full-screen chat, with a badge for new messages.
class MiniChatNotifView : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { StyleGuide::AddButtonOffset(chatButton.Get()); }

 private:
  void OnClick();

  ReactiveViewLayer::FromStore<Store> chat_{this};
  ReactiveViewLayer::Child<engine::SceneObject> chatButton{this, "RightButton"};
  std::array<FollowedMode, 3> modes_{FollowedMode(this), FollowedMode(this), FollowedMode(this)};
};

}  // namespace SocialActivity
