// The player's mail: the rows of the list, and an open mail in place of the list.
#include <array>

#include "client/fx/AudioClick.h"
#include "client/sdk/chat/MessageManager.h"
#include "client/sdk/chat/SeasonsMessage.h"
#include "client/sdk/hub/Hub.h"
#include "client/social/chat/ChatStore.h"
#include "client/social/chat/ChatUtils.h"
#include "client/social/chat/GameMessage.h"
#include "client/social/chat/views/ChatRows.h"
#include "client/social/chat/views/MessageRow.h"
#include "client/social/chat/views/SeasonsStartMessageView.h"
#include "client/ui/hud/NotificationJewel.h"
#include "client/ui/items/ItemView.h"
#include "client/ui/view/GridViewComponent.h"

using Hux::Zentro::MessageManager;
using ReactiveViewLayer::Dispatcher;

namespace SocialActivity {
namespace {

using Mail = std::shared_ptr<Hux::Zentro::MessengerMessage>;
using ReactiveViewLayer::ElementPtr;

// Supplies the jewel for unread mail with its number and with the events that can change it.
// Without a message manager the count is 0.
const JewelCount unreadMail(
    NotificationJewel::DisplayValue::InboxUnreadMessages,
    [] {
      const auto* messages = Hux::Zentro::Hub::Find<MessageManager>();
      return messages ? messages->NumUnread() : 0;
    },
    [](NotificationJewel& jewel) {
      // `DataChanged` is a member of the base class. Without the explicit type, `Watch` would look for a manager of
      // that class.
      constexpr Hux::Action<> MessageManager::*changed = &MessageManager::DataChanged;
      jewel.Watch(&MessageManager::ReadsChanged);
      jewel.Watch(changed);
    });

// Chooses the body by the message's runtime type: a basic message has its placeholders
// substituted, a season message is used as it is, and any other type gives an empty string.
std::string BodyOf(const Hux::Zentro::MessengerMessage& message) {
  if (const auto* basic = dynamic_cast<const Hux::Zentro::BasicMessage*>(&message))
    return basic->BodyWithSubstitution();
  const auto* season = dynamic_cast<const Hux::Zentro::SeasonsMessage*>(&message);
  return season ? season->Body : "";
}

// ---- Content of a mail

class SystemChatBasicMessageView : public MailContentView {
 public:
  ElementPtr Render() override {
    struct Style {
      const char *panel, *text;
    };
    // The array is indexed by styleIndex, so its order matters and isn't alphabetical. Loot adds 1
    // and an image adds 2: a mail with loot alone gets 1, StyleC; one with an image alone gets 2,
    // StyleB; one with both gets 3, StyleD.
    static constexpr std::array<Style, 4> kStyles = {
        {{"StyleA", "TextBoxA"}, {"StyleC", "TextBoxC"}, {"StyleB", "TextBoxB"}, {"StyleD", "TextBoxD"}}};
    const MessageWrapper text(props->message);
    // Only a basic message is asked for an image, so a mail of another type uses one of the first
    // two styles.
    const auto* basic = dynamic_cast<const Hux::Zentro::BasicMessage*>(props->message.get());
    const std::string image = basic ? basic->Image : "";
    // The styles are in this order: text only, with loot, with an image, with both.
    const std::size_t styleIndex = (HasLoot(*props->message) ? 1 : 0) + (image.empty() ? 0 : 2);
    auto root = GetComponentRoot();
    auto page =
        root->Add(Prefab("SystemChatBasicMessageWidget", "UI/SharedComponents/Chat/SystemChatBasicMessageWidget"));
    page->Add(Bind("Title", GOP().SetLabelText(text.GetTitle())));
    for (std::size_t i = 0; i < kStyles.size(); ++i) {
      // All four panels are bound, not just the chosen one, so that the other three are switched
      // off. Only the chosen one is filled.
      auto panel = page->Add(Bind(kStyles[i].panel, GOP().SetActive(i == styleIndex)));
      if (i != styleIndex) continue;
      panel->Add(Bind(kStyles[i].text))->Add(Bind("InfoText", GOP().SetLabelText(BodyOf(*props->message))));
      if (!image.empty()) panel->Add(Bind("ImageRef", GOP().SetTexturePath(image)));
      if (HasLoot(*props->message)) AddLoot(*panel);
    }
    // Without loot there is nothing to claim, so the container is hidden together with its button.
    page->Add(Bind("CTAContainer", GOP().SetActive(HasLoot(*props->message))))
        ->Add(CTAButtonView::OneLineContainerSized("CTAButton", ClaimButton()));
    return root;
  }

