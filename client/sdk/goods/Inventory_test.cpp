/*
 * Checks how the item counts combine uses in the game, pushed updates and replies to requests. The
 * fixture logs in with 5 of a and 1 of b, and the clerk writes each notification down as text.
 * Holding replies back lets a test act while a request is still open.
 */
#include <gmock/gmock.h>

#include "client/sdk/goods/InventoryManager.h"
#include "client/sdk/hub/FixedRepliesTest.h"

namespace Hux::Zentro {
namespace {

using testing::ElementsAre;

// Records all notifications.
struct Clerk : InventoryListener {
  std::vector<std::string> heard;
  void OnInventoryUpdated(std::string_view item, std::int32_t quantity) override { Note("used", item, quantity); }
  void OnInventoryUpdated(const std::map<std::string, std::int32_t>& items) override {
    for (const auto& [item, count] : items) Note("now", item, count);
  }
  void OnInventorySynced(std::int32_t) override { heard.push_back("synced"); }
  void OnInventoryItemsAdded(std::int32_t, const engine::Json& items) override { heard.push_back(items.ToText()); }
  void OnInventoryPurchaseFailed(std::int32_t) override { heard.push_back("too poor"); }
  void Note(const char* what, std::string_view item, std::int32_t count) {
    heard.push_back(fmt::format("{} {} {}", what, item, count));
  }
  // Empties the record too, so the next check sees just what came after this call.
  std::vector<std::string> Take() { return std::exchange(heard, {}); }
};

struct InventoryTest : FixedRepliesTest {
  // The listener and the login data have to be set before Login, because Initialize and Connect
  // read them.
  InventoryTest() {
    config.InventoryConfig.Listener = clerk;
    config.GameComponents = {CreateManager<InventoryManager>};
    loginData = JSON::Parse(R"({"inventory": {"a": 5, "b": 1}})");
    Login();
    inventory = Hub::Instance()->GetManager<InventoryManager>();
  }
  void Push(const char* payload) { inventory->Async("Update", JSON::Parse(payload)); }

  std::shared_ptr<Clerk> clerk = std::make_shared<Clerk>();
  InventoryManager* inventory = nullptr;
};

TEST_F(InventoryTest, SettlesPendingUses) {
  EXPECT_THAT(clerk->Take(), ElementsAre("synced"));
  EXPECT_TRUE(inventory->UseInGame("a", 2));
  EXPECT_FALSE(inventory->UseInGame("a", 4));
  EXPECT_EQ(inventory->GetCount("a"), 3);
  // The stored count falls from 5 to 3, which settles the 2 pending uses, so the visible count
  // stays 3.
  Push(R"({"item": "a", "quantity": 3})");
  EXPECT_EQ(inventory->GetCount("a"), 3);
  EXPECT_THAT(clerk->Take(), ElementsAre("used a 2")) << "a count that the player saw already must not be reported";

  inventory->UseInGame("a", 2);
  // The last two updates are invalid, one by its quantity and one by its absent item name, and
  // must not stop the others. The unchanged b is still reported, because a changed.
  Push(R"([{"item": "a", "quantity": 9}, {"item": "b", "quantity": 1}, {"item": "b", "quantity": -1}, {}])");
  EXPECT_EQ(inventory->GetCount("a"), 7) << "a gain must not settle a pending use";
  EXPECT_THAT(clerk->Take(), ElementsAre("used a 2", "now a 9", "now b 1"));
  Push(R"({"item": "a", "quantity": 6})");
  EXPECT_EQ(inventory->GetCount("a"), 6);

  // The gain is pending as -3, so 6 stored show as 9. The update to 8 settles 2 of it, and 8 plus
  // the remaining 1 is 9 again.
  inventory->UseInGame("a", -3);
  EXPECT_EQ(inventory->GetCount("a"), 9);
  Push(R"({"item": "a", "quantity": 8})");
  EXPECT_EQ(inventory->GetCount("a"), 9);
}

TEST_F(InventoryTest, SendsOneRequestAtATime) {
  clerk->Take();
  TakeCalls();
  Reply("/inventory/add", JSON::Parse(R"({"a": 6})"));
  ReplyWithError("/inventory/purchase", "nsf");
  HoldReplies("/inventory/add");
  const std::int32_t first = inventory->AddItem("a", 1);
  const std::int32_t second = inventory->PurchaseItems({{"b", 1}}, 50);
  EXPECT_EQ(second, first + 1);
  Until(world, [&] { return !Calls("/inventory/add").empty(); });
  // Gives the purchase some frames in which it could wrongly be sent while the add has no reply.
  world.RunFrames(3);
  EXPECT_TRUE(Calls("/inventory/purchase").empty());
  HoldReplies("");
  const auto wait = inventory->Wait(second);
  EXPECT_TRUE(Until(world, [&] { return clerk->heard.size() == 2; }));
  EXPECT_THAT(clerk->Take(), ElementsAre(R"({"a":6})", "too poor"));
  EXPECT_EQ(inventory->GetCount("a"), 6);
  EXPECT_EQ(inventory->GetCount("b"), 1);
  // A purchase that the player cannot pay must not put the manager into the Error state.
  EXPECT_EQ(inventory->State(), SubSystemState::Connected);
}

TEST_F(InventoryTest, KeepsItemsUsedWhileSyncing) {
  Reply("/inventory", JSON::Parse(R"({"a": 4, "b": 1})"));
  HoldReplies("/inventory");
  inventory->UseInGame("a", 1);
  inventory->OnEnteredForeground();
  EXPECT_TRUE(Until(world, [&] { return !Calls("/inventory").empty(); }));
  // These uses come after the request was sent, so the reply of a 4, b 1 includes just the first
  // use of a. They must stay pending, which gives 2 and 0.
  inventory->UseInGame("a", 2);
  inventory->UseInGame("b", 1);
  clerk->Take();
  HoldReplies("");
  EXPECT_TRUE(Until(world, [&] { return !clerk->heard.empty(); }));
  EXPECT_EQ(inventory->GetCount("a"), 2);
  EXPECT_EQ(inventory->GetCount("b"), 0);
  Push(R"([{"item": "a", "quantity": 2}, {"item": "b", "quantity": 0}])");
  EXPECT_EQ(inventory->GetCount("a"), 2);
}

TEST_F(InventoryTest, IgnoresRepliesToEarlierSession) {
  HoldReplies("/inventory");
  inventory->Sync();
  Until(world, [&] { return !Calls("/inventory").empty(); });
  // The held reply belongs to the connection that Disconnect replaces, so releasing it must not
  // notify anyone.
  inventory->Disconnect(true);
  clerk->Take();
  HoldReplies("");
  world.RunFrames(20);
  EXPECT_TRUE(clerk->Take().empty());
  Reply("/inventory", JSON::Parse(R"({"c": 2})"));
  inventory->Sync();
  EXPECT_TRUE(Until(world, [&] { return inventory->GetCount("c") == 2; }))
      << "requests of an ended session must not hold up new ones";
}

}  // namespace
}  // namespace Hux::Zentro
