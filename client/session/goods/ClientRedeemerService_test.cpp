/*
 * Checks that costs and rewards written as strings change the player's balances, or leave them
 * alone when one part is refused. Apply parses both strings into a payload, hands it to the
 * service and turns an exception into its text, so a table of cases can compare errors as well as
 * balances. Purse reads the balances back. The other tests watch the order of inventory changes
 * and cover how cost strings are parsed and retyped.
 */
#include "client/session/goods/ClientRedeemerService.h"

#include <gmock/gmock.h>

#include "client/session/goods/RedeemerUtil.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"
#include "client/session/PlayerTest.h"
#include "client/ui/items/LocalItemUtils.h"
#include "engine/core/RecordReader.h"

namespace {

using testing::HasSubstr;

struct ClientRedeemerServiceTest : PlayerTest {
  ClientRedeemerServiceTest() {  // the player has 50 wood, 50 sc and 99 hc
    config.InventoryConfig.Listener = std::make_shared<WYL::NoxInventoryListener>();
    Login();
  }

  // Applies costs and rewards. Returns the error, or an empty string.
  static std::string Apply(std::string_view spends, std::string_view redeems) {
    RedeemerPayload payload;
    // Without the local player's uid the service would ignore the payload, with no error to show
    // for it.
    payload.uid = LocalPlayerUtils::uid();
    payload.spends = RedeemerObject::FromRedeemerString(spends);
    payload.redeems = RedeemerObject::FromRedeemerString(redeems);
    try {
      ClientRedeemerService::Instance().RedeemAndSpend(payload);
    } catch (const std::exception& error) {
      return error.what();
    }
    return "";
  }
  static std::string Purse() {
    return fmt::format("{} {} {}", LocalItemUtils::GetItemCount("wood"), LocalItemUtils::GetItemCount("sc"),
                       LocalItemUtils::GetItemCount("hc"));
  }
};

TEST_F(ClientRedeemerServiceTest, GivesAndTakesAllOrNothing) {
  struct Case {
    // The default purse is what the first two cases leave: 50 - 20 = 30 wood, 50 + 5 = 55 sc and
    // 99 + 1 = 100 hc, then 30 - 60 + 40 = 10 wood. The cases share one player, so their order
    // matters.
    const char *spends, *redeems = "", *expectedError = "", *purse = "10 55 100";
  };
  const Case cases[] = {
      {.spends = "inv:wood:20", .redeems = "inv:sc:5,res:hc:1", .purse = "30 55 100"},
      {.spends = "inv:wood:60", .redeems = "inv:wood:40"},  // the player needs only the difference
      {.spends = "res:hc:10,inv:wood:99",
       .redeems = "inv:sc:5",
       .expectedError = "VerifySpend failed for type=inv data=wood"},
      {.spends = "res:hc:60,res:hc:60", .expectedError = "VerifySpend failed for type=res data=hc"},
      {.spends = "res:hc:200", .redeems = "res:hc:200", .expectedError = "VerifySpend failed for type=res data=hc"},
      {.spends = "inv:wood:-5", .expectedError = "VerifySpend failed for type=inv data=wood"},
      {.spends = "res:hc:-5", .expectedError = "RES Spend must be a positive integer"},
      {.spends = "inv:wood:5", .redeems = "res:hc:0", .expectedError = "RES REDEEM must be a positive integer"},
      {.spends = "inv:wood:5", .redeems = "chest:c1:1", .expectedError = "Redeemer not found for type: chest"},
      {.spends = "inv:wood:5", .redeems = "shrd::1", .expectedError = "'Data' field for shrd redeemer cannot be empty"},
      {.spends = "uu:bow:1", .expectedError = "VerifySpend failed for type=uu data=bow"},
      {.spends = "gs:box:1", .redeems = "buff:fast:1,cmdr:scout:1"},  // the backend handles these
  };
  for (const auto& [spends, redeems, expectedError, purse] : cases) {
    // Compares part of the message, because the one about the 'Data' field goes on after the words
    // in the table.
    EXPECT_THAT(Apply(spends, redeems), HasSubstr(expectedError)) << spends << " for " << redeems;
    EXPECT_EQ(Purse(), purse) << spends << " for " << redeems;
  }
}

TEST_F(ClientRedeemerServiceTest, ItemsAreGivenBeforeOthersAreTaken) {
  std::string changes;
  // The event reports how many were used, so a gain arrives as a negative number. Flipping the
  // sign makes "wood 1" mean one gained.
  const engine::Action<std::string_view, std::int32_t> note = [&](std::string_view item, std::int32_t used) {
    changes += fmt::format("{} {} ", item, -used);
  };
  WYL::NoxInventoryListener::OnInventoryChange += note;
  EXPECT_EQ(Apply("inv:sc:4", "inv:wood:1"), "");
  EXPECT_EQ(Apply("inv:wood:1", "inv:sc:4"), "");
  // The action holds a reference to a local of this test, while the event is static and outlives
  // it.
  WYL::NoxInventoryListener::OnInventoryChange -= note;
  // The two calls swap the items, so the reward coming first both times can't be due to the ids.
  EXPECT_EQ(changes, "wood 1 sc -4 sc 4 wood -1 ");
}

TEST_F(ClientRedeemerServiceTest, TypesOfCostsFollowFromTheirIds) {
  const auto payload =
      RedeemerUtil::CreateRedeemerPayloadFromString("redeemer[inv:hc:5],redeemer[uu:bow:1]", /*isSpends=*/true);
  ASSERT_TRUE(payload);
  EXPECT_EQ(RedeemerObject::ToRedeemerString(payload->spends), "redeemer[res:hc:5],redeemer[uu:bow:1]");
  // The second part has no quantity, so the whole string is rejected, including the valid first
  // part.
  EXPECT_FALSE(RedeemerUtil::CreateRedeemerPayloadFromString("redeemer[res:hc:5],redeemer[res:hc]", true));
  EXPECT_THROW(RedeemerUtil::CreateRedeemerPayloadFromString("redeemer[res:hc:50", true), engine::RecordError);
  EXPECT_THROW(RedeemerUtil::GetTypeForItem("nothing"), std::invalid_argument);
}

}  // namespace
