/*
 * Takes battle outcomes from CombatManager and presents them as a toast and as rewards that fly
 * from the army across the screen. While the world is ready, an outcome gets both at once. Before
 * that, it waits in a single slot for WorldReady if the player is not at the region view, and
 * otherwise gets only the toast. Every outcome also enters a ring of recent ones, which
 * GetBufferedEvent searches by battle id. Init has to run first, as the static functions find
 * nothing to work on without the instance.
 */
#include "client/progression/levelups/WorldCombatRewardsManager.h"

#include <algorithm>
#include <utility>

#include "client/combat/session/CombatManager.h"
#include "client/combat/view/CombatViewUtils.h"
#include "client/core/text/Localizer.h"
#include "client/fx/CurveManager.h"
#include "client/fx/FloatingTextManager.h"
#include "client/fx/rewards/DooberManager.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/social/PlayerNameUtils.h"
#include "client/ui/hud/ToasterManager.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/data/WorldActions.h"
#include "client/world/data/WorldManager.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "client/world/map/PathUtils.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Saturate.h"
#include "engine/core/Time.h"
#include "engine/scene/World.h"
#include "toolkit/motion/Tweens.h"

using engine::Vector3;
using ReactiveViewLayer::Dispatcher;

// Never destroyed, because it listens until the program ends.
static WorldCombatRewardsManager* worldCombatRewards = nullptr;

// May be called repeatedly: the instance is created once, and it exists even if there is no
// CombatManager yet to subscribe to.
void WorldCombatRewardsManager::Init() {
  if (!worldCombatRewards) worldCombatRewards = new WorldCombatRewardsManager;
  auto* combats = Hux::Zentro::Hub::Find<CombatManager>();
  if (!combats) return;
  const Hux::Action<const CombatOutcomeEvent&> onOutcome(worldCombatRewards,
                                                         &WorldCombatRewardsManager::OnCombatOutcome);
  // Removing the handler before adding it leaves one subscription after any number of calls, so an
  // outcome is not handled twice.
  combats->OnCombatOutcome -= onOutcome;
  combats->OnCombatOutcome += onOutcome;
}

WorldCombatRewardsManager* WorldCombatRewardsManager::Instance() { return worldCombatRewards; }

WorldCombatRewardsManager::WorldCombatRewardsManager() {
  Dispatcher::RegisterHandler(this, &WorldCombatRewardsManager::HandleWorldReady);
  Dispatcher::RegisterHandler(this, &WorldCombatRewardsManager::HandleWorldShutDown);
}

// ---- Timing

void WorldCombatRewardsManager::HandleWorldReady(const WorldReady&) {
  engine::log::Info("HandleWorldReady {}", engine::time::Game());
  isWorldReady = true;
  // The slot is emptied before the rewards are shown, so a later WorldReady does not show them
  // again. Only the rewards are made up for here, without a toast.
  if (const Event event = std::exchange(bufferedEvent, nullptr)) ShowRewards(*event);
}

void WorldCombatRewardsManager::HandleWorldShutDown(const WorldShutdown&) {
  engine::log::Info("HandleWorldShutDown {}", engine::time::Game());
  isWorldReady = false;
}

void WorldCombatRewardsManager::OnCombatOutcome(const CombatOutcomeEvent& outcome) {
  engine::log::Info("OnCombatRewards {}", engine::time::Game());
  // One shared copy serves both the ring and the waiting slot, and it outlives the reference
  // passed to this call.
  const auto event = std::make_shared<const CombatOutcomeEvent>(outcome);
  recentCombatOutcomeEvents.at(recentCombatOutcomeEventIndex) = event;
  // Wraps to 0 after the last slot, so a new outcome overwrites the oldest one once the ring is
  // full.
  recentCombatOutcomeEventIndex = (recentCombatOutcomeEventIndex + 1) % recentCombatOutcomeEvents.size();
  const auto* view = ReactiveViewLayer::ViewStateTracker::Instance();
  if (isWorldReady) {
    ShowRewards(*event);
  } else if (!view || !view->AtRegion()) {
    engine::log::Info("Buffering event for combat: {}", event->battleKnobId);
    // There is one slot, so a second outcome that arrives before the world is ready replaces the
    // first. The replaced one can still be found in the ring.
    bufferedEvent = event;
    // Leaves before the toast, which is therefore not shown for a buffered outcome.
    return;
  }
  ShowToast(*event);
}

