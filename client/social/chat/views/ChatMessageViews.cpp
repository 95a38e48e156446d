// Rows for text messages, emojis and events of an alliance.
#include "client/core/text/Localizer.h"
#include "client/sdk/social/AlliancesManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/ChatPersistanceUtils.h"
#include "client/social/chat/ChatUtils.h"
#include "client/social/chat/views/ChatRows.h"
#include "client/social/chat/views/MessageRow.h"
#include "client/social/chat/views/OnlineIndicatorView.h"
#include "client/social/chat/views/TranslationButtonView.h"
#include "client/ui/kit/UIUtils.h"
#include "engine/core/Text.h"

using Hux::Localizer;
using Hux::Zentro::AlliancesManager;
using ReactiveViewLayer::ElementPtr;

namespace SocialActivity {

// A message with its sender's name and picture.
class ChatMessageView : public MessageRow {
 public:
  static constexpr int kElementHeight = 80, kFontSize = 24;

  ElementPtr Render() override {
    auto root = GetComponentRoot();
    constexpr int kSenderWidth = 360;  // room for the sender's name and the time
    auto message = root->Add(Prefab("ChatMessageView", "UI/SharedComponents/Chat/ChatMessageWidget",
                                    GOP().SetWidgetHeight(Height()).SetOnClick(this, &ChatMessageView::OnClicked),
                                    Flags::PooledUI));
    AddSender(message, /*colorsAllNames=*/true);
    AddText(message, kSenderWidth);
    // White unless the call below sets another color. The call has to come first, because the
    // indicator takes its result and the color together.
    Color color{1};
    const bool showsIndicator = UIUtils::CanShowOnlineIndicator(*props->message, /*alwaysShow=*/true, color);
    message->Add(Bind("OnlineIndicatorContainer"))->Add(OnlineIndicatorView::Element({showsIndicator, color}));
    AddTranslation(message);
    return root;
  }

  void ComponentDidMount() override {
    MessageRow::ComponentDidMount();
    // Choosing another language for a message only stores the choice. This listener is what
    // renders the row with the other text.
    Listen(ChatPersistanceUtils::Instance().onChange, &ChatMessageView::Rerender);
    Listen<AlliancesManager>(&AlliancesManager::OnMemberUpdated, &ChatMessageView::OnAllianceMemberUpdated);
  }

 private:
  // There are three cases. A message by the player or in the player's language gets an empty
  // button container. A foreign one without a translation gets a button to request it. A foreign
  // one with a translation gets an icon that switches between both texts, and a note naming the
  // source language while the translation is shown.
  void AddTranslation(const ElementPtr& message) {
    const std::string language = ChatUtils::GetSimpleLanguageCode();
    const bool isForeign = Item().uid() != LocalPlayerUtils::uid() && Item().lang != language;
    const bool isTranslated = isForeign && Item().HasTranslation(language);
    // The note is bound in each case, so that it is switched off for rows that show an original
    // text.
    auto note = GOP().SetActive(isTranslated && IsDisplayingTranslation());
    if (isTranslated) {
      const std::string sourceLanguage = "ID_LANGUAGE_" + engine::ToUpper(OwnLanguage());
      note.SetLabelText(Localizer::Substitute("ID_TRANSLATED_FROM", "lang", Localizer::GetString(sourceLanguage)));
    }
    message->Add(Bind("TranslationIndicatorLabel", std::move(note)));
    auto buttons = message->Add(Bind("TranslateButtonContainer"));
    // With the feature off there are no buttons, but a translation that already exists keeps its
    // note.
    if (!isForeign || !FeatureKillManager::IsFeatureActive(FeatureKillManager::TRANSLATE)) return;
    if (isTranslated) {
      const bool isShown = IsDisplayingTranslation();
      buttons->Add(
          TranslationIconView::Element(isShown ? "SwitchTranslationIconViewTrue" : "SwitchTranslationIconViewFalse",
                                       !isShown, {this, &ChatMessageView::OnToggleLanguageClicked}));
    } else {
      // The translation is made from the filtered text, not from what the sender typed.
      buttons->Add(Element<TranslationButtonView>(
          "TranslationButtonView", {.originalText = Item().filtered,
                                    .preferredLang = language,
                                    .translationRequested = {this, &ChatMessageView::MarkForContinuousTranslation}}));
    }
  }

  // The fallback does two jobs. It gives a usable key, "ID_LANGUAGE_INTERNATIONAL", where "de"
  // would give "ID_LANGUAGE_DE". It also keeps the override from being empty, which would mean
  // that the translation is shown.
  std::string OwnLanguage() const { return Item().lang.empty() ? "international" : Item().lang; }
  // No override stands for the translation, and an override for the original.
  bool IsDisplayingTranslation() const { return ChatPersistanceUtils::Instance().GetLangOverride(Item().id).empty(); }
  void OnToggleLanguageClicked() {
    // For a message in "fr", the first tap stores "fr" and brings back the original. The next one
    // stores an empty string, and the translation returns.
    ChatPersistanceUtils::Instance().SetLangOverride(Item().id, IsDisplayingTranslation() ? OwnLanguage() : "");
  }
  // Later messages of this sender are translated automatically.
  void MarkForContinuousTranslation() { ChatPersistanceUtils::Instance().AlwaysTranslateForUid(Item().uid().Value()); }

