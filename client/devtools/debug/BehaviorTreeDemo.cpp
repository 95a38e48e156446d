/*
 * Simulates an adventurer whose hourly decisions come from a behavior tree. Places define when
 * they accept the player and what an action there changes, while the player holds the needs, such
 * as health, hunger and loot, that the tree's conditions read. A tick of the tree picks a target,
 * moves one step towards it and, on arrival, acts there until the place refuses. The nodes reach
 * the player through MockGame::game or a reference to the game, so the game must be created before
 * the tree and outlive it.
 */
#include "client/devtools/debug/BehaviorTreeDemo.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

#include "engine/core/Time.h"

REGISTER_CLASS(BehaviorTreeDemo, engine::Component);

namespace {

template <class... Args>
void PrintLine(fmt::format_string<Args...> format, Args&&... args) {
  fmt::print("{}\n", fmt::format(format, std::forward<Args>(args)...));
}

const char* TrueOrFalse(bool value) { return value ? "True" : "False"; }

// ---- Places

struct MD_Castle : MockDestination {
  MD_Castle() : MockDestination(0, "The Castle") {}
  bool CanDoAction(const MockPlayer& player) const override { return player.MustGuardCastle(); }
  void Action(MockPlayer& player) override {
    PrintLine("Guarding {}", name);
    player.Act(1, /*addXP=*/true);
  }
};

struct MD_Market : MockDestination {
  MD_Market() : MockDestination(2, "The Market") {}
  bool CanDoAction(const MockPlayer& player) const override { return player.MustSellLoot(); }
  void Action(MockPlayer& player) override {
    PrintLine("Selling loot at {}", name);
    // Sells each piece for 2 coins, so 30 loot become 60 coins. Emptying the loot also makes
    // CanDoAction false, which ends the visit at the next tick.
    player.coins += std::exchange(player.loot, 0) * 2;
  }
};

struct MD_Hospital : MockDestination {
  int heal = 1;
  MD_Hospital() : MockDestination(4, "The Happy Hospital") {}
  bool CanDoAction(const MockPlayer& player) const override {
    // An injured player is treated even when starving. With a lighter wound, starvation ends the
    // treatment so that the player can eat.
    return player.IsInjured() || (!player.IsHpFull() && !player.IsStarving());
  }
  void Action(MockPlayer& player) override {
    player.Heal(heal);
    PrintLine("Recovering at {}", name);
  }
};

struct MD_Tavern : MockDestination {
  int food = 10;
  MD_Tavern() : MockDestination(6, "The Rusty Mug") {}
  bool CanDoAction(const MockPlayer& player) const override {
    // Mirrors the hospital: a starving player eats even when injured, but once no longer starving,
    // an injury ends the meal before the player is full.
    return player.IsStarving() || (!player.IsFull() && !player.IsInjured());
  }
  void Action(MockPlayer& player) override {
    PrintLine("Eating at {}", name);
    player.Eat(food);
  }
};

struct MD_Dungeon : MockDestination {
  int danger = 0;
  MD_Dungeon() : MockDestination(8, "The Darker Dungeon") {}
  bool CanDoAction(const MockPlayer& player) const override { return !player.IsInjured() && !player.IsStarving(); }
  void Action(MockPlayer& player) override {
    danger = 2;
    PrintLine("Exploring {}", name);
    // Damage comes before Act, because Act can raise the level and refill the health, which would
    // then include this hour's wound. At level 1, health falls from 13 to 11, 9, 7, 5 and 3, so
    // the fifth exploration causes an injury.
    player.Damage(danger);
    player.Act(danger, /*addXP=*/true);
    player.AddLoot(3);
  }
};

}  // namespace

// ---- The adventurer

bool MockPlayer::MustGuardCastle() const { return MockGame::game->DayOfWeek() == 5 && !IsInjured() && !IsStarving(); }

void MockPlayer::Heal(int h) {
  if (h < 1) return;
  hp += h;
  // Prints the sum before it is limited to the maximum, so a large heal shows a value above MaxHP.
  PrintLine("{} healed for {}. HP={}{}", name, h, hp, IsInjured() ? "(injured)" : "(not injured)");
  if (hp <= MaxHP()) return;
  hp = MaxHP();
  PrintLine("Full Health!");
}

void MockPlayer::Damage(int dmg) {
  hp -= dmg;
  // Prints the health before it is raised to 0, so the line can show a negative value.
  PrintLine("{} took {} damage. HP={}{}", name, dmg, hp, IsInjured() ? "(injured)" : "(not injured)");
  if (hp >= 0) return;
  hp = 0;
  PrintLine("Dead!");
}

void MockPlayer::Eat(int pt) {
  hunger = std::max(hunger - pt, 0);
  PrintLine("Eating {} food. Hunger={}, IsHungry: {}, IsStarving: {}", pt, hunger, TrueOrFalse(IsHungry()),
            TrueOrFalse(IsStarving()));
}