// Searches the ring and not the waiting slot, so it also finds outcomes that were already shown.
// Returns null if the battle is unknown or has dropped out of the ring.
WorldCombatRewardsManager::Event WorldCombatRewardsManager::GetBufferedEvent(std::string_view battleKnobId) {
  if (!Instance()) return nullptr;
  // A battle that this client fought alone has two outcomes: its own, and that of the backend, which has the rewards.
  Event found;
  for (const Event& event : Instance()->recentCombatOutcomeEvents) {
    // The first match is taken, and only a match with rewards may replace it. The result thus has
    // rewards if any match does, whichever of the two outcomes was stored first.
    if (event && event->battleKnobId == battleKnobId && (!found || event->rewardsData)) found = event;
  }
  return found;
}

// ---- Battles whose rewards the player sees elsewhere

void WorldCombatRewardsManager::AddIgnoredCombatResults(const std::string& battleKnobId) {
  // Empty ids are refused, and the second test keeps an id from being listed twice.
  if (Instance() && !battleKnobId.empty() && ShouldShowCombatResults(battleKnobId)) {
    Instance()->ignoredCombatResults.push_back(battleKnobId);
  }
}

bool WorldCombatRewardsManager::ShouldShowCombatResults(std::string_view battleKnobId) {
  // Without an instance nothing can be ignored, so the answer is true.
  return !Instance() || !engine::Contains(Instance()->ignoredCombatResults, battleKnobId);
}

void WorldCombatRewardsManager::RemoveFromIgnoredCombatResults(std::string_view battleKnobId) {
  if (Instance()) std::erase(Instance()->ignoredCombatResults, battleKnobId);
}

// ---- Toast

void WorldCombatRewardsManager::ShowToast(const CombatOutcomeEvent& outcome) {
  // The numeric value of the outcome is the index into both arrays, so their order has to follow
  // the enum: victory, loss, tie.
  static constexpr std::array kLocKeys = {"ID_UI_COMBAT_VICTORY_TOAST", "ID_UI_COMBAT_LOSS_TOAST",
                                          "ID_UI_COMBAT_TIE_TOAST"};
  static constexpr std::array kLocKeysNpc = {"ID_UI_COMBAT_ENDED_VICTORY", "ID_UI_COMBAT_ENDED_DEFEAT",
                                             "ID_UI_COMBAT_ENDED_TIE"};
  constexpr float kSeconds = 5;
  const auto index = static_cast<std::size_t>(outcome.outcome);
  // An outcome beyond these three gives no toast. Both arrays have three keys, so this one check
  // covers either lookup.
  if (index >= kLocKeys.size()) return;
  const std::string name = PlayerNameUtils::UIFormat(CombatViewUtils::LocalizePlayerName(outcome.opponentName));
  // An opponent without a name gets the text that has no placeholder for one.
  ToasterManager::Toast(name.empty() ? Hux::Localizer::GetString(kLocKeysNpc.at(index))
                                     : Hux::Localizer::Substitute(kLocKeys.at(index), "playerName", name),
                        AlertStyle::Notification, kSeconds, /*priority=*/1);
}

// ---- Flying rewards

void WorldCombatRewardsManager::ShowRewards(const CombatOutcomeEvent& outcome) {
  constexpr Vector3 kStartOffset{0, 1, 0};
  const auto context = WorldManager::PrimaryContinentContext();
  // An outcome without rewards stops here, before the ignored list is consulted, so it does not
  // use up the id that a later outcome with rewards still needs.
  if (!FloatingTextManager::Instance() || !context || !outcome.rewardsData) return;
  // The rewards start at the army's current position, so nothing flies if the army is no longer on
  // the continent.
  const auto army = context->continent().TryGetEntity(outcome.rewardsData->eid);
  if (!army) return;
  // An ignored id works once: it suppresses these rewards and is then removed, which keeps the
  // list from growing.
  if (!ShouldShowCombatResults(outcome.battleKnobId)) return RemoveFromIgnoredCombatResults(outcome.battleKnobId);
  SpawnCombatDoobers(PathUtils::CalcCurrentWorldPosition(*context, *army) + kStartOffset, *outcome.rewardsData);
}

static bool CanCollect(const RedeemerObject& reward) {
  return reward.type != RedeemerUtil::CYCLE_TYPE && RedeemerUtil::IsDisplayable(reward.type);
}

