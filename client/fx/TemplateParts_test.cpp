// Components of templates that vary animations, tint materials and hold objects.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "client/fx/AnimationEvents.h"
#include "client/fx/AnimationVariety.h"
#include "client/fx/AnimatorWatchers.h"
#include "client/fx/DecalController.h"
#include "client/fx/MaterialChanges.h"
#include "client/fx/MaterialIntensityLerper.h"
#include "client/fx/Motions.h"
#include "client/fx/ObjectSets.h"
#include "client/fx/ObjectVFXController.h"
#include "client/fx/PositionalAudio.h"
#include "client/fx/VFXManager.h"
#include "engine/app/Driver.h"
#include "engine/core/LogForTest.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"

namespace {

using engine::AnimationClip;
using engine::SceneObject;
using engine::Vector3;

// Each test gets the same random seed, a figure and a fixed step of 0.125 seconds per frame, so 8
// frames make one second. The frame counts below rely on this.
struct TemplatePartsTest : testing::Test {
  TemplatePartsTest() { engine::random::Seed(7); }

  // The track moves x from 0 to 4 in 4 seconds, so within the first pass the object's x equals the
  // clip's time.
  static engine::Held<AnimationClip> Clip(const char* name) {
    auto* clip = engine::MakeAsset<AnimationClip>();
    clip->SetName(name);
    clip->loop = true;
    clip->tracks["."] = {{"pos.x", engine::Curve::Linear(0, 0, 4, 4)}};
    clip->OnRead();
    return clip;
  }
  // The states have no transitions here, so a test changes the state itself with Play().
  engine::Animator& AddAnimator() const {
    auto* controller = engine::MakeAsset<engine::AnimatorController>();
    for (const char* state : {"Idle", "Leap", "Land"}) controller->states[state].clip = Clip(state);
    controller->start = "Idle";
    auto* animator = object->Add<engine::Animator>();
    animator->SetController(controller);
    return *animator;
  }

