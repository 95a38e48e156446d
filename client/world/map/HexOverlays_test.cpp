/*
 * Tests the panels and labels for map hexes without a running game. Two tests render a view into a
 * bare scene object, with small templates and a hand-made view context, and inspect the resulting
 * children; the last one only builds an element and reads its properties. Game rules come from
 * short JSON tables that hold just the entries a test needs.
 */
#include <gmock/gmock.h>

#include "client/rules/data/DataForTest.h"
#include "client/ui/text/PlainTexts.h"
#include "client/world/data/ClientContinentForTest.h"
#include "client/world/map/HexInfoOverlay.h"
#include "client/world/map/NPCInfoOverlay.h"
#include "client/world/map/PreviewActionText.h"
#include "engine/assets/ContentTest.h"
#include "toolkit/text/Label.h"

namespace {

using engine::SceneObject;
using engine::Vector3;
using ReactiveViewLayer::ViewContext;

// The texts and rules are members, so they exist before each test body starts and last until it
// ends.
struct HexOverlaysTest : engine::ContentTest {
  const PlainTexts plain;
  const DataForTest rules{{"Commanders.json", R"({"bandit": {"id": "bandit"}})"}, {"client_config.json", "{}"}};
};

TEST_F(HexOverlaysTest, APanelStaysBesideItsPositionOnTheMap) {
  // The template needs the children that Render binds by name. Add2 has no Desc because this test
  // supplies a single extra line, so that child is never bound.
  Write("templates/UI/SharedComponents/Widgets/ui_hexInfo_01_pre.json", R"({"kids": {
      "Title": {}, "Description": {}, "ShareButton": {}, "GridBG": {}, "Grid": {}, "Texture": {}, "Additional": {"kids": {"Add1": {"kids": {"Desc": {}}}, "Add2": {}}}}})");
  auto* map = SceneObject::Create("Map camera")->Add<engine::Camera>();
  auto* ui = SceneObject::Create("UI camera")->Add<engine::Camera>();
  ui->isOrthographic = true;
  ui->nearClip = -10;
  SceneObject* parent = SceneObject::Create("HUD");
  HexInfoOverlayProperties props;
  props.getWorldPos = [] { return Vector3(1, 0, 10); };
  props.screenSpaceOffset = {30, 20, 0};
  props.additionals = {"one"};
  // Loading the prefab synchronously lets the test look up the panel right after this call,
  // without waiting for frames.
  ViewContext::RenderHierarchy(ViewContext::Element<HexInfoOverlay>("Info", props, ViewContext::Flags::LoadPrefabSync),
                               parent,
                               {{"continentContext", ClientContinentForTest()},
                                {"worldCamera", engine::Ref(map)},
                                {"uiCamera", engine::Ref(ui)}});
  const SceneObject* panel = parent->Find("Info/HexInfo");
  ASSERT_TRUE(panel);
  // The panel and the map position are seen by different cameras, so their world positions can't
  // be compared. Each is projected to the screen by its own camera first, and the difference
  // should equal the requested offset of (30, 20).
  const Vector3 away = ui->WorldToScreen(panel->Position()) - map->WorldToScreen({1, 0, 10});
  EXPECT_NEAR(away.x, 30, 0.1f);
  EXPECT_NEAR(away.y, 20, 0.1f);
  EXPECT_TRUE(panel->Find("Additional/Add1")->IsActive());
  EXPECT_FALSE(panel->Find("Additional/Add2")->IsActive());
  EXPECT_FALSE(panel->Find("Texture")->IsActive());
}

// The text depends on the army's commander as well as on the hex. The army's configId leads to the
// scout, whose class ranger lists Attack among its valid actions.
TEST_F(HexOverlaysTest, LabelShowsWhatArmyWouldDo) {
  const DataForTest whoMayFight{
      {"Commanders.json", R"({"scout": {"id": "scout", "classId": "ranger"}})"},
      {"CommanderClasses.json", R"({"ranger": {"id": "ranger", "validActions": ["Attack", "Encamp"]}})"}};
  Write("templates/UI/SharedComponents/Widgets/ui_previewActionText_01_pre.json",
        R"({"kids": {"Label": {"Label": ""}}})");
  const auto context = ClientContinentForTest();
  context->caches().AddOrUpdate(ObjectForTest(WorldShared::ObjectType::Attackable, "camp", {5, 5}));
  const auto army = EntityForTest(WorldShared::EntityType::Army, "army", {3, 3}, 55);
  army->configId = "scout";
  // The camp stands on (5, 5), so the attack text is expected there; no object was placed on (8,
  // 8), which serves as the contrast.
  for (const auto& [hex, text] : {std::pair(HexPos(5, 5), "ID_ATTACK_NPC"), {HexPos(8, 8), ""}}) {
    // A fresh parent for each hex keeps the lookup below from finding the label of the previous
    // round.
    SceneObject* parent = SceneObject::Create("HUD");
    ViewContext::RenderHierarchy(ViewContext::Element<PreviewActionText>("Preview", {.entity = army, .hexPos = hex},
                                                                         ViewContext::Flags::LoadPrefabSync),
                                 parent, {{"continentContext", context}});
    const SceneObject* label = parent->Find("Preview/PreviewText");
    ASSERT_TRUE(label);
    EXPECT_EQ(label->IsActive(), *text != 0);
    EXPECT_EQ(label->Find("Label")->Get<toolkit::Label>()->Text(), text);
  }
}

TEST_F(HexOverlaysTest, TargetIsNamedAfterItsCommander) {
  const auto propsOf = [](const HexOverlayProperties& general) {
    // The element is created but not rendered, and its properties are copied out because the
    // element itself is temporary. The cast is unchecked, so it relies on CreateElement storing
    // exactly this properties type.
    return *std::static_pointer_cast<NPCInfoOverlayProperties>(NPCInfoOverlay::CreateElement(general)->Props);
  };
  HexOverlayProperties general;
  general.objectData = ObjectForTest(WorldShared::ObjectType::Attackable, "camp", {3, 3});
  // With neither a commander on the object nor an owning entity, a generic name is used.
  EXPECT_EQ(propsOf(general).name, "NPC");
  general.objectData->commanderId = "bandit";
  EXPECT_THAT(propsOf(general).name, testing::HasSubstr("bandit"));
  EXPECT_FALSE(propsOf(general).isRewards);
  general.entity = EntityForTest(WorldShared::EntityType::Base, "outpost", {3, 3}, 1);
  // The object still names the same commander, so the name alone would not show that the entity
  // was taken into account; the change of isRewards from false to true does.
  general.entity->configId = "bandit";
  EXPECT_TRUE(propsOf(general).isRewards);
  EXPECT_THAT(propsOf(general).name, testing::HasSubstr("bandit"));
}

}  // namespace
