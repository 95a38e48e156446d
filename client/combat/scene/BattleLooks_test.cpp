// Visuals that show a battle's state: health bars, deploy ghosts, reticles, colors and marks.

#include <gtest/gtest.h>

#include "client/combat/scene/AssetCache.h"
#include "client/combat/scene/effects/StatusControllers.h"
#include "client/combat/scene/entity/Entity.h"
#include "client/combat/scene/health/HealthBar.h"
#include "client/combat/scene/looks/CombatMaterialEffects.h"
#include "client/combat/scene/looks/MarkedIndicator.h"
#include "client/combat/scene/looks/ReticleController.h"
#include "client/combat/scene/preview/DeployPreview.h"
#include "client/combat/scene/preview/DeployPreviewManager.h"
#include "client/combat/session/BattleForTest.h"
#include "client/fx/FadePrefabMaterialComponent.h"
#include "client/ui/kit/KitTest.h"

namespace {

using engine::Color;
using engine::SceneObject;
using engine::Vector3;
using WylGameplay::EventManager;

// Each test describes one entity in slot 0 of the frame's snapshot, applies the frame so that the
// battle builds a view for it, and then checks that view or a visual attached to it. The looks are
// driven in three ways: by further snapshots, by events, or by direct calls.
struct BattleLooksTest : KitTest {
  BattleLooksTest() {
    // The body runs after all members are built, so the rules in data are already in place when
    // the depot gets this event.
    battle.cogs.CogMgr_GetCog<WylCombatSim::SimulacrumDepot>()->noticeKnobEvent(*battle.knob,
                                                                                WylCombatSim::SIMCTXT_ToForeBegun);
  }

  // Replaces whatever slot 0 held. The growing lastId serves as both entity id and frame number,
  // so every call makes a new entity in a later frame. A test that applies frames itself after one
  // Show must therefore go on from 2.
  Entity& Show(std::string_view config, int player) {
    auto& snapshot = battle.frame.simBlob.entitiesSnapshot;
    snapshot.m_numEntityInfos = 1;
    WylCombatSim::EntityInfo& info = snapshot.m_entityInfos[0];
    info = {};
    info.id = ++lastId;
    info.entityIDHash = WylCommon::HashUtils::sGenHash(config);
    // Clearing info zeroed both fields: w = 1 makes the rotation an identity quaternion, and a
    // scale of 0 would shrink the view to nothing.
    info.rotation.w = info.scale = 1;
    info.playerIdx = player;
    info.level = 2;
    battle.Apply(static_cast<int>(lastId));
    return *battle.entities().GetEntity(*battle.knob, lastId);
  }
  // Pass the entity that was shown last, because the bar is filled from slot 0 and not from the
  // entity's own state.
  HealthBar& BarOf(Entity& entity) {
    SceneObject* container = Create("Bars");
    const auto& info = battle.frame.simBlob.entitiesSnapshot.m_entityInfos[0];
    HealthBar::CreateHealthBarForEntity(*container, entity, info, assets);
    return *container->GetInChildren<HealthBar>();
  }

  BattleForTest battle;
  // Tests rely on these numbers: SquadSize 3 gives three ghosts, Capacity 3 gives three pips, and
  // the bar widths must stay between 20 and 80.
  const DataForTest data{
      {"EntityConfigs.json", R"({
        "guard": {"id": "guard", "Attributes": "Unit.Ground", "MaxHealth": 100, "ShieldHealth": 20, "SquadSize": 3,
                  "AttackRange": 9, "LogicRadius": 1, "DeployCost": 2},
        "keep": {"id": "keep", "Attributes": "Building.MainBuilding", "MaxHealth": 1000, "Capacity": 3}})"},
      {"EntitySetupConfigs.json", R"({
        "guard": {"PrefabName": "ent_tl_unit_thornspear_01_pre", "Scale": 2, "HealthBarHeight": 3},
        "keep": {"Scale": 1, "HealthBarHeight": 6}})"},
      {"CombatStateConfig.json", R"({"usual": {"id": "usual"}})"},
      {"client_config.json",
       R"({"CombatHealthBarMinSize": 20, "CombatHealthBarMaxSize": 80, "CombatHealthBarApproxMax": 2000})"}};
  WylGameplay::AssetCache assets;
  std::uint64_t lastId = 0;
};

