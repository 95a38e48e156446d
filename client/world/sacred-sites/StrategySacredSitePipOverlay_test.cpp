/*
 * Renders the overlay into real scene objects, once for an alliance with a tag and once for one
 * without, and checks whether the name plate is active and what its label says. The prefabs are
 * small templates written by the test itself.
 */
#include "client/world/sacred-sites/StrategySacredSitePipOverlay.h"

#include <gtest/gtest.h>

#include "client/rules/data/DataForTest.h"
#include "client/world/data/ClientContinentForTest.h"
#include "engine/assets/ContentTest.h"
#include "toolkit/text/Label.h"

namespace {

using engine::SceneObject;
using ReactiveViewLayer::ViewContext;

struct StrategySacredSitePipTest : engine::ContentTest {};

TEST_F(StrategySacredSitePipTest, NameIsShownOnlyForAllianceWithTag) {
  const DataForTest rules{{"client_config.json", "{}"}};
  // Contains just the two children that Render binds. "Name" needs a label, because its text is
  // read at the end.
  Write("templates/UI/SharedComponents/Widgets/ui_nameOverlay_01_pre.json",
        R"({"kids": {"AllianceIcon": {}, "Name": {"Label": ""}}})");
  Write("templates/UI/SharedComponents/Badge/AllianceBadge.json", R"({"AllianceBadge": {}, "size": 64, "kids": {
      "BackgroundSprite": {"Sprite": ""}, "IconSprite": {"Sprite": ""}, "FrameSprite": {"Sprite": ""},
      "BackgroundTexture": {"UITextureRef": ""}, "IconTexture": {"UITextureRef": ""}, "FrameTexture": {"UITextureRef": ""}}})");
  // One camera serves as both the world's and the interface's, since no position is checked here.
  auto* camera = SceneObject::Create("Camera")->Add<engine::Camera>();
  for (const char* tag : {"REED", ""}) {
    const auto site = EntityForTest(WorldShared::EntityType::SacredSite, "site", {3, 3}, 55);
    site->allianceTag = tag;
    SceneObject* parent = SceneObject::Create("HUD");
    // Prefabs are loaded synchronously, so that the name plate already exists when it is looked up
    // right after this call.
    ViewContext::RenderHierarchy(ViewContext::Element<StrategySacredSitePipOverlay>("Pip", {.entityData = site},
                                                                                    ViewContext::Flags::LoadPrefabSync),
                                 parent,
                                 {{"continentContext", ClientContinentForTest()},
                                  {"worldCamera", engine::Ref(camera)},
                                  {"uiCamera", engine::Ref(camera)}});
    const SceneObject* name = parent->Find("Pip/NameGroup/NameOverlay");
    // The plate must be found in both rounds: without a tag it is inactive, not absent.
    ASSERT_TRUE(name);
    EXPECT_EQ(name->IsActive(), *tag != 0);
    // The label's text is set even on the inactive plate, so an empty tag gives a pair of empty
    // brackets.
    EXPECT_EQ(name->Find("Name")->Get<toolkit::Label>()->Text(), *tag ? "[REED]" : "[]");
  }
}

}  // namespace