 private:
  void AddLoot(ReactiveViewLayer::ViewElement& panel) const {
    auto loot = panel.Add(Bind("LootContainer"));
    loot->Add(Bind("LootTitle", GOP().SetLabelText("ID_UI_COMMANDER_STORE_REWARD_TITLE")));
    auto grid = loot->Add(Element<ReactiveViewLayer::GridViewComponent>(
        "LootGrid", {.maxPerLine = 20, .elementWidth = 100, .elementHeight = 90, .pivot = toolkit::Pivot::Center},
        GOP().SetLocalPosition({0, -12, 0})));
    for (const RedeemerObject& good : Goods()) {
      // The number of children so far serves as the name: "0", "1" and so on. Names thus stay
      // distinct even if a gift holds the same item twice.
      grid->Add(ItemView::ElementAsReward(std::to_string(grid->Children.size()), good));
    }
  }
};

// ---- Open mail

class SystemChatModalView : public ReactiveViewLayer::View<> {
 public:
  // Shows a mail in place of the list; "" closes it.
  static void Show(const std::string& id) {
    // With an empty id, the action is dispatched with its default fields, which removes the
    // override.
    SetCurrentChannelOverride action;
    if (!id.empty()) {
      // The factory passes no mail to the view. Current() instead looks for the mail whose id
      // equals the channel's overrideId, so moving to another mail is just another call of Show.
      action.overrideType = [] { return ViewContext::Element<SystemChatModalView>("SystemChatModalView"); };
      action.id = id;
    }
    Dispatcher::Dispatch(std::move(action));
  }

  ElementPtr Render() override {
    const Mail message = Current();
    auto root = GetComponentRoot();
    auto modal = root->Add(Prefab("SystemChatModal", "UI/SharedComponents/Chat/SystemChatModalWidget"));
    modal->Add(Bind("LeftArrow", GOP().SetOnClick(this, &SystemChatModalView::OnLeft)));
    modal->Add(Bind("RightArrow", GOP().SetOnClick(this, &SystemChatModalView::OnRight)));
    modal->Add(Bind("CloseButton", GOP().SetOnClick(this, &SystemChatModalView::OnClose)));
    // If the open mail has gone from the list, the arrows and the close button remain, so the
    // player can still move on or leave.
    if (message) {
      const MailProps content{.message = message};
      const bool isSeason = dynamic_cast<const Hux::Zentro::SeasonsMessage*>(message.get()) != nullptr;
      // The mail's id is the element's name, so two mails are distinct elements. That matters
      // because the claim flags and the marking as read on mount belong to a single mail.
      modal->Add(Bind("MessageContent"))
          ->Add(isSeason ? Element<SeasonsStartMessageView>(message->MessageID, content)
                         : Element<SystemChatBasicMessageView>(message->MessageID, content));
    }
    return root;
  }

  void ComponentDidMount() override {
    Listen<MessageManager>(&MessageManager::ReadsChanged, &SystemChatModalView::OnReads);
  }

 private:
  // Returns a copy of the list, which is empty if no channel is open. Callers take the index and
  // the entry from the same copy, so the two always match.
  static Source::Entries Entries() {
    const auto channel = Store::Instance().GetState()->CurrentChannel();
    return channel ? channel->Messages : Source::Entries();
  }
  static std::size_t CurrentIndex(const Source::Entries& entries) {  // entries.size() if the open mail is gone
    const auto channel = Store::Instance().GetState()->CurrentChannel();
    const std::string id = channel ? channel->Config.overrideId : "";
    const auto found = std::ranges::find(entries, id, [](const Source::Entry& entry) { return entry->ID(); });
    return static_cast<std::size_t>(found - entries.begin());
  }
  static Mail Current() {
    const Source::Entries entries = Entries();
    const std::size_t index = CurrentIndex(entries);
    // The index equals the size when nothing was found, so it must be checked before use.
    return index < entries.size() ? entries[index]->systemMessage : nullptr;
  }

