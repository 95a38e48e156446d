/*
 * Drives the commander list and its related cards, panels and popups through small JSON rules and
 * pushed commander records, then checks which parts can be seen and what they say. The fixture
 * supplies the shared rules and helpers. Records go through the hub's CommanderManager, so an open
 * view has to pick up changes by itself, while item counts are set before a view is opened or
 * filled. The list's order is read from CommanderInfoWindow3::CommanderIds, which the popup fills
 * and empties again when it closes.
 */
#include <gmock/gmock.h>

#include "client/army/commanders/CommanderInfoWindow3.h"
#include "client/army/commanders/CommanderListPopup.h"
#include "client/army/commanders/CommanderTalentUpgradeWidget.h"
#include "client/army/commanders/HeroProtectedView.h"
#include "client/army/commanders/SetCommanderListCard.h"
#include "client/army/commanders/TalentUpgradeModal.h"
#include "client/core/data/JSON.h"
#include "client/rules/data/DataForTest.h"
#include "client/ui/items/PlayerGoodsTest.h"
#include "client/ui/kit/QueltWindowLayer.h"

namespace {

using Hux::Util::FindComponent;
using Hux::Util::GetObjectExactMatch;
using testing::ElementsAre;
using DetailMode = CommanderWidget::DetailMode;

// Each commander costs 30 shards, but Odd cannot be unlocked, and Wolf is hidden.
struct CommanderListTest : PlayerGoodsTest {
  CommanderListTest() { Create("Views")->Add<ReactiveViewLayer::ViewStateTracker>(); }

  // Takes a JSON array of records. One with an _id already in use updates that commander. The
  // tests leave out fields they don't need, and count on a missing health to mean full health.
  static void Push(const char* records) {
    Hux::Zentro::Hub::Find<CommanderManager>()->Async("update", Hux::JSON::Parse(records));
  }
  // The result is null if the player doesn't own the commander, so callers either push a record
  // first or check it.
  static CommanderWidget::Commander OwnedCommander(const char* id) {
    return Hux::Zentro::Hub::Find<CommanderManager>()->GetFirstCommanderWithCommanderId(id);
  }
  // False covers both a missing part and one that is switched off, either itself or through a
  // parent.
  static bool IsSeen(engine::Component& card, const char* part) {
    const auto* object = GetObjectExactMatch(&card.Owner(), part);
    return object && object->IsActiveInHierarchy();
  }
  // The id must be in the rules below, as the result is dereferenced without a check.
  static const CommanderConfig& Row(const char* id) { return *WorldRulesFacade::Instance().GetCommanderConfig(id); }

  // Odd has no rank row and thus no price. Swift opens at level 2 and Late at level 9. The 4
  // tokens are in Swift's rank 1 row, while the demands for reaching rank 2 (rank 2, training 3,
  // level 6) are in its rank 2 row.
  const DataForTest rules{
      {"Items.json", R"({"sc": {"id": "sc"}, "shrd_ada": {"id": "shrd_ada"}, "shrd_bo": {"id": "shrd_bo"},
                         "shrd_cy": {"id": "shrd_cy"}, "token": {"id": "token"}})"},
      {"Commanders.json", R"({
        "ada": {"id": "ada", "visible": true, "classId": "Scout",
                "talents": [{"talentId": "swift", "unlockLevel": 2}, {"talentId": "late", "unlockLevel": 9}]},
        "bo": {"id": "bo", "visible": true, "classId": "Scout"}, "cy": {"id": "cy", "visible": true, "classId": "Scout"},
        "odd": {"id": "odd", "visible": true, "classId": "Scout"}, "wolf": {"id": "wolf", "classId": "Scout"}})"},
      {"CommanderClasses.json", R"({"Scout": {"id": "Scout", "icon": "icn_attack_01"}})"},
      {"CommanderRanks.json", R"({
        "ada0": {"id": "ada0", "commanderId": "ada", "costData": [{"type": "inv", "data": "shrd_ada", "quantity": 30}]},
        "bo0": {"id": "bo0", "commanderId": "bo", "costData": [{"type": "inv", "data": "shrd_bo", "quantity": 30}]},
        "cy0": {"id": "cy0", "commanderId": "cy", "costData": [{"type": "inv", "data": "shrd_cy", "quantity": 30}]}})"},
      {"CommanderTalents.json", R"({
        "swift1": {"id": "swift1", "talentId": "swift", "rank": 1, "costs": [{"type": "inv", "data": "token", "quantity": 4}]},
        "swift2": {"id": "swift2", "talentId": "swift", "rank": 2, "reqCmdrRank": 2, "reqCmdrTraining": 3, "reqCmdrLvl": 6},
        "late0": {"id": "late0", "talentId": "late"}})"}};
};

