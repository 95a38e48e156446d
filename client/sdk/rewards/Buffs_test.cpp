/*
 * Runs the buffs manager on fixed login data and push messages and checks what its queries and
 * events report. The fixture logs in with two active buffs, `slot` and `rush`, in this order, and
 * with a small catalog that supplies what they lack. Tests then change the list with Push, which
 * hands a message straight to Async. `updates` counts the OnBuffsUpdated calls after the login.
 */
#include <gmock/gmock.h>

#include "client/sdk/goods/RedeemerItem.h"
#include "client/sdk/hub/FixedRepliesTest.h"
#include "client/sdk/rewards/BuffsManager.h"

namespace Hux::Zentro {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Keeps the order, so comparisons with ElementsAre check the order of the buffs as well.
std::vector<std::string> IdsOf(const BuffList& buffs) {
  std::vector<std::string> ids;
  for (const auto& buff : buffs) ids.push_back(buff->id);
  return ids;
}

struct BuffsTest : FixedRepliesTest {
  BuffsTest() {
    config.GameComponents = {CreateManager<BuffsManager>};
    // Must be set before Login. The group `odd` is a number instead of an object, and the login
    // has to cope with it.
    loginData = JSON::Parse(R"({
      "buffs_config": {"groupings": {"shown": {"active_display": true}, "odd": 1}},
      "buffs_set": {
        "globalBuffs": {"rush": {"valueType": "pct", "value": 10, "buffType": "timer", "group": "shown",
                                 "loc_name": "Rush", "p": {"filterType": "craft", "none": null}}},
        "userBuffs": {"slot": {"valueType": "abs", "value": 1}, "title": {"valueType": "str", "valueStr": "Sir"}}},
      "buffs": {"activeBuffs": [{"id": "slot", "c": 2, "value": 9}, {"id": "rush", "c": 3, "s": {"shop": 2.9}}]}
    })");
    Login();
    buffs = Hub::Instance()->GetManager<BuffsManager>();
    buffs->OnBuffsUpdated += [this] { ++updates; };
  }
  void Push(const char* message, const std::string& payload) { buffs->Async(message, JSON::Parse(payload)); }

  BuffsManager* buffs = nullptr;
  int updates = 0;
};

TEST_F(BuffsTest, TakeMissingDataFromTheCatalog) {
  const BuffList rush = buffs->GetActiveBuffsForId("rush");
  ASSERT_EQ(rush.size(), 1u);
  EXPECT_EQ(rush[0]->localizedName, "Rush");
  EXPECT_EQ(rush[0]->GetParamValue("filterType"), "craft");
  EXPECT_EQ(rush[0]->scope, Buff::Scope::Unknown);
  EXPECT_EQ(buffs->GetBuffDetails("rush")->scope, Buff::Scope::Global);
  // The login data says 2.9; the fraction is cut off.
  EXPECT_THAT(*rush[0]->sources, ElementsAre(std::pair("shop", 2)));
  EXPECT_EQ(buffs->GetBuffAmount(rush, 250), 75);
  // Without the 2 from the shop, 1 of 3 is left, which gives 10% of 250.
  EXPECT_EQ(buffs->GetBuffAmount(rush, 250, [](std::string_view source) { return source != "shop"; }), 25);
  // The record's value 9 has no type, so the catalog's 1 counts, times the quantity 2.
  EXPECT_EQ(buffs->GetBuffAmount(buffs->GetActiveBuffsForId("slot"), 1), 2) << "a value without a type must be ignored";
  EXPECT_EQ(buffs->GetBuffAmount(rush, -1), -1) << "amounts must be rounded down";
  EXPECT_THAT(buffs->GetActiveBuffsForId("nobody's"), IsEmpty());
}

TEST_F(BuffsTest, AreFoundByTypeGroupAndParameters) {
  EXPECT_THAT(IdsOf(buffs->FindBuffs("")), ElementsAre("slot", "rush"));
  EXPECT_THAT(IdsOf(buffs->FindBuffs("timer", {{"filterType", "craft"}}, "shown")), ElementsAre("rush"));
  EXPECT_THAT(buffs->FindBuffs("timer", {{"filterType", "craft"}, {"filter", "mill"}}), IsEmpty());
  EXPECT_THAT(IdsOf(buffs->FindBuffs("", {{"filter", ""}})), ElementsAre("slot", "rush")) << "unset must equal empty";
  // If the empty value were compared, `rush` would drop out, because its filterType is craft.
  EXPECT_EQ(buffs->FindBuffs("timer", "filterType", "").size(), buffs->FindBuffs("timer").size());
  // `slot` has no group and is therefore not displayable.
  EXPECT_THAT(IdsOf(buffs->GetDisplayableBuffs(uid)), ElementsAre("rush"));
  EXPECT_THAT(buffs->FindBuffs(uid + 1, ""), IsEmpty());

  // The record has no sources, so it replaces `rush` although that one has some.
  Push("update-buffs", R"([{"id": "rush", "modeAvail": ["combat", "world"]}])");
  const std::vector<std::string> modes = {"world"};
  EXPECT_THAT(IdsOf(buffs->FindBuffsForModes(modes, "")), ElementsAre("slot", "rush"));
  EXPECT_THAT(IdsOf(buffs->FindBuffsForModes({}, "")), ElementsAre("slot"));
}