// Each 20 points of experience make a level: 19 + 2 = 21 points give 21 / 20 + 1 = level 2. Hunger
// is limited by the belly of the level before the increase.
void MockPlayer::Act(int pt, bool addXP) {
  constexpr int kPerLevel = 20;
  hunger = std::min(hunger + pt, MaxBelly());
  if (addXP) xp += pt;
  const int newLevel = xp / kPerLevel + 1;
  if (newLevel <= level) return;
  level = newLevel;
  // Must follow the change of level, since MaxHP depends on it: level 2 refills to 16, not 13.
  hp = MaxHP();
  PrintLine("Level Up!");
}

void MockPlayer::SetTarget(MockDestination& targ) {
  PrintLine("Set new target!: {}", targ.name);
  target = &targ;
}

// Takes one step of at most `speed`, and lands exactly on the target when the rest of the way is
// no longer than a step. The hour costs 1 hunger even if the player is already there, but gives no
// experience.
bool MockPlayer::MoveToTarget() {
  if (!target) return false;
  if (const int distance = DistanceToTarget(); distance == 0) {
    PrintLine("Staying at {}", target->name);
  } else if (speed < distance) {
    pos += target->pos > pos ? speed : -speed;
    PrintLine("Moving to {}. Distance to target is {}", target->name, DistanceToTarget());
  } else {
    pos = target->pos;
    PrintLine("Arived at {}", target->name);
  }
  Act(1, /*addXP=*/false);
  return true;
}

std::string MockPlayer::ToString() const {
  return fmt::format("{} level={} xp={} loot={} coins={} hp={}/{} hunger={}/{} pos={} speed={} {}{}{}", name, level, xp,
                     loot, coins, hp, MaxHP(), hunger, MaxBelly(), pos, speed,
                     IsStarving() ? "[Starving]"
                     : IsHungry() ? "[Hungry]"
                                  : "",
                     IsInjured() ? "[Injured]" : "", IsReadyForAdventure() ? "[ReadyForAdventure]" : "");
}

// ---- The world

MockGame::MockGame() {
  // Set first, because conditions of the tree and MustGuardCastle find the game through this
  // pointer.
  game = this;
  player.name = "Dorvik";
  player.level = 1;
  // Name and level must be set before: the name is printed, and the level gives the limit, 1 * 3 +
  // 10 = 13. The huge amount fits into an int only because the health is still 0.
  player.Heal(INT_MAX);
  player.speed = 1;
  tavern = std::make_unique<MD_Tavern>();
  hospital = std::make_unique<MD_Hospital>();
  dungeon = std::make_unique<MD_Dungeon>();
  castle = std::make_unique<MD_Castle>();
  market = std::make_unique<MD_Market>();
}

MockGame::~MockGame() {
  // A newer game may have replaced the pointer, and then it must stay.
  if (game == this) game = nullptr;
}

void MockGame::Tick() {
  ++hour;
  // `hour` counts from the start and does not wrap at midnight: hour 23 is on day 1, hour 24 on
  // day 2. Before the first tick, the day is 0.
  day = hour / 24 + 1;
}

std::string MockGame::ToString() const {
  return fmt::format("hourOfDay={} dayOfWeek={} day={}", HourOfDay(), DayOfWeek(), day);
}

// ---- Tree nodes

