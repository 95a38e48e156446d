/*
 * Checks growth, spending, versions and buffs on resources parsed from short JSON texts. Growth is
 * tested at explicit times around kStep, so those results do not depend on the clock. Only the
 * buff test logs in, because buffs are looked up for the local player through the hub.
 */
#include "client/sdk/goods/ResourcesStatus.h"

#include <gtest/gtest.h>

#include "client/core/data/JSON.h"
#include "client/core/runtime/Time.h"
#include "client/sdk/goods/ResourcesManager.h"
#include "client/sdk/hub/FixedRepliesTest.h"
#include "client/sdk/rewards/BuffsManager.h"

namespace {

using Hux::Zentro::ResourcesManager;
using Hux::Zentro::ResourcesStatus;
using Hux::Zentro::ResourcesType;

constexpr int kStep = 1'000'000;  // time of the next growth step

// The numbers are passed as text and pasted into the JSON. The maximum is 50 in all cases.
ResourcesType Stamina(std::string_view amount, std::string_view step, std::string_view interval) {
  return {"pve", Hux::JSON::Parse(fmt::format(
                     R"({{"v": {}, "max": 50, "nextGrowthAmount": {}, "nextGrowthTime": {}, "growthInterval": {}}})",
                     amount, step, kStep, interval))};
}

TEST(ResourcesType, GrowsStepByStepUpToItsMaximum) {
  struct Case {
    int after;
    std::int64_t amount;
  };
  // At 3600 seconds, 3600 / 360 + 1 = 11 steps would give 51, which the maximum cuts to 50.
  for (const auto& [after, amount] : {Case{-1, 40}, {0, 41}, {359, 41}, {360, 42}, {3600, 50}}) {
    EXPECT_EQ(Stamina("40", "1", "360").EstimateAmountAt(kStep + after), amount) << after;
  }
  EXPECT_EQ(Stamina("60", "1", "360").EstimateAmountAt(kStep + 999), 60) << "an amount above the maximum must stay";
  // The first step brings 43, and two more of 3 fit below 50, hence 2 * 600 seconds.
  EXPECT_EQ(Stamina("40", "3", "600").GetNextFullGrowthTime(), kStep + 1200);
  EXPECT_EQ(Stamina("40", "0", "600").GetNextFullGrowthTime(), kStep)
      << "without growth, it must be the time of the next step";
  EXPECT_EQ(Stamina("40", "1", "-5").EstimateAmountAt(kStep + 999), 40);
}

TEST(ResourcesType, FallingBalanceSettlesSpending) {
  ResourcesType gems("hc", Hux::JSON::Parse(R"({"v": 100})"));
  gems.UseInGame(30);
  EXPECT_EQ(gems.Amount(), 70);
  // A rise does not settle spending, so the 30 stay deducted from 110.
  gems.Internal_SetAmount(110);
  EXPECT_EQ(gems.Amount(), 80);
  gems.Internal_SetAmount(80);
  EXPECT_EQ(gems.Amount(), 80);
}

TEST(ResourcesStatus, ReportsSpendingOnce) {
  // "ts" matters here: it becomes the next growth time, without which Update would ignore the
  // spending.
  ResourcesStatus status(Hux::JSON::Parse(R"({"hc": {"v": 100, "ts": 1}})"));
  EXPECT_FALSE(status.Update());
  status.GetResource("hc")->UseInGame(30);
  EXPECT_TRUE(status.Update());
  EXPECT_FALSE(status.Update());
}

TEST(ResourcesManager, IgnoresOutdatedUpdates) {
  ResourcesStatus status(Hux::JSON::Parse(R"({"hc": {"v": 5}})"));
  const auto update = [&](std::string_view text) { ResourcesManager::UpdateResource(status, Hux::JSON::Parse(text)); };
  update(R"({"resource": "hc", "balance": 7, "version": 3})");
  update(R"({"resource": "hc", "balance": 9, "version": 2})");
  update(R"({"resource": "nobody's", "balance": 1})");
  EXPECT_EQ(status.GetAmount("hc"), 7);
  EXPECT_EQ(status.GetResource("hc")->Max, ResourcesType::kNoMax);
  // The version equals the stored one and is accepted, and a pushed maximum of 0 is a real limit.
  update(R"({"resource": "hc", "max": 0, "version": 3})");
  EXPECT_EQ(status.GetResource("hc")->Max, 0);
}

struct BuffedResourcesTest : Hux::Zentro::FixedRepliesTest {};

TEST_F(BuffedResourcesTest, GrowAccordingToBuffs) {
  using Hux::Zentro::BuffsManager;
  config.GameComponents = {Hux::Zentro::CreateManager<BuffsManager>};
  Login();
  auto* hub = Hux::Zentro::Hub::Instance();
  // Resources reach their buffs through this pointer of the hub.
  hub->BuffsManager = hub->GetManager<BuffsManager>();
  // The same object is used throughout, so the later results also prove that its cached buffs are
  // reloaded after each change.
  const ResourcesType stamina = Stamina("0", "2", "600");
  EXPECT_EQ(stamina.EstimateAmountAt(kStep + 600), 4);
  const auto add = [&](const char* scope, const char* change) {
    hub->BuffsManager->Async("add-buffs", Hux::JSON::Parse(fmt::format(
                                              R"([{{"id": "b", "buffType": "res", "valueType": "pct", "value": {},
              "p": {{"resType": "pve", "resScope": "{}"}}}}])",
                                              change, scope)));
  };
  add("growth_time_reduce", "-50");
  EXPECT_EQ(stamina.GetNextGrowthTime(), kStep - 300);
  // The interval is now 300 and the first step 300 seconds earlier, so (600 + 300) / 300 + 1 = 4
  // steps of 2 have passed.
  EXPECT_EQ(stamina.EstimateAmountAt(kStep + 600), 8);
  add("growth_amount", "100");
  EXPECT_EQ(stamina.EstimateAmountAt(kStep + 600), 16);
  add("growth_amount", "-900");
  EXPECT_EQ(stamina.EstimateAmountAt(kStep + 600), 0) << "a buff must not turn growth into a loss";
  // Together with the -50 this makes -140 percent: 600 - 840 is below zero, so the interval
  // becomes 0, which means no growth.
  add("growth_time_reduce", "-90");
  EXPECT_EQ(stamina.GetGrowthInterval(), 0);
  using enum Hux::Zentro::ResourcesBuffScope;
  EXPECT_EQ(ResourcesManager::GetBuffs(Any).size(), 4u);
  // Of the four buffs, two have each scope. They all name "pve" and belong to the local player, so
  // the last two queries find none.
  EXPECT_EQ(ResourcesManager::GetBuffsForResource("pve", GrowthAmount).size(), 2u);
  EXPECT_EQ(ResourcesManager::GetBuffsForResource("hc", Any).size(), 0u);
  EXPECT_EQ(ResourcesManager::GetBuffs(uid + 1, Any).size(), 0u);
}

}  // namespace
