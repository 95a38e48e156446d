#pragma once

#include <array>
#include <vector>

#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/social/chat/TranslationStore.h"
#include "client/social/chat/views/FollowedMode.h"
#include "client/world/map/SelectionStore.h"
#include "engine/core/Math.h"

namespace SocialActivity {

// The chat over the HUD: what was said last on the continent or in the alliance. A swipe leads from one to the other, a
// tap opens all of it. While the map tells of a place, or somebody speaks in the tutorial, the words make room for that.
class MiniChatView : public ReactiveViewLayer::View<> {
 public:
  static MiniChatView* Instance();                   // null when there is none
  std::vector<toolkit::Widget*> ShownParts() const;  // for who must not cover them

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
  ReactiveViewLayer::FromStore<SelectionStore> selection_{this};
  ReactiveViewLayer::FromStore<AvEStore> islands_{this};
  FollowedMode mode_{this};
  ReactiveViewLayer::Child<SceneObject> dragZone{this, "DragZone"}, textContainerObject{this, "TextContainer"};
  ReactiveViewLayer::Child<SceneObject> textContainerAlliance{this, "TextContainerAlliance"};
  ReactiveViewLayer::Child<SceneObject> textContainerContinent{this, "TextContainerContinent"};
  float dragMagnitude = 0;  // how far the finger has come, to the right
  ModeType shown_ = ModeType::CONTINENT;
};

// The way into the chat, which says how much is new.
class MiniChatNotifView : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  void OnClick();

  ReactiveViewLayer::FromStore<Store> chat_{this};
  std::array<FollowedMode, 3> modes_{FollowedMode(this), FollowedMode(this), FollowedMode(this)};
};

}  // namespace SocialActivity