// ---- Bars

TEST_F(BattleLooksTest, OnlyDamagedUnitsShowABar) {
  HealthBar& bar = BarOf(Show("guard", 1));
  SceneObject& frame = *bar.m_healthBarComponents.BarRootObject;
  const SceneObject& shield = *bar.m_shieldBarComponents.BarRootObject;
  EXPECT_FALSE(frame.IsActive());
  EXPECT_TRUE(bar.m_entityLevelWidget->Owner().IsActive()) << "an enemy's level must show even without a health bar";
  // Health of 100 and shield of 20 are both at their maximum, so the bar stays hidden even though
  // the call passes damaged.
  EXPECT_FALSE(bar.UpdateValues(100, 20, /*stunned=*/false, /*forced=*/false, /*damaged=*/true));

  // A loss of 0.4 health is enough to show the bar, so the comparison must not round 99.6 up to
  // 100 first.
  EXPECT_TRUE(bar.UpdateValues(99.6f, 12, /*stunned=*/true, /*forced=*/false, /*damaged=*/true));
  EXPECT_TRUE(frame.IsActive() && shield.IsActive() && bar.m_stunnedIndicator->IsActive());
  EXPECT_NEAR(bar.m_mainSizeWidget->Width(), 26, 1);
  // An empty shield hides only its own bar. The health bar stays and is filled to 50 / 100 = 0.5.
  EXPECT_TRUE(bar.UpdateValues(50, 0, /*stunned=*/false, /*forced=*/false, /*damaged=*/true));
  EXPECT_FALSE(shield.IsActive() || bar.m_stunnedIndicator->IsActive());
  EXPECT_FLOAT_EQ(bar.m_healthBarComponents.BarTexture->FillAmount(), 0.5f);
  EXPECT_FALSE(bar.m_healthValueLabel->Owner().IsActive());

  auto& events = *EventManager::GetInstance();
  // This id belongs to no shown entity. The bar must compare ids, or one death would hide the bars
  // of all units.
  events.DispatchEvent(EventManager::COMBAT_UNIT_DEATH, lastId + 1);
  EXPECT_TRUE(bar.Owner().IsActive());
  events.DispatchEvent(EventManager::COMBAT_UNIT_DEATH, lastId);
  EXPECT_FALSE(bar.Owner().IsActive());
}

TEST_F(BattleLooksTest, TowerAlwaysShowsItsHealth) {
  HealthBar& bar = BarOf(Show("keep", 0));
  EXPECT_TRUE(bar.m_healthBarComponents.BarRootObject->IsActive());
  EXPECT_EQ(bar.m_healthValueLabel->Text(), "1000");
  // Cutting 0.7 down to an integer would show 0 for a tower that still stands.
  bar.UpdateValues(0.7f, 0, /*stunned=*/false, /*forced=*/false, /*damaged=*/true);
  EXPECT_EQ(bar.m_healthValueLabel->Text(), "1");
  std::vector<Pip*> pips;
  bar.Owner().GetAllInChildren(pips);
  ASSERT_EQ(pips.size(), 3u);
  // Positions are relative to the parent, so the first of the three pips sits 10 to the left of
  // its origin and 10 below it.
  EXPECT_EQ(pips[0]->Owner().LocalPosition(), Vector3(-10, -10, 0));
}