TEST_F(BuffsTest, AreMergedAndReducedBySource) {
  std::vector<int> removed;
  buffs->OnBuffRemoved += [&](const Buff* buff) { removed.push_back(buff ? buff->quantity : -1); };
  // The capitals check that the case of a message doesn't matter. The quantities of `rush` add up
  // to 3 + 4 = 7, while the shop's share becomes the pushed 1.
  Push("Add-Buffs", R"([{"id": "rush", "c": 4, "s": {"shop": 1, "season": 3}}, {"id": "slot", "c": 5}])");
  const auto rush = buffs->GetActiveBuffsForId("rush").at(0);
  EXPECT_EQ(rush->quantity, 7);
  EXPECT_THAT(*rush->sources, ElementsAre(std::pair("season", 3), std::pair("shop", 1)));
  EXPECT_EQ(buffs->GetActiveBuffsForId("slot").size(), 2u) << "buffs without sources must not be merged";
  EXPECT_EQ(updates, 1);

  // No `slot` has the quantity 4, so the first record reports null, noted as -1. Taking 2 from
  // season leaves 7 - 2 = 5. The last record uses up the remaining sources, which removes `rush`,
  // but gift isn't found, so null is reported again.
  Push("remove-buffs", R"([{"id": "slot", "c": 4}, {"id": "slot", "c": 5}, {"id": "rush", "s": {"season": 2}},
                           {"id": "rush", "s": {"shop": 1, "season": 1, "gift": 1}}])");
  EXPECT_THAT(removed, ElementsAre(-1, 5, 5, -1));
  EXPECT_THAT(IdsOf(buffs->FindBuffs("")), ElementsAre("slot"));
}

TEST_F(BuffsTest, AreUpdatedBySource) {
  const std::string extra = fmt::format(R"("id": "rush", "e": {}, "s": {{"site": 1}})", Time::Now() + 100);
  // The expiry differs from that of the first `rush`, so the two aren't merged.
  Push("add-buffs", "[{" + extra + "}]");
  // Replaces only the buff with the source site. The one from the shop keeps its 3.
  Push("update-buffs", "[{" + extra + R"(, "c": 5}])");
  const BuffList rush = buffs->GetActiveBuffsForId("rush");
  ASSERT_EQ(rush.size(), 2u);
  EXPECT_EQ(rush[0]->quantity, 3);
  EXPECT_EQ(rush[1]->quantity, 5);
}

TEST_F(BuffsTest, ApplyUntilTheyExpire) {
  const int now = Time::Now();
  Push("add-buffs", fmt::format(R"([{{"id": "slot", "e": {}}}, {{"id": "slot", "e": {}, "hasDuration": false}}])",
                                now + 100, now + 100));
  EXPECT_EQ(buffs->GetActiveBuffsForId("slot").size(), 3u);
  // Indexes 0 and 1 are the buffs from the login.
  EXPECT_EQ(buffs->FindBuffs("")[2]->GetExpiryCountdown(), 100);
  EXPECT_EQ(buffs->FindBuffs("")[3]->GetExpiryCountdown(), -1);
  updates = 0;
  Time::SetNow(now + 100);
  // A buff stops counting in the very second of its expiry: 2 from the login and 1 from the buff
  // without a duration make 3. `rush` adds 10% of 0.
  EXPECT_EQ(buffs->GetBuffAmount(buffs->FindBuffs(""), 0), 3);
  buffs->OnBuffsUpdated += [&] { buffs->AddUserBuffs(uid, {}); };  // listeners may change the list
  // The sweep marks a buff only when the time is past its expiry, so now + 100 would not be
  // enough.
  Time::SetNow(now + 110);
  world.RunFrames(25);
  EXPECT_EQ(updates, 1);
}

TEST_F(BuffsTest, AreCreatedFromRewards) {
  const BuffList newBuffs =
      buffs->RedeemersToBuffs({{"buff", "slot", 5}, {"buff", "nobody's", 1}, {"buff", "rush", 2}});
  EXPECT_THAT(IdsOf(newBuffs), ElementsAre("slot", "rush"));
  // 5 * 0.4 is 2, but 2 * 0.4 rounds down to 0, so `rush` is dropped.
  const BuffList fewer = buffs->ScaleBuffs(newBuffs, 0.4f);
  ASSERT_THAT(IdsOf(fewer), ElementsAre("slot"));
  EXPECT_EQ(fewer[0]->quantity, 2);
  EXPECT_THAT(buffs->GetBuffStrings({buffs->GetBuffDetails("title")->Instantiate(1)}), ElementsAre("Sir"));
}

}  // namespace
}  // namespace Hux::Zentro
