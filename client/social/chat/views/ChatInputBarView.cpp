/*
 * Runs the input bar as a small state machine around tool_, which SwitchTool alone changes after
 * construction. The text field opens the keyboard through a callback, and OnUpdate then polls the
 * keyboard until it is no longer visible. Typed text takes one path: SaveDraft dispatches it as
 * the channel's draft, Draft reads it back, and Submit dispatches the message. SaveDraft works
 * only while the tool is Keyboard, so it has to run before anything else switches the tool.
 */
#include "client/social/chat/views/ChatInputBarView.h"

#include "client/fx/AudioClick.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/sdk/chat/UserProfileManager.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/NoxTimeManager.h"
#include "client/social/chat/ChatUtils.h"
#include "client/social/chat/views/EmojiSelectView.h"
#include "client/ui/kit/ChatKeyboard.h"
#include "engine/core/Enum.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewElement;

namespace SocialActivity {

ElementPtr ChatInputBarView::Render() {
  const bool isSearch = props->channel->Config.inputMethod == ChannelInputMethod::Search;
  auto root = GetComponentRoot();
  if (const auto method = props->channel->Config.inputMethod; !isSearch && method != ChannelInputMethod::Text) {
    engine::log::Error("Unsupport inputMethod={}", engine::EnumName(method));
    return root;
  }
  // The bar is hidden but not removed while the emojis are open, so its text field stays in the
  // tree.
  auto bar = root->Add(Prefab("InputBar", isSearch ? "UI/SharedComponents/Chat/SearchInputBarWidget" : Asset(),
                              GOP().SetActive(tool_ != Tool::Emojis), Flags::PooledUI));
  bar->Add(Bind("TextBG"));
  bar->Add(Bind("CancelTapArea", GOP().SetActive(tool_ == Tool::Keyboard)));
  auto button = bar->Add(Bind("SendButtonContainer"))
                    ->Add(Prefab("SendButton", "UI/SharedComponents/UI01/ChatSendButton", GOP(), Flags::PooledUI));
  button->Add(Bind("Label", GOP().SetLabelText(props->buttonText)));
  button->Add(Bind("Button", GOP().SetOnClick(this, &ChatInputBarView::OnSendButton)));
  // The search bar has neither emojis nor the buttons of AddButtons.
  if (isSearch) return root;
  bar->Add(Bind("EmojiButton", GOP().SetOnClick(this, &ChatInputBarView::OnEmojiButton)));
  AddButtons(*bar);
  if (tool_ == Tool::Emojis) {
    root->Add(Element<EmojiSelectView>("EmojiSelect", {.onClose = {this, &ChatInputBarView::CloseEmojis},
                                                       .onSelect = {this, &ChatInputBarView::SendEmoji}}));
  }
  return root;
}

void ChatInputBarView::AddButtons(ViewElement& bar) {
  const bool canShout =
      props->channel->Config.showShout && FeatureKillManager::IsFeatureActive(FeatureKillManager::SHOUT);
  // The button is there in every text channel, but enabled only if both the channel's config and
  // the feature switch allow shouts.
  bar.Add(Bind("ShoutButton", GOP().SetButtonEnabled(canShout).SetOnClick(this, &ChatInputBarView::ToggleShout)));
  bar.Add(Bind("ShoutBG", GOP().SetIsRendering(type == MessageType::Shout)));
}

void ChatInputBarView::ComponentDidMount() {
  // There is no field if Render stopped at an unsupported input method.
  if (field_) field_->openKeyboard = {this, &ChatInputBarView::OpenKeyboard};
  Listen(NoxTimeManager::Instance().OnUpdate, &ChatInputBarView::OnUpdate);
  // Puts a saved draft into the field right after mounting.
  ComponentDidUpdate();
}

void ChatInputBarView::ComponentDidUpdate() {
  // A field with focus is left alone, or a rendering would overwrite what the player is typing.
  if (field_ && !field_->HasFocus()) field_->SetValue(Draft());
}

// A reconnect replaces the channels. The player can go on typing if the new channel has the same id.
void ChatInputBarView::ComponentWillUpdate(const Properties& newProps) {
  if (newProps.channel->ID == props->channel->ID) return;
  // props still holds the old channel at this point, so the text is saved as that channel's draft.
  SaveDraft();
  type = MessageType::Normal;  // everybody would read a shout, but the player may now write to a friend
}

// ---- The keyboard

static bool IsChoosingName() {
  const auto tutorial = NUEStore::Instance().GetState();
  return tutorial->NUEActive() && NUEUtils::IsRunning(*tutorial->nueData, NUEUtils::NUE_MODULE_NAME_YOURSELF);
}

// Asks players to choose a name if they have none yet, because the chat requires one. Returns whether the player is
// being asked.
static bool AskForName() {
  const bool wantsName = NUEStore::Instance().GetState()->NUEEnabled() && NUEUtils::WantsRenameContextual();
  // The dispatch can start the naming step, so the state is read again afterwards. If the step
  // didn't start, the result is false and the player can type.
  if (wantsName && !IsChoosingName()) Dispatcher::Dispatch(OnChatInput{});
  return IsChoosingName();
}

std::shared_ptr<engine::OnScreenKeyboard> ChatInputBarView::OpenKeyboard() {
  if (AskForName()) return nullptr;
  SwitchTool(Tool::Keyboard);
  return ChatKeyboard::Open(Draft());
}

void ChatInputBarView::SwitchTool(Tool tool) {
  const Tool oldTool = std::exchange(tool_, tool);
  // Staying on the same tool dispatches nothing and renders nothing. From None to Emojis neither
  // header action is sent, but the bar is rendered.
  if (oldTool == tool) return;
  if (tool == Tool::Keyboard) Dispatcher::Dispatch(ShowChatChannelHeader{});
  if (oldTool == Tool::Keyboard) Dispatcher::Dispatch(ShowChatTabsHeader{});
  MarkDirty();
}

void ChatInputBarView::OnUpdate() {
  if (tool_ != Tool::Keyboard || ChatKeyboard::status() == ChatKeyboard::Status::Visible) return;
  // Read before SaveDraft, which hides the keyboard. If the keyboard was closed in another way,
  // the text remains a draft and isn't sent.
  const bool isDone = ChatKeyboard::status() == ChatKeyboard::Status::Done;
  SaveDraft();
  if (isDone) Send();
}

void ChatInputBarView::SaveDraft() {
  if (tool_ != Tool::Keyboard) return;
  // The text is taken before the keyboard is hidden. A second call, as from OnUpdate through Send,
  // returns above because the tool is None by then.
  Dispatcher::Dispatch(SaveDraftChatMessage{props->channel, ChatKeyboard::text()});
  SwitchTool(Tool::None);
  ChatKeyboard::Hide();
}

std::string ChatInputBarView::Draft() const {
  const ITextInputAccepter* accepter = props->channel->TextInputAccepter;
  return accepter ? accepter->SavedInput() : "";
}

// ---- Sending

void ChatInputBarView::Send() {
  // Submit gets its text from the draft, so typed text must be stored there first.
  SaveDraft();
  Submit(Draft(), type, {});
  MarkDirty();
}

void ChatInputBarView::OnSendButton() {
  AudioClick::Play();
  Send();
}

void ChatInputBarView::Submit(const std::string& text, MessageType kind, engine::Json attributes) {
  const auto* profiles = Hux::Zentro::Hub::Find<Hux::Zentro::UserProfileManager>();
  if (profiles && profiles->localProfile && !profiles->localProfile->profileSprite.empty() &&
      FeatureKillManager::IsFeatureActive(FeatureKillManager::CHAT_PROFILE_PORTRAIT)) {
    // Send passes an empty value, which must become a table before an attribute can be set.
    // SendEmoji passes a table, whose emoji attribute is kept.
    if (!attributes.IsTable()) attributes = engine::Json::Table();
    attributes.Set(ChatUtils::ATTR_PORTRAIT, profiles->localProfile->profileSprite);
  }
  Dispatcher::Dispatch(SendChatMessage{text, kind, attributes});
}

void ChatInputBarView::OnEmojiButton() {
  constexpr int kEmojiPanelHeight = 128;
  AudioClick::Play();
  if (AskForName()) return;
  if (!FeatureKillManager::IsFeatureActive(FeatureKillManager::EMOJIS)) return FeatureKillManager::DisabledUI();
  // While the player is typing, the button only clicks.
  if (tool_ == Tool::Keyboard) return;
  Dispatcher::Dispatch(SetChatHistoryOffset{kEmojiPanelHeight});
  SwitchTool(Tool::Emojis);
}

void ChatInputBarView::CloseEmojis() {
  Dispatcher::Dispatch(SetChatHistoryOffset{0});
  SwitchTool(Tool::None);
}

void ChatInputBarView::SendEmoji(const std::string& emoji) {
  // For "smile" the text is "ID_EMOJI_SMILE" and the attribute stays "smile". An emoji is sent as
  // a normal message even if shouting is on.
  Submit("ID_EMOJI_" + engine::ToUpper(emoji), MessageType::Normal,
         engine::Json::Table({{std::string(ChatUtils::ATTR_EMOJI), emoji}}));
  CloseEmojis();
}

void ChatInputBarView::ToggleShout() {
  AudioClick::Play();
  // The choice survives sending. It ends with another tap or a change to a channel with a
  // different id.
  type = type == MessageType::Shout ? MessageType::Normal : MessageType::Shout;
  MarkDirty();
}

}  // namespace SocialActivity
