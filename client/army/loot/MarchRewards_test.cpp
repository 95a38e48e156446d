/*
 * Checks what a march is expected to earn, which header the rewards widget shows and how the pile
 * of harvested loot grows. The fixture supplies a continent context and a few small rule files,
 * and its armies go into the caches of that context, where the code under test can look them up.
 * Reward tests compare one string that holds data, amount and display override of each reward. The
 * widget test renders a real view tree and waits for it to load, while the pile test shifts the
 * end of a harvest and fires a tick.
 */
#include <gmock/gmock.h>

#include "client/army/loot/ClientCombatRewardUtils.h"
#include "client/army/loot/LootCollectionComponent.h"
#include "client/army/loot/MarchBuilderRewardsView.h"
#include "client/rules/data/CombatInstanceData.h"
#include "client/rules/data/DataForTest.h"
#include "client/rules/world/ArmyPowerUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/items/PlayerGoodsTest.h"

namespace {

using ArmySelect::TargetInfo;
using ArmySelect::TargetType;
using engine::SceneObject;
using WorldShared::EntityType;
using WorldShared::ObjectType;

struct MarchRewardsTest : PlayerGoodsTest {
  // Lists rewards as "xp:10", or "xp:10-" if "-" is shown instead of the amount.
  std::string RewardsFor(const TargetInfo& target, WorldShared::EntityData* group = nullptr) const {
    // Each entry ends with a space, so the expected strings do too. An empty string means that no
    // reward was calculated.
    std::string text;
    for (const auto& reward : ClientCombatRewardUtils::CalcRewards(*context, target, group, nullptr, {})) {
      text += fmt::format("{}:{}{} ", reward.data, reward.quantity,
                          reward.context[ClientCombatRewardUtils::kDisplayOverride].Text());
    }
    return text;
  }
  // Builds an army and registers it in the caches, so that a rally can find it by its eid alone.
  // Its configId must match the entry in Commanders.json below, because an army without a
  // commander earns nothing.
  std::shared_ptr<WorldShared::EntityData> Army(const char* eid, std::int64_t uid, std::int32_t power) const {
    auto army = EntityForTest(EntityType::Army, eid, {4, 4}, uid);
    army->configId = "bandit";
    WorldShared::ArmyPowerUtils::WriteArmyPower(*army, power);
    context->caches().AddOrUpdate(army);
    return army;
  }

  const std::shared_ptr<ClientContinentContext> context = WorldManager::PrimaryContinentContext();
  // Two brackets of army power tell the cases apart: a power of 50 falls into 0 to 99 and pays 1
  // xp, while 150 falls into 100 to 999 and pays 10.
  const DataForTest rules{{"combatRewards.json", R"({"RewardCollections": [{"Rewards": [
          {"MinArmyPower": 0, "MaxArmyPower": 99, "Redeemers": [{"type": "res", "data": "xp", "quantity": 1}]},
          {"MinArmyPower": 100, "MaxArmyPower": 999, "Redeemers": [{"type": "res", "data": "xp", "quantity": 10}]}]}]})"},
                          {"Commanders.json", R"({"bandit": {"id": "bandit"}})"},
                          {"global_values.json", "{}"},
                          {"client_config.json", "{}"}};
};

TEST_F(MarchRewardsTest, RewardsDependOnTheOpponent) {
  TargetInfo target;
  target.type = TargetType::Attack;
  EXPECT_EQ(RewardsFor(target), "") << "an attack on open ground must earn nothing";
  target.obj = ObjectForTest(ObjectType::Attackable, "camp", {5, 5});
  target.obj->armyPower = 150;
  EXPECT_EQ(RewardsFor(target), "xp:10 ");

  // The object is cleared so that the army is the only opponent left in the target. Its power of
  // 150 would pay 10 xp if it belonged to someone else.
  target.obj = nullptr;
  target.entity = Army("own", LocalPlayerUtils::uid(), 150);
  EXPECT_EQ(RewardsFor(target), "") << "an attack on the player's own army must earn nothing";
  target.entity = Army("enemy", 77, 50);
  EXPECT_EQ(RewardsFor(target), "xp:1 ");
  // Only the commander is removed from an army that has just paid 1 xp, so nothing else can
  // explain the empty result.
  target.entity->configId.clear();
  EXPECT_EQ(RewardsFor(target), "") << "an army without a commander must earn nothing";
}

TEST_F(MarchRewardsTest, RallyRewardsAddUpAndShowAsUnknown) {
  TargetInfo target;
  target.type = TargetType::StartAttackRally;
  target.entity = Army("leader", 77, 150);
  // The target never refers to this army directly; it is reached through the eid in the list of
  // participants.
  Army("follower", 78, 50);
  target.entity->groupData.emplace();
  // No army called "gone" is in the caches, so this participant must be skipped without spoiling
  // the sum.
  for (const char* eid : {"leader", "follower", "gone"})
    target.entity->groupData->participants.emplace_back().eid = eid;
  // The leader's 150 pays 10 and the follower's 50 pays 1, which makes 11. The dash is the
  // override shown in place of the amount.
  EXPECT_EQ(RewardsFor(target), "xp:11- ");
}

