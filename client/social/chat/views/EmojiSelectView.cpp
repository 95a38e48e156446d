/*
 * Builds the emoji picker that takes the place of the input bar: a horizontal strip of icons and a
 * close button. Render looks up the emoji list of the local player's faction and adds one button
 * per entry, and each button hands its own emoji id to OnIconClicked. Both click handlers play a
 * sound and then pass the event on through the callbacks in the props, so it is the owner that
 * sends the emoji or removes the picker.
 */
#include "client/social/chat/views/EmojiSelectView.h"

#include "client/fx/AudioClick.h"
#include "client/rules/data/BalanceDataFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/ScrollViewComponent.h"

using ReactiveViewLayer::ElementPtr;

namespace SocialActivity {

ElementPtr EmojiSelectView::Render() {
  constexpr float kIconWidth = 140, kScrollerWidth = 900, kScrollerHeight = 128;
  constexpr float kRise = 37;  // this view is taller than the input bar that it replaces
  auto root = GetComponentRoot();
  auto selector = root->Add(Prefab("EmojiSelector", "UI/SharedComponents/Chat/EmojiSelectWidget",
                                   GOP().SetLocalPosition({0, kRise, 0}), Flags::PooledUI));
  selector->Add(Bind("CloseButton", GOP().SetOnClick(this, &EmojiSelectView::OnCloseClicked)));
  auto list = selector->Add(Bind("ScrollContainer"))
                  ->Add(Element<ScrollViewComponent>("Scroller", {.elementSize = kIconWidth,
                                                                  .movement = toolkit::ScrollView::Movement::Horizontal,
                                                                  .origin = toolkit::Pivot::Left,
                                                                  .width = kScrollerWidth,
                                                                  .height = kScrollerHeight}));
  const auto* emojis = BalanceDataFacade::Instance().balancedata->emojis.Find(LocalPlayerUtils::Faction());
  // A faction without an emoji list still gets the panel with its close button, so the player can
  // leave the empty picker.
  if (!emojis) return root;
  for (const std::string& emoji : *emojis) {
    list->Add(Prefab(emoji, "UI/SharedComponents/Chat/EmojiButton", GOP(), Flags::PooledUI))
        ->Add(Bind("BG", GOP().SetTexturePath(emoji).SetOnClick(this, &EmojiSelectView::OnIconClicked, emoji)));
  }
  return root;
}

void EmojiSelectView::OnIconClicked(const std::string& emoji) {
  AudioClick::Play();
  // The callback is optional; without one, a click only makes its sound.
  if (props->onSelect) props->onSelect(emoji);
}

void EmojiSelectView::OnCloseClicked() {
  AudioClick::Play();
  if (props->onClose) props->onClose();
}

}  // namespace SocialActivity
