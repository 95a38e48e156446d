/*
 * Shows the blocked players from ChatPersistanceUtils as a scrolling list of cards. The manager
 * view renders straight from that list and holds no copy, so a change reaches the screen through
 * onChange and a new rendering. A card's button unblocks one player, while the button of the
 * window unblocks all of them and closes it.
 */
#include "client/social/chat/BlockPopup.h"

#include "client/fx/AudioClick.h"
#include "client/fx/FloatingTextManager.h"
#include "client/social/chat/ChatPersistanceUtils.h"
#include "client/social/chat/ChatUtils.h"
#include "client/social/chat/views/BlockUserView.h"
#include "client/social/PlayerNameUtils.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/ScrollViewComponent.h"
#include "client/ui/window/WindowManager.h"

REGISTER_CLASS(BlockPopup, ReactPopup);

using ReactiveViewLayer::ElementPtr;

namespace {

struct BlockedPlayerProps : ReactiveViewLayer::GameObjectProperties {
  std::int64_t uid = 0;
  std::string name;
  std::int64_t ts = 0;  // when they were blocked, in seconds
};

class BlockedPlayerView : public ReactiveViewLayer::View<BlockedPlayerProps> {
 public:
  ElementPtr Render() override {
    auto root = GetComponentRoot();
    auto card = root->Add(
        Prefab("BlockedPlayerCard", "UI/SharedComponents/Blocking/BlockedPlayerCard", GOP(), Flags::PooledUI));
    card->Add(Bind("PlayerName", GOP().SetLabelText(PlayerNameUtils::UIFormat(props->name))));
    card->Add(Bind("BlockedTime", GOP().SetLabelText(ChatUtils::GetRelativeTimestamp(props->ts))));
    card->Add(Bind("Button", GOP().SetOnClick(this, &BlockedPlayerView::OnUnblockClick)));
    return root;
  }

 private:
  void OnUnblockClick() {
    AudioClick::Play();
    // The card doesn't remove itself: it disappears when the list has changed and the manager view
    // renders again.
    BlockUserView::Unblock(props->uid, props->name);
  }
};

class BlockingPopupManagerView : public ReactiveViewLayer::View<> {
 public:
  ElementPtr Render() override {
    // The list has room for about five cards at a time, 500 / 100, and the rest are reached by
    // scrolling.
    constexpr float kScrollViewWidth = 1200, kScrollViewHeight = 500, kElementHeight = 100;
    const auto& blocked = ChatPersistanceUtils::Instance().GetAllBlocked();
    auto root = GetComponentRoot();
    auto widget = root->Add(Prefab("BlockingPopupWidget", "UI/SharedComponents/Blocking/BlockingPopupWidget"));
    widget->Add(Bind("CTAButtonContainer"))
        ->Add(CTAButtonView::OneLineContainerSized(
            "Button", {.label1 = "ID_UNBLOCK_ALL", .onClick = {this, &BlockingPopupManagerView::OnUnblockAllClicked}}));
    widget->Add(Bind("NoBlockedLabel", GOP().SetActive(blocked.empty())));
    auto list = widget->Add(Bind("BlockedPlayersContainer"))
                    ->Add(Element<ScrollViewComponent>(
                        "BlockedUserScroller",
                        {.elementSize = kElementHeight, .width = kScrollViewWidth, .height = kScrollViewHeight}));
    for (const auto& [uid, name, since] : blocked) {
      // The uid names the element. It is unique in the list because Block ignores players who are
      // blocked already.
      list->Add(Element<BlockedPlayerView>(std::to_string(uid), {.uid = uid, .name = name, .ts = since}));
    }
    return root;
  }
  void ComponentDidMount() override {
    // onChange also reports closed conversations and language overrides, so some renderings show
    // the same list again.
    Listen(ChatPersistanceUtils::Instance().onChange, &BlockingPopupManagerView::MarkDirty);
  }

 private:
  void OnUnblockAllClicked() {
    auto& players = ChatPersistanceUtils::Instance();
    // Clears and saves the local list, which must happen before UpdateBlockedUsersToDB below: that
    // method sends whatever the list contains at the time, now no ids at all.
    players.UnblockAll();
    Hux::WindowManager::Instance()->Close(QueltWindowLayer::Popup(), BlockPopup::NAME);
    FloatingTextManager::SpawnTextUI("ID_ALL_UNBLOCKED");
    players.UpdateBlockedUsersToDB();
  }
};

}  // namespace

void BlockPopup::Open() {
  const auto info = std::make_shared<InitInfo>();
  info->view = ReactHost::Element<BlockingPopupManagerView>("BlockingPopupManagerView", {}, {});
  info->title = "ID_MANAGE_BLOCKED";
  info->hudVisFlags = HUDVisibilityFlags::Minimal;
  info->hudCurrencyFlags = HUDCurrencyFlags::None;
  ReactPopup::Open(NAME, info);
}
