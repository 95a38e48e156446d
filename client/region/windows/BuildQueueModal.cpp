/*
 * Builds the list of builders when the window is set up. It makes one card for each builder in use
 * and, if there are items to rent another, one more for the next free index. Each card runs itself
 * after Init and calls closeFromCard when a tap leads elsewhere. The style changes the title or
 * adds an effect, but not the cards.
 */
#include "client/region/windows/BuildQueueModal.h"

#include <fmt/format.h>

#include <algorithm>

#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/Util.h"
#include "client/fx/AudioManager.h"
#include "client/fx/rewards/VFXUI_SparkleBlast.h"
#include "client/region/data/LocalBuildingUtils.h"
#include "client/region/windows/BuildQueueCard.h"
#include "client/region/windows/BuildQueueISDP.h"
#include "client/rules/data/ConsumableConfigData.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/window/WindowManager.h"

REGISTER_CLASS(BuildQueueModal, NoxModal);

Hux::WindowInfoPtr BuildQueueModal::Open(Style style) { return Show<BuildQueueModal>(InitInfo{style}); }

void BuildQueueModal::SetupWindow() {
  constexpr int kMaxCards = 2;
  constexpr int kSparkleDelayMS = 200;
  NoxModal::SetupWindow();
  const Style style = InitData<InitInfo>().Style;
  Title->SetText(style == Style::QueuesFull ? "ID_BUILDQUEUE_POPUP_ALT_TITLE"
                                            : BySide("ID_BUILDQUEUE_POPUP_TITLE", "ID_BUILDQUEUE_POPUP_TITLE_Kovant"));
  // Upgrades continue after their builder's rental has expired, so there can be more upgrades than builders.
  const int builders = std::max(LocalBuildingUtils::GetNumBuildQueues(), LocalBuildingUtils::NumBuildingsUpgrading());
  // Indices start at 0, so `builders` is also the index of the next builder to rent. One builder
  // plus a rentable one gives 2 cards; with 2 builders the cap leaves no room for an offer.
  const int cards = std::min(builders + (haveItemForRent(builders) ? 1 : 0), kMaxCards);
  for (int i = 0; i < cards; ++i) {
    engine::SceneObject* card = Hux::Util::AddChild(&Grid->Owner(), CardPrefab);
    card->SetName(fmt::format("BuildQueueCard{}", i));
    card->SetActive(true);
    card->Get<BuildQueueCard>()->Init(i, *this);
  }
  // The delay lets the cards be created and placed before the effect starts on one of them.
  if (style == Style::Expanded) Hux::Coroutines::SetTimeout({this, &BuildQueueModal::playFX}, kSparkleDelayMS);
  // The grid is laid out once, after the last card has been added.
  Grid->Reposition();
}

// A builder can be rented if at least one consumable names its method, whether or not the player
// owns that item.
bool BuildQueueModal::haveItemForRent(int id) {
  const std::string method = BuildQueueISDP::GetMethod(id);
  return WorldRulesFacade::Instance().worldRules->Consumables.FindFirst(
      [&](const ConsumableConfigData& config) { return config.Contains(method); });
}

void BuildQueueModal::playFX() {
  const auto cards = Grid->GetChildList();
  // The second card stands for the added builder, as the list holds no more than two. With a
  // single card there is nothing to mark.
  if (cards.size() > 1) VFXUI_SparkleBlast::Play(*cards[1], "UI/SharedComponents/VFXUI_SparkleBlast");
}

void BuildQueueModal::closeFromCard() {
  WylGameplay::AudioManager::Play("ui_back_click");
  Hux::WindowManager::Instance()->HandleBackButton();
}
