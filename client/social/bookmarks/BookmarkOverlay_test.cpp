/*
 * Renders the overlay with real cameras and a small category config, then compares where the pins
 * appear with where the map camera sees their hexes. It covers which bookmarks get pins, how pins
 * follow a moving camera, and hexes behind it.
 */
#include "client/social/bookmarks/BookmarkOverlay.h"

#include <gmock/gmock.h>

#include "client/rules/data/DataForTest.h"
#include "client/ui/text/PlainTexts.h"
#include "client/ui/view/ViewContext.h"
#include "engine/assets/ContentTest.h"
#include "toolkit/text/Label.h"

namespace {

using engine::SceneObject;
using engine::Vector3;
using ReactiveViewLayer::ViewContext;

struct BookmarkOverlayTest : engine::ContentTest {
  BookmarkOverlayTest() {
    // Has both the Container and the Strat branch, because Render() binds the two in either mode
    // and only switches which one is active.
    Write("templates/UI/SharedComponents/Widgets/ui_bookmarkIcon_01_pre.json", R"({"kids": {
        "Container": {"kids": {"Name": {"Label": ""}, "CategoryIcon": {}}}, "Strat": {"kids": {"StrategyIcon": {}}}}})");
    ui->isOrthographic = true;
    ui->nearClip = -10;
  }
  void Show(std::vector<Hux::Zentro::Bookmark> marks) {
    ViewContext::RenderHierarchy(
        ViewContext::Element<BookmarkOverlay>("Marks",
                                              {.bookmarks = std::move(marks),
                                               .getWorldPos = [](HexPos hex) { return Vector3(hex.q, 0, hex.r); },
                                               .worldOffset = {0, 1, 0}},
                                              ViewContext::Flags::LoadPrefabSync),
        hud, {{"worldCamera", engine::Ref(map)}, {"uiCamera", engine::Ref(ui)}});
  }
  Vector3 OnScreen(const char* guid) const { return ui->WorldToViewport(hud->Find("Marks")->Find(guid)->Position()); }

  const PlainTexts plain;
  // Category 1 doesn't set ShowOnMap and category 2 does. Id 9, used below, is in neither set.
  const DataForTest rules{{"client_config.json", R"({"BookmarkConfig": {"Personal": {"Categories": [{"Id": 1}]},
                                                  "Alliance": {"Categories": [{"Id": 2, "ShowOnMap": true}]}}})"}};
  engine::Camera* map = SceneObject::Create("Map camera")->Add<engine::Camera>();
  engine::Camera* ui = SceneObject::Create("UI camera")->Add<engine::Camera>();
  SceneObject* hud = SceneObject::Create("HUD");
};

TEST_F(BookmarkOverlayTest, PinsFollowTheirHexes) {
  Show({{.guid = "ahead", .id = 2, .name = "Mill", .q = 1, .r = 10},
        {.guid = "behind", .id = 2, .name = "", .q = 1, .r = -10},
        {.guid = "own", .id = 1, .name = "", .q = 1, .r = 10},
        {.guid = "unknown", .id = 9, .name = "", .q = 1, .r = 10}});
  EXPECT_EQ(hud->Find("Marks")->Children().size(), 2u) << "only categories with ShowOnMap may have pins";
  // The second pass moves the camera without another Show(), so it fails if pins are placed only
  // on rendering.
  for (const float x : {0.f, 3.f}) {
    map->Owner().SetPosition({x, 0, 0});
    world.RunFrame();
    // Hex (1, 10) plus the offset of 1 in height.
    const Vector3 expected = map->WorldToViewport({1, 1, 10});
    EXPECT_NEAR(OnScreen("ahead").x, expected.x, 0.001f) << x;
    EXPECT_NEAR(OnScreen("ahead").y, expected.y, 0.001f) << x;
    // Such a pin sits a full screen height below the center, at about 0.5 - 1 = -0.5.
    EXPECT_LT(OnScreen("behind").y, 0) << "a hex behind the camera must not appear mirrored";
  }
}

}  // namespace
