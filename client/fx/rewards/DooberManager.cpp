/*
 * Creates reward icons and cards, sends them flying to a counter, and holds back queued windows
 * meanwhile. The spawning methods get an object, from the chip pool or from a prefab, place it,
 * and give it a CollectMotionController through AddMotionControllerForUI(). BeginFlight() counts
 * the flight and attaches the listeners that count it down and, if wanted, dispose of the object.
 * On landing, a chip goes back to the pool of its id, and other objects are destroyed. The static
 * methods work on the one open window, which SetupWindow() makes available through Instance().
 */
#include "client/fx/rewards/DooberManager.h"

#include <algorithm>

#include "client/army/loot/LootCard.h"
#include "client/army/loot/LootTexture.h"
#include "client/core/runtime/Util.h"
#include "client/fx/AudioManager.h"
#include "client/fx/CurveManager.h"
#include "client/fx/FloatingTextManager.h"
#include "client/region/harvest/CollectionTargetRack.h"
#include "client/rules/data/DisplayableGood.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/goods/ClientRedeemerUtils.h"
#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/items/CostButton.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Find.h"
#include "engine/core/Random.h"
#include "engine/render/LineRenderer.h"
#include "engine/scene/World.h"
#include "toolkit/sprites/Sprite.h"

REGISTER_CLASS(DooberManager, Hux::Window);

using Motion = CollectMotionController::Motion;
using WylGameplay::AudioManager;

// ---- The window

static engine::Ref<DooberManager> dooberManager;

void DooberManager::Initialize() {
  if (Instance()) return;
  Hux::WindowManager::Instance()->Open(QueltWindowLayer::ForegroundOverlay(), "DooberManager", {}, {},
                                       /*forceSyncLoad=*/true);
}

DooberManager* DooberManager::Instance() { return dooberManager.Get(); }

void DooberManager::SetupWindow() {
  Window::SetupWindow();
  dooberManager = this;
  m_chipPoolContainer = SceneObject::Create("ChipPool", &Owner());
  // Keeps the pooled chips far away from the visible UI.
  m_chipPoolContainer->SetPosition({0, 0, -10000});
  // Forgets the counters of an earlier window, so views have to register theirs after this point.
  DooberAnchors = {};
  CollectionTargetRack::CreateInstance(Owner());
}

// ---- Creating rewards

static void PlaceDoober(engine::SceneObject& doober, const engine::Vector3& position, bool useWorldPos) {
  if (useWorldPos) {
    doober.SetPosition(position);
  } else {
    doober.SetLocalPosition(position);
  }
}

engine::SceneObject* DooberManager::AddCard(SceneObject& container, const Vector3& position, bool useWorldPos) {
  SceneObject* card = Hux::Util::AddChild(&container, DooberLitePrefab);
  PlaceDoober(*card, position, useWorldPos);
  return card;
}

// Without autoDestruct the object stays at its target after landing, and the caller has to dispose
// of it. The flight is counted down either way.
engine::SceneObject* DooberManager::SpawnDoober(const Vector3& position, SceneObject& uiContainer,
                                                const Appearance& appearance, const Flight& flight, bool autoDestruct,
                                                bool useWorldPos) {
  const bool isChip = appearance.prefab != PrefabType::Standard;
  SceneObject* doober =
      isChip ? GetChipInstance(appearance.itemId, uiContainer) : AddCard(uiContainer, position, useWorldPos);
  // A pooled chip still has the position from its last use, so it is placed here. AddCard() has
  // already placed a card.
  if (isChip) {
    PlaceDoober(*doober, position, useWorldPos);
  } else {
    ShowItem(*doober, appearance);
  }
  const LandingCallback onLanded =
      autoDestruct ? LandingCallback(this, &DooberManager::Mc_OnDestinationReached) : LandingCallback();
  CollectMotionController& controller = AddMotionControllerForUI(*doober, flight, onLanded);
  // Has to follow AddMotionControllerForUI(), because BeginFlight() clears UsePool and ItemId. Set
  // earlier, they would be lost and the chip would be destroyed instead of reused.
  controller.UsePool = isChip;
  controller.ItemId = appearance.itemId;
  return doober;
}

