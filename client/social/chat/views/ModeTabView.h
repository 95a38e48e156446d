#pragma once

#include <memory>

#include "client/social/chat/views/FollowedMode.h"
#include "client/ui/kit/StyleGuide.h"

namespace SocialActivity {

struct ModeTabProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<Mode> mode;
  bool isSelected = false;
};

// A tab in the header that selects a mode of the chat, with a badge for new messages.
class ModeTabView : public ReactiveViewLayer::View<ModeTabProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override { StyleGuide::AddButtonOffset(bg.Get(), bg->Parent()); }

 private:
  void OnClicked();

  ReactiveViewLayer::Child<engine::SceneObject> bg{this, "BG"};
  FollowedMode mode_{this};
};

// The tabs of all modes, side by side.
class ModeTabsView : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  ReactiveViewLayer::FromStore<Store> chat_{this};
};

}  // namespace SocialActivity