TEST_F(BattleLooksTest, TowerSmokesOnceHalfOfTheHealthAtItsLevelIsGone) {
  Entity& tower = Show("keep", 0);
  // UnitHealthPerLevel raises the maximum of the keep from 1000 to 2000 at level 2. Had the level
  // been ignored, 900 would be 90% of the health and the tower would not smoke.
  const DataForTest rules{{"CombatStateConfig.json", R"({"usual": {"id": "usual", "UnitHealthPerLevel": 1}})"}};
  auto* smoke = Create("Smoke")->Add<engine::ParticleSystem>();
  auto* controller = tower.Owner().Add<HealthController>();
  // The state with threshold 0.5 keeps the smoke off, and the one with threshold 0 turns it on.
  // 1100 / 2000 = 0.55 selects the first, 900 / 2000 = 0.45 the second.
  controller->StateSettings = {{{}, {smoke}, 0.5f}, {{smoke}, {}, 0}};
  // This is a copy, so the loop changes the health that the controller sees without touching the
  // snapshot.
  WylCombatSim::EntityInfo info = battle.frame.simBlob.entitiesSnapshot.m_entityInfos[0];
  controller->Initialize(*tower.Config(), info);
  for (const auto& [health, smokes] : {std::pair(1100.0f, false), {900.0f, true}}) {  // the maximum is 2000 at level 2
    info.health = health;
    controller->UpdateFromEntityInfo(info);
    EXPECT_EQ(smoke->IsPlaying(), smokes) << health;
  }
}

TEST_F(BattleLooksTest, DyingUnitTurnsItsLightsOff) {
  Entity& tower = Show("keep", 0);
  SceneObject* light = Create("Light");
  auto* controller = tower.Owner().Add<SimpleStatusController>();
  controller->DisableObjectsOnDeath = true;
  controller->m_statusChangeActions = {{.EntityFlag = SimBridge::kEF_Moving, .EnableObject = light}};
  // The kEF values are bit positions, so each must be shifted to become a flag.
  battle.frame.simBlob.entitiesSnapshot.m_entityInfos[0].flags = 1 << SimBridge::kEF_Dead;
  // Show has applied frame 1, so the death arrives with the next one.
  battle.Apply(2);
  EXPECT_FALSE(light->IsActive());
}

// ---- Ghosts

TEST_F(BattleLooksTest, GhostsStandWhereUnitsWillLand) {
  using SimBridge::SimChassisBridge;
  // Stands in for the simulation's placement, so the expected positions follow from simple
  // arithmetic. The anchor lands one unit left of the requested point, and the squad forms a row
  // to the right of it.
  SimChassisBridge::LibrarySimGetDeployPreview.Replace([](std::int32_t, Vec3* positions, std::int32_t*, Vec3* fixed,
                                                          const Vec3* at, std::int32_t, std::int32_t count,
                                                          std::int32_t) {
    *fixed = {at->x - 1, 0, at->z};
    for (int i = 0; i < count; ++i) positions[i] = {at->x + static_cast<float>(i), 0, at->z};
    return 1;
  });
  const EntityConfig& guard = *RulesFacade::Instance().rules->EntityConfigs.Find("guard");
  WylCombatSim::DeployPreview preview(*battle.knob, battle.entities(), guard, 0, {});
  auto& previews = battle.entities().DeployPreviews();
  const auto tint = [&] {
    return preview.GetGhostObjects()[0]->GetInChildren<engine::Renderer>()->SharedMaterial()->GetColor("_ColorTint");
  };
  ASSERT_EQ(preview.GetGhostObjects().size(), 3u);
  // For a request at x = 5 the anchor returned is x = 4, and the three ghosts stand at x = 5, 6
  // and 7. Index 2 is the last of them.
  EXPECT_EQ(previews.ApplyPreviewPositions(guard, 0, {5, 0, 2}, preview), Vector3(4, 0, 2));
  EXPECT_EQ(preview.GetGhostObjects()[2]->Position(), Vector3(7, 0, 2));
  // The colors appear only after the preview was built and placed once, so applying positions
  // again must look them up afresh.
  auto& colors = *Create("Colors")->Add<config::CombatColors>();
  colors.DeployPreview = {0, 0, 1, 1};
  previews.ApplyPreviewPositions(guard, 0, {5, 0, 2}, preview);
  EXPECT_EQ(tint(), colors.DeployPreview);

  const engine::Ref<SceneObject> ghost = preview.GetGhostObjects()[0];
  preview.Dispose();
  // Destruction takes effect when a frame runs. Only then does the Ref to the ghost become null.
  game.RunFrames(1);
  EXPECT_FALSE(ghost);
}

// ---- Rings

