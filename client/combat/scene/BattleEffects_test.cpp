// Visual effects, terrain and legacy animations, without a simulation.

#include <gmock/gmock.h>

#include "client/combat/scene/effects/ArrowStormController.h"
#include "client/combat/scene/effects/EntityUpdateScale.h"
#include "client/combat/scene/effects/VFXTearGasController.h"
#include "client/combat/scene/effects/VFXTracer.h"
#include "client/combat/scene/entity/Entity.h"
#include "client/combat/scene/entity/EntityAnimLegacyController.h"
#include "client/combat/scene/field/CombatTerrainRenderer.h"
#include "client/combat/scene/field/ScrollingTexture.h"
#include "client/combat/scene/looks/CombatSelectionDecal.h"
#include "client/combat/session/BattleForTest.h"
#include "client/fx/VFXManager.h"
#include "client/ui/kit/KitTest.h"
#include "engine/scene/World.h"

namespace {

using engine::SceneObject;
using engine::Vector3;
using testing::HasSubstr;
using testing::SizeIs;

struct BattleEffectsTest : KitTest {};

// Sets up two archers 10 units apart, the first aiming at the second. Fire starts a volley from
// archer 1; the tests then step the clock and search for effects by name below the object of the
// VFX manager.
struct ShotTest : BattleEffectsTest {
  ShotTest() {
    SceneObject::Create("Effects")->Add<VFXManagerBehaviour>();
    auto& snapshot = battle.frame.simBlob.entitiesSnapshot;
    // The count grows while the two entries are filled, so their ids become 1 and 2. The targetId
    // below refers to these ids, not to array indexes.
    for (auto& info : std::span(snapshot.m_entityInfos, 2)) {
      info.id = static_cast<std::uint64_t>(++snapshot.m_numEntityInfos);
      info.entityIDHash = WylCommon::HashUtils::sGenHash("archer");
      // With x, y and z at zero, a w of 1 is the rotation that turns nothing.
      info.rotation.w = info.scale = 1;
    }
    snapshot.m_entityInfos[0].targetId = 2;
    snapshot.m_entityInfos[1].position.x = 10;
    battle.Apply(1);
  }
  ~ShotTest() override { engine::DestroyNow(VFXManager::GetManagerObject()); }  // before the rules are destroyed
  void Fire() {
    Entity& archer = *battle.entities().GetEntity(*battle.knob, 1);
    VFXTracer::CreateTracerMult(archer, archer.Owner().Position());
  }
  // Returns the x positions of the visible effects with this name.
  static std::vector<float> Seen(std::string_view name, const SceneObject& below = *VFXManager::GetManagerObject()) {
    std::vector<float> found;
    for (const auto& child : below.Children()) {
      // An inactive object hides everything below it, so its children are not searched either.
      // Effects that wait for reuse are therefore not reported.
      if (!child->IsActive()) continue;
      if (child->Name() == name) found.push_back(child->Position().x);
      std::ranges::copy(Seen(name, *child), std::back_inserter(found));
    }
    return found;
  }
  // Counts inactive objects too, unlike Seen, and starts at 1 for the object itself. The total
  // thus grows if a volley creates objects instead of reusing them.
  static int CountObjects(const SceneObject& below = *VFXManager::GetManagerObject()) {
    int count = 1;
    for (const auto& child : below.Children()) count += CountObjects(*child);
    return count;
  }

  BattleForTest battle;
  // Members are initialized before the constructor body runs, so these rules are in place when it
  // calls battle.Apply(1). They give two arrows per volley, 0.2 seconds apart, at speed 10: each
  // needs one second for the distance of 10.
  const DataForTest rules{
      {"EntityConfigs.json",
       R"({"archer": {"id": "archer", "Attributes": "Unit.Ground", "AttackConfig": "shot", "AttackRange": 20}})"},
      {"EntitySetupConfigs.json", R"({"archer": {"FXConfig": "arrows", "Scale": 1}})"},
      {"AttackConfigs.json", R"({"shot": {"id": "shot", "Behavior": "DirectAtTarget"}})"},
      {"EntityFXConfigs.json", R"({"arrows": {"Amount": 2, "Frequency": 0.2, "Speed": 10, "HitFX": "vfx_hit_01_pre",
        "FireProjVFX": "vfx_arrow_01_pre", "FireTrailVFX": "vfx_trail_01_pre", "FireParticlesVFX": "vfx_muzzle_01_pre"}})"}};
};