void DooberManager::ShowItem(SceneObject& card, const Appearance& appearance) {
  auto* loot = card.Get<LootCard>();
  loot->Initialize(appearance.itemId, appearance.count, appearance.hideBackground);
  UIUtils::RaiseDepthLayer(LAYER, &loot->CostButton()->Owner());
}

// For rewards with a given icon and text. It always makes a card, and BeginFlight() leaves UsePool
// false, so the card is destroyed when it lands.
engine::SceneObject* DooberManager::SpawnDoober(const Vector3& position, SceneObject& uiContainer, const Target& target,
                                                const std::string& iconPath, const std::string& message,
                                                float angleRange, float angleOffset, bool useWorldPos) {
  SceneObject* doober = AddCard(uiContainer, position, useWorldPos);
  doober->Get<LootCard>()->Initialize(iconPath, message);
  AddMotionControllerForUI(*doober, {.target = target, .angleRange = angleRange, .angleOffset = angleOffset},
                           {this, &DooberManager::Mc_OnDestinationReached});
  return doober;
}

void DooberManager::SpawnDoobersUI(const Vector3& start, const std::vector<RedeemerObject>& rewards) {
  constexpr float kFirstDelaySeconds = 0.2f, kMaxStepSeconds = 0.2f, kMaxBurstSeconds = 0.8f, kSpreadAngle = 60;
  DooberManager* manager = Instance();
  if (!manager) return;
  std::vector<RedeemerObject> shownRewards = rewards;
  std::erase_if(shownRewards, [](const RedeemerObject& reward) { return !RedeemerUtil::IsDisplayable(reward.type); });
  // Rewards leave 0.2 seconds apart, or closer if there are many: 3 rewards use 0.2, while 8 use
  // 0.8 / 8 = 0.1, so the last one has a delay of 0.2 + 7 * 0.1 = 0.9. With no rewards the
  // division gives infinity, std::min picks 0.2, and the loop does not run.
  const float step = std::min(kMaxStepSeconds, kMaxBurstSeconds / static_cast<float>(shownRewards.size()));
  float delay = kFirstDelaySeconds;
  const Vector3 counter = DooberAnchors.GetDooberAnchor(DooberAnchorsContainer::DOOBER_TYPE_XP);
  // The counter's position depends on the size of the screen.
  if (counter != Vector3(0)) manager->DooberTarget->SetPosition(counter);
  for (const RedeemerObject& reward : shownRewards) {
    // The delay becomes the time for which the reward lies still after its fall, so the rewards
    // appear together and leave one after another.
    manager->SpawnDoober(start, manager->Owner(), {.itemId = reward.data},
                         {.target = manager->DooberTarget.Get(), .angleRange = kSpreadAngle, .delay = delay});
    manager->StartRoutine(PlayCreationSounds(delay));
    delay += step;
  }
}

void DooberManager::SpawnDoobersUI(const Vector3& start, const std::vector<Hux::Zentro::RedeemerItem>& rewards) {
  SpawnDoobersUI(start, ClientRedeemerUtils::ToRedeemerObjects(rewards));
}

engine::Routine DooberManager::PlayCreationSounds(float delay) {
  AudioManager::Play("ui_softcurrency_appear");
  co_await engine::Seconds(delay);
  AudioManager::Play("ui_softcurrency_travel");
}

// Returns the position of the XP counter in local space of the container, and hands that container
// to the caller. Rewards must be spawned in this container for the position to be right.
engine::Vector3 DooberManager::GetTarget(SceneObject*& container) {
  container = FloatingTextManager::Instance()->GetContainer();
  return container->ToLocal(DooberAnchors.GetDooberAnchor(DooberAnchorsContainer::DOOBER_TYPE_XP));
}

// ---- Motion

