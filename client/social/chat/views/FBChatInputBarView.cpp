/*
 * Puts a friendly battle button into the chat input bar, which opens the popup for a new offer.
 */
#include "client/social/chat/views/FBChatInputBarView.h"

#include "client/fx/AudioClick.h"
#include "client/session/FeatureKillManager.h"
#include "client/social/chat/views/FriendlyBattlesControllerView.h"

namespace SocialActivity {

void FBChatInputBarView::AddButtons(ReactiveViewLayer::ViewElement& bar) {
  // The button is added in either case, but it can be pressed only in this one channel and while
  // the feature is active.
  const bool isActive = props->channel->Name() == "ID_ALLIANCE_CHANNEL_GENERAL" &&
                        FeatureKillManager::IsFeatureActive(FeatureKillManager::FRIENDLY_BATTLES);
  bar.Add(
      Bind("FriendlyBattlesButton", GOP().SetButtonEnabled(isActive).SetOnClick(this, &FBChatInputBarView::OnOffer)));
}

void FBChatInputBarView::OnOffer() {
  AudioClick::Play();
  FriendlyBattlesControllerView::Open();
}

}  // namespace SocialActivity
