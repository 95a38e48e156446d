#pragma once

#include <climits>
#include <cmath>
#include <cstdlib>
#include <memory>
#include <string>
#include <utility>

#include "client/progression/tours/BTBehavior.h"
#include "engine/scene/Component.h"

// A worked example of behavior trees: an adventurer moves between five places on a line, and decides each hour which
// need comes first. Every action is printed to standard output; the test has examples.

struct MockPlayer;

struct MockDestination {
  int pos;
  std::string name;

  MockDestination(int pos, std::string name) : pos(pos), name(std::move(name)) {}
  virtual ~MockDestination() = default;
  virtual void Action(MockPlayer&) {}
  virtual bool CanDoAction(const MockPlayer&) const { return false; }
};

struct MockPlayer {
  int level = 0, hunger = 0, hp = 0, loot = 0, xp = 0, coins = 0, pos = 0, speed = 0;
  MockDestination* target = nullptr;
  std::string name;

  int MaxHP() const { return level * 3 + 10; }
  int MaxBelly() const { return level * 2 + 20; }
  bool IsStarving() const { return hunger >= level * 2 + 18; }
  bool IsHungry() const { return hunger > level * 2 + 12; }
  bool IsInjured() const { return hp < 5; }
  bool IsReadyForAdventure() const { return hunger <= 0 && IsHpFull(); }
  bool IsHpFull() const { return hp >= MaxHP(); }
  bool IsFull() const { return hunger < 1; }
  bool LootFull() const { return loot > 29; }
  bool HasTarget() const { return target != nullptr; }
  int DistanceToTarget() const { return target ? std::abs(target->pos - pos) : INT_MAX; }
  bool AtTarget() const { return DistanceToTarget() < 1; }
  bool MustGuardCastle() const;
  bool MustSellLoot() const { return LootFull() && !IsInjured() && !IsStarving(); }

  void Heal(int h);
  void Damage(int dmg);
  void AddLoot(int lp) { loot += lp > 0 ? lp : 0; }
  void Eat(int pt);
  void Act(int pt, bool addXP);  // adds `pt` to the hunger, and with `addXP` also to the experience
  void SetTarget(MockDestination& targ);
  void ResetTarget() { target = nullptr; }
  bool MoveToTarget();  // moves one step; returns false if there is no target
  std::string ToString() const;
};

struct MockGame {
  static inline MockGame* game = nullptr;  // the latest instance

  MockPlayer player;
  std::unique_ptr<MockDestination> tavern, hospital, dungeon, castle, market;
  int day = 0, hour = 0;

  MockGame();
  ~MockGame();
  void Tick();  // advances the clock by an hour
  int DayOfWeek() const { return day % 7; }
  int HourOfDay() const { return hour % 24; }
  std::string ToString() const;
};

// Guards the castle on one day of the week, otherwise sells loot if necessary, and otherwise takes care of the
// adventurer's own needs.
struct MPBT_PlayerAI : BTSelector {
  explicit MPBT_PlayerAI(MockGame& game);
};

class BehaviorTreeDemo : public engine::Component {
 protected:
  void OnStart() override;

 private:
  engine::Routine Run();

  std::unique_ptr<MockGame> game;
  std::unique_ptr<MPBT_PlayerAI> ai;
};