// At 0.7 s the first arrow has flown 0.7 * 10 = 7 and the second, which starts 0.2 s later, 0.5 *
// 10 = 5. At 1.1 s the first has burst at the target, x = 10, and the second is at 9.
TEST_F(ShotTest, ArrowsFlyOneAfterTheOtherAndBurstWhereTheyHit) {
  using testing::ElementsAre;
  using testing::FloatNear;
  Fire();
  game.RunSeconds(0.7f);
  EXPECT_THAT(Seen("vfx_arrow_01_pre"), testing::UnorderedElementsAre(FloatNear(7, 0.4f), FloatNear(5, 0.4f)));
  game.RunSeconds(0.4f);
  EXPECT_THAT(Seen("vfx_arrow_01_pre"), ElementsAre(FloatNear(9, 0.4f)));
  EXPECT_THAT(Seen("vfx_hit_01_pre"), ElementsAre(FloatNear(10, 0.1f)));
  game.RunSeconds(2);
  EXPECT_THAT(Seen(VFXTracer::kTemplate), SizeIs(0));
  // The count is taken after the first volley has ended, when its objects are idle and can be
  // reused. The second volley gets three seconds, so it has ended too when the counts are
  // compared.
  const int objects = CountObjects();
  Fire();
  game.RunSeconds(3);
  EXPECT_EQ(CountObjects(), objects) << "a second volley must reuse the objects of the first";
}

// An arrow that ends must not take down effects that a newer volley has taken over. At 1.25 s the
// last arrow of the first volley has arrived (0.2 + 1 = 1.2 s), and the next arrow of the second
// is not due before 1.1 + 0.2 = 1.3 s, so the number of muzzle effects must stay at two.
TEST_F(ShotTest, EndingShotKeepsEffectsThatAnotherShotReuses) {
  Fire();
  game.RunSeconds(1.1f);
  Fire();
  ASSERT_THAT(Seen("vfx_muzzle_01_pre"), SizeIs(2));
  game.RunSeconds(0.15f);  // the first arrow and its trail are gone
  EXPECT_THAT(Seen("vfx_muzzle_01_pre"), SizeIs(2));
}

TEST_F(BattleEffectsTest, ArrowsRainOnAnAreaAndSinkAway) {
  // Set before the storm is created, because the number of arrows expected below depends on the
  // quality.
  VFXManager::SetLOD(VFXLOD::Medium);
  auto* storm = Create("Storm")->Add<ArrowStormController>();
  // One empty mesh and one empty material serve both phases, since the test looks at the number,
  // state and position of the arrows, not at their looks.
  storm->ArrowFallingMesh = storm->ArrowGroundMesh = engine::MakeAsset<engine::Mesh>();
  storm->ArrowMaterialFalling = storm->ArrowMaterialGround = engine::MakeAsset<engine::Material>();
  storm->SetSourcePos({-30, 0, 0});
  storm->SetDestinationPos({10, 0, 0});
  storm->SetDuration(2);
  storm->SetRadius(3);
  game.RunFrames(1);
  EXPECT_THAT(storm->Arrows(), SizeIs(1));
  game.RunSeconds(1);
  ASSERT_THAT(storm->Arrows(), SizeIs(8));  // half of NumArrows at medium quality
  // Halfway through its flight of two seconds, the first arrow is at the top of its arc.
  EXPECT_NEAR(storm->Arrows().front().Position().y, storm->MaxHeight, 0.05f);
  game.RunSeconds(1.1f);
  const Arrow& landedArrow = storm->Arrows().front();
  EXPECT_EQ(landedArrow.CurrentState(), Arrow::State::IDLE);
  // Arrows land spread over the radius of 3 around the destination; the limit leaves half a unit
  // of tolerance.
  EXPECT_LE(glm::distance(landedArrow.Position(), Vector3(10, 0, 0)), 3.5f);
  game.RunSeconds(3.2f);
  EXPECT_THAT(storm->Arrows(), SizeIs(0));
}

