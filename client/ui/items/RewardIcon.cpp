/*
 * Fills a grid with reward icons and decides where a swipe on an icon leads. Fill creates one
 * prefab instance per reward and calls Initialize on it, which sets the texture, the amount and
 * the hint. For items, the hint's swipe action is LetMeHandleFind, which expects the good as its
 * value.
 */
#include "client/ui/items/RewardIcon.h"

#include <algorithm>

#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/GameData.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/items/ItemHintOverlay.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/UIHelper.h"
#include "client/world/finder/FinderControllerView.h"

REGISTER_CLASS(RewardIcon, engine::Component);

void RewardIcon::Fill(toolkit::Grid& grid, const std::vector<RedeemerObject>& rewards) {
  constexpr std::size_t kMaxFullSizeIcons = 7;
  // Up to 7 rewards keep the scale at 1. Beyond that the grid shrinks in proportion: 10 rewards
  // give 7 / 10 = 0.7. Taking the maximum also keeps an empty list from dividing by zero.
  const std::size_t count = std::max(rewards.size(), kMaxFullSizeIcons);
  grid.Owner().SetLocalScale(engine::Vector3(static_cast<float>(kMaxFullSizeIcons) / static_cast<float>(count)));
  UIHelper::DestroyChildren(&grid.Owner());
  for (const RedeemerObject& reward : rewards) {
    auto* object = UIHelper::InstantiateUIChild(kPrefab, &grid.Owner());
    auto* icon = object ? object->Get<RewardIcon>() : nullptr;
    if (icon) icon->Initialize(*RulesFacade::Instance().GetDisplayableGoodById(reward.data, {}), reward.quantity);
  }
  grid.Reposition();
}

void RewardIcon::Initialize(const DisplayableGood& good, std::int64_t count) {
  Icon->SetBaseTexturePath(good.IconPath(LocalPlayerUtils::Faction()));
  Label->SetText(std::to_string(count));
  const bool isItem = RulesFacade::Instance().GetItemConfig(good.GetId()) != nullptr;
  ItemHintOverlay& hint = ItemHintOverlay::Add(*Icon, good, 0, /*useTooltip=*/false, {}, !isItem);
  hint.SetHandleFind(false);
  // Only goods with an item config get a swipe action, because LetMeHandleFind searches by item
  // id.
  hint.OnSwipe = isItem ? Hux::Action<const engine::Value&>(this, &RewardIcon::LetMeHandleFind) : nullptr;
}

void RewardIcon::LetMeHandleFind(const engine::Value& data) {
  const auto* good = data.GetIf<const DisplayableGood*>();
  if (!good || !*good) return;
  const std::string id((*good)->GetId());
  if (id.empty()) return;
  // World items and the listed overrides open the finder; other ids go to the search on the home
  // map.
  if (LocalItemUtils::ShouldUseFinder(id)) return Finder::FinderControllerView::Open(id);
  HomeMapController::RegionFindItem(id, "Collect");
}
