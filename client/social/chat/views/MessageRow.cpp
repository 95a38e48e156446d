/*
 * Supplies what chat rows share: the text in the chosen language, its measured size, the sender's
 * name, time and portrait, and the menu on a click. ShownText feeds both the measuring and the
 * label, so a bubble's width belongs to the text it holds. Rerender and the clock tick set
 * isStale_, which lets ShouldComponentUpdate accept an unchanged message until ComponentDidUpdate
 * clears it.
 */
#include "client/social/chat/views/MessageRow.h"

#include <algorithm>

#include "client/core/runtime/Time.h"
#include "client/fx/AudioClick.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/ChatPersistanceUtils.h"
#include "client/social/chat/ChatStore.h"
#include "client/social/chat/ChatUtils.h"
#include "client/social/chat/views/ChatRows.h"
#include "client/social/PlayerNameUtils.h"
#include "client/social/PromptUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/world/map/objects/WorldViewUtils.h"

namespace SocialActivity {

// If the player switches the first message of a group to another language, the rest of the group switches, too.
std::string ShownText(const Message& message) {
  const Hux::Zentro::ChatItem& item = *message.chatItem;
  const auto& firstItem = message.firstChatItemInSequence;
  // A repeated message looks up its override under the id of the group's first message, or under
  // its own id if that first message is not set. The caller must make sure that chatItem is not
  // null.
  const std::string& id = message.isRepeatSender && firstItem ? firstItem->id : item.id;
  const std::string language = ChatPersistanceUtils::Instance().GetLangOverride(id);
  return item.GetFilteredWithFallbackToText(language.empty() ? ChatUtils::GetSimpleLanguageCode() : language);
}

// The size is kept in the message along with the text it was measured for. A switch of language
// changes the text, so the next call measures again; otherwise the stored size is returned.
engine::Vector2 ChatTextSize(const Message& message) {
  if (!message.chatItem) return {0, 0};
  if (std::string text = ShownText(message); text != message.measuredText) {
    const engine::Vector2 size = ChatUtils::CalcTextSize(text);
    message.textWidth = size.x;
    message.textHeight = size.y;
    message.measuredText = std::move(text);
  }
  return {message.textWidth, message.textHeight};
}

void MessageRow::ComponentDidMount() { Listen(NoxTimeManager::Instance().OnHuxTick, &MessageRow::OnTick); }

void MessageRow::OnTick() {
  constexpr int kRefreshIntervalSeconds = 30;
  // Rerenders when the message's age is a multiple of 30 seconds: at an age of 90 it does, at 91
  // it does not. Rows thus refresh at different ticks, depending on their timestamps.
  if ((Hux::Time::Now() - props->message->TS()) % kRefreshIntervalSeconds == 0) Rerender();
}

// A message for which there is no ChatRow takes up no height.
int MessageRow::Height() const {
  const ChatRow* row = ChatRow::For(*props->message);
  return row ? static_cast<int>(row->HeightOf(*props->message)) : 0;
}

void MessageRow::Rerender() {
  // Without this flag, ShouldComponentUpdate would refuse the update, because the message and the
  // other properties are still the same.
  isStale_ = true;
  MarkDirty();
}

void MessageRow::AddSender(const ElementPtr& row, bool colorsAllNames) const {
  const std::int64_t uid = Item().uid().Value();
  const bool hasColor = colorsAllNames || uid == LocalPlayerUtils::uid() || AllianceUtils::IsAlly(uid);
  const Color color = hasColor ? WorldViewUtils::GetColorForUID(uid) : StyleGuide::textLight();
  row->Add(Bind("PlayerNameLabel", GOP().SetLabelText(PlayerNameUtils::UIFormat(Item().name)).SetWidgetColor(color)));
  row->Add(Bind("MessageTime", GOP().SetLabelText(ChatUtils::GetRelativeTimestamp(Item().ts))));
  auto icon = row->Add(Bind("PlayerIconContainer"));
  icon->Add(Bind("Placeholder", GOP().SetWidgetColor(ChatUtils::GetPortraitColor(uid))));
  // With the feature switched off, the picture counts as missing: the Portrait is deactivated and
  // the placeholder, colored by uid, remains.
  const std::string picture = FeatureKillManager::IsFeatureActive(FeatureKillManager::CHAT_PROFILE_PORTRAIT)
                                  ? ChatUtils::GetAttr(Item(), ChatUtils::ATTR_PORTRAIT)
                                  : "";
  auto portrait = GOP().SetActive(!picture.empty());
  if (!picture.empty()) portrait.SetTexturePath(PlayerFaction::IconTexturePathForCurrentFaction(picture));
  icon->Add(Bind("Portrait", std::move(portrait)));
}

void MessageRow::AddText(const ElementPtr& row, int minWidth) const {
  // With a minWidth of 120, a text 87 wide gets 120 and a text 240 wide keeps 240.
  const int width = std::max(minWidth, static_cast<int>(ChatTextSize(*props->message).x));
  row->Add(Bind("MessageLabel", GOP().SetWidgetWidth(width).SetLabelText(ShownText(*props->message))));
}

void MessageRow::OnClicked() {
  const Hux::Zentro::Id uid = Item().uid();
  // The player's own messages have no menu and make no click sound.
  if (uid == LocalPlayerUtils::uid()) return;
  AudioClick::Play();
  // There may be no current mode; showChat is then true, as it is in each mode but PRIVATE.
  const auto mode = Store::Instance().GetState()->CurrentMode;
  PromptUtils::ShowPlayerChatContextMenu(uid.Value(), *props->message,
                                         {.showChat = !mode || mode->ID != ModeType::PRIVATE});
}

}  // namespace SocialActivity
