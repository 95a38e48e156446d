#pragma once

#include <memory>
#include <utility>

#include "client/social/chat/ChatStore.h"
#include "client/ui/view/ViewComponent.h"

namespace SocialActivity {

// The chat mode that a view shows. Renders the view again whenever the mode changes.
class FollowedMode {
 public:
  explicit FollowedMode(ReactiveViewLayer::ViewComponent* owner)
      : markDirty_(owner, &ReactiveViewLayer::ViewComponent::MarkDirty) {}
  ~FollowedMode() { Follow(nullptr); }
  FollowedMode(const FollowedMode&) = delete;
  FollowedMode& operator=(const FollowedMode&) = delete;

  void Follow(std::shared_ptr<Mode> mode) {
    if (mode == mode_) return;
    if (mode_) mode_->onChanged -= markDirty_;
    mode_ = std::move(mode);
    if (mode_) mode_->onChanged += markDirty_;
  }

 private:
  const Hux::Action<> markDirty_;
  std::shared_ptr<Mode> mode_;
};

}  // namespace SocialActivity
