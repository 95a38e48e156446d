/*
 * Checks how battle events reach their listeners, and which prefabs and effects are collected for
 * a deck. The event tests use their own EventManager with listeners that record the ids they
 * receive, so the recorded lists show who was called and how often. The preloader test feeds small
 * linked tables and a partly malformed deck, then compares the collected names and the logged
 * errors.
 */
#include <gmock/gmock.h>

#include "client/combat/scene/EventManager.h"
#include "client/combat/scene/PrefabPreloader.h"
#include "client/rules/data/DataForTest.h"
#include "engine/core/LogForTest.h"

namespace {

using testing::ElementsAre;
using WylGameplay::EventManager;

struct DeathListener {
  // The id is recorded before anything can throw, so a failing call still shows up in ids.
  void OnDeath(const WylCombatSim::EntityId& id) {
    ids.push_back(id);
    if (id == 13) throw std::runtime_error("this listener fails");
    if (removed) events->Unregister(EventManager::COMBAT_UNIT_DEATH, {removed, &DeathListener::OnDeath});
  }
  // Needed only if removed is set.
  EventManager* events = nullptr;
  DeathListener* removed = nullptr;  // the listener that OnDeath unregisters; may be null
  std::vector<std::uint64_t> ids;
};

TEST(BattleEventsTest, FailingListenerDoesNotStopOthers) {
  EventManager events;
  DeathListener first, second;
  events.Register(EventManager::COMBAT_UNIT_DEATH, {&first, &DeathListener::OnDeath});
  // A second registration of the same listener is kept, so it gets event 7 twice. One Unregister
  // takes away only one of the two, which leaves a single call for 13.
  events.Register(EventManager::COMBAT_UNIT_DEATH, {&first, &DeathListener::OnDeath});
  events.Register(EventManager::COMBAT_UNIT_DEATH, {&second, &DeathListener::OnDeath});
  events.DispatchEvent(EventManager::COMBAT_UNIT_DEATH, 7);
  events.Unregister(EventManager::COMBAT_UNIT_DEATH, {&first, &DeathListener::OnDeath});
  const engine::LogForTest log;
  // The first listener throws on 13, yet the second one must still receive it.
  events.DispatchEvent(EventManager::COMBAT_UNIT_DEATH, 13);
  // Must not fail without listeners.
  events.DispatchEvent(EventManager::COMBAT_UNIT_VISIBILITY, {7, /*isVisible=*/true});
  EXPECT_THAT(first.ids, ElementsAre(7, 7, 13));
  EXPECT_THAT(second.ids, ElementsAre(7, 13));
}

TEST(BattleEventsTest, ListenerRemovedDuringAnEventStillReceivesIt) {
  EventManager events;
  DeathListener first, second;
  first.events = &events;
  first.removed = &second;
  events.Register(EventManager::COMBAT_UNIT_DEATH, {&first, &DeathListener::OnDeath});
  events.Register(EventManager::COMBAT_UNIT_DEATH, {&second, &DeathListener::OnDeath});
  events.DispatchEvent(EventManager::COMBAT_UNIT_DEATH, 7);
  // The first listener unregisters the second again here, which must do no harm although it is
  // already gone.
  events.DispatchEvent(EventManager::COMBAT_UNIT_DEATH, 8);
  EXPECT_THAT(second.ids, ElementsAre(7));
}

TEST(PrefabPreloaderTest, DeckListsAllPrefabsAndEffectsOfItsUnits) {
  // The bow names the archer as its child, which forms a cycle that the search must survive. It
  // also shares the archer's prefab, which must be listed once. Nothing links to the tower, so its
  // prefab must be absent.
  const DataForTest data{{"EntityConfigs.json", R"({
        "archer": {"id": "archer", "AttackConfig": "shot", "Children": "bow,", "SpawnOnDeath": "ghost"},
        "ghost": {"id": "ghost"},
        "arrow": {"id": "arrow"}, "bow": {"id": "bow", "Children": "archer"}, "tower": {"id": "tower"}})"},
                         {"EntitySetupConfigs.json", R"({
        "archer": {"PrefabName": "archer_pre", "FXConfig": "archer"}, "arrow": {"PrefabName": "arrow_pre", "FXConfig": "arrow"},
        "bow": {"PrefabName": "archer_pre"}, "ghost": {"PrefabName": "ghost_pre"}, "tower": {"PrefabName": "tower_pre"}})"},
                         {"EntityFXConfigs.json", R"({
        "archer": {"DeathVFX": "dust", "HitFX": "Air:feathers,broken,Default:dust"}, "arrow": {"HitFX": "splinters"}})"},
                         {"AttackConfigs.json", R"({"shot": {"id": "shot", "ProjectileEntityConfig": "arrow"}})"}};
  engine::LogForTest log;
  PrefabPreloader preloader;
  // The arrow is reached through the attack and the ghost through the death spawn. The empty entry
  // and the unknown stranger add nothing and must not stop the archer from being read.
  preloader.AddEntityList("archer|3,,stranger|1");
  EXPECT_THAT(preloader.Prefabs(), ElementsAre("archer_pre", "arrow_pre", "ghost_pre"));
  EXPECT_THAT(preloader.Effects(), ElementsAre("dust", "feathers", "splinters"));
  const std::string errors = log.TakeText();
  EXPECT_THAT(errors, testing::HasSubstr("empty entity, entityList=archer|3,,stranger|1"));
  // The pair without a colon is reported by its index, and the pair after it is still read.
  EXPECT_THAT(errors, testing::HasSubstr("Bad HitFX pair: [broken] index = 1"));
}

}  // namespace