TEST_F(BattleLooksTest, InnerRingShrinksUntilTheTimeIsUp) {
  auto* rings = Create("Power")->Add<ReticleController>();
  rings->m_outerReticlePrefab = SceneObject::CreateTemplate("Outer");
  rings->m_innerReticlePrefab = SceneObject::CreateTemplate("Inner");
  rings->m_endVFXPrefab = SceneObject::CreateTemplate("End");
  rings->m_duration = 2;
  // A radius of 4 gives the outer ring a scale of 8, its diameter. The outer ring is created first
  // and so is child 0.
  rings->CreateReticles(4, 0, nullptr);
  const SceneObject* outerRing = rings->Owner().Child(0);
  const SceneObject* innerRing = rings->Owner().Child(1);
  EXPECT_EQ(outerRing->LocalScale(), Vector3(8, 1, 8));
  // After 1 of 2 seconds the inner ring has shrunk from 8 to 8 * (1 - 1 / 2) = 4. The tolerance
  // allows for time advancing in whole frames.
  game.RunSeconds(1);
  EXPECT_NEAR(innerRing->LocalScale().x, 4, 0.2f);
  const SceneObject* freeEntityRoot = battle.entities().FreeEntityRoot();
  // The root may already hold other objects, so the end effect is found by its position after
  // them.
  const std::size_t before = freeEntityRoot->ChildCount();
  // Three seconds have now passed, more than the duration of 2. The inner ring must stop at zero
  // instead of turning negative, and the end effect must appear exactly once.
  game.RunSeconds(2);
  EXPECT_NEAR(innerRing->LocalScale().x, 0, 0.01f);
  ASSERT_EQ(freeEntityRoot->ChildCount(), before + 1);
  EXPECT_EQ(freeEntityRoot->Child(before)->LocalScale(), Vector3(8));
}

// ---- Colors

struct MaterialLooksTest : BattleLooksTest {
  MaterialLooksTest() {
    auto* material = engine::MakeAsset<engine::Material>();
    material->SetShader(engine::Shader::Find("Quillwave/PBR_Building"));
    model->SetSharedMaterials({material});
  }
  // Reads the renderer's own property block, which overrides the material for this model alone.
  // Without a block the result is a default Color.
  Color Value(std::string_view name) const {
    const engine::PropertyBlock* block = model->GetPropertyBlock();
    return block ? block->GetColor(name) : Color{};
  }
  // Keywords, unlike the colors above, are read from the material.
  bool Is(std::string_view keyword) const { return model->SharedMaterial()->IsKeywordEnabled(keyword); }

  SceneObject* unit = Create("Unit");
  // Must be declared after unit, because members are initialized in order and this one uses it.
  engine::MeshRenderer* model = unit->Add<engine::MeshRenderer>();
};

TEST_F(MaterialLooksTest, HouseColorReturnsAfterAGlaze) {
  // Two colors for player index 3: the index is limited to the last entry, red[1].
  const config::CombatColors::HouseColors red{{1, 0, 0, 1}, {0.5f, 0, 0, 1}};
  auto* looks = unit->Add<WylCombatSim::CombatMaterialEffects>();
  looks->InitForEntity(*unit, &red, 3, /*isOutpostEntity=*/false);
  EXPECT_EQ(Value("_HouseColor"), red[1]) << "players beyond the list of colors must get its last color";
  looks->SetPoisonGlaze(true);
  EXPECT_TRUE(Is("_ADDITIVE_MODE_ON"));
  // Ending the glaze must restore the house color and its keyword, not merely switch the additive
  // mode off.
  looks->SetPoisonGlaze(false);
  EXPECT_FALSE(Is("_ADDITIVE_MODE_ON"));
  EXPECT_TRUE(Is("_ENABLE_HOUSE_COLOR"));
  EXPECT_EQ(Value("_HouseColor"), red[1]);

  const Color ownColor = Value("_DiffuseColor");
  // Values above 1 can't be confused with the model's ordinary color.
  const Color glare{4, 4, 4, 4};
  looks->Flash(0.15f, glare);
  float brightest = 0;
  // The peak falls on a frame that isn't known beforehand, so each frame is sampled. The loop must
  // also outlast the flash, since the color is expected to be back afterwards.
  for (int i = 0; i < 40; ++i) {
    game.RunFrames(1);
    brightest = std::max(brightest, Value("_DiffuseColor").r);
  }
  EXPECT_GT(brightest, 3);
  EXPECT_EQ(Value("_DiffuseColor"), ownColor);
}

