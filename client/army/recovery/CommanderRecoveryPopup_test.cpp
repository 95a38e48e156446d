/*
 * Drives the recovery popup with commander records pushed through CommanderManager, as game
 * updates would arrive, and reads the outcome from the components in the window's scene. The
 * fixture prepares rules, managers and two hurt commanders; a test then opens the popup, lets it
 * settle, and pushes further records or taps. The first test follows the selection, the list and
 * the slots through a whole recovery, and the second checks that a tap right after a change of
 * selection is ignored.
 */
#include "client/army/recovery/CommanderRecoveryPopup.h"

#include <gmock/gmock.h>

#include "client/core/data/JSON.h"
#include "client/core/runtime/Time.h"
#include "client/fx/FloatingTextManager.h"
#include "client/region/BaseManager.h"
#include "client/rules/data/DataForTest.h"
#include "client/sdk/rewards/BuffsManager.h"
#include "client/ui/items/PlayerGoodsTest.h"
#include "client/ui/kit/QueltWindowLayer.h"

namespace {

using testing::ElementsAre;

// A hospital with two beds, and Ada and Bo, who are hurt.
struct CommanderRecoveryTest : PlayerGoodsTest {
  // The rules member is initialised before this body runs, so the configuration is already in
  // place when the managers are added and the records pushed.
  CommanderRecoveryTest() {
    Hux::Zentro::Hub& hub = *Hux::Zentro::Hub::Instance();
    hub.AddManager<BaseManager>()->Async("baseUpdated", Hux::JSON::Parse(R"({"baseId": "b1"})"));
    hub.AddManager<Hux::Zentro::BuffsManager>();
    Push(R"([{"_id": "1", "commanderId": "ada", "level": 2, "health": 0.5},
             {"_id": "2", "commanderId": "bo", "level": 3, "health": 0.2}])");
  }
  static void Push(const std::string& records) {
    Hux::Zentro::Hub::Find<CommanderManager>()->Async("update", Hux::JSON::Parse(records));
  }
  // Needs an open popup, as the result of Peek is dereferenced without a check.
  engine::SceneObject& Window() { return windows->Peek(QueltWindowLayer::Popup())->window->Owner(); }
  std::vector<CommanderListCard*> Cards() { return Hux::Util::FindAllComponents<CommanderListCard>(&Window()); }
  std::vector<std::string> Listed() {
    std::vector<std::string> ids;
    for (const auto* card : Cards()) ids.push_back(card->commanderId);
    return ids;
  }
  // The selection indicator is a child of the chosen card, so its parent tells who is selected.
  // The name is matched by prefix, which allows for a suffix on the created object. Returns an
  // empty string if no card has the indicator.
  std::string Chosen() {
    for (auto* card : Cards()) {
      for (const auto& part : card->Owner().Children()) {
        if (part->Name().starts_with("Selection")) return card->commanderId;
      }
    }
    return "";
  }
  // Returns the commander in each recovery slot.
  std::vector<std::string> RecoveringCommanders() {
    std::vector<std::string> ids;
    for (auto* slot : Hux::Util::FindAllComponents<RecoverySlotWidget>(&Window())) {
      const auto* widget = slot->Owner().GetInChildren<CommanderWidget>();
      // A hidden widget counts as an empty slot, so finding the component is not enough.
      ids.push_back(widget && widget->Owner().IsActiveInHierarchy() ? widget->CommanderId : "");
    }
    return ids;
  }

  const DataForTest rules{
      {"Commanders.json", R"({"ada": {"id": "ada", "classId": "Scout"}, "bo": {"id": "bo", "classId": "Scout"},
                              "cy": {"id": "cy", "classId": "Scout"}})"},
      {"CommanderClasses.json", R"({"Scout": {"id": "Scout", "icon": "icn_attack_01"}})"},
      {"CommanderHealing.json", R"({"all": {"id": "all", "minLevel": 0, "maxLevel": 9, "recoverySeconds": 100}})"},
      {"commanderHealing.json", R"({"DurationCurve": [{"x": 0, "y": 1}, {"x": 1, "y": 0}]})"},
      {"rush_costs.json", R"({"CostCurves": {"CommanderRecovery": [{"t": 1, "cost": 5}, {"t": 7200, "cost": 120}]}})"},
      {"global_values.json", R"({"RecoverySlotMax": 2})"}};
};

