#pragma once

#include <memory>

#include "client/ui/view/ViewComponent.h"

namespace Hux::Zentro {
class InvitesManager;
struct Invite;
}  // namespace Hux::Zentro

namespace SocialActivity {

// A button over the HUD while members of the alliance wait for help with what they build. It helps them all.
class HelpAllView : public ReactiveViewLayer::View<> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

 private:
  void OnInvite(const std::shared_ptr<Hux::Zentro::Invite>&) { MarkDirty(); }
  void OnRefreshed(const Hux::Zentro::InvitesManager&) { MarkDirty(); }
  void OnHelp();
};

}  // namespace SocialActivity