TEST_F(MaterialLooksTest, DissolvedModelStaysInvisible) {
  const auto dissolved = [this] { return model->SharedMaterial()->GetFloat("StippleTime"); };
  auto* fade = unit->Add<FadePrefabMaterialComponent>();
  // The second argument is the delay. At 0.4 s nothing has begun; at 0.75 s the fade has run for
  // 0.25 of its 0.5 s, so StippleTime is about 0.5.
  fade->StartFadeOut(0.5f, 0.5f);
  game.RunSeconds(0.4f);
  EXPECT_FALSE(Is("ENABLE_STIPPLE"));
  game.RunSeconds(0.35f);
  EXPECT_NEAR(dissolved(), 0.5f, 0.1f);
  game.RunSeconds(1);
  EXPECT_EQ(dissolved(), 1);
  // The keyword must stay on after the fade ends, or the model would be drawn whole again. Its
  // shadow is off for the same reason: an invisible model must not cast one.
  EXPECT_TRUE(Is("ENABLE_STIPPLE"));
  EXPECT_EQ(model->castShadows, engine::Renderer::Shadows::Off);
  // Without a delay the value runs back from 1 to 0, which is again about 0.5 after 0.25 s.
  fade->StartFadeIn(0.5f, 0);
  game.RunSeconds(0.25f);
  EXPECT_NEAR(dissolved(), 0.5f, 0.1f);
  game.RunSeconds(1);
  EXPECT_FALSE(Is("ENABLE_STIPPLE"));
  EXPECT_EQ(model->castShadows, engine::Renderer::Shadows::On);
}

// ---- Marks

TEST_F(BattleLooksTest, UnmarkingRemovesOneMarkAndDeathRemovesAll) {
  SceneObject* window = Create("Window");
  const MarkedIndicator marks(*window);
  const engine::Ref<Entity> guard = &Show("guard", 1);
  auto& events = *EventManager::GetInstance();
  // Removed marks leave the window only when a frame runs, so counting right after an event would
  // be too early.
  const auto remaining = [&] {
    game.RunFrames(1);
    return window->ChildCount();
  };
  events.DispatchEvent(EventManager::COMBAT_UNIT_MARKED, {guard, /*isMarked=*/true});
  events.DispatchEvent(EventManager::COMBAT_UNIT_MARKED, {guard, /*isMarked=*/true});
  // Marks are counted per unit: two added and one removed leave one. A death then clears the rest,
  // however many there are.
  events.DispatchEvent(EventManager::COMBAT_UNIT_MARKED, {guard, /*isMarked=*/false});
  EXPECT_EQ(remaining(), 1u);
  events.DispatchEvent(EventManager::COMBAT_UNIT_DEATH, lastId);
  EXPECT_EQ(remaining(), 0u);
}

TEST_F(BattleLooksTest, ConvertedUnitKeepsOneMark) {
  SceneObject* window = Create("Window");
  const MarkedIndicator marks(*window);
  Show("guard", 1);
  WylCombatSim::EntityInfo& info = battle.frame.simBlob.entitiesSnapshot.m_entityInfos[0];
  // Frame numbers continue from the 1 that Show applied, hence 2, 3 and 4 below.
  const auto marksAfter = [&](int frame, int flags) {
    info.flags = flags;
    battle.Apply(frame);
    game.RunFrames(2);  // the first frame destroys the old view, the second one its mark
    return window->ChildCount();
  };
  constexpr int kMarked = 1 << SimBridge::kEF_Marked, kConverted = 1 << SimBridge::kEF_Converted;
  EXPECT_EQ(marksAfter(2, kMarked), 1u);
  // The change of owner comes with the converted flag and replaces the view. The new view must get
  // its own mark while the old one's disappears, so the count stays at 1 and not 0 or 2.
  info.playerIdx = 0;
  EXPECT_EQ(marksAfter(3, kMarked | kConverted), 1u);
  EXPECT_EQ(marksAfter(4, kConverted), 0u);
}

}  // namespace