  // Returns the id of the next or previous mail, wrapping around at the ends of the list. If the open mail is gone,
  // these are the first and the last one.
  static std::string NeighborId(bool isNext) {
    const Source::Entries entries = Entries();
    const std::size_t index = CurrentIndex(entries);
    const std::size_t count = entries.size();
    // The lines below index the list and need at least one entry.
    if (count == 0) return "";
    // With three mails, going on from index 2 fails the test 3 < 3 and wraps to 0. If the open
    // mail is gone, the index is 3, and 4 < 3 fails too, which gives the first mail.
    if (isNext) return entries[index + 1 < count ? index + 1 : 0]->ID();
    // With three mails, going back from index 0 gives 3 - 1 = 2, the last one. A missing mail has
    // index 3 and also ends up at 2.
    return entries[(index == 0 ? count : index) - 1]->ID();
  }
  static void ShowNeighbor(bool isNext) {
    AudioClick::Play();
    // An empty id must not reach Show, where it would close the view. With an empty list, an arrow
    // only makes its sound.
    if (const std::string id = NeighborId(isNext); !id.empty()) Show(id);
  }
  void OnLeft() { ShowNeighbor(/*isNext=*/false); }
  void OnRight() { ShowNeighbor(/*isNext=*/true); }
  void OnClose() {
    AudioClick::Play();
    Show("");
  }
  void OnReads(const std::vector<Hux::Zentro::MessageReadUpdate>&) { MarkDirty(); }

  ReactiveViewLayer::FromStore<Store> chat_{this};
};

// ---- Rows of the list

class SystemMessageView : public MessageRow {
 public:
  ElementPtr Render() override {
    // Precondition: the row's message holds a system message, since it is dereferenced below.
    const Mail& message = props->message->systemMessage;
    const MessageWrapper text(message);
    const std::string picture = PreviewOf(*message);
    auto root = GetComponentRoot();
    auto row = root->Add(Prefab("SystemMessageView", "UI/SharedComponents/Chat/SystemMessageWidget",
                                GOP().SetOnClick(this, &SystemMessageView::OnOpen), Flags::PooledUI));
    row->Add(Bind("MessageBodyBkg",
                  GOP().SetSpriteName(message->Read() ? "ui_01_SidebarGrey_01" : "ui_01_SidebarNormal_01")));
    // Kind and MessageIcon exclude each other: a mail with a preview picture shows that, and any
    // other shows a symbol. The gift symbol therefore appears only for unclaimed loot without a
    // preview, and changes to the log symbol once the gift is claimed.
    row->Add(Bind("Kind", GOP()
                              .SetActive(picture.empty())
                              .SetSpriteName(MailContentView::HasUnclaimedLoot(*message) ? "pic_gift" : "pic_log")));
    // The path is set only if there is one, so a hidden icon isn't given an empty path.
    auto icon = GOP().SetActive(!picture.empty());
    if (!picture.empty()) icon.SetTexturePath(picture);
    row->Add(Bind("MessageIcon", std::move(icon)));
    row->Add(Bind("MessageTitle", GOP().SetLabelText(text.GetTitle())));
    row->Add(Bind("MessageBody", GOP().SetLabelText(BodyOf(*message))));
    row->Add(Bind("MessageTime", GOP().SetLabelText(ChatUtils::GetRelativeTimestamp(message->TimeStamp))));
    return root;
  }

  void ComponentDidMount() override {
    // This override replaces the base class's method, so the base setup has to be called
    // explicitly.
    MessageRow::ComponentDidMount();
    Listen<MessageManager>(&MessageManager::ReadsChanged, &SystemMessageView::OnReads);
  }

 private:
  // Distinguishes the same types as BodyOf. A type known to neither gets no preview and an empty
  // body.
  static std::string PreviewOf(const Hux::Zentro::MessengerMessage& message) {
    if (const auto* basic = dynamic_cast<const Hux::Zentro::BasicMessage*>(&message)) return basic->PreviewImage;
    const auto* season = dynamic_cast<const Hux::Zentro::SeasonsMessage*>(&message);
    return season ? season->PreviewImage : "";
  }
  // Doesn't check which mails the update concerns, so each mounted row renders again. This is what
  // changes the background of a mail that has just been read.
  void OnReads(const std::vector<Hux::Zentro::MessageReadUpdate>&) { Rerender(); }
  void OnOpen() {
    AudioClick::Play();
    // Passes only the id; the open view finds the mail in the channel's list by itself.
    SystemChatModalView::Show(props->message->ID());
  }
};
// Links the message type "mail" to the row. The class is local to this file, so other code can
// reach it only through this object.
const ChatRow mailRow("mail", &ChatRow::CreateRow<SystemMessageView>, 130, MessageContext::System);

}  // namespace
}  // namespace SocialActivity
