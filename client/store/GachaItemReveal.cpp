/*
 * Fills and animates one card of a chest. LoadItem has to come first: it sets up the back, creates
 * the face, decides whether the label may appear, and leaves both sides hidden. AnimateIntro then
 * shows the back, while AnimateReveal and InstantReveal switch to the face. Both of these end in
 * PlayReadyAnim, at once or after a delay.
 */
#include "client/store/GachaItemReveal.h"

#include <algorithm>

#include "client/army/commanders/CommanderUtils.h"
#include "client/army/units/LocalUnitUtils.h"
#include "client/core/text/Localizer.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/rules/data/GameData.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/items/GoodName.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/StyleGuide.h"
#include "toolkit/motion/Tweens.h"

REGISTER_CLASS(GachaItemPreview, engine::Component);
REGISTER_CLASS(GachaItemReveal, engine::Component);

// Activates one of the four variants and does not hide the others, so it counts on all of them
// being hidden beforehand. A good without an item config gets the generic variant and the glow of
// a common item.
void GachaItemPreview::Initialize(const DisplayableGood& displayableGood) {
  const Item* item = WorldRulesFacade::Instance().GetItemConfig(displayableGood.GetId());
  engine::SceneObject& kind = StyleGuide::IsUnitShard(item)                           ? *UnitShard
                              : StyleGuide::IsCommanderShard(item)                    ? *CommanderShard
                              : item && StyleGuide::ShouldShowConsumableRarity(*item) ? *Consumable
                                                                                      : *GenericLoot;
  // Raises a rarity that ranks below common to common, so that the glow gets a color from the
  // regular range.
  const ItemRarity rarity = std::max(item ? item->rarity : ItemRarity::common, ItemRarity::common);
  kind.Find("RarityGlow")->Get<toolkit::Widget>()->SetColor(StyleGuide::GetRarityColor(rarity));
  kind.SetActive(true);
}

// Returns the name and, except during the tutorial, the number of shards.
static std::string LabelOfShards(const DisplayableGood& good, std::int64_t count) {
  // For 12 shards outside the tutorial, this gives the name, a space and the localized amount with
  // 12 filled in.
  if (NUEStore::Instance().GetState()->NUEActive()) return good.FlavorName();
  return good.FlavorName() + " " + Hux::Localizer::Substitute("ID_GENERIC_AMOUNT", "number", count);
}

void GachaItemReveal::LoadItem(const RedeemerObject& redeemer) {
  const DisplayableGood& good =
      *RulesFacade::Instance().GetDisplayableGoodById(redeemer.data, RedeemerUtil::FACTION_SWAP_SOURCE_GACHA);
  Preview->Initialize(good);
  // Decided once, on loading. Shards gained or spent later do not change the label of this card.
  m_ready = IsReady(redeemer.data);
  ReadyLabel->SetText(NUEUtils::WantsGachaUnlockDisplay() ? "ID_UI_UNLOCKED" : "ID_READY");

  // A quantity of 0 gets no label. For shards, the custom text below replaces either style.
  CostButton::InitData data(redeemer,
                            redeemer.quantity >= 1 ? CostButton::LabelStyle::Reward : CostButton::LabelStyle::None);
  const Item* item = WorldRulesFacade::Instance().GetItemConfig(good.GetId());
  const bool isShard = StyleGuide::IsUnitShard(item) || StyleGuide::IsCommanderShard(item);
  if (isShard) {
    data.labelStyle = CostButton::LabelStyle::Custom;
    data.customLabelOverride = LabelOfShards(good, redeemer.quantity);
  }
  reveal = CostItemFactory::AddCostItem(Owner(), data, /*useGoTo=*/true);
  if (isShard) {
    reveal->SetLabelPivot(toolkit::Pivot::Top);  // below the picture, where other goods have their name
    reveal->SetLabelPosition({0, -54, 0});
    reveal->SetLabelWidth(132);
  } else {
    ShowGoodName(*reveal);
  }
  reveal->ShowGlare();
  reveal->DisableFinderButton();
  // Both sides stay hidden until one of the animation methods shows one.
  reveal->Owner().SetActive(false);
  Preview->Owner().SetActive(false);
}

// A null cost counts as not enough, so no label appears when there is nothing to pay for.
static bool HasEnough(const RedeemerObject* shards) {
  return shards && LocalItemUtils::CanUseItem(shards->data, shards->quantity);
}

// A locked unit or commander is measured against the cost of its unlock, an unlocked one against
// that of its next upgrade. Goods that are not shards yield two empty ids and are not ready,
// unless the tutorial wants the label shown regardless.
bool GachaItemReveal::IsReady(std::string_view itemId) const {
  if (NUEUtils::WantsGachaUnlockDisplay()) return true;
  const std::string_view unit = LocalUnitUtils::GetShardUnitId(itemId);
  const std::string_view commander = CommanderUtils::GetShardCommanderId(itemId);
  if (!unit.empty()) {
    const bool isLocked = LocalUnitUtils::GetUnitAccessState(unit) == LocalUnitUtils::AccessState::Locked;
    return HasEnough(isLocked ? LocalUnitUtils::GetShardCostForUnlock(unit)
                              : LocalUnitUtils::GetShardCostForUpgrade(unit));
  }
  return !commander.empty() &&
         HasEnough(CommanderUtils::IsCommanderUnlocked(commander) ? CommanderUtils::GetShardCostForUpgrade(commander)
                                                                  : CommanderUtils::GetShardCostForUnlock(commander));
}

void GachaItemReveal::AnimateIntro() {
  engine::SceneObject& back = Preview->Owner();
  back.SetActive(true);
  // Starts from transparent, as the tween fades from the current alpha to 1.
  back.Get<toolkit::Widget>()->SetAlpha(0);
  toolkit::AlphaTween::Begin(back, 0.15f, 1);
}

void GachaItemReveal::ShowFace() {
  Preview->Owner().SetActive(false);
  reveal->Owner().SetActive(true);
}

void GachaItemReveal::InstantReveal(float delay) {
  ShowFace();
  // The face is visible at once; `delay` holds back just the label. GachaModal passes the flight
  // time here, so that the label waits until the card has landed.
  StartRoutine([this, delay]() -> engine::Routine {
    co_await engine::Seconds(delay);
    PlayReadyAnim();
  });
}

void GachaItemReveal::AnimateReveal(float startScale) {
  // With a duration of 0 the card is at full size at once. A longer one would make the growth from
  // `startScale` visible.
  constexpr float kTurnSeconds = 0;
  ShowFace();
  reveal->Owner().SetLocalScale(engine::Vector3(startScale));
  toolkit::ScaleTween::Begin(reveal->Owner(), kTurnSeconds, engine::Vector3(1));
  PlayReadyAnim();
}

void GachaItemReveal::PlayReadyAnim() {
  if (m_ready) ReadyLabel->Owner().SetActive(true);  // its animation plays automatically
}
