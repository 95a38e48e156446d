/*
 * Shows the last two messages of a channel as two lines of name and text, and launches an animated
 * emoji if the newest message is one. Render fills the four labels; after mounting and after each
 * update, Arrange places each text behind its name, and ShowEmoji examines the newest message. The
 * set of seen ids keeps repeated updates from launching the same emoji twice.
 */
#include "client/social/chat/views/MiniChatMessageView.h"

#include "client/assets/Assets.h"
#include "client/core/runtime/Time.h"
#include "client/core/runtime/Util.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/rules/data/ClientConfig.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/chat/ChatStore.h"
#include "client/social/chat/ChatUtils.h"
#include "client/social/chat/views/MiniChatEmoji.h"
#include "client/social/PlayerNameUtils.h"

using ReactiveViewLayer::ElementPtr;

namespace SocialActivity {

ElementPtr MiniChatMessageView::Render() {
  Line upper, lower;
  const Source::Entries* messages = props->channel ? &props->channel->Messages : nullptr;
  if (!messages || messages->empty()) {
    // Only the alliance mode reports a missing channel; other modes without a channel look the
    // same as an empty one.
    const bool isMissing = !props->channel && props->modeID == ModeType::ALLIANCE;
    upper.text = isMissing ? "ID_CHAT_NO_ALLIANCE" : "ID_CHAT_NO_MESSAGES";
  } else if (messages->size() == 1) {
    upper = MakeLine(*messages->front());
  } else {
    // With messages A, B and C, B goes to the upper line and C to the lower one. A single message
    // takes the upper line and leaves the lower one empty.
    upper = MakeLine(**(messages->end() - 2));
    lower = MakeLine(*messages->back());
  }
  auto root = GetComponentRoot();
  root->Add(Bind("UPlayerNameLabel", GOP().SetLabelText(upper.name)));
  root->Add(Bind("UMessageLabel", GOP().SetLabelText(upper.text)));
  root->Add(Bind("LPlayerNameLabel", GOP().SetLabelText(lower.name)));
  root->Add(Bind("LMessageLabel", GOP().SetLabelText(lower.text)));
  return root;
}

MiniChatMessageView::Line MiniChatMessageView::MakeLine(const Message& message) const {
  if (!message.chatItem) return {};
  const Hux::Zentro::ChatItem& item = *message.chatItem;
  const auto mode = Store::Instance().GetState()->MiniChatMode;
  const bool isAlliance = mode && mode->ID == ModeType::ALLIANCE;
  // Alliance events are shown without a sender, as ticker text.
  if (isAlliance && ChatUtils::IsAllianceEvent(item)) return {"", ChatUtils::GetChatTickerTextFromChatItem(item)};
  std::string text = item.GetFilteredWithFallbackToText(ChatUtils::GetSimpleLanguageCode());
  const std::size_t lineEnd = text.find('\n');
  // Cuts the text before its first line break, so "Hi\nall" becomes "Hi". A text that begins with
  // a break is left whole, as the cut would leave nothing.
  if (isAlliance && lineEnd != 0 && lineEnd != text.npos) text.resize(lineEnd);
  return {PlayerNameUtils::UIFormat(item.name) + ": ", std::move(text)};
}

// Makes the text begin where the name ends.
void MiniChatMessageView::Arrange(const toolkit::Label& name, toolkit::Label& text) {
  constexpr int kWidth = 635;
  // An empty name counts as zero wide, whatever the label reports. With a name 120 wide, the text
  // gets a width of 515 and begins 121 to the right of the name's position.
  const int nameWidth = name.Text().empty() ? 0 : name.Width();
  text.SetWidth(kWidth - nameWidth);
  const engine::Vector3& position = name.Owner().LocalPosition();
  text.Owner().SetLocalPosition({position.x + static_cast<float>(nameWidth) + 1, position.y, 0});
}

void MiniChatMessageView::ComponentDidUpdate() {
  Arrange(*upperNameLabel, *upperTextLabel);
  Arrange(*lowerNameLabel, *lowerTextLabel);
  // ShowEmoji reads the channel without a check of its own, so the check here is needed.
  if (props->channel && !props->channel->Messages.empty()) ShowEmoji(*props->channel->Messages.back());
}

void MiniChatMessageView::ShowEmoji(const Message& newest) {
  // A hidden view returns before the id is recorded, so the emoji can still be launched by a later
  // update if the message is not too old by then.
  if (!newest.chatItem || !ChatUtils::IsEmoji(*newest.chatItem) || !refGameObject->IsActiveInHierarchy()) return;
  const auto& config = BalanceDataFacade::Instance().Section(&BalanceData::client_config).MiniChatEmojis;
  // The insertion must stay the last condition: it records the id only if all other tests have
  // passed, and it fails for an id already in the set.
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::EMOJIS_MINI_CHAT) || !config ||
      !props->channel->Config.shouldShowAnimatedEmojis || newest.chatItem->uid() == LocalPlayerUtils::uid() ||
      Hux::Time::Now() - newest.TS() > config->MaxAgeSeconds || !seenEmojis.insert(newest.ID()).second) {
    return;
  }
  const std::string path = ChatUtils::GetEmojiPath(*newest.chatItem);
  if (path.empty()) return;
  // Loading may outlast this view, so the callback holds its own copy of the path and a reference
  // to the parent that it checks, and does not use the view itself. The path is sent right after
  // instantiation because MiniChatEmoji needs it in OnStart.
  Hux::Assets::LoadAsync<engine::SceneObject>("UI/SharedComponents/Chat/ChatEmoji",
                                              [parent = refGameObject, path](const engine::SceneObject* prefab) {
                                                if (!parent || !prefab) return;
                                                engine::SceneObject* emoji = prefab->Instantiate(parent.Get());
                                                Hux::Util::SetLayerRecursive(emoji, parent->Layer());
                                                emoji->Send(MiniChatEmoji::SET_INFO, path);
                                              });
}

}  // namespace SocialActivity