  // Declared before the figure because members are initialized in order, and the engine has to run
  // before an object is created.
  engine::Headless game;
  SceneObject* object = SceneObject::Create("Figure");
  const engine::time::FixedStep step{0.125f};
};

TEST_F(TemplatePartsTest, ClipsWithHigherPlayChanceAreChosenMoreOften) {
  const auto common = Clip("Common");
  const auto rare = Clip("Rare");
  int rares = 0;
  for (int i = 0; i < 400; ++i) {
    SceneObject* figure = SceneObject::Create("One");
    // The figure is inactive while it is put together, so that the variants are set by the time it
    // is switched on.
    figure->SetActive(false);
    auto* animation = figure->Add<engine::Animation>();
    figure->Add<AnimationVariants>()->VariantClips = {{rare, 1}, {nullptr, 50}, {common, 3}};
    figure->SetActive(true);
    rares += animation->clips.front() == rare;
  }
  // Weights 1 and 3 give the rare clip a quarter of 400 figures, which is 100. The entry without a
  // clip must not take part: if its weight of 50 counted, only about 7 would be rare.
  EXPECT_NEAR(rares, 100, 30);
}

TEST_F(TemplatePartsTest, ClipsStartAtOffsetAndAnimatorsWait) {
  object->SetActive(false);
  object->Add<AnimationClipPlayer>()->AnimationClips = {{.Clip = Clip("Sway"), .StartOffset = 2, .PlaySpeed = 2}};
  object->SetActive(true);
  game.RunFrames(4);
  // Four frames are 0.5 seconds, which at speed 2 advance the clip by 1 from its offset of 2,
  // hence 3.
  EXPECT_NEAR(object->LocalPosition().x, 3, 0.01f);
  object->Get<AnimationClipPlayer>()->Stop();
  game.RunFrames(2);
  EXPECT_FALSE(object->Get<engine::Animation>());

  engine::Animator& animator = AddAnimator();
  object->Add<AnimStagger>()->animLength = 1;
  EXPECT_EQ(animator.speed, 0);
  // Switching the object off and on interrupts the wait, and the animator must still get its speed
  // back afterwards.
  object->SetActive(false);
  object->SetActive(true);
  game.RunFrames(50);
  EXPECT_EQ(animator.speed, 1);
}

TEST_F(TemplatePartsTest, GateStaysClosedDuringCooldown) {
  engine::Animator& animator = AddAnimator();
  auto* gate = object->Add<StateMachineCooldownGate>();
  gate->CooldownFlagName = "Tired";
  gate->GatedStateName = "Leap";
  gate->ReopenStateName = "Land";
  // Returns the flag after the state has run for some frames; true means that the gate is shut.
  // The calls share one animator and one gate, so each expectation depends on those before it.
  const auto isShutIn = [&](const char* state, int frames) {
    animator.Play(state);
    game.RunFrames(frames);
    return animator.Bool("Tired");
  };
  EXPECT_FALSE(isShutIn("Idle", 1));
  EXPECT_TRUE(isShutIn("Leap", 4));
  EXPECT_TRUE(isShutIn("Idle", 6)) << "the gate must stay shut during its cooldown";
  EXPECT_FALSE(isShutIn("Land", 1));
  EXPECT_TRUE(isShutIn("Leap", 1));
  // Entering the reopening state so soon after Leap leaves the gate shut. Only leaving it, in the
  // next step, opens the gate.
  EXPECT_TRUE(isShutIn("Land", 1));
  EXPECT_FALSE(isShutIn("Idle", 1)) << "the end of the reopening state must open the gate immediately";
}

TEST_F(TemplatePartsTest, LastTrueParameterSetsBlend) {
  engine::Animator& animator = AddAnimator();
  auto* blend = object->Add<CalcBlendParameter>();
  blend->TargetFloatParameterName = "Load";
  // The place in this list sets the value: Heavy is the last true one and second of three, so the
  // blend goes to 2/3. Full stays false and does not count.
  blend->InputParameters = {"Light", "Heavy", "Full"};
  blend->InterpTime = 0.5f;
  animator.SetBool("Light", /*value=*/true);
  animator.SetBool("Heavy", /*value=*/true);
  // Two frames are 0.25 seconds, half of InterpTime, so the value must be on its way but not there
  // yet. After six frames, 0.75 seconds, it must have arrived.
  game.RunFrames(2);
  EXPECT_GT(animator.Float("Load"), 0.1f);
  EXPECT_LT(animator.Float("Load"), 0.5f);
  game.RunFrames(4);
  EXPECT_NEAR(animator.Float("Load"), 2 / 3.f, 1e-4f);
}

TEST_F(TemplatePartsTest, ClipEventsToggleHeldObjects) {
  SceneObject* hammer = SceneObject::Create("Hammer", object);
  auto* toggler = object->Add<HelperObjectToggler>();
  toggler->Togglers.resize(1);
  toggler->Togglers[0].Label = "Hammer";
  toggler->Togglers[0].HelperObject = hammer;
  toggler->Togglers[0].OnlyWhileCrafting = true;
  game.RunFrames(1);
  const auto isHeldAfter = [&](const char* event) {
    object->Send("OnToggleHelperObject", event);
    return hammer->IsActive();
  };
  // The hammer was created active, so this also shows that it gets hidden while crafting is off,
  // and that the event does not bring it out.
  EXPECT_FALSE(isHeldAfter("Hammer"));
  toggler->SetCraftingEnabled(true);
  EXPECT_TRUE(isHeldAfter("Hammer"));
  // Another label must leave the hammer as it is, while a leading "!" hides it.
  EXPECT_TRUE(isHeldAfter("Torch"));
  EXPECT_FALSE(isHeldAfter("!Hammer"));
  EXPECT_TRUE(isHeldAfter("Hammer"));
  // No event is sent here: the end of crafting alone must put the hammer away.
  toggler->SetCraftingEnabled(false);
  EXPECT_FALSE(hammer->IsActive());
}

TEST_F(TemplatePartsTest, ObjectsAreDestroyedOnTime) {
  const engine::Ref<SceneObject> late = SceneObject::Create("Late");
  const engine::Ref<SceneObject> early = SceneObject::Create("Early");
  late->Add<TimedDestroy>()->Duration = 1;
  auto* ends = early->Add<SelfDestruct>();
  // Seven frames are 0.875 seconds, just short of the Duration of 1. The late object is still
  // there at frame 8 and must be gone by frame 11.
  game.RunFrames(7);
  EXPECT_TRUE(late && early);
  // Disabling the component is what ends the early object, within one frame. The references turn
  // false once their objects are destroyed.
  ends->SetEnabled(false);
  game.RunFrames(1);
  EXPECT_TRUE(late && !early);
  game.RunFrames(3);
  EXPECT_FALSE(late);
}

TEST_F(TemplatePartsTest, LoopingEffectsEndWithTheirObject) {
  SceneObject::Create("Effects")->Add<VFXManagerBehaviour>();
  SceneObject* spark = SceneObject::CreateTemplate("Spark");
  auto* controller = object->Add<ObjectVFXController>();
  controller->VFXSpawns = {{spark, object, nullptr}};
  object->SetPosition({1, 2, 3});
  // The second "0" replaces the effect started by the first. Index 1 lies past the only entry, so
  // Find() returns null and nothing starts.
  for (const char* index : {"0", "0", "1", "none"}) object->Send("OnVFXOn", index);
  // Kept separately because End() clears VFXObjectInstance, and the effect is still examined after
  // that.
  const engine::Ref<SceneObject> effect = controller->VFXSpawns[0].VFXObjectInstance;
  game.RunFrames(40);
  ASSERT_TRUE(effect && effect->IsActive());
  EXPECT_EQ(effect->Position(), Vector3(1, 2, 3));
  // Disabling the object leads through OnDisable() to End(). The effect is then switched off but
  // not destroyed, so it can still be asked for its state.
  object->SetActive(false);
  game.RunFrames(1);
  EXPECT_FALSE(effect->IsActive());
}

TEST_F(TemplatePartsTest, ChosenSideFacesMovement) {
  using Axis = VelocityOrient::OrientAxis;
  auto* orient = object->Add<VelocityOrient>();
  orient->Orient = Axis::YMinus;
  game.RunFrames(1);
  // The object was at the origin in the frame before, so this is a step along +x, and the downward
  // side, -Up(), must point that way.
  object->SetPosition({3, 0, 0});
  game.RunFrames(1);
  EXPECT_LT(glm::distance(-object->Up(), Vector3(1, 0, 0)), 1e-4f);
}

TEST_F(TemplatePartsTest, MaterialsApproachTheirValue) {
  auto* mesh = object->Add<engine::MeshRenderer>();
  mesh->SetSharedMaterial(engine::MakeAsset<engine::Material>(engine::Shader::Find("Lit")));
  auto* intensity = object->Add<MaterialIntensityLerper>();
  intensity->Mesh = mesh;
  intensity->TargetValue = 1;
  game.RunFrames(2);
  EXPECT_NEAR(mesh->SharedMaterial()->GetFloat("_Intensity"), 1.81f, 1e-4f);

  object->Add<FadeInScrollingUVColor>()->m_origColor = {1, 0.5f, 0, 1};
  game.RunFrames(16);
  // After 16 frames, 2 seconds, red is about halfway to its 1. Green is compared exactly after 30
  // more frames, so the fade has to end on the color itself and not merely near it.
  EXPECT_NEAR(mesh->SharedMaterial()->GetColor("_ColorTint").r, 0.5f, 0.05f);
  game.RunFrames(30);
  EXPECT_EQ(mesh->SharedMaterial()->GetColor("_ColorTint").g, 0.5f);
}

TEST_F(TemplatePartsTest, ToggleShowsObjectsInTurn) {
  auto* sets = object->Add<ToggleCharacterSets>();
  for (const char* name : {"A", "B", "C"})
    sets->objects.emplace_back(SceneObject::Create(name, object))->SetActive(false);
  sets->objects[0]->SetActive(true);
  SceneObject* cover = SceneObject::Create("Cover");
  sets->groundCoverGOString = "Cover";
  std::string shown;
  for (int i = 0; i < 4; ++i) {
    sets->Toggle();
    for (const auto& one : sets->objects) shown += one->IsActive() ? one->Name() : "";
    // Only the first toggle hides the cover. It is switched on again after each round, and later
    // toggles must leave it on.
    EXPECT_EQ(cover->IsActive(), i > 0);
    cover->SetActive(true);
  }
  // The first object is visible at the start, so four toggles show the second, the third, the
  // first and the second. Two objects visible at once would add an extra letter.
  EXPECT_EQ(shown, "BCAB");
}

TEST_F(TemplatePartsTest, AudioEventsAreNumberedFromOne) {
  engine::LogForTest log;
  object->Add<engine::AudioSource>();
  object->Add<PositionalAudioByEvents>()->positionalAudioEvents.resize(2);
  game.RunFrames(1);
  for (const char* event : {"1", "2", "0", "3"}) object->Send("PlayAudioEvent", event);
  // Events 1 and 2 exist but have no clips, so they stay silent without an error. Event 0 becomes
  // index -1 and event 3 becomes index 2, which gives two errors in this order.
  EXPECT_THAT(log.Take(engine::log::Level::Error), ElementsAre(testing::HasSubstr("-1"), testing::_));
}

TEST_F(TemplatePartsTest, TextureDarkensAsItsPanelFades) {
  auto* panel = object->Add<toolkit::Panel>();
  auto* texture = SceneObject::Create("Picture", object)->Add<toolkit::TextureWidget>();
  texture->SetColor({0.5f, 0.5f, 0.5f, 1});
  texture->Owner().Add<ColorMatchAlpha>();
  panel->alpha = 0.5f;
  game.RunFrames(1);
  // Each color channel is multiplied by the panel's alpha, 0.5 * 0.5 = 0.25, while the texture's
  // own alpha stays 1.
  EXPECT_EQ(texture->GetColor(), (engine::Color{0.25f, 0.25f, 0.25f, 1}));
}

}  // namespace
