/*
 * Checks the bubble over a building at three levels: which state is chosen from the building's
 * data, what the overlay puts into the scene, and how the bubble itself draws goods and colors.
 * The fixture logs in and gives access to buildings of the home base through At(). Tests edit
 * these buildings in place and set times relative to the current clock, so no test has to wait for
 * a harvest or an upgrade.
 */
#include "client/region/overlay/BuildingOverlay.h"

#include "client/assets/BundleManager.h"
#include "client/core/runtime/Util.h"
#include "client/region/HomeBaseTest.h"
#include "client/region/overlay/GuitarPick.h"
#include "client/rules/data/DisplayableGood.h"
#include "client/session/NoxTimeManager.h"
#include "client/startup/UiSetup.h"
#include "client/ui/kit/StyleGuide.h"
#include "client/ui/view/ViewContext.h"
#include "client/ui/widgets/UITextureRef.h"
#include "engine/core/Enum.h"

namespace {

using engine::SceneObject;
using ReactiveViewLayer::ViewContext;

struct BuildingOverlayTest : HomeBaseTest {
  void SetUp() override {
    Hux::SetUpWindows();
    Login();
    // Counts the grove as harvested just now. The first test relies on this when it expects no
    // bubble before it has changed anything.
    At("grove")->harvestData->lastHarvestTime = Hux::Time::NowMS();
  }
  static std::string_view PickOf(const char* entityId) {
    return engine::EnumName(BuildingOverlay::GetGuitarPickState(*At(entityId)));
  }
};

TEST_F(BuildingOverlayTest, BubbleShowsWhatBuildingNeeds) {
  const std::int64_t now = Hux::Time::NowMS();
  EXPECT_EQ(PickOf("hall"), "None");
  EXPECT_EQ(PickOf("grove"), "None");
  At("grove")->harvestData->lastHarvestTime = now - 50'000;
  EXPECT_EQ(PickOf("grove"), "None") << "no harvest bubble may show within a minute of the last harvest";
  At("grove")->harvestData->lastHarvestTime = now - 62'000;
  EXPECT_EQ(PickOf("grove"), "HarvestableReady");
  At("grove")->ts = now + 500'000;
  EXPECT_EQ(PickOf("grove"), "HarvestableReady") << "a harvest must be offered during an upgrade, too";
  // With 500 s left the harvest still wins, but with 200 s left the free completion takes its
  // place, although the harvest is still due.
  At("grove")->ts = now + 200'000;
  EXPECT_EQ(PickOf("grove"), "BuildingReady") << "the last minutes of an upgrade must be offered for free";
}

TEST_F(BuildingOverlayTest, OverlayFollowsStateOfBuilding) {
  SceneObject* parent = SceneObject::Create("HUD");
  const auto show = [&](std::uint32_t revision) {
    BuildingOverlayProps props;
    props.buildingData = At("hall");
    // The same building is passed each time, edited in place, so the revision is the only prop
    // that tells one render from the next.
    props.revision = revision;
    ViewContext::RenderHierarchy(ViewContext::Element<BuildingOverlay>("Hall", props), parent);
    world.RunFrames(2);
    return parent->Find("Hall");
  };
  EXPECT_TRUE(show(1)->Children().empty());
  At("hall")->ts = Hux::Time::NowMS() + 3'600'000;
  const SceneObject* timer = show(2)->Find("Timer");
  ASSERT_TRUE(timer);
  EXPECT_FALSE(timer->Find("timerLabel")->Get<toolkit::Label>()->Text().empty());
  At("hall")->ts = Hux::Time::NowMS() - 1;
  // Nothing is rendered again by hand here: the overlay has to notice the end of the upgrade from
  // the tick alone.
  NoxTimeManager::Instance().OnHuxTick();
  world.RunFrames(2);
  EXPECT_FALSE(parent->Find("Hall/Timer"));
  EXPECT_TRUE(parent->Find("Hall/GuitarPickGO")) << "a finished upgrade must show the bubble that completes it";
}

TEST_F(BuildingOverlayTest, BubbleShowsMostValuableGoods) {
  auto* pick = Hux::Util::AddChild(nullptr, BundleManager::Load("UI/SharedComponents/GuitarPicks2"))->Get<GuitarPick>();
  BuildingData mill("mill", "mill_01", RegionPos(5, 5));
  const auto show = [&](std::initializer_list<const char*> ready) {
    mill.craftList.emplace();
    for (const char* id : ready) {
      CraftData& craft = mill.craftList->emplace_back();
      craft.craftRecipeId = id;
      craft.numReady = 3;
    }
    // From the second call on the state is the same as before, so this also checks that new goods
    // reach the shelf without a change of state.
    pick->SetState(GuitarPickState::CraftReady, mill);
    std::string icons;
    for (const auto& slot : pick->ShelfGrid->Owner().Children()) {
      if (slot->IsActive()) {
        // The path is empty when a slot shows a sprite instead, so the expectations below hold
        // only for goods that have no sprite.
        icons += slot->GetInChildren<Hux::UITextureRef>(engine::Inactive::Included)->baseTexturePath() + " ";
      }
    }
    return icons + (pick->ShelfStack->IsActive() ? "and more" : "");
  };
  EXPECT_EQ(show({"wood"}), WorldRulesFacade::Instance().GetItemConfig("wood")->IconPath("") + " ");
  EXPECT_EQ(pick->Shelf->Width(), 92);
  // The goods are given as horn, wood, hour but expected as hour, wood: value decides, not the
  // order in the list. Horn is the third good for two slots, so it appears only as "and more".
  EXPECT_EQ(show({"horn", "wood", "hour"}), WorldRulesFacade::Instance().GetItemConfig("hour")->IconPath("") + " " +
                                                WorldRulesFacade::Instance().GetItemConfig("wood")->IconPath("") +
                                                " and more");
  EXPECT_EQ(pick->Shelf->Width(), 134);
}

TEST_F(BuildingOverlayTest, IconLosesColorOfLastState) {
  const DataForTest states{{"GuitarPickConfig.json", R"({"Help": {"id": "Help"}, "BuildingReady": {
                          "id": "BuildingReady", "iconColorLookup": "ui_01_green"}})"}};
  auto* pick = Hux::Util::AddChild(nullptr, BundleManager::Load("UI/SharedComponents/GuitarPicks2"))->Get<GuitarPick>();
  pick->SetState(GuitarPickState::BuildingReady);
  EXPECT_EQ(pick->PickIcon->GetColor(), StyleGuide::green());
  // The row for Help names no color, so the green of the state before would remain if the bubble
  // did not reset it.
  pick->SetState(GuitarPickState::Help);
  EXPECT_EQ(pick->PickIcon->GetColor(), engine::Color(1));
}

}  // namespace