static Motion RandomMotion(DooberManager::DooberMotionFlavor flavor) {
  using engine::random::Range;
  if (flavor == DooberManager::DooberMotionFlavor::Default) {
    return {.FreeFallDuration = Range(0.35f, 0.45f),
            .MinSpeed = 450,
            .MaxSpeed = 550,
            .MaxHomingSpeed = 2500,
            .VelocityFadeRate = 1.75f,
            .Gravity = {0, -1500, 0}};
  }
  const CurveManager& curves = CurveManager::Instance();
  const float fall = Range(curves.dr_freeFallDurationMin, curves.dr_freeFallDurationMax);
  // The launch speed is derived from the duration of the fall picked above, so the two vary
  // together instead of independently.
  const float speed = curves.dr_baseSpeed + fall * curves.dr_speedByFreefall;
  return {.FreeFallDuration = fall,
          .MinSpeed = speed * curves.dr_speedByFreefallVariance,
          .MaxSpeed = speed,
          .MaxHomingSpeed = Range(curves.dr_minHoming, curves.dr_maxHoming),
          .VelocityFadeRate = curves.dr_velocityFadeRate,
          .Gravity = curves.dr_dooberGravity};
}

CollectMotionController& DooberManager::AddMotionControllerForUI(SceneObject& object, const Flight& flight,
                                                                 const LandingCallback& onLanded) {
  constexpr float kHoldSeconds = 0.5f;
  Motion motion = RandomMotion(flight.motion);
  motion.AngleRange = flight.angleRange;
  motion.AngleOffset = flight.angleOffset;
  // kRandomDelay is a marker and not a duration, so it has to be replaced before the motion
  // starts.
  motion.SitDuration = flight.delay == kRandomDelay ? engine::random::Range(0.75f, 0.95f) : flight.delay;
  auto& controller = object.GetOrAdd<CollectMotionController>();
  BeginFlight(controller, flight.target, motion, onLanded);

  const bool hasTrail = flight.trail == DooberTrail::Trail;
  // Set in both directions, since a reused object may still have the state of its last flight.
  // Inactive children are included, or a trail on a hidden child would be missed.
  if (auto* trail = object.GetInChildren<engine::TrailRenderer>(engine::Inactive::Included)) {
    trail->SetEnabled(hasTrail);
  }
  // This and the dampening below must come after BeginFlight(), whose call to Initialize() resets
  // both values to 0. The hold keeps the object at the target for half a second, while its trail
  // can catch up.
  if (hasTrail) controller.HoldDelay = kHoldSeconds;
  if (flight.motion == DooberMotionFlavor::Region) {
    controller.FreeFallDampen = CurveManager::Instance().dr_freeFallDampen;
  }
  return controller;
}

CollectMotionController& DooberManager::AddMotionControllerForBackyardHarvest(SceneObject& object, SceneObject& target,
                                                                              const LandingCallback& onLanded) {
  auto& controller = object.GetOrAdd<CollectMotionController>();
  // The range of 360 lets the object pop out in any direction. Gravity and SitDuration keep their
  // defaults of 0, so it drifts for 0.1 seconds and is then drawn quickly to the target, which it
  // follows if it moves.
  BeginFlight(controller, &target,
              {.FreeFallDuration = 0.1f,
               .MinSpeed = 350,
               .MaxSpeed = 450,
               .MaxHomingSpeed = 4500,
               .VelocityFadeRate = 2,
               .AngleRange = 360,
               .LerpDistance = 200},
              onLanded);
  return controller;
}

void DooberManager::BeginFlight(CollectMotionController& controller, const Target& target, const Motion& motion,
                                const LandingCallback& onLanded) {
  // Comes first because it throws for a null target. The flight is then not counted, and no pause
  // is left waiting for a landing.
  controller.Initialize(target, motion);
  controller.UsePool = false;
  controller.ItemId.clear();
  controller.SpriteId.clear();
  AddFlyingDooberNum();
  // Added before onLanded, so the count is already updated when that listener returns the object
  // to the pool or destroys it.
  controller.OnDestinationReached += {this, &DooberManager::ReduceFlyingDooberNum};
  if (onLanded) controller.OnDestinationReached += onLanded;
}

void DooberManager::Mc_OnDestinationReached(CollectMotionController* controller) {
  constexpr const char* kHitSound = "ui_softcurrency_hit";
  auto* audio = AudioManager::GetInstance();
  // Skips the sound if it is already counted, so that many rewards landing together do not pile it
  // up.
  if (audio && audio->GetSoundCount(kHitSound) < 1) audio->Queue(kHitSound);
  if (!ReturnedToPool(*controller)) engine::Destroy(&controller->Owner());
}