TEST_F(BattleEffectsTest, GasCanisterBouncesSpraysAndSinks) {
  using enum VFXTearGasController::ControllerState;
  auto* gas = Create("Gas")->Add<VFXTearGasController>();
  gas->CanisterObject = SceneObject::Create("Canister", &gas->Owner());
  // The effect itself stands at the target from the start, while its canister has to travel there
  // from the source.
  gas->Owner().SetPosition({20, 0, 0});
  gas->SetSourcePos({-10, 0, 0});
  gas->SetDestinationPos({20, 0, 0});
  gas->SetEffectDuration(2);
  // One checkpoint: seconds counts from the checkpoint before it, not from the start.
  struct Due {
    float seconds;
    VFXTearGasController::ControllerState state;
    float x;
  };
  // The checks fall at 0.5, 1.2, 1.8, 2.8, 3.8, 4.8 and 5.8 seconds. At the first, the canister is
  // halfway from -10 to 20, at x = 5; from the second on it rests at the target while the states
  // pass in order.
  for (const auto& [seconds, state, x] :
       {Due{0.5f, BOUNCING, 5}, Due{0.7f, IDLE, 20}, Due{0.6f, RAMP_UP, 20}, Due{1, RAMP_DOWN, 20},
        Due{1, SINKING_DELAY, 20}, Due{1, SINKING, 20}, Due{1, DISPOSE, 20}}) {
    game.RunSeconds(seconds);
    EXPECT_EQ(gas->State(), state);
    EXPECT_NEAR(gas->CanisterObject->Position().x, x, 0.6f);
  }
  EXPECT_NEAR(gas->CanisterObject->Position().y, -1, 0.05f);
}

// Scale events reach every listener, so the component has to compare ids: the event for entity 8
// must leave the radius at 0, and the one for entity 7, on whose object the particles sit, must
// set it to 2.
TEST_F(BattleEffectsTest, EffectsScaleToTheSimulatedRadius) {
  BattleForTest battle;
  auto& snapshot = battle.frame.simBlob.entitiesSnapshot;
  snapshot.m_numEntityInfos = 1;
  snapshot.m_entityInfos[0].id = 7;
  snapshot.m_entityInfos[0].entityIDHash = WylCommon::HashUtils::sGenHash("spear");
  battle.Apply(1);
  SceneObject& fire = battle.entities().GetEntity(*battle.knob, 7)->Owner();
  auto* sparks = fire.Add<engine::ParticleSystem>();
  fire.Add<WylGameplay::EntityUpdateScale>();
  auto& events = *battle.cogs.CogMgr_GetCog<WylGameplay::SimEventDispatcher>();
  WylCombatSim::SimEvent event;
  event.eventType = SimBridge::kSET_ScaleEntity;
  event.floatParam0 = 2;
  event.entity0 = 8;
  events.ShoutEvent(*battle.knob, event);
  EXPECT_EQ(sparks->radius, 0);
  event.entity0 = 7;
  events.ShoutEvent(*battle.knob, event);
  EXPECT_EQ(sparks->radius, 2);
  EXPECT_NEAR(sparks->rate, 25.13f, 0.01f);
}

