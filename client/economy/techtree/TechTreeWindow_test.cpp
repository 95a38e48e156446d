/*
 * Drives the research window from tap to answer, and checks both the texts the player sees and the
 * requests that go out. The fixture adds a hall to the home base, opens its window and lets the
 * game settle, so each test starts with the first tree on show. Nodes are found by their label,
 * and the popup is reduced to one line of text for comparison. One test takes a node through all
 * its steps, the other checks what running research blocks.
 */
#include "client/economy/techtree/TechTreeWindow.h"

#include <gmock/gmock.h>

#include "client/core/runtime/Util.h"
#include "client/economy/techtree/HallTest.h"
#include "client/economy/techtree/TechTreeUI.h"
#include "client/region/data/BaseData.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "toolkit/input/Listener.h"
#include "toolkit/text/Label.h"

namespace {

using engine::SceneObject;

// Opens the research window of the player's hall.
struct TechTreeWindowTest : HallTest {
  // The hall has to be in the home base before the window opens, because the window looks it up
  // there on base updates. Settle gives the request for the trees time to be answered, without
  // which Instance() would still be null.
  TechTreeWindowTest() {
    const auto hall = std::make_shared<BuildingData>("hall", "tl_lore_01", RegionPos{30, 30});
    LocalPlayerUtils::HomeBase()->buildingData.push_back(hall);
    TechTreeWindow::Open(hall, /*debugMode=*/false, "Tehlani");
    Settle();
  }
  SceneObject& window() { return TechTreeWindow::Instance()->Owner(); }
  TechTreeUI& tree() { return *window().GetInChildren<TechTreeUI>(); }
  // Taps a node, and returns the texts of its popup: the header, then the button.
  std::string TapNode(const std::string& node) {
    for (const auto& pip : tree().Owner().Find("TreeContainer")->Children()) {
      auto* name = Hux::Util::FindComponent<toolkit::Label>(pip.get(), "Label");
      // Calls the handler directly. If no label matches, nothing is tapped and the result
      // describes the popup as it was.
      if (name && name->Text() == node) toolkit::Listener::Get(*pip).onClick(pip.get());
    }
    return Popup();
  }
  // Joins the header, a bar and the visible button texts: a header "Research: Warm Hearths" over a
  // button showing 50 gives "Research: Warm Hearths | 50".
  std::string Popup() {
    SceneObject* popup = tree().Owner().Find("PopupPanel");
    if (!popup->IsActive()) return "closed";
    std::string text = Hux::Util::FindComponent<toolkit::Label>(popup, "PopupHeaderLabel")->Text() + " |";
    for (const auto* label :
         Hux::Util::FindAllComponents<toolkit::Label>(Hux::Util::GetObjectExactMatch(popup, "UpgradeButton"))) {
      // Hidden labels are left out, so the line holds only what the current button style shows.
      if (label->IsShown() && !label->Text().empty()) text += " " + label->Text();
    }
    return text;
  }
  // Counts the requests for the first level of warm_kilns, the node labelled Warm Hearths.
  std::size_t Requests() const { return CallsOf("/noxskilltrees/unlock-node-level/lore_shore/warm_kilns/1").size(); }
};

// Follows Warm Hearths through its headers: Research, At work on, Understood and then the bare
// name. Tight Weave, which depends on it, is read before and after.
TEST_F(TechTreeWindowTest, PopupOffersTheNextStepOfResearch) {
  EXPECT_EQ(TapNode("Tight Weave"), "Not yet: Tight Weave | OK");
  tree().OnClickUpgrade();
  EXPECT_EQ(Popup(), "closed");

  EXPECT_EQ(TapNode("Warm Hearths"), "Research: Warm Hearths | 50");
  tree().OnClickUpgrade();
  // The second click and the tap on the background come while the first request is still pending.
  // The count of 1 below shows that the second click sent nothing.
  tree().OnClickUpgrade();
  tree().OnClickPopupBackground();
  EXPECT_NE(Popup(), "closed") << "the popup must stay open until the request is answered";
  ASSERT_TRUE(Until([&] { return Popup() == "closed"; }));
  EXPECT_EQ(Requests(), 1u);
  // Only the header is compared, since the text after the bar depends on the time left.
  EXPECT_THAT(TapNode("Warm Hearths"), testing::StartsWith("At work on: Warm Hearths |"));

  // The popup is left open during the wait, and the next check reads it without another tap. It
  // therefore has to update by itself.
  Wait(31);
  game.RunFrames(2);
  EXPECT_EQ(Popup(), "Understood: Warm Hearths | Activate") << "an open popup must show that its research is finished";
  tree().OnClickUpgrade();
  ASSERT_TRUE(Until([&] { return Popup() == "closed"; }));
  EXPECT_EQ(TapNode("Warm Hearths"), "Warm Hearths | OK");
  EXPECT_EQ(TapNode("Tight Weave"), "Research: Tight Weave | 100") << "Warm Hearths must unlock Tight Weave";
}

TEST_F(TechTreeWindowTest, OnlyOneResearchAtATime) {
  TapNode("Warm Hearths");
  tree().OnClickUpgrade();
  ASSERT_TRUE(Until([&] { return Popup() == "closed"; }));

  SceneObject& tabs = *Hux::Util::GetObjectExactMatch(&window(), "TabTable");
  // Stops the test here if the second tab is missing, because the next line indexes it.
  ASSERT_EQ(tabs.Children().size(), 2u);
  TechTreeWindow::Instance()->OnTreeTab(tabs.Children()[1].get());
  EXPECT_FALSE(tabs.Children()[0]->Find("Highlight")->IsActive());
  EXPECT_TRUE(tabs.Children()[1]->Find("Highlight")->IsActive());
  EXPECT_EQ(TapNode("Dry Boots"), "Research: Dry Boots | 150");
  // Warm Hearths is still being researched, so this click must be refused: the popup keeps its
  // text and no request for Dry Boots goes out.
  tree().OnClickUpgrade();
  EXPECT_EQ(Popup(), "Research: Dry Boots | 150") << "a refused research must leave its popup open";
  EXPECT_TRUE(CallsOf("/noxskilltrees/unlock-node-level/lore_ford/dry_boots/1").empty());

  TechTreeWindow::Instance()->OnUpgradeClick();
  Settle();
  // An upgrade window would have taken the top of the popup layer, so the research window must
  // still be there.
  EXPECT_EQ(windows->Peek(QueltWindowLayer::Popup())->name, "TechTreeWindow") << "research must block the hall upgrade";
}

}  // namespace
