/*
 * Fills a reward card and animates its end. A card shows an icon with a text, a regular cost item
 * in place of its own parts, or an item with the player's count against a needed count.
 * InitWithItem stores the item and the need, so RefreshForItem can redo the label later without
 * arguments. AnimateFadeDownAndDestroy starts two routines side by side, one for the fall and one
 * for the splash, and the first of them destroys the card.
 */
#include "client/army/loot/LootCard.h"

#include <algorithm>

#include "client/rules/data/GameData.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/items/LocalItemUtils.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"

REGISTER_CLASS(LootCard, engine::Component);

// ---- Content

void LootCard::Initialize(const std::string& iconPath, const std::string& message) {
  Icon->SetBaseTexturePath(iconPath);
  Label->SetText(message);
  Label->SetRendering(!message.empty());
}

void LootCard::Initialize(const std::string& itemID, std::int32_t count, bool hideBackground) {
  // The cost item added below draws the reward, so the card's own parts are hidden first.
  for (toolkit::Widget* part :
       std::initializer_list<toolkit::Widget*>{Icon.Get(), Label.Get(), SplashGlow.Get(), SplashRing.Get()}) {
    if (part) part->SetRendering(false);
  }
  CostButton::InitData data;
  data.displayableGood = RulesFacade::Instance().GetDisplayableGoodById(itemID, {});
  data.number = count;
  // A single item needs no number: a count of 1 gets no label, a count of 2 gets the reward label.
  data.labelStyle = count < 2 ? CostButton::LabelStyle::None : CostButton::LabelStyle::Reward;
  m_costButton = CostItemFactory::AddCostItem(Owner(), std::move(data));
  if (hideBackground) m_costButton->SetBackgroundAndRarityVisibility(false);
}

void LootCard::InitWithItem(const std::string& itemId, std::int32_t needed) {
  m_itemId = itemId;
  m_needed = needed;
  const DisplayableGood* good = RulesFacade::Instance().GetDisplayableGoodById(itemId, {});
  Icon->SetBaseTexturePath(good->IconPath(LocalPlayerUtils::Faction()));
  RefreshForItem();
}

void LootCard::RefreshForItem() {
  const auto show = [this](const std::string& text, bool isEnough) {
    Label->SetText(text);
    SetLabelColor(isEnough ? engine::Color(1) : engine::Color{1, 0, 0, 1});
  };
  if (m_itemId == RedeemerUtil::SOFT_CURRENCY_ID) {
    // A need below 1 counts as met without asking for the balance.
    show(std::to_string(m_needed), m_needed < 1 || LocalPlayerUtils::CanAffordSoftCurrency(m_needed));
  } else if (LocalItemUtils::IsValidItemId(m_itemId)) {
    const std::int32_t count = LocalItemUtils::GetItemCount(m_itemId);
    // With 3 owned, a need of 0 shows "3", and a need of 4 shows "3/4" in red because 3 >= 4 is
    // false.
    show(m_needed < 1 ? std::to_string(count) : fmt::format("{}/{}", count, m_needed), count >= m_needed);
  }
}

// ---- Animation

void LootCard::AnimateFadeDownAndDestroy() {
  StartRoutine(AnimateFadeDownAndDestroyCor());
  StartRoutine(SplashAnimCor());
}

engine::Routine LootCard::AnimateFadeDownAndDestroyCor() {
  constexpr float kFadesPerSecond = 3, kFallBeforeFade = 3, kSecondsBeforeEnd = 5;
  // Waits a frame before reading the position, so a position set right after the call still counts
  // as the start.
  co_await engine::NextFrame();
  engine::Vector3 position = Owner().LocalPosition();
  const float fadeHeight = position.y - kFallBeforeFade;
  const float speed = engine::random::Range(10.0f, 12.5f);
  for (float alpha = Owner().Get<toolkit::Widget>()->Alpha(); alpha > 0;) {
    const float seconds = engine::time::FrameTime();
    // The card falls 3 units at full alpha, which takes 0.24 to 0.3 seconds at these speeds, then
    // fades from 1 to 0 in a third of a second. The clamp makes the last pass set exactly 0.
    if (position.y < fadeHeight) alpha = std::max(alpha - kFadesPerSecond * seconds, 0.0f);
    position.y -= speed * seconds;
    Owner().SetLocalPosition(position);
    Icon->SetAlpha(alpha);
    Label->SetAlpha(alpha);
    co_await engine::NextFrame();
  }
  // The invisible card stays for longer than the one-second splash, so the splash routine ends
  // before its owner goes.
  co_await engine::Seconds(kSecondsBeforeEnd);
  engine::Destroy(&Owner());
}

engine::Routine LootCard::SplashAnimCor() {
  co_await engine::NextFrame();
  const float size = engine::random::Range(1.1f, 1.4f);
  SplashGlow->SetRendering(true);
  SplashRing->SetRendering(true);
  // The ring grows from nothing while both parts fade: with a size of 1.2, it has scale 0.6 and
  // alpha 0.5 after half a second.
  for (float seconds = 0; seconds < 1; seconds += engine::time::FrameTime()) {
    SplashRing->Owner().SetLocalScale(engine::Vector3(size * seconds));
    SplashGlow->SetAlpha(1 - seconds);
    SplashRing->SetAlpha(1 - seconds);
    co_await engine::NextFrame();
  }
  SplashGlow->SetRendering(false);
  SplashRing->SetRendering(false);
}
