/*
 * Runs the map's node, line and background views against a local backend and real prefabs. The
 * fixture logs in and wins two battles, so that the tests meet mastered, won, available and locked
 * battles. Each test shows an object, drives its view by hand or by running frames, and then reads
 * the state of the scene parts instead of the view's own fields. Work that takes several frames,
 * such as loading landscape, is awaited with Until.
 */
#include <gmock/gmock.h>

#include "client/core/runtime/Util.h"
#include "client/progression/campaign/map/CampaignBackground.h"
#include "client/progression/campaign/map/CampaignLineView.h"
#include "client/progression/campaign/map/CampaignNodeView.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalBackendTest.h"
#include "engine/assets/Resources.h"

namespace {

using engine::SceneObject;
using engine::Vector3;

// A player who has won one battle with all stars, and the next one with two.
struct CampaignMapViewsTest : LocalBackendTest {
  // Logs in before the wins, which leaves ef_1 mastered, ef_2 completed with a star to spare and
  // ef_3 as the next battle to play.
  CampaignMapViewsTest() {
    LogIn();
    Win("ef_1", 3);
    Win("ef_2", 2);
  }
  static void Win(const char* nid, int stars) {  // also marks the stars as shown
    campaign().setLocalState(nid, stars);
    campaign().UpdatePending(nid);
  }
  static CampaignManager& campaign() { return *CampaignManager::Instance(); }
  static const CampaignConfig& Row(std::string_view nid) {
    return *RulesFacade::Instance().rules->CampaignConfig.Find(nid);
  }
  template <class T = SceneObject>
  T* Show(std::string_view address) {
    // The copy is placed under the UI root. Callers get either the object itself or, when they
    // name a component type, that component of the object.
    SceneObject* object = engine::resources::Load<SceneObject>(address)->Instantiate(windows->GetUiRoot());
    if constexpr (std::is_same_v<T, SceneObject>)
      return object;
    else
      return object->Get<T>();
  }
  // Returns the stars and other visible parts, such as "★★☆ chosen".
  static std::string DescribeNode(const CampaignNode& node) {
    std::string text;
    // Hidden stars add nothing to the text, so a locked battle reads " locked" without any star
    // signs.
    for (const auto& star : node.Stars) {
      if (star->IsActive()) text += star->Find("Active")->IsActive() ? "★" : "☆";
    }
    return text + (node.Tehlani->Locked.front()->IsRendering() ? " locked" : "") +
           (node.SelectedRoot->Owner().IsActive() ? " chosen" : "");
  }
};

TEST_F(CampaignMapViewsTest, NodeShowsStateAndStars) {
  auto* node = Show<CampaignNode>("UI/SharedComponents/Campaign/CampaignNode");
  std::string begun;
  // Records which battle the view asks to begin, so that the click on the button can be checked
  // below.
  CampaignNodeView view({}, [&](CampaignNodeView::NodeState, const CampaignConfig& row) { begun = row.id; });
  const struct {
    const char* nid;
    const char* description;
    // One view and one object go through all rows. ef_1 comes again after ef_7 to prove that
    // nothing of the previous battle's look or layout is left behind.
    engine::Color tint;
  } cases[] = {{"ef_1", "★★★", node->ColorCompleted},
               {"ef_2", "★★☆", node->ColorEnabled},
               {"ef_3", "☆☆☆", node->ColorEnabled},
               {"ef_7", " locked", node->ColorDisabled},
               {"ef_1", "★★★", node->ColorCompleted}};
  // Taken before the first init, because a boss layout moves the stars relative to where they are.
  const Vector3 stars = node->StarsRoot->LocalPosition();
  for (const auto& it : cases) {
    view.init(*node, Row(it.nid), /*loadPortrait=*/true);
    EXPECT_EQ(DescribeNode(*node), it.description) << it.nid;
    EXPECT_EQ(node->Tehlani->Tintables.front()->GetColor(), it.tint) << it.nid;
  }
  EXPECT_EQ(node->StarsRoot->LocalPosition(), stars) << "the stars must be back in place after a boss node";
  // Next belongs to the battle bound last, which is ef_1 again.
  EXPECT_EQ(view.Next, std::vector<std::string>{"ef_2"});

  view.selected(true);
  EXPECT_EQ(DescribeNode(*node), "★★★ chosen");
  EXPECT_EQ(node->RewardsGrid->GetChildList().size(), 5u);
  node->CTAButton->TriggerOnClick();
  EXPECT_EQ(begun, "ef_1");
  // Notifying after Dispose runs the campaign's handlers at a time when the view must have
  // unsubscribed.
  view.Dispose();
  campaign().Notify();
}

TEST_F(CampaignMapViewsTest, LineToAnAvailableNodeFillsUp) {
  ReactiveViewLayer::PrefabPool& pool = *windows->GetUiRoot()->Add<ReactiveViewLayer::PrefabPool>();
  SceneObject* line =
      pool.Acquire("UI/SharedComponents/Campaign/CampaignLine", Vector3(0), windows->GetUiRoot(), /*isUI=*/true);
  const CampaignLine& parts = *line->Get<CampaignLine>();
  // The battle at the start is won and the one at the end is available, which calls for the Active
  // look. The 380 must arrive as the width of that look.
  CampaignLineView view(*line, "ef_2", "ef_3", 380, /*instant=*/false);
  EXPECT_TRUE(parts.Active->Owner().IsActive());
  EXPECT_EQ(parts.Active->Width(), 380);
  view.updateAnimation();
  // One step brings the bar to about 0.08. A hundred more must leave it at exactly 1, so the value
  // has to stop there and not run past the end.
  EXPECT_NEAR(parts.ProgressBar->Value(), 0.08f, 0.001f);
  for (int i = 0; i < 100; ++i) view.updateAnimation();
  EXPECT_EQ(parts.ProgressBar->Value(), 1);

  // With ef_3 won, the same line has to change from the Active to the Enabled look.
  Win("ef_3", 1);
  view.updateState(true);
  EXPECT_TRUE(parts.Enabled->Owner().IsActive() && !parts.Active->Owner().IsActive());
  // A released line must not keep its look, since the pool can hand out the same object for
  // another pair of battles.
  view.release(pool);
  EXPECT_FALSE(parts.Enabled->Owner().IsActive());
}

TEST_F(CampaignMapViewsTest, LandscapeIsLoadedOnlyWhereItIsVisible) {
  SceneObject* map = SceneObject::Create("Map", windows->GetUiRoot());
  auto* background = SceneObject::Create("Background", map)->Add<CampaignBackground>();
  background->ScrollView = SceneObject::Create("ScrollView", map)->Add<toolkit::ScrollView>();
  background->BackgroundContainer = SceneObject::Create("Far", &background->Owner());
  background->ForegroundContainer = SceneObject::Create("Near", &background->Owner());
  // Nothing has been set up yet, and that must not count as ready.
  EXPECT_FALSE(background->IsCurrentVisibleContentLoadedAndReady());
  const CampaignNodeLocations nodeLocations(campaign().Map());
  background->Setup(nodeLocations);
  // Counts mesh renderers as a measure of how much landscape is loaded.
  const auto count = [&] { return Hux::Util::FindAllComponents<engine::MeshRenderer>(&background->Owner()).size(); };
  ASSERT_TRUE(Until([&] { return background->IsCurrentVisibleContentLoadedAndReady(); }));

  const auto scrollTo = [&](std::string_view nid) {
    // Moves the content left by the node's x, so a node at x 2700 puts the scroll view at -2700.
    // The frame that follows lets the background react before its readiness is polled.
    background->ScrollView->Owner().SetLocalPosition(Vector3(-nodeLocations.GetNodePosition(nid).x, 0, 0));
    game.RunFrames(1);
    EXPECT_TRUE(Until([&] { return background->IsCurrentVisibleContentLoadedAndReady(); }));
  };
  const auto painting = [&](std::string_view nid) -> const CampaignWallpainting* {
    for (auto* found : Hux::Util::FindAllComponents<CampaignWallpainting>(&background->Owner())) {
      // Compares only the start of the name, so a suffix on the object's name does no harm. The
      // row must name a 3D painting, because an empty name would match the first painting found.
      if (found->ObjectName().starts_with(Row(nid).wallPainting3D)) return found;
    }
    return nullptr;
  };
  scrollTo("ef_6");
  ASSERT_TRUE(painting("ef_6"));
  EXPECT_FALSE(painting("ef_6")->Owner().IsActive()) << "a painting must stay hidden until its battle is won";
  EXPECT_FALSE(background->StartRevealFor("ef_5", 1)) << "a node without a painting must have nothing to reveal";
  // The reveal takes time: after two frames it has to be under way, and later it must reach
  // exactly 1.
  EXPECT_TRUE(background->StartRevealFor("ef_6", 0.2f));
  game.RunFrames(2);
  EXPECT_GT(painting("ef_6")->Reveal(), 0);
  EXPECT_TRUE(Until([&] { return painting("ef_6")->Reveal() == 1; }));

  const auto scrollBackAndForth = [&] {
    // Each round ends at ef_6, so the counts of two rounds are taken at the same place and can be
    // compared.
    for (const char* nid : {"sr_2", "ef_1", "ef_6"}) scrollTo(nid);
    return count();
  };
  const std::size_t all = scrollBackAndForth();
  EXPECT_EQ(scrollBackAndForth(), all) << "scrolling back and forth must reuse what is loaded";
}

}  // namespace