// ---- Queued windows wait during flights, for 3 seconds at most

void DooberManager::AddFlyingDooberNum() {
  constexpr float kMaxPauseSeconds = 900;
  ++m_flyingDooberNum;
  // Ends the previous pause before a new one begins. Only one id is stored, so the older pause
  // could no longer be ended otherwise.
  FinishPause();
  if (auto* surfaces = UISurfaceQueueManager::Instance()) m_animationId = surfaces->PauseQueue(kMaxPauseSeconds);
  // Covers objects that never report a landing, for example because they were destroyed in flight.
  // Without it the windows would wait for the whole 900 seconds.
  StartRoutine(ReleaseQueueSoon());
}

engine::Routine DooberManager::ReleaseQueueSoon() {
  constexpr float kMaxFlightSeconds = 3;
  co_await engine::Seconds(kMaxFlightSeconds);
  // If the rewards have landed by now, ReduceFlyingDooberNum() has already ended the pause.
  if (m_flyingDooberNum == 0) co_return;
  m_flyingDooberNum = 0;
  FinishPause();
}

void DooberManager::ReduceFlyingDooberNum(CollectMotionController*) {
  // The order of the conditions matters. The first stops landings that come after
  // ReleaseQueueSoon() has set the count to 0 from making it negative; the second counts down and
  // lets only the last landing continue.
  if (m_flyingDooberNum < 1 || --m_flyingDooberNum > 0 || !m_animationId) return;
  FinishPause();
  UIUtils::ResetDepthLayer(LAYER);
}

void DooberManager::FinishPause() {
  auto* surfaces = UISurfaceQueueManager::Instance();
  if (m_animationId && surfaces) surfaces->Finish(m_animationId);
  // 0 means that no pause is held, so a second call does nothing.
  m_animationId = 0;
}

// ---- Icon pool

static void ResetChip(engine::SceneObject& chip) {
  chip.SetLocalScale(engine::Vector3(1));
  chip.SetLocalRotation(engine::kNoRotation);
  if (auto* trail = chip.GetInChildren<engine::TrailRenderer>(engine::Inactive::Included)) trail->SetEnabled(false);
}

engine::SceneObject* DooberManager::GetChipInstance(const std::string& id, SceneObject& uiContainer) {
  SceneObject* chip = nullptr;
  if (auto* pool = engine::FindByKey(m_chipPool, id)) {
    // Pooled chips may have been destroyed in the meantime, which leaves null references. They
    // must go before the first entry is used.
    std::erase(*pool, nullptr);
    if (!pool->empty()) {
      chip = pool->front().Get();
      // Removes the chip from the pool while it is in use, so that no second reward can get the
      // same object.
      pool->erase(pool->begin());
      chip->SetParent(&uiContainer, SceneObject::Keep::Local);
      Hux::Util::SetLayerRecursive(chip, uiContainer.Layer());
      chip->SetActive(true);
    }
  }
  if (!chip) chip = CreateChip(id, uiContainer);
  // Applies to new and reused chips alike. A flight with a hold shrinks its object, so the scale
  // has to be restored before the next one.
  ResetChip(*chip);
  return chip;
}

// Returns the sprite name of a good for the player's faction; empty for unknown goods.
static std::string SkinnedSpriteOf(std::string_view itemId) {
  const auto& goods = RulesFacade::Instance().rulesIndexer->displayableGoods;
  const auto good = engine::FindByKey(goods, itemId);
  return good ? good->SkinnedSpriteName(LocalPlayerUtils::Faction()) : std::string();
}

