/*
 * Shows a fading label while another participant types, and tells the others when the local player
 * does. OnUpdate runs two countdowns: one drives the label's alpha, the other spaces the outgoing
 * broadcasts. Both restart from the same configured interval.
 */
#include "client/social/chat/views/IsTypingView.h"

#include <algorithm>

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/sdk/chat/ChatManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/social/PlayerNameUtils.h"
#include "client/ui/kit/ChatKeyboard.h"
#include "engine/core/Text.h"

using Hux::Zentro::ChatManager;
using Hux::Zentro::Id;

namespace SocialActivity {

static float Interval() {
  return static_cast<float>(
      BalanceDataFacade::Instance().Section(&BalanceData::client_config).SendChatIsTypingIntervalSeconds);
}

void IsTypingView::ComponentDidMount() {
  Listen<ChatManager>(&ChatManager::OnIsTyping, &IsTypingView::OnIsTyping);
  Listen(NoxTimeManager::Instance().OnUpdate, &IsTypingView::OnUpdate);
  Fade(0);
}

void IsTypingView::ComponentWillUpdate(const Properties& newProps) {
  // Otherwise the name of someone typing in the previous channel would linger in the new one.
  if (newProps.channel->ID != props->channel->ID) Fade(0);
}

// Shows the label for `seconds` more. It fades out during the last second.
void IsTypingView::Fade(float seconds) {
  // With 3 seconds left the alpha is capped at 1; with 0.4 seconds left it is 0.4. Clamping at 0
  // lets OnUpdate stop calling this once the label is gone.
  secondsLeft_ = std::max(seconds, 0.0f);
  if (auto* label = refGameObject->Get<toolkit::Label>()) label->SetAlpha(std::min(secondsLeft_, 1.0f));
}

void IsTypingView::OnIsTyping(Id uid, const std::string& channelId) {
  const std::string name = props->channel->TryGetParticipantName(uid).value_or("");
  if (name.empty() || !engine::ContainsText(props->channel->ID, channelId)) return;
  refGameObject->Get<toolkit::Label>()->SetText(
      Hux::Localizer::Substitute("ID_CHAT_ISTYPING", "player_name", PlayerNameUtils::UIFormat(name)));
  Fade(Interval());
}

void IsTypingView::OnUpdate() {
  const float step = Hux::Time::deltaTime();
  // Comes before the return below, so the label also fades while the keyboard is hidden.
  if (secondsLeft_ > 0) Fade(secondsLeft_ - step);
  if (!props->channel->Config.sendIsTypingUpdates || ChatKeyboard::status() != ChatKeyboard::Status::Visible) return;
  // Counts down only while the keyboard is visible, so reopening it quickly doesn't cause an extra
  // broadcast.
  sendBroadcastTime -= step;
  if (sendBroadcastTime < 0) BroadcastTyping();
}

void IsTypingView::BroadcastTyping() {
  // Restarted before the recipients are checked, so a channel without any is looked at once per
  // interval, not every frame.
  sendBroadcastTime = Interval();
  std::vector<Id> otherIds = props->channel->TryGetParticipantIds().value_or(std::vector<Id>());
  std::erase(otherIds, Id(LocalPlayerUtils::uid()));
  auto* chat = Hux::Zentro::Hub::Find<ChatManager>();
  if (chat && !otherIds.empty()) chat->BroadcastIsTyping(otherIds, props->channel->ID);
}

}  // namespace SocialActivity