// The texture moves by about 1 per second while the moving flag is set. After the vehicle stops,
// the offset must stay at 1 rather than jump back to 0.
TEST_F(BattleEffectsTest, TracksScrollWhileTheVehicleMoves) {
  SceneObject* tank = Create("Tank");
  tank->Add<engine::MeshRenderer>();
  auto* tracks = tank->Add<ScrollingTexture>();
  tracks->TextureIDName = "_MainTex_ST";
  tracks->ScrollMode = ScrollingTextureDriverMode::WhileMoving;
  WylCombatSim::EntityInfo info;
  game.RunSeconds(1);
  EXPECT_EQ(tracks->Offset().x, 0);
  // The enum gives the number of the bit, not a mask, so it has to be shifted.
  info.flags = 1 << SimBridge::kEF_Moving;
  tracks->UpdateFromEntityInfo(info);
  game.RunSeconds(1);
  EXPECT_NEAR(tracks->Offset().x, 1, 0.01f);
  info.flags = 0;
  tracks->UpdateFromEntityInfo(info);
  game.RunSeconds(1);
  EXPECT_NEAR(tracks->Offset().x, 1, 0.01f);
}

struct LegacyAnimationTest : BattleEffectsTest {
  // The curve holds 0 from time 0 to time 1: it moves nothing and merely gives the clip a length
  // of one second.
  static EntityAnimLegacyController::Clip MakeClip() {
    auto* clip = engine::MakeAsset<engine::AnimationClip>();
    clip->tracks["."]["pos.y"] = engine::Curve({{0, 0}, {1, 0}});
    // The clip is built in code rather than read from an asset, so OnRead is called by hand, once
    // the tracks are there.
    clip->OnRead();
    return clip;
  }
  // Each call starts from a new EntityInfo, so flags do not carry over from earlier calls; what
  // persists is the controller's own state. The result is the state right after the update, before
  // any time passes.
  EntityAnimLegacyController::AnimStates StateAfter(std::initializer_list<SimBridge::eEntityFlags> flags,
                                                    SimBridge::eEntityAttackStates attack = SimBridge::kEAS_None) {
    WylCombatSim::EntityInfo info;
    info.health = 1;
    info.attackState = attack;
    for (const auto flag : flags) info.flags |= 1 << flag;
    unit->UpdateFromEntityInfo(info);
    return unit->CurrentState();
  }
  // The clips are put on a template, so the instance made from it has them from the beginning. All
  // four states share one clip, and cheering gets none.
  EntityAnimLegacyController* MakeUnit() {
    SceneObject* object = SceneObject::CreateTemplate("Unit");
    auto* unitTemplate = object->Add<EntityAnimLegacyController>();
    unitTemplate->AnimClipIdle = unitTemplate->AnimClipMove = unitTemplate->AnimClipDeploy =
        unitTemplate->AnimClipAttack = MakeClip();
    return object->Instantiate(windows->GetUiRoot())->Get<EntityAnimLegacyController>();
  }
  // Initialized after the base fixture, whose windows MakeUnit needs as the parent of the unit.
  EntityAnimLegacyController* unit = MakeUnit();
};

// Deploying wins over moving, but just once: the clip lasts one second, so after 1.5 s the unit is
// idle, and the same two flags then lead to moving.
TEST_F(LegacyAnimationTest, DeployPlaysOnceAndAttackRepeats) {
  using Unit = EntityAnimLegacyController;
  using namespace SimBridge;
  EXPECT_EQ(StateAfter({kEF_Deploying, kEF_Moving}), Unit::kAS_Deploy);
  game.RunSeconds(1.5f);
  EXPECT_EQ(unit->CurrentState(), Unit::kAS_Idle);
  EXPECT_EQ(StateAfter({kEF_Deploying, kEF_Moving}), Unit::kAS_Move);
  // Two rounds show that an attack, unlike deploying, starts again with each PreFire after its
  // clip has ended.
  for (int i = 0; i < 2; ++i) {
    EXPECT_EQ(StateAfter({}, kEAS_PreFire), Unit::kAS_Attack);
    game.RunSeconds(1.5f);
    EXPECT_EQ(unit->CurrentState(), Unit::kAS_Idle);
  }
  EXPECT_EQ(StateAfter({kEF_Cheering}), Unit::kAS_Idle);  // the unit has no clip for cheering
}