engine::SceneObject* DooberManager::CreateChip(const std::string& id, SceneObject& container) const {
  // An id that is itself the name of a sprite is used directly. Otherwise the good's sprite for
  // the player's faction is tried, and if the atlas lacks that too, the chip shows a texture
  // loaded by item id.
  const std::string sprite = HasSprite(id) ? id : SkinnedSpriteOf(id);
  const bool hasSprite = HasSprite(sprite);
  SceneObject* chip = Hux::Util::AddChild(&container, hasSprite ? DoobeSpritePrefab : DooberTexturePrefab);
  if (hasSprite) {
    chip->SetName("DooberChip_UISprite_" + sprite);
    Hux::Util::FindComponent<toolkit::Sprite>(chip)->SetSpriteName(sprite);
  } else {
    chip->SetName("DooberChip_UITexture_" + id);
    Hux::Util::FindComponent<LootTexture>(chip)->InitializeWithItemId(id);
  }
  return chip;
}

// Takes over the chip if it returns true. With false, for a missing chip or an empty id, the chip
// remains the caller's, and Mc_OnDestinationReached() destroys it.
bool DooberManager::ReturnChipToPool(const std::string& id, SceneObject* chip) {
  if (!chip || id.empty()) return false;
  m_chipPool[id].emplace_back(chip);
  chip->SetParent(m_chipPoolContainer.Get());
  chip->SetActive(false);
  // Follows the change of parent, so the chip ends up at the container's own far position.
  chip->SetLocalPosition(Vector3(0));
  ResetChip(*chip);
  return true;
}

bool DooberManager::ReturnedToPool(const CollectMotionController& controller) {
  if (!controller.UsePool) return false;
  return ReturnChipToPool(controller.ItemId.empty() ? controller.SpriteId : controller.ItemId, &controller.Owner());
}

void DooberManager::DestroyChipPool() {
  if (!Instance()) return;
  // Chips in flight are not in the pool and survive this. They start a new pool when they land.
  for (const auto& [id, chips] : Instance()->m_chipPool) {
    for (const auto& chip : chips) engine::Destroy(chip);
  }
  Instance()->m_chipPool.clear();
}

// Without an open window there is no list of sprites, so the answer is false and callers use their
// fallbacks.
bool DooberManager::HasSprite(std::string_view id) {
  return Instance() && engine::Contains(Instance()->SharedUiAtlasSpriteIds, id);
}

std::string DooberManager::GetCollectionSpriteName(std::string_view itemId) {
  const std::string skinned = SkinnedSpriteOf(itemId);
  // The first name found in the atlas wins: the item id, then the faction's sprite, then the same
  // name with the prefix. The default icon is returned only if none of them exists.
  for (const std::string& name : {std::string(itemId), skinned, "currency_" + skinned}) {
    if (HasSprite(name)) return name;
  }
  return "ui_01_icn_supply_01";
}

// Chooses how many rewards of three sizes to show for an amount. It gives an impression and not an
// exact sum: 5 gives {3, 1, 0}, although a medium one counts as 10 further down.
DooberManager::Amounts DooberManager::GetDooberAmounts(std::int32_t amount) {
  if (amount <= 3) return {amount, 0, 0};
  if (amount <= 5) return {3, 1, 0};
  if (amount <= 10) return {4, 2, 0};
  if (amount <= 15) return {9, 2, 0};
  if (amount <= 20) return {11, 2, 0};
  constexpr int kMedium = 10, kLarge = 100;
  // Takes the first row that can cover the amount; the rows reach 42, 159, 474 and 753. For 30,
  // the first row gives {12, (30 - 12) / 10 = 1, 0}. For 300, the third gives {4, 7, (300 - 4 -
  // 70) / 100 = 2}.
  for (const Amounts& limits : {Amounts{12, 3, 0}, Amounts{9, 5, 1}, Amounts{4, 7, 4}, Amounts{3, 5, 7}}) {
    if (amount > limits.dc + kMedium * limits.ds + kLarge * limits.dg) continue;
    if (limits.dg == 0) return {limits.dc, std::min((amount - limits.dc) / kMedium, limits.ds), 0};
    // The lower limit is needed where a row's small and medium rewards exceed the amount: for 45,
    // 45 - 9 - 50 is negative, and the result is {9, 5, 0}.
    return {limits.dc, limits.ds, std::clamp((amount - limits.dc - kMedium * limits.ds) / kLarge, 0, limits.dg)};
  }
  // Amounts above 753 all look the same, which limits the number of objects to 15.
  return {3, 5, 7};
}