TEST_F(CommanderRecoveryTest, SelectionStaysWhileCommanderIsListed) {
  CommanderRecoveryPopup::Open("bo");
  Settle();
  EXPECT_THAT(Listed(), ElementsAre("bo", "ada"));
  EXPECT_EQ(Chosen(), "bo");
  TapOn(Cards()[1]->Owner());
  EXPECT_EQ(Chosen(), "ada");
  // The push names cy alone, yet bo and ada stay listed: an update adds to the known records and
  // does not replace the set.
  Push(R"([{"_id": "3", "commanderId": "cy", "level": 9, "health": 0.9}])");
  // This order fits descending levels 9, 3 and 2; the health values 0.9, 0.2 and 0.5 would not
  // give it.
  EXPECT_THAT(Listed(), ElementsAre("cy", "bo", "ada"));
  EXPECT_EQ(Chosen(), "ada") << "ada must stay selected when others move ahead of her in the list";

  // The end is 60 s ahead in milliseconds; the clock is later moved by 61 s, which is just past
  // it.
  const std::string end = std::to_string(Hux::Time::NowMS() + 60'000);
  Push(R"([{"_id": "1", "commanderId": "ada", "level": 2, "health": 0.5, "recoverySlot": 2, "recoverySeconds": 90,
            "recoveryEndTS": )" +
       end + "}]");
  EXPECT_THAT(Listed(), ElementsAre("cy", "bo"));
  // The duration curve falls from 1 to 0, so cy with health 0.9 recovers sooner than bo with 0.2.
  EXPECT_EQ(Chosen(), "cy") << "the commander with the shortest recovery must be selected next";
  // Slot numbers in the records count from 1, so recoverySlot 2 is the second entry here.
  EXPECT_THAT(RecoveringCommanders(), ElementsAre("", "ada"));
  game.RunFrames(90);
  EXPECT_TRUE(StopsAllocating()) << "a running recovery timer must not allocate in every frame";

  Hux::Time::SetNow(Hux::Time::Now() + 61);  // the recovery ends while the window is open
  game.RunFrames(3);
  EXPECT_THAT(RecoveringCommanders(), ElementsAre("", ""));
  // No new record arrives after the end, and ada's last one still has health 0.5, so the popup
  // must conclude from the end time that she is healed.
  EXPECT_THAT(Listed(), ElementsAre("cy", "bo")) << "a healed commander must not return to the list";
}

TEST_F(CommanderRecoveryTest, SecondTapOfADoubleTapIsNotForTheNextCommander) {
  // The tap helper below dereferences the manager's instance, so it has to exist before the first
  // tap.
  FloatingTextManager::Initialize();
  ASSERT_TRUE(Until([] { return FloatingTextManager::Instance(); }));
  CommanderRecoveryPopup::Open("bo");
  Settle();
  // Taps the button, and returns whether it reacts: it says that no bed is free, because none is unlocked.
  const auto tap = [this] {
    const engine::SceneObject& texts = *FloatingTextManager::Instance()->GetContainer();
    const std::size_t before = texts.ChildCount();
    Hux::Util::FindComponentUnder<CTAButton>(&Window(), "ButtonAnchor")->TriggerOnClick();
    return texts.ChildCount() > before;
  };
  EXPECT_TRUE(tap());
  const std::string end = std::to_string(Hux::Time::NowMS() + 60'000);
  // Bo moves into a slot and leaves the list, which hands the selection to ada without a tap on
  // her card.
  Push(R"([{"_id": "2", "commanderId": "bo", "level": 3, "health": 0.2, "recoverySlot": 2, "recoverySeconds": 90,
            "recoveryEndTS": )" +
       end + "}]");
  EXPECT_EQ(Chosen(), "ada");
  // The button now stands for ada, but this tap follows the change at once and must do nothing; 40
  // frames later the same tap works.
  EXPECT_FALSE(tap());
  game.RunFrames(40);
  EXPECT_TRUE(tap());
}

}  // namespace