TEST_F(MarchRewardsTest, TargetsWithoutAChoiceShowTheirLoot) {
  using ReactiveViewLayer::ViewContext;
  // Renders the view for one target and returns its header. The mode is set to Rewards each time,
  // so a loot header proves that the view ignores the mode for such targets.
  const auto heading = [&](EntityType type, std::int64_t uid, TargetType march = TargetType::ViewAttackRally) {
    const auto target = std::make_shared<TargetInfo>();
    target->type = march;
    target->entity = EntityForTest(type, "target", {5, 5}, uid);
    MarchBuilderRewardsProperties props;
    props.targetInfo = target;
    props.rewardsMode = MarchBuilder::RewardsMode::Rewards;  // chosen for another target
    // A fresh parent for each call keeps the search below from finding the header of an earlier
    // target.
    SceneObject* parent = Create("Parent");
    ViewContext::RenderHierarchy(ViewContext::Element<MarchBuilderRewardsView>("View", std::move(props)), parent,
                                 {{"continentContext", context}});
    // The prefab need not be there at once, so this waits until the label exists and then runs two
    // more frames before the text is read.
    EXPECT_TRUE(Until([&] { return parent->Find("View/MarchBuilderRewardsWidget/HeaderLabel") != nullptr; }));
    game.RunFrames(2);
    return TextOf(*parent, "HeaderLabel");
  };
  EXPECT_EQ(heading(EntityType::Base, CombatInstanceData::UID_NPC),
            Hux::Localizer::GetString("ID_UI_NPC_RALLY_ATTACK_LOOT_HEADER"));
  EXPECT_EQ(heading(EntityType::Base, 77, TargetType::ReinforceBase),
            Hux::Localizer::GetString("ID_NO_STEALABLE_RESOURCES"));
  EXPECT_EQ(heading(EntityType::Army, 77, TargetType::ViewHarvestRally),
            Hux::Localizer::GetString("ID_UI_HARVEST_RALLY_REWARDS_HEADER"));
}

TEST_F(MarchRewardsTest, LootPileGrowsWithTheHarvest) {
  const DataForTest numbers{
      {"world_harvesting.json", R"({"visualLootThreshold": [10, 50, 200], "rarityPerTier": [0, 1]})"},
      {"WorldHarvestables.json", R"({"grove": {"id": "grove", "factionData": {
          "Tehlani": {"type": "Wood", "reward": {}}, "Kovant": {"reward": {}}}}})"}};
  auto army = Army("army", 77, 1);
  army->harvestData.emplace();
  army->harvestData->harvestableId = "grove";
  // 1000 units in 1,000,000 ms make one unit per second, which lets the test turn an amount into a
  // time.
  army->harvestData->initialQuantity = 1000;
  army->harvestData->initialDuration = 1'000'000;
  army->harvestData->endTS = context->clock().GetTime() + army->harvestData->initialDuration;
  SceneObject* map = SceneObject::Create("Map");
  const auto pileAt = [&](std::int32_t collected) {
    // Moves the end instead of the clock: with 200 units collected, 800 are left, so the harvest
    // ends 800,000 ms from now.
    army->harvestData->endTS = context->clock().GetTime() + (1000 - collected) * 1000;
    NoxTimeManager::Instance().OnHuxTick();
    std::string shownName;
    // The last active name wins, so the highest stage is returned if several are active at once.
    for (const char* name : {"loot_1", "loot_2", "loot_3"}) {
      if (Hux::Util::GetObjectExactMatch(map, name)->IsActive()) shownName = name;
    }
    return shownName;
  };
  using ReactiveViewLayer::ViewContext;
  // The prefab is loaded synchronously because pileAt looks up its objects right away, without
  // running frames first.
  ViewContext::RenderHierarchy(ViewContext::Element<LootCollectionComponent>("Pile", {.tier = 1, .entity = army},
                                                                             ViewContext::Flags::LoadPrefabSync),
                               map, {{"continentContext", context}});
  // A threshold must be exceeded, not just reached: 10 shows nothing yet and 11 shows the first
  // pile. In the same way 200 still shows the second pile and 201 the third.
  EXPECT_EQ(pileAt(10), "");
  EXPECT_EQ(pileAt(11), "loot_1");
  EXPECT_EQ(pileAt(200), "loot_2");
  EXPECT_EQ(pileAt(201), "loot_3");
}

}  // namespace
