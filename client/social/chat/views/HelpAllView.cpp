/*
 * Shows the number of timer help requests and fulfils them all with one click. The count isn't
 * stored: Render asks InviteManager for it, and the invite events only mark the view dirty so that
 * it is read again.
 */
#include "client/social/chat/views/HelpAllView.h"

#include "client/fx/AudioClick.h"
#include "client/sdk/social/InvitesManager.h"
#include "client/social/chat/InviteManager.h"

using Hux::Zentro::InvitesManager;

namespace SocialActivity {

ReactiveViewLayer::ElementPtr HelpAllView::Render() {
  const int count = InviteManager::GetTimerHelpRequestCount();
  auto root = GetComponentRoot();
  root->Add(Bind("Button", GOP().SetActive(count > 0).SetOnClick(this, &HelpAllView::OnHelp)))
      ->Add(Bind("Badge"))
      ->Add(Bind("Text", GOP().SetLabelText(std::to_string(count))));
  return root;
}

void HelpAllView::ComponentDidMount() {
  // These four events pass an invite and can share a handler. The refresh event passes the
  // manager, so it needs its own.
  for (const auto event : {&InvitesManager::OnInviteAdded, &InvitesManager::OnInviteAccepted,
                           &InvitesManager::OnInviteRemoved, &InvitesManager::OnInviteUpdated}) {
    Listen<InvitesManager>(event, &HelpAllView::OnInvite);
  }
  Listen<InvitesManager>(&InvitesManager::OnInvitesRefreshed, &HelpAllView::OnRefreshed);
  Listen(InviteManager::OnInviteAccepted, &HelpAllView::OnInvite);
}

void HelpAllView::OnHelp() {
  AudioClick::Play();
  InviteManager::FulfillAllTimerHelpRequests();
  MarkDirty();
}

}  // namespace SocialActivity