namespace {

using Status = BTBehavior::Status;

// Is met while the given property of the player equals `wanted`.
template <bool (MockPlayer::*Is)() const, bool wanted = true>
struct MockPlayerCondition : BTCondition {
  // Bound when the node is built, so a tree keeps reading the player of the game that was current
  // then, even if another game is created later.
  const MockPlayer& player = MockGame::game->player;
  bool MeetsCondition() override { return (player.*Is)() == wanted; }
};
using MPC_HasNoTarget = MockPlayerCondition<&MockPlayer::HasTarget, false>;
using MPC_IsInjured = MockPlayerCondition<&MockPlayer::IsInjured>;
using MPC_IsNotFull = MockPlayerCondition<&MockPlayer::IsFull, false>;
using MPC_IsNotFullHealth = MockPlayerCondition<&MockPlayer::IsHpFull, false>;
using MPC_IsReadyForAdventure = MockPlayerCondition<&MockPlayer::IsReadyForAdventure>;
using MPC_IsStarving = MockPlayerCondition<&MockPlayer::IsStarving>;
using MPC_MustGuardCastle = MockPlayerCondition<&MockPlayer::MustGuardCastle>;
using MPC_MustSellLoot = MockPlayerCondition<&MockPlayer::MustSellLoot>;

struct MPA_ResetTarget : BTAction {
  bool DoAction() override {
    MockGame::game->player.ResetTarget();
    return true;
  }
};

struct MB_SetTarget : BTBehavior {
  MockDestination& target;
  explicit MB_SetTarget(MockDestination& target) : target(target) {}
  Status Update() override {
    MockGame::game->player.SetTarget(target);
    return Status::Success;
  }
};

// Moves once per tick and stays Running on the way. The step that arrives already returns Success,
// so a sequence can act at the place in the same hour.
struct MB_MoveToTarget : BTBehavior {
  MockPlayer& player;
  explicit MB_MoveToTarget(MockGame& game) : player(game.player) {}
  Status Update() override {
    if (!player.MoveToTarget()) return Status::Failure;
    return player.AtTarget() ? Status::Success : Status::Running;
  }
};

// Repeats the action, one per tick, until the place no longer accepts the player. The tick that
// finds this out does nothing else and returns Success.
struct MB_ActAtTarget : BTBehavior {
  MockPlayer& player;
  explicit MB_ActAtTarget(MockGame& game) : player(game.player) {}
  Status Update() override {
    if (!player.target) return Status::Failure;
    if (!player.target->CanDoAction(player)) return Status::Success;
    player.target->Action(player);
    return Status::Running;
  }
};

struct MB_DisengageIfNeeded : BTBehavior {
  Status Update() override {
    MockPlayer& player = MockGame::game->player;
    if (!player.HasTarget()) return Status::Failure;
    player.ResetTarget();
    return Status::Success;
  }
};

// Sets the target to this destination if all conditions are met.
template <class... Conditions>
struct SetTargetIf : BTSequence {
  // The conditions are added in the order of the template arguments and before the action, so one
  // that is not met keeps the sequence from setting the target.
  explicit SetTargetIf(MockDestination& destination) {
    (Add<Conditions>(), ...);
    Add<MB_SetTarget>(destination);
  }
};

struct MB_AcquireBestTarget : BTSelector {
  // The order is the priority: injury, starvation, lighter wounds, smaller hunger, adventure.
  // Without a target one branch always fits, because a player with full health and no hunger is
  // ready for adventure.
  explicit MB_AcquireBestTarget(MockGame& game) {
    Add<SetTargetIf<MPC_IsInjured>>(*game.hospital);
    Add<SetTargetIf<MPC_IsStarving>>(*game.tavern);
    Add<SetTargetIf<MPC_HasNoTarget, MPC_IsNotFullHealth>>(*game.hospital);
    Add<SetTargetIf<MPC_HasNoTarget, MPC_IsNotFull>>(*game.tavern);
    Add<SetTargetIf<MPC_HasNoTarget, MPC_IsReadyForAdventure>>(*game.dungeon);
  }
};

// If the condition is met, goes to the destination and acts there.
template <class Condition>
struct Duty : BTSequence {
  // Leaves the target set when the work is done. MPBT_SeekAdventure clears it before it chooses a
  // new one.
  Duty(MockGame& game, MockDestination& destination) {
    Add<Condition>();
    Add<MB_SetTarget>(destination);
    Add<MB_MoveToTarget>(game);
    Add<MB_ActAtTarget>(game);
  }
};

struct MPBT_SeekAdventure : BTSequence {
  explicit MPBT_SeekAdventure(MockGame& game) {
    // Must come before the choice, since three of its five branches require that there is no
    // target.
    Add<MPA_ResetTarget>();
    Add<MB_AcquireBestTarget>(game);
    Add<MB_MoveToTarget>(game);
    Add<MB_ActAtTarget>(game);
    Add<MB_DisengageIfNeeded>();
  }
};

}  // namespace

MPBT_PlayerAI::MPBT_PlayerAI(MockGame& game) {
  // Duties stand before the adventure because a selector tries its children in order. On the fifth
  // day of the week, guarding therefore comes before selling a full load.
  Add<Duty<MPC_MustGuardCastle>>(game, *game.castle);
  Add<Duty<MPC_MustSellLoot>>(game, *game.market);
  Add<MPBT_SeekAdventure>(game);
}

// ---- Game loop, one hour per second

void BehaviorTreeDemo::OnStart() {
  game = std::make_unique<MockGame>();
  // The tree takes references to the game and its places, so the game must exist first. It is also
  // declared first, so the tree is destroyed before it.
  ai = std::make_unique<MPBT_PlayerAI>(*game);
  StartRoutine(Run());
}

engine::Routine BehaviorTreeDemo::Run() {
  co_await engine::Seconds(3);
  while (true) {
    co_await engine::Seconds(1);
    PrintLine("{:~<38} Ticking at frame: {} {:~<47}", "", engine::time::FrameNumber(), "");
    // The clock advances before the decision, because the castle duty depends on the day.
    game->Tick();
    ai->Tick();
    PrintLine("{}", MockGame::game->player.ToString());
    PrintLine("{}", MockGame::game->ToString());
  }
}
