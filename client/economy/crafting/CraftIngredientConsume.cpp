/*
 * Drops queued ingredients as cards, one at a time, each flying to a random point of the area and
 * fading on arrival. AddLoot fills the queue and starts DropAll, which empties it; m_animating
 * keeps a second routine from running beside the first.
 */
#include "client/economy/crafting/CraftIngredientConsume.h"

#include <stdexcept>

#include "client/army/loot/LootCard.h"
#include "client/core/runtime/Util.h"
#include "client/economy/crafting/RecipeViewUtils.h"
#include "engine/core/Random.h"
#include "toolkit/core/Widget.h"

REGISTER_CLASS(CraftIngredientConsume, engine::Component);

void CraftIngredientConsume::Initialize() {
  const auto* area = Owner().Get<toolkit::Widget>();
  // Without a widget both halves are 0, and the cards fly to the center.
  m_hw = area ? static_cast<float>(area->Width()) / 2 : 0;
  m_hh = area ? static_cast<float>(area->Height()) / 2 : 0;
}

static constexpr const char* kCostsMoved = "OUT OF DATE! Need to update costsData references in recipes to redeemers";

void CraftIngredientConsume::AddLootFromRecipe(const CraftRecipe&, const engine::Vector3&, bool) {
  throw std::logic_error(kCostsMoved);
}

int CraftIngredientConsume::GetTotalUnits(const CraftRecipe&) { throw std::logic_error(kCostsMoved); }

void CraftIngredientConsume::AddLoot(const std::vector<CraftDropInfo>& loot) {
  m_loot.insert(m_loot.end(), loot.begin(), loot.end());
  // A running routine finds the new entries by itself, as it checks the queue after each wait.
  if (!m_animating) StartRoutine(DropAll());
}

engine::Routine CraftIngredientConsume::DropAll() {
  for (m_animating = true; !m_loot.empty();) {
    // Must be a copy, because pop_front destroys the element.
    const CraftDropInfo loot = m_loot.front();
    m_loot.pop_front();
    Drop(loot);
    // Waits after the last card too, so loot added in the meantime keeps its distance from it.
    co_await engine::Seconds(DropDelay);
  }
  m_animating = false;
}

void CraftIngredientConsume::Drop(const CraftDropInfo& loot) {
  engine::SceneObject& card = *Hux::Util::AddChild(&Owner(), CardPrefab);
  card.SetLocalPosition(loot.StartPosition);
  card.Get<LootCard>()->Initialize(RecipeViewUtils::GetItemSpritePath(loot.ItemID), {});
  auto& motion = card.GetOrAdd<CollectMotionController>();
  motion.Initialize(engine::Vector3(0), {.FreeFallDuration = 0.1f,
                                         .MinSpeed = 700,
                                         .MaxSpeed = 850,
                                         .MaxHomingSpeed = 1500,
                                         .LerpSpeed = 0.25f,
                                         .VelocityFadeRate = 2,
                                         .LerpDistance = 125,
                                         .CaptureDistance = 50});
  // Spreads the targets around the center: an area 200 wide gives offsets from -100 to 100 in x.
  motion.TargetOffset = {engine::random::Range(-m_hw, m_hw), engine::random::Range(-m_hh, m_hh), 0};
  // The handler is static and reaches the card through the motion it receives, so it needs no
  // pointer to this area.
  motion.OnDestinationReached += &CraftIngredientConsume::OnArrived;
}

void CraftIngredientConsume::OnArrived(CollectMotionController* motion) {
  motion->Owner().Get<LootCard>()->AnimateFadeDownAndDestroy();
}