// Units at 0, 1 and 2 are close enough to form a group. The first decal grows and moves to their
// middle, x = 1, while the second shrinks to nothing.
TEST_F(BattleEffectsTest, NearbyUnitsShareOneDecal) {
  Create("Manager")->Add<CombatSelectionDecalManager>();
  std::vector<CombatSelectionDecal*> decals;
  for (const float x : {0.f, 1.f, 2.f}) {
    SceneObject* unit = SceneObject::Create("Unit");
    unit->SetPosition({x, 0, 0});
    decals.push_back(SceneObject::Create("Decal", unit)->Add<CombatSelectionDecal>());
  }
  game.RunSeconds(3);
  EXPECT_NEAR(decals[0]->CurrentRadius(), 2.5f, 0.01f);
  EXPECT_NEAR(decals[0]->Owner().Position().x, 1, 0.01f);
  EXPECT_NEAR(decals[1]->CurrentRadius(), 0, 0.01f);
  // Moves the unit, which is the parent of the decal. Far from the others, its decal must get a
  // circle of its own again.
  decals[2]->Owner().Parent()->SetPosition({90, 0, 0});
  game.RunSeconds(3);
  EXPECT_NEAR(decals[2]->CurrentRadius(), 1, 0.01f);
}

// The 24 floor cells of the 6 by 4 field merge into one rectangle, hence four vertices. A void
// cell in the middle breaks the rectangle up, so the mesh needs more of them.
TEST_F(BattleEffectsTest, TerrainMergesFloorCellsAndAddsWalls) {
  auto* land = Create("Land")->Add<CombatTerrainRenderer>();
  land->NumWidthCells = 6;
  land->NumHeightCells = 4;
  land->TemplateStraight = SceneObject::CreateTemplate("Wall");
  land->Rebuild(false);
  EXPECT_THAT(land->GetNavMesh()->Vertices(), SizeIs(4));  // a single floor
  land->SetCellID(2, 1, CombatTerrainRenderer::VOID);
  land->Rebuild(false);
  // The key lists the 3 by 3 cells around the cell, itself in the middle: one void, B, among eight
  // floor cells, A.
  EXPECT_EQ(land->GetCell(2, 1).Key, "AAAABAAAA");
  ASSERT_TRUE(land->GetCell(2, 1).Template);
  EXPECT_EQ(land->GetCell(2, 1).Template->Position(), Vector3(-1, 0, -1));
  EXPECT_GT(land->GetNavMesh()->Vertices().size(), 4u);
  // Cells are written row by row: (2, 1) has the index 1 * 6 + 2 = 8, so eight As come before the
  // B.
  EXPECT_THAT(land->ExportJson(), HasSubstr("\"cells\": \"AAAAAAAABAAAAAAAAAAAAAAA\""));
}

// A long wall covers four cells but belongs to one of them, so the others have no template. When a
// change breaks up the row, the cells it covered must get walls again, or a gap would remain.
TEST_F(BattleEffectsTest, ChangedTerrainHasNoGapsWhereWallsWereJoined) {
  auto* land = Create("Land")->Add<CombatTerrainRenderer>();
  land->NumWidthCells = 6;
  land->NumHeightCells = 2;
  land->TemplateStraight = SceneObject::CreateTemplate("Wall");
  land->TemplateStraight4 = SceneObject::CreateTemplate("Long wall");
  land->Rebuild(false);
  for (int x = 0; x < 6; ++x) land->SetCellID(x, 0, CombatTerrainRenderer::VOID);
  land->Rebuild(false);
  EXPECT_FALSE(land->GetCell(2, 0).Template) << "one long wall must stand on the first four cells";
  // Cell 0 becomes floor, so the long wall can no longer stand on cells 0 to 3, and cell 2 needs a
  // template of its own.
  land->SetCellID(0, 0, CombatTerrainRenderer::PATHABLE);
  land->Rebuild(false);
  EXPECT_TRUE(land->GetCell(2, 0).Template);
}

}  // namespace
