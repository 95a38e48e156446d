/*
 * Tests the quest screens on real templates, with a logged-in player and a few rows of game data.
 * The tests fill a widget through its public methods and then read back what its labels, bar or
 * children show, so they depend on the names of the parts in the templates. They cover the texts
 * and taps of requirement rows, the starting point of the progress toast, the splitting of long
 * stories into pages and the building of a checklist.
 */
#include "client/assets/BundleManager.h"
#include "client/core/runtime/Util.h"
#include "client/core/text/Localizer.h"
#include "client/progression/quests/screens/ChecklistController.h"
#include "client/progression/quests/screens/QuestGiverCard.h"
#include "client/progression/quests/screens/QuestingFlavourUIPopup.h"
#include "client/progression/quests/screens/QuestProgressItem.h"
#include "client/progression/quests/screens/QuestReqRow.h"
#include "client/region/HomeBaseTest.h"
#include "client/ui/text/TextSetup.h"

namespace {

using engine::SceneObject;
using Hux::Util::FindComponentUnder;
using toolkit::Label;

struct QuestScreensTest : HomeBaseTest {
  // A member, so that the data exists before the constructor's body logs in.
  const DataForTest rows{
      {"Items.json", R"({"sc": {"id": "sc", "faction": "All"}, "wood": {"id": "wood", "faction": "All"}})"},
      {"BuildingConfigs.json", R"({
        "hall_01": {"id": "hall_01", "Level": 1, "BuildingType": "Hall", "BuildingClass": "commons"},
        "grove_01": {"id": "grove_01", "Level": 1, "BuildingType": "Grove", "BuildingClass": "harvester"}})"}};

