#pragma once

#include <memory>

#include "client/ui/view/ViewComponent.h"

namespace Hux::Zentro {
class InvitesManager;
struct Invite;
}  // namespace Hux::Zentro

namespace SocialActivity {

// The mini chat's button that helps with all buildings for which alliance members have requested help. It is hidden if
// there are none.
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
