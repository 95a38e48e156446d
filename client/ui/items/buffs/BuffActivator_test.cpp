/*
 * Runs the provider, its widgets and the player commands together, from login to expiry. The
 * fixture logs in with one building and builds the header in a bare popup. The test then uses
 * items, presses the buy button and moves the clock, and checks the outcome mainly through the
 * texts visible in the slots.
 */
#include <gmock/gmock.h>

#include "client/core/runtime/Util.h"
#include "client/region/HomeBaseTest.h"
#include "client/startup/UiSetup.h"
#include "client/ui/items/buffs/BuffActivatorISDP.h"

namespace {

using testing::ElementsAre;

// A building with two free slots, a locked one, and one for 50 pearls.
struct BuffActivatorTest : HomeBaseTest {
  void SetUp() override {
    // Login works with this data, so all of it has to be set before.
    loginData.Set("bases", Hux::JSON::Parse(R"([{"baseId": "b1", "uid": 7, "buildingData": [
        {"entityId": "totem", "buildingConfigId": "totem_01", "level": 1, "pos": {"px": 2, "py": 2}}]}])"));
    loginData.Set("buffs_set", Hux::JSON::Parse(R"({"userBuffs": {
        "bld_buff_unlock": {"valueType": "abs", "value": 1, "hasDuration": false},
        "bld_hc_buff_unlock": {"valueType": "abs", "value": 1, "hasDuration": false}, "haste": {}}})"));
    loginData.Set("inventory", Hux::JSON::Parse(R"({"song": 9})"));
    Login();
    provider = std::make_shared<BuffActivatorISDP>(At("totem"));
    engine::SceneObject::Create("ProgressAnchor", popup);
    provider->InitUI(*popup);
  }
  void TearDown() override { provider->Teardown(); }

  // Translates the exception that OnSelected throws when no slot is free into false. Nothing is
  // bought here, so the price check is skipped.
  bool Use() {
    try {
      provider->OnSelected(*WorldRulesFacade::Instance().GetItemConfig("song"), /*needsBuy=*/false);
      return true;
    } catch (const std::runtime_error&) {
      return false;
    }
  }
  // The expected lists depend on the order of the widgets: the three free slots come first, then
  // the paid one.
  std::vector<BuffSlotWidget*> Widgets() const {
    std::vector<BuffSlotWidget*> all;
    popup->GetAllInChildren(all);
    return all;
  }
  // Returns the texts that the slots show.
  std::vector<std::string> Slots() {
    // Applies a changed clock. Within the same second this does nothing, so the texts then show
    // what events have updated.
    provider->UpdateDataProvider();
    std::vector<std::string> shown;
    for (BuffSlotWidget* slot : Widgets()) {
      // Each state of a slot shows one of these labels, so four slots give four texts.
      for (const char* name : {"TextLabel", "CostText", "LockText"}) {
        const auto* label = Hux::Util::FindComponent<toolkit::Label>(&slot->Owner(), name);
        if (label->Owner().IsActiveInHierarchy()) shown.push_back(label->Text());
      }
    }
    return shown;
  }
  void Rent() {
    for (BuffSlotWidget* slot : Widgets()) {
      auto* button = Hux::Util::GetObjectExactMatch(&slot->Owner(), "BuyButton");
      // Hidden buttons are skipped, so only slots that are currently offered get rented. The
      // handler ignores its argument, hence the null.
      if (button->IsActiveInHierarchy()) toolkit::Listener::Get(*button).onClick(nullptr);
    }
  }

  std::shared_ptr<BuffActivatorISDP> provider;
  engine::SceneObject* popup = engine::SceneObject::Create("Popup");
  // Members are initialized before SetUp runs, so these tables are in place before the login.
  const DataForTest songs{
      {"Items.json", R"({"song": {"id": "song", "type": 5, "faction": "All"}})"},
      {"Consumables.json", R"({"song": {"id": "song", "tags": "buff", "duration": 600,
                                        "buffs": [{"type": "buff", "data": "haste"}]}})"},
      {"BuildingConfigs.json", R"({"totem_01": {
        "id": "totem_01", "Level": 1, "BuildingType": "BuffActivatorTehlani", "BuildingClass": "buffactivator",
        "Buffs": [{"type": "buff", "data": "bld_buff_unlock", "quantity": 3},
                  {"type": "buff", "data": "bld_hc_buff_unlock", "quantity": 1}]}})"},
      {"escalating_costs.json", "{}"},
      {"rush_costs.json", "{}"},
      {"global_values.json", R"({"BuffActivatorPaidSlotCost": [50, 100], "BuffActivatorPaidSlotDuration": 86400})"}};
};

TEST_F(BuffActivatorTest, ItemsFillTheSlotsThatThePlayerHas) {
  EXPECT_THAT(Slots(), ElementsAre("ID_UI_UNLOCKED", "ID_UI_UNLOCKED", "ID_UI_LOCKED", "50"));
  EXPECT_TRUE(Use());
  EXPECT_TRUE(Use());
  // Free slots 0 and 1 are taken, the third is locked, and the paid one is not rented yet.
  EXPECT_FALSE(Use()) << "a slot that is not rented must not accept an item";
  Rent();
  EXPECT_THAT(Slots(), ElementsAre("ID_song", "ID_song", "ID_UI_LOCKED", "ID_ACTIVE"));
  // The rent was 50, so the player started with 99.
  EXPECT_EQ(LocalPlayerUtils::hc(), 49);
  EXPECT_TRUE(Use());
  EXPECT_FALSE(Use());
  // Three of the 9 songs were used; the refused attempts cost nothing.
  EXPECT_EQ(LocalPlayerUtils::GetInventoryCount("song"), 6);
  EXPECT_THAT(Slots(), ElementsAre("ID_song", "ID_song", "ID_UI_LOCKED", "ID_song"));

  // 1000 seconds are more than the song's 600 but less than the rent's 86400.
  Hux::Time::SetNow(Hux::Time::Now() + 1000);  // the items expire before the rent
  EXPECT_THAT(Slots(), ElementsAre("ID_UI_UNLOCKED", "ID_UI_UNLOCKED", "ID_UI_LOCKED", "ID_ACTIVE"));
  // Now 91000 seconds have passed in total, so the rent is over too and the slot is offered at the
  // first price again.
  Hux::Time::SetNow(Hux::Time::Now() + 90'000);
  EXPECT_THAT(Slots(), ElementsAre("ID_UI_UNLOCKED", "ID_UI_UNLOCKED", "ID_UI_LOCKED", "50"));
}

}  // namespace