  QuestScreensTest() { Login(); }
  static SceneObject& InstantiateTemplate(const char* address) {
    return *Hux::Util::AddChild(SceneObject::Create("HUD"), BundleManager::Load(address));
  }
  static std::string TextOf(SceneObject& screen, const char* name) {
    // A hidden or missing label reads as empty, so a test sees what the player would see.
    const auto* label = FindComponentUnder<Label>(&screen, name);
    return label && label->Owner().IsActiveInHierarchy() ? label->Text() : "";
  }
};

TEST_F(QuestScreensTest, RowsShowPlayerProgress) {
  auto& row = *InstantiateTemplate("UI/SharedComponents/QuestReqRow").Get<QuestReqRow>();
  // The "Building" case compares the hall's level 1 with a needed level of 2. The "WMHarvest" case
  // is capped from 12 to 10 and still isn't fulfilled, as ShowActivity leaves that flag alone.
  const struct {
    const char *item, *type;
    int count, have;
    const char* shown;  // both numbers, or a caption
    bool isFulfilled;
  } cases[] = {{"wood", "Collect", 60, 0, "50/60", false},  // shows what the player has, not the quest's counter
               {"wood", "Collect", 50, 0, "50/50", true},  {"wolf", "Kill", 2, 1, "1/2", false},
               {"Hall", "Building", 2, 0, "1/2", false},   {"HarvestAny", "WMHarvest", 10, 12, "10/10", false},
               {"ANY", "Store", 1, 0, "Store", false},     {"wood", "Whistle", 1, 0, "Whistle", false}};
  for (const auto& [item, type, count, have, shown, isFulfilled] : cases) {
    // A new row for each case, so that no flag or text carries over from the one before.
    SceneObject& fresh = InstantiateTemplate("UI/SharedComponents/QuestReqRow");
    auto& each = *fresh.Get<QuestReqRow>();
    each.Initialize(item, count, type, 0, have, {}, "");
    // The counts and the bottom label aren't shown together, so joining the three texts gives
    // either "50/60" or a caption such as "Store".
    EXPECT_EQ(TextOf(fresh, "QuestFindAmount") + TextOf(fresh, "QuestFindTotal") + TextOf(fresh, "BottomLabel"), shown)
        << type;
    EXPECT_EQ(each.IsFulfilled(), isFulfilled) << type;
  }
  row.Initialize("wood", 60, "Collect", 3, 0, {}, "");
  int found = -1;
  row.OnClickFind += [&found](QuestReqRow* tapped) { found = tapped->ReqIndex(); };
  // Takes the same path as the row's button, and the listener must receive the row with index 3.
  row.FindItemForQuest(nullptr);
  EXPECT_EQ(found, 3);
}

TEST_F(QuestScreensTest, ToastStartsFromPreviousProgress) {
  SceneObject& toast = InstantiateTemplate("UI/SharedComponents/QuestProgressItem");
  auto& item = *toast.Get<QuestProgressItem>();
  const auto* bar = FindComponentUnder<toolkit::ProgressBar>(&toast, "ProgressBar_Widget");
  // 5 done with 2 of them new means 3 before, so the bar starts at 3 / 10.
  item.Init("Kill", "^Wolves", 5, 10, 2);
  EXPECT_FLOAT_EQ(bar->Value(), 0.3f) << "the bar must start from the count before the gain";
  // 12 is capped at 10, and 12 - 1 is still not below 10, so the bar is full at once without an
  // animation.
  item.Init("Kill", "^Wolves", 12, 10, 1);
  EXPECT_EQ(bar->Value(), 1);
}

TEST_F(QuestScreensTest, LongTextsAreSplitIntoPages) {
  Hux::SetUpTexts(Hux::Language::English);
  auto* label = FindComponentUnder<Label>(&InstantiateTemplate("UI/Popups/QuestingFlavourUIPopup"), "TextRegion");
  label->SetOverflow(Label::Overflow::ResizeHeight);
  label->SetDimensions(200, 60);
  // A text that fits on one line yields no pages, and the caller then shows it whole.
  EXPECT_TRUE(QuestingFlavourUIPopup::HandleTextOverflow(*label, "Hello.").empty());
  std::string story;
  // Numbered words make a lost or repeated piece visible when the pages are joined again.
  for (int i = 0; i < 40; ++i) story += "word" + std::to_string(i) + " ";
  std::string text;
  const auto pages = QuestingFlavourUIPopup::HandleTextOverflow(*label, story);
  for (const std::string& page : pages) text += page;
  EXPECT_GT(pages.size(), 3u);
  EXPECT_EQ(text, story) << "the pages must hold the whole story without repeats";
  label->SetDimensions(1, 1);
  QuestingFlavourUIPopup::HandleTextOverflow(*label, story);  // must not loop forever, although nothing fits
  // The texts are global, so they are removed before other tests run.
  Hux::Localizer::Clear();
}

// Builds a checklist by hand, since no screen has one yet.
TEST_F(QuestScreensTest, ChecklistShowsOpenGoals) {
  SceneObject* card = SceneObject::Create("Card");
  for (const char* part : {"NotificationJewel", "ButtonContainer"})
    SceneObject::Create(part, card)->Add<toolkit::Widget>();
  for (const char* part : {"TitleLabel", "SubtitleLabel"}) SceneObject::Create(part, card)->Add<Label>();
  SceneObject* line = SceneObject::Create("Line", card);
  for (const char* part : {"CheckIcon", "TodoIcon"}) SceneObject::Create(part, line);
  SceneObject::Create("CheckItemLabel", line)->Add<Label>();
  SceneObject* grid = SceneObject::Create("Grid", card);
  auto* list = SceneObject::Create("List", card)->Add<ChecklistController>();
  list->ChecklistEntryPrefab = line;
  list->ChecklistGrid = grid->Add<toolkit::Grid>();
  world.RunFrames(2);
  // Stops the test here if the count is wrong, because Child(13) below needs 14 entries.
  ASSERT_EQ(grid->ChildCount(), 14u);
  EXPECT_TRUE(grid->Child(0)->Find("TodoIcon")->IsActive());
  EXPECT_FALSE(grid->Child(0)->Find("CheckIcon")->IsActive());
  // The first and last entries would share a position if the grid hadn't arranged them.
  EXPECT_NE(grid->Child(0)->LocalPosition(), grid->Child(13)->LocalPosition());
}

}  // namespace