TEST_F(CommanderListTest, CommandersThatNeedAttentionComeFirst) {
  SetItemCount("shrd_cy", 30);
  SetItemCount("shrd_bo", 8);
  Push(R"([{"_id": "1", "commanderId": "ada", "rank": 3, "level": 3}])");
  const auto popup = CommanderListPopup::Open();
  Settle();
  auto& list = *CommanderListPopup::Instance();
  const auto cards = Hux::Util::FindAllComponents<CommanderWidget>(&list.Owner());
  // Cy has all 30 shards and can be unlocked, Ada is owned, and Bo has only 8 of 30. Odd and Wolf
  // are left out.
  EXPECT_THAT(CommanderInfoWindow3::CommanderIds, ElementsAre("cy", "ada", "bo"));

  // Bo is unlocked while the list is open, and is already wounded.
  Push(R"([{"_id": "2", "commanderId": "bo", "rank": 1, "level": 1, "health": 0.5}])");
  EXPECT_THAT(CommanderInfoWindow3::CommanderIds, ElementsAre("cy", "bo", "ada"));
  // The pointers are compared in order, so the second card is still the same object. It showed Ada
  // before and must now have been refilled with Bo.
  EXPECT_EQ(Hux::Util::FindAllComponents<CommanderWidget>(&list.Owner()), cards) << "the list must reuse its cards";
  EXPECT_EQ(cards[1]->CommanderId, "bo");
  EXPECT_TRUE(IsSeen(*cards[1], "HealthWidget"));

  popup->window->CloseWindow();
  Settle();
  EXPECT_FALSE(CommanderListPopup::Instance());
  // The ids are static and would otherwise outlive the popup and leak into the next list or test.
  EXPECT_TRUE(CommanderInfoWindow3::CommanderIds.empty());
}

TEST_F(CommanderListTest, OptionsFilterTheList) {
  Push(R"([{"_id": "1", "commanderId": "ada"}, {"_id": "2", "commanderId": "bo"}])");
  CommanderListPopup::InitInfo options;
  options.shouldShowLockedCommanders = false;
  // The filter receives the _id of the owned record, not the commander id. Ada (1) is rejected and
  // Bo (2) kept, while Cy and Odd drop out because locked commanders are turned off.
  options.shouldShowCommanderInstance = [](const std::string& id) { return id == "2"; };
  CommanderListPopup::Open(options);
  Settle();
  EXPECT_THAT(CommanderInfoWindow3::CommanderIds, ElementsAre("bo"));
}