  void OnAllianceMemberUpdated(const std::shared_ptr<Hux::Zentro::AllianceMember>& member,
                               const std::shared_ptr<Hux::Zentro::Alliance>& alliance) {
    // Only the sender's own row is rendered again, for the online indicator. The member is looked
    // at only after the alliance has been checked.
    if (alliance && alliance->aid == AllianceUtils::LocalAID() && member->uid == Item().uid()) Rerender();
  }
};
// Ties the kind "chat" to its view. Rows with message text give a font size besides the height,
// while the emoji and event rows give a height alone.
static const ChatRow textMessage("chat", &ChatRow::CreateRow<ChatMessageView>, ChatMessageView::kElementHeight,
                                 ChatMessageView::kFontSize);

// A further message by the same sender, without their name and picture.
class RepeatChatMessageView : public MessageRow {
 public:
  static constexpr int kElementHeight = 30, kFontSize = 24;

  // The row has no translation button of its own, but its text still depends on the stored
  // language choices, so it listens for their changes below.
  ElementPtr Render() override {
    auto root = GetComponentRoot();
    AddText(root->Add(Prefab("RepeatChatMessageView", "UI/SharedComponents/Chat/RepeatChatMessageWidget",
                             GOP().SetWidgetHeight(Height()).SetOnClick(this, &RepeatChatMessageView::OnClicked),
                             Flags::PooledUI)));
    return root;
  }
  void ComponentDidMount() override {
    // The base class's method isn't called here, unlike in ChatMessageView, so whatever it sets up
    // is left out for this row.
    Listen(ChatPersistanceUtils::Instance().onChange, &RepeatChatMessageView::Rerender);
  }
};
static const ChatRow repeatedTextMessage("chat-repeat", &ChatRow::CreateRow<RepeatChatMessageView>,
                                         RepeatChatMessageView::kElementHeight, RepeatChatMessageView::kFontSize);

// Shows a picture in place of text. The path is derived from the message's item, and the row sets
// no height of its own.
class EmojiMessageView : public MessageRow {
 public:
  static constexpr int kElementHeight = 166;

  ElementPtr Render() override {
    auto root = GetComponentRoot();
    auto message = root->Add(Prefab("EmojiMessageView", "UI/SharedComponents/Chat/EmojiMessageWidget",
                                    GOP().SetOnClick(this, &EmojiMessageView::OnClicked), Flags::PooledUI));
    AddSender(message, /*colorsAllNames=*/false);
    message->Add(Bind("EmojiTexture", GOP().SetTexturePath(ChatUtils::GetEmojiPath(Item()))));
    return root;
  }
};
static const ChatRow emoji("chat-emoji", &ChatRow::CreateRow<EmojiMessageView>, EmojiMessageView::kElementHeight);

// A member has joined, left, or changed rank.
class AllianceMessageView : public MessageRow {
 public:
  ElementPtr Render() override {
    // The name comes from the event's attributes. If it is missing or empty, the localized name
    // for an unknown user takes its place in the sentence.
    const std::string subject = ChatUtils::GetAttr(Item(), "senderName");
    const std::string text =
        ChatUtils::GetChatTextFromChatItem(Item(), subject.empty() ? Localizer::GetString("ID_UNKNOWN_USER") : subject);
    auto root = GetComponentRoot();
    auto event = root->Add(
        Prefab("AllianceMessageView", "UI/SharedComponents/Chat/AllianceMessageWidget", GOP(), Flags::PooledUI));
    event->Add(Bind("MessageLabel", GOP().SetLabelText(text)));
    event->Add(Bind("MessageTime", GOP().SetLabelText(ChatUtils::GetRelativeTimestamp(Item().ts))));
    return root;
  }
};
// One pointer for all the entries below, since the events differ in their text and not in their
// view.
static constexpr auto kAllianceEvent = &ChatRow::CreateRow<AllianceMessageView>;
// An event needs its full name here. "alliance-found" has no entry, for example, and the history's
// test expects such an event to be left out. A new kind also needs a text from
// GetChatTextFromChatItem, which Render uses for all of them.
static const ChatRow memberEvents[] = {
    {"alliance-invJoin", kAllianceEvent, 55}, {"alliance-reqJoin", kAllianceEvent, 55},
    {"alliance-join", kAllianceEvent, 55},    {"alliance-leave", kAllianceEvent, 55},
    {"alliance-kick", kAllianceEvent, 55},    {"alliance-promote", kAllianceEvent, 55},
    {"alliance-demote", kAllianceEvent, 55}};

}  // namespace SocialActivity
