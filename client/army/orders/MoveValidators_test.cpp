/*
 * Runs the validators against a small test continent and, for the confirmations, against the modal
 * window, whose buttons are tapped. The fixture gives each test one army of the player at 5,5; the
 * tests add a second army, a grove or a site where they need it. In the confirmation tests the
 * order of calls matters, since a validator carries its question and answer over from one call to
 * the next.
 */
#include "client/army/orders/MoveValidators.h"

#include <memory>
#include <vector>

#include "client/core/runtime/Util.h"
#include "client/rules/world/ContinentForTest.h"
#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/GenericModal.h"
#include "client/ui/kit/KitTest.h"

namespace {

using WorldShared::EntityData;
using WorldShared::EntityType;
using Result = EntityMoveValidatorResult;

struct MoveValidatorsTest : KitTest {
  const DataForTest data{{"WorldHarvestables.json", R"({"grove": {"id": "grove", "factionData": {
      "Tehlani": {"reward": {}}, "Kovant": {"reward": {}}}}})"}};
  // The row covers x 0 to 3 at y 0: '.' at 0,0 can be entered, while '#' at 2,0 and '~' at 3,0 are
  // refused.
  WorldShared::ContinentForTest world{"..#~\n"};
  EntityData& army = world.AddArmy({5, 5}, world.me);

  // Taps a button of the open question. Returns an empty string if no question is open.
  std::string Answer(std::size_t button) {
    game.RunFrames(60);
    const auto question = windows->Peek(Layer("Modal"));
    if (!question) return "";
    // Button 0 is the left one and means yes, button 1 means no.
    TapOn(Hux::Util::FindAllComponents<CTAButton>(question->screenObject.Get())[button]->Owner());
    game.RunFrames(60);
    return "asked";
  }
};

TEST_F(MoveValidatorsTest, RefusesDestinationsWhereTheArmyCannotStay) {
  WorldShared::ObjectData& grove = world.Add(WorldShared::ObjectType::Harvestable, {7, 7}, "grove");
  grove.aid = world.enemy.aid;
  DestBiomeValidator ground;
  HarvestDestValidator harvest;
  EXPECT_EQ(ground.ValidateDest(world, army, {0, 0}), Result::Allow);
  for (const HexPos dest : {HexPos{2, 0}, HexPos{3, 0}, HexPos{-1, 0}, HexPos{0, 99}}) {
    EXPECT_EQ(ground.ValidateDest(world, army, dest), Result::Disallow) << dest.ToString();
  }
  EXPECT_EQ(harvest.ValidateDest(world, army, {7, 7}), Result::Disallow) << "another alliance's grove must be refused";
  EXPECT_EQ(harvest.ValidateDest(world, army, {8, 8}), Result::Allow) << "a hex without a harvestable must be allowed";
}

TEST_F(MoveValidatorsTest, OrderWaitsUntilTheArmyHasSetOut) {
  AnimationStateValidator animation;
  EXPECT_EQ(animation.Validate(world, army), Result::Allow);
  world.March(army, {9, 9}, 60);
  // Turns the clock back to 1000 before the time of the March call, when the army has its order
  // but is not yet seen to move. Adding 20'000 afterwards makes it 19'000 past that time.
  world.now -= 1000;
  EXPECT_EQ(animation.Validate(world, army), Result::Wait);
  world.now += 20'000;
  EXPECT_EQ(animation.Validate(world, army), Result::Allow);
}

TEST_F(MoveValidatorsTest, LeavingAHarvestNeedsConfirmation) {
  EntityData& other = world.AddArmy({6, 6}, world.me);
  for (EntityData* busy : {&army, &other}) busy->harvestData.emplace();
  HarvestStateValidator validator;
  EXPECT_EQ(validator.Validate(world, army), Result::Wait);
  EXPECT_EQ(validator.Validate(world, other), Result::Wait) << "a second question must wait for the first answer";
  EXPECT_EQ(Answer(0), "asked");
  EXPECT_EQ(Answer(0), "") << "the question about the second army must not be open yet";
  EXPECT_EQ(validator.Validate(world, army), Result::Allow);

  // The call above used up the first army's answer, so the validator is free again and this call
  // opens the question about the second army.
  EXPECT_EQ(validator.Validate(world, other), Result::Wait);
  EXPECT_EQ(Answer(1), "asked");
  EXPECT_EQ(validator.Validate(world, other), Result::Disallow);

  EXPECT_EQ(validator.Validate(world, army), Result::Wait);
  game.RunFrames(60);
  game.Tap(engine::Key::Escape);
  game.RunFrames(60);
  EXPECT_EQ(validator.Validate(world, army), Result::Disallow) << "closing the question must count as a no";
}

TEST_F(MoveValidatorsTest, AnswerCountsOnlyForItsOwnOrder) {
  EntityData& other = world.AddArmy({6, 6}, world.me);
  for (EntityData* busy : {&army, &other}) busy->harvestData.emplace();
  HarvestStateValidator validator;
  validator.Validate(world, army);
  // Raises the question number from 1 to 2 while the window is still open. The yes that follows
  // carries number 1 and is ignored, and the next Validate opens question 3.
  validator.OnOrderDropped(army.eid);
  EXPECT_EQ(Answer(0), "asked");
  EXPECT_EQ(validator.Validate(world, other), Result::Wait);
  EXPECT_EQ(Answer(0), "asked") << "the answer for the first army must not count for the second";
  EXPECT_EQ(validator.Validate(world, other), Result::Allow);
}

TEST_F(MoveValidatorsTest, LeavingAWeaklyDefendedSiteNeedsConfirmation) {
  EntityData& site = world.Add(EntityType::ControlPoint, {5, 5}, world.me);
  world.AddGroup(site, {&army});
  ControlPointValidator validator;
  EXPECT_EQ(validator.Validate(world, army), Result::Wait);
  EXPECT_EQ(Answer(1), "asked");
  EXPECT_EQ(validator.Validate(world, army), Result::Disallow);
  // The ally's army brings the count on the hex from 2 to 3, at which ControlPointValidator stops
  // asking.
  world.AddArmy({5, 5}, world.ally);
  EXPECT_EQ(validator.Validate(world, army), Result::Allow) << "with two armies at the site, no question must be asked";
}

}  // namespace