TEST_F(CommanderListTest, CardShowsUnlockProgress) {
  auto& card = *Show<CommanderWidget>("UI/SharedComponents/CommanderWidget");
  // Tests both sides of the limit: 29 of 30 shards keeps the lock, and 30 replaces it with the
  // ready label. The card is filled again after the count changes.
  SetItemCount("shrd_ada", 29);
  card.SetCommander("ada", 1, DetailMode::UnlockProgress, /*isEnabled=*/false);
  EXPECT_TRUE(IsSeen(card, "LockIcon"));
  EXPECT_FALSE(IsSeen(card, "ReadyToUnlockLabel"));
  EXPECT_EQ(TextOf(card.Owner(), "CountLabel"), "29/30");
  SetItemCount("shrd_ada", 30);
  card.SetCommander("ada", 1, DetailMode::UnlockProgress, /*isEnabled=*/false);
  EXPECT_FALSE(IsSeen(card, "LockIcon"));
  EXPECT_TRUE(IsSeen(card, "ReadyToUnlockLabel"));
  // Without a price there is nothing to count toward, so the counter left from Ada must go away.
  card.SetCommander("odd", 1, DetailMode::UnlockProgress, /*isEnabled=*/false);
  EXPECT_FALSE(IsSeen(card, "CountLabel"));
}

TEST_F(CommanderListTest, CardUpdatesWithItsCommander) {
  Push(R"([{"_id": "1", "commanderId": "ada", "level": 3, "health": 0}])");
  auto& card = *Show<CommanderWidget>("UI/SharedComponents/CommanderWidget");
  card.SetCommander(OwnedCommander("ada"), DetailMode::ShowHealth, /*isEnabled=*/true,
                    /*canShowUpgradeIndicator=*/false);
  EXPECT_TRUE(IsSeen(card, "KnockedOutIcon")) << "a knockout must show even if the bar was empty from the start";
  // The card isn't set again here: it has to follow the record by itself. As this record has no
  // health, the commander counts as healed, and both the knockout icon and the bar must disappear.
  Push(R"([{"_id": "1", "commanderId": "ada", "level": 4}])");
  EXPECT_EQ(card.Level, 4);
  EXPECT_FALSE(IsSeen(card, "KnockedOutIcon"));
  EXPECT_FALSE(IsSeen(card, "HealthWidget")) << "a healthy commander's card must not show a health bar";

  auto& other = *Show<CommanderWidget>("UI/SharedComponents/CommanderWidget");
  // This overload takes only an id and a level, so health has to be given to the card directly.
  other.SetCommander("ada", 4, DetailMode::ShowHealth, /*isEnabled=*/true);
  other.SetHealth(0);
  EXPECT_TRUE(IsSeen(other, "KnockedOutIcon")) << "a card without a commander record must show a knockout, too";

  card.AnimateHealthDelta(0, 0.6f, 0.2f);
  // Runs enough frames for the animation to finish, so that the bar is read at its end value and
  // not on the way.
  game.RunFrames(60);
  EXPECT_FLOAT_EQ(FindComponent<toolkit::ProgressBar>(&card.Owner(), "HealthSlider")->Value(), 0.6f);
  card.SetUndefended();
  EXPECT_FALSE(IsSeen(card, "ClassIconScout"));
  // Cards are reused, so filling one again must undo what SetUndefended hid.
  card.SetCommander(OwnedCommander("ada"), DetailMode::None, /*isEnabled=*/true, /*canShowUpgradeIndicator=*/false);
  EXPECT_TRUE(IsSeen(card, "ClassIconScout"));
}