// The data of a reward is looked up as an item id only for the inventory type. An id without a
// configuration does not count as a shard.
static bool IsShard(const RedeemerObject& reward) {
  if (reward.type != RedeemerUtil::INVENTORY_REDEEMER) return false;
  const Item* item = WorldRulesFacade::Instance().GetItemConfig(reward.data);
  return item && item->type == Item::ItemType::Shard;
}

// Sends each collectable reward from the battle towards the counter, except that shards first stop
// side by side in a row of their own. The handler added at the end takes a shard on from there.
void WorldCombatRewardsManager::SpawnCombatDoobers(const Vector3& worldPosition,
                                                   const CombatDisplayRewards& rewardsData) {
  constexpr float kAngleStep = 30, kShardSpacing = 150, kSpreadAngle = 5;
  DooberManager* doobers = DooberManager::Instance();
  if (!doobers || !FloatingTextManager::Instance()) return;
  engine::SceneObject* container = nullptr;
  // Also sets container, which the conversions below dereference, so this call has to come first.
  const Vector3 counter = DooberManager::GetTarget(container);
  const Vector3 start = container->ToLocal(WorldViewUtils::WorldToUI(worldPosition));
  Vector3 shardSlot =
      container->ToLocal(DooberManager::DooberAnchors.GetDooberAnchor(DooberAnchorsContainer::DOOBER_TYPE_SHARD));

  // A copy, because rewards that cannot be collected are removed from it while the event stays
  // constant.
  std::vector<RedeemerObject> rewards = rewardsData.rewards;
  float angle = (kAngleStep - kAngleStep * static_cast<float>(rewards.size())) / 2;
  std::erase_if(rewards, [](const RedeemerObject& reward) { return !CanCollect(reward); });
  // Centres the row of shards on the anchor by moving the first slot left by half the row's width.
  // Three shards move it by (3 - 1) * 150 / 2 = 150, which gives offsets of -150, 0 and 150. A
  // single shard stays on the anchor.
  shardSlot.x -= static_cast<float>(std::ranges::count_if(rewards, IsShard) - 1) * kShardSpacing / 2;
  for (const RedeemerObject& reward : rewards) {
    const bool isShard = IsShard(reward);
    // Quantities too large for a 32-bit count are clamped to its limit instead of wrapping around.
    engine::SceneObject* doober = doobers->SpawnDoober(
        start, *container, {.itemId = reward.data, .count = engine::Saturate<std::int32_t>(reward.quantity)},
        {.target = isShard ? shardSlot : counter, .angleRange = kSpreadAngle, .angleOffset = angle}, !isShard);
    angle += kAngleStep;
    if (!isShard) continue;
    // Moves on only after a shard, so other rewards in between leave no gaps in the row.
    shardSlot.x += kShardSpacing;
    doober->Get<CollectMotionController>()->OnDestinationReached += &OnShardReachedStickyTarget;
  }
}

// Lets the shard pause where the player can see it, and then fly to the same target as other rewards.
void WorldCombatRewardsManager::OnShardReachedStickyTarget(CollectMotionController* shard) {
  constexpr float kPauseScale = 1.25f, kGrowSeconds = 0.25f, kPauseSeconds = 3;
  // The curve overshoots the larger scale briefly and then settles on it, which makes the shard
  // pop.
  toolkit::ScaleTween::Begin(shard->Owner(), kGrowSeconds, Vector3(kPauseScale))->curve =
      CurveManager::Instance().OutBack;
  engine::SceneObject* container = nullptr;
  // Reuses the shard's controller for the second flight. It sits for three seconds, longer than
  // the quarter second of growth, so the shard reaches full size before it leaves.
  shard->Initialize(DooberManager::GetTarget(container), {.MinSpeed = 450,
                                                          .MaxSpeed = 550,
                                                          .MaxHomingSpeed = 2500,
                                                          .VelocityFadeRate = 1.75f,
                                                          .SitDuration = kPauseSeconds});
  shard->OnDestinationReached += &OnShardReachedFinalTarget;
}

// Removes the whole scene object along with this controller, so neither may be used afterwards.
void WorldCombatRewardsManager::OnShardReachedFinalTarget(CollectMotionController* shard) {
  engine::Destroy(&shard->Owner());
}
