/*
 * Renders a channel's messages as a scrolling list and marks where the unread ones begin. Render
 * walks the messages from newest to oldest, looks up a ChatRow for each and records its height
 * under the message's ID, which the scroll view then asks for. It also notes the separator's
 * index, which OnLateUpdate uses to publish on which side of the view the separator lies.
 */
#include "client/social/chat/views/ChannelHistoryView.h"

#include "client/rules/data/DonationUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/social/chat/ChatPersistanceUtils.h"
#include "client/social/chat/ChatStore.h"
#include "client/social/chat/views/ChatRows.h"

using ReactiveViewLayer::ElementPtr;

namespace SocialActivity {

static const ChatRow nobodyFound(
    "alliance-none",
    [](std::string id, MessageViewProperties) {
      return ReactiveViewLayer::ViewContext::Prefab(std::move(id),
                                                    "UI/SharedComponents/Chat/AllianceSearchNoResultWidget");
    },
    115, MessageContext::NoSearchResults);

ElementPtr ChannelHistoryView::Render() {
  constexpr float kScrollerViewWidth = 1050, kScrollViewHeight = 540;
  const Channel& channel = *props->channel;
  // Raising the view shortens the list and moves its centre down by half as much. At y = 100 the
  // height is 440 and the offset -50, so the top edge lies 170 above the root, or 270 with the
  // root's own 100: the same as 540 / 2 at y = 0.
  const float raisedBy = std::max(props->position.y, 0.f);  // the list's top edge stays in place
  heights_.clear();
  newMessagesIndex = -1;
  auto root = GetComponentRoot();
  auto list = root->Add(Element<ScrollViewComponent>(
      "Scroller",
      {.contentID = channel.ID,
       .getElementSize = {this, &ChannelHistoryView::HeightOf},
       .origin = channel.Config.contentOrigin == ContentOrigin::Top ? toolkit::Pivot::Top : toolkit::Pivot::Bottom,
       .width = kScrollerViewWidth,
       .height = kScrollViewHeight - raisedBy,
       .keepContentPositionOnChange = true,
       .animateNewItemsOnChange = true},
      GOP().SetLocalPosition({0, -raisedBy / 2, 0})));
  // Null counts as not new, so no separator precedes the first row.
  const auto isNew = [&](const Message* message) { return message && message->TS() > props->newMessagesSeperatorTS; };
  const Message* newerMessage = nullptr;
  for (auto entry = channel.Messages.rbegin(); entry != channel.Messages.rend(); ++entry) {
    const Message& message = **entry;
    const ChatRow* row = IsDonationCapReached(message) ? nullptr : ChatRow::For(message);
    // With timestamps 30, 20 and 10 and a separator timestamp of 15, the step from 20 to 10 adds
    // the separator at index 2.
    if (row && isNew(newerMessage) && !isNew(&message)) AddSeperator(*list);
    newerMessage = &message;
    // `heights_` also filters duplicates: a second message with the same ID fails to insert and
    // gets no row.
    if (!row || !heights_.emplace(message.ID(), row->HeightOf(message)).second) continue;
    MessageViewProperties own;
    own.message = *entry;
    list->Add(row->make(message.ID(), std::move(own)));
  }
  // Every message was new, so the separator goes after the oldest one.
  if (isNew(newerMessage)) AddSeperator(*list);
  std::string reason;
  const bool isSearch = channel.Config.inputMethod == ChannelInputMethod::Search;
  if (heights_.empty() && !isSearch && channel.CanView(reason)) {
    root->Add(Prefab("QuietChannel", "UI/SharedComponents/Chat/QuietChannel"));
  }
  return root;
}

void ChannelHistoryView::AddSeperator(ReactiveViewLayer::ViewElement& list) {
  constexpr float kHeight = 30;
  if (!props->showNewMessagesSeperator || newMessagesIndex != -1) return;
  // Taken before the separator is added, so it is the separator's own index. Later calls return
  // early because it is no longer -1.
  newMessagesIndex = static_cast<int>(list.Children.size());
  heights_.emplace("NewMessageSeperator", kHeight);
  list.Add(Prefab("NewMessageSeperator", "UI/SharedComponents/Chat/NewMessageWidget", {}, Flags::PooledUI));
}

// Whether to hide a request for an item because the player has already donated as many as allowed. Requests that are
// already on the screen stay there until the player selects a channel.
bool ChannelHistoryView::IsDonationCapReached(const Message& message) {
  // Messages without an item request and the player's own requests are never hidden. With a cap of
  // 5, a request first seen at 4 donations is remembered and survives the fifth; one first seen at
  // 5 is hidden.
  const auto* help = dynamic_cast<const Hux::Zentro::InviteItemHelp*>(message.invite.get());
  if (!help || help->IsFromLocal() || displayedInvites.contains(help->id)) return false;
  const bool hasReachedCap = help->GetNumAcceptsForUser(LocalPlayerUtils::uid()) >=
                             DonationUtils::GetPersonalDonationSendCap(help->GetItemId());
  if (!hasReachedCap) displayedInvites.insert(help->id);
  return hasReachedCap;
}

// ---- Separator of new messages

void ChannelHistoryView::ComponentDidMount() {
  Listen(NoxTimeManager::Instance().OnLateUpdate, &ChannelHistoryView::OnLateUpdate);
  Listen(ChatPersistanceUtils::Instance().onChange, &ChannelHistoryView::MarkDirty);  // translations change the heights
  ReactiveViewLayer::Dispatcher::RegisterHandler(this, &ChannelHistoryView::OnSelectChannel);
}

void ChannelHistoryView::ComponentWillUnmount() {
  // Mirrors the registration in ComponentDidMount, so the dispatcher keeps no handler for a view
  // that is gone.
  ReactiveViewLayer::Dispatcher::UnregisterHandler(this, &ChannelHistoryView::OnSelectChannel);
}

void ChannelHistoryView::OnLateUpdate() {
  if (!scrollViewComponent) return;
  // Without a separator the side is 0, which is reported as visible.
  const int side = newMessagesIndex == -1 ? 0 : scrollViewComponent->SideRelativeToView(newMessagesIndex);
  const auto state = side == 0  ? NewMessageVisibilityState::Visible
                     : side > 0 ? NewMessageVisibilityState::Up
                                : NewMessageVisibilityState::Down;
  // This runs on every late update, so an action is dispatched only when the state changes.
  if (Store::Instance().GetState()->NewMessageVisibilityState == state) return;
  ReactiveViewLayer::Dispatcher::Dispatch(SetNewMessageVisibiltyState{state});
}

void ChannelHistoryView::ScrollToNewMessageSeperator() {
  if (newMessagesIndex != -1 && scrollViewComponent) scrollViewComponent->ScrollTo(newMessagesIndex);
}

}  // namespace SocialActivity