TEST_F(CommanderListTest, TalentPanelShowsMissingRequirement) {
  auto& panel = *Show<CommanderTalentUpgradeWidget>(CommanderTalentUpgradeWidget::kPath);
  const Hux::Action<> upgrade = [] {};
  struct Case {
    const char* record;
    std::string error;
  };
  // Swift is at rank 1 in each case, and its rank 2 row sets the demands. The first record fails
  // only on rank (1 of 2), the second only on level (5 of 6), and the third meets all of them
  // exactly. Both messages carry the number 6, the level in that row.
  for (const auto& [record, error] : {
           Case{R"([{"_id": "1", "commanderId": "ada", "rank": 1, "trainingLevel": 3, "level": 9}])",
                Hux::Localizer::Substitute("ID_TALENT_UPGRADE_RANK_LOCKED_DESC", "number", 6)},
           Case{R"([{"_id": "1", "commanderId": "ada", "rank": 2, "trainingLevel": 3, "level": 5}])",
                Hux::Localizer::Substitute("ID_TALENT_UPGRADE_TRAINING_LOCKED_DESC", "number", 6)},
           Case{R"([{"_id": "1", "commanderId": "ada", "rank": 2, "trainingLevel": 3, "level": 6}])", ""},
       }) {
    Push(record);
    panel.Refresh(Row("ada"), OwnedCommander("ada")->level, 0, upgrade);
    EXPECT_EQ(IsSeen(panel, "ErrorLabel"), !error.empty()) << record;
    if (!error.empty()) {
      EXPECT_EQ(TextOf(panel.Owner(), "ErrorLabel"), error);
    }
  }
  EXPECT_TRUE(IsSeen(panel, "TokenMeter"));
  panel.Refresh(Row("ada"), 6, 0, {});
  EXPECT_FALSE(IsSeen(panel, "NextRankContainer")) << "without an upgrade to offer, the next rank must stay hidden";
  // Index 1 is Late, which opens at level 9. At level 6 the panel must show when it unlocks in
  // place of a description.
  panel.Refresh(Row("ada"), 6, 1, upgrade);
  EXPECT_EQ(TextOf(panel.Owner(), "CurrentRankDescLabel"),
            Hux::Localizer::Substitute("ID_TALENT_LOCKED_DESC", "number", 9));
}

TEST_F(CommanderListTest, TalentModalHidesDimmerOfItsPanel) {
  const auto modal = TalentUpgradeModal::Open("ada", 3, 0, {});
  Settle();
  ASSERT_TRUE(IsOpen(modal));
  EXPECT_FALSE(IsSeen(*modal->window, "DimmerWidget"));
  // Checked as well because hiding the whole panel would also make the dimmer check pass.
  EXPECT_TRUE(IsSeen(*modal->window, "BackgroundWidget"));
}

TEST_F(CommanderListTest, CollectionCardsSortOwnedAndUnlockableFirst) {
  Push(R"([{"_id": "1", "commanderId": "ada"}])");
  SetItemCount("shrd_bo", 30);
  std::vector<std::int32_t> positions;
  for (const char* id : {"ada", "bo", "cy"}) {
    auto commander = OwnedCommander(id);
    // A commander who isn't owned is passed as a blank record. Its empty _id is what marks it as
    // locked, even for Bo, who could be unlocked.
    if (!commander) {
      commander = std::make_shared<CommanderData>();
      commander->commanderId = id;
    }
    auto& card = *Show<SetCommanderListCard>("UI/SharedComponents/SetCommanderListCard");
    card.Initialize(static_cast<std::int32_t>(positions.size()), commander, {});
    EXPECT_EQ(IsSeen(card, "SpriteLocked"), commander->_id.empty());
    positions.push_back(card.sortIndex);
  }
  // The sort index is the position passed in, lowered by 1000 for an owned commander and by 500
  // for one that can be unlocked: 0 - 1000 = -1000, 1 - 500 = -499, and Cy keeps 2.
  EXPECT_THAT(positions, ElementsAre(-1000, -499, 2));
}

TEST_F(CommanderListTest, HealthyProtectedCommanderCannotBeHealed) {
  Push(R"([{"_id": "1", "commanderId": "ada"}])");
  HeroProtectedProperties props;
  props.description = "Safe";
  props.commanderId = "ada";
  using ReactiveViewLayer::ViewContext;
  engine::SceneObject* parent = Create("Parent");
  ViewContext::RenderHierarchy(ViewContext::Element<HeroProtectedView>("Hero", props), parent);
  // The view needs a few frames to build its objects before they can be searched and tapped.
  game.RunFrames(4);
  EXPECT_EQ(TextOf(*parent, "InfoText"), "Safe");
  TapOn(FindComponent<CTAButton>(parent)->Owner());
  EXPECT_FALSE(windows->Peek(QueltWindowLayer::Popup())) << "a healthy commander must not open the healing popup";
}

}  // namespace
