/*
 * Draws the chat's mode tabs in a centered row, each with its name, selection mark and badge. A
 * click only dispatches an action; the selection mark follows from the store's CurrentMode when
 * ModeTabsView renders again.
 */
#include "client/social/chat/views/ModeTabView.h"

#include "client/fx/AudioClick.h"
#include "engine/core/Enum.h"

using ReactiveViewLayer::ElementPtr;

namespace SocialActivity {

ElementPtr ModeTabView::Render() {
  const auto& mode = props->mode;
  mode_.Follow(mode);
  // The count also depends on the current channel and on whether this tab is selected. At zero,
  // the icon is hidden and the number left empty.
  const std::int32_t badge = Utils::GetBadgeCount(mode->Channels, mode->CurrentChannel().get(), props->isSelected);
  auto root = GetComponentRoot();
  auto tab = root->Add(Prefab("ChannelItemView", "UI/SharedComponents/Chat/ChatModeTab_02"));
  tab->Add(Bind("BG", GOP().SetOnClick(this, &ModeTabView::OnClicked)));
  tab->Add(Bind("SelectionIndicator", GOP().SetActive(props->isSelected)));
  tab->Add(Bind("NameLabel", GOP().SetLabelText(mode->Name)));
  tab->Add(Bind("BadgeIcon", GOP().SetActive(badge > 0)));
  tab->Add(Bind("BadgeCount", GOP().SetLabelText(badge > 0 ? std::to_string(badge) : "")));
  return root;
}

void ModeTabView::OnClicked() {
  AudioClick::Play();
  ReactiveViewLayer::Dispatcher::Dispatch(SelectModeAction{props->mode->ID});
}

ElementPtr ModeTabsView::Render() {
  constexpr float kChatTabSpacing = 250;
  auto root = GetComponentRoot();
  // Centers the row around zero: three tabs stand at -250, 0 and 250, two at -125 and 125.
  float x = -kChatTabSpacing * (static_cast<float>(chat_->Modes.size()) - 1) / 2;
  for (const auto& mode : chat_->Modes) {
    root->Add(Element<ModeTabView>(std::string(engine::EnumName(mode->ID)),
                                   {.mode = mode, .isSelected = mode == chat_->CurrentMode},
                                   GOP().SetLocalPosition({x, 0, 0})));
    x += kChatTabSpacing;
  }
  return root;
}

}  // namespace SocialActivity
