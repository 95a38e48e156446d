#pragma once

#include <functional>

struct AttackConfig;
struct EntityConfig;
struct SpawnConfig;

// What an entity brings into battle besides itself, by the rows that its own one names. Null where it names none, or
// one that there is not. Main thread.
struct EntityLinks {
  static const AttackConfig* Attack(const EntityConfig& entity);
  static const SpawnConfig* Spawn(const EntityConfig& entity);
  static const EntityConfig* Spawned(const EntityConfig& entity);  // the first one of its spawn
  static const EntityConfig* Spawned(const SpawnConfig& spawn);
  static const EntityConfig* SpawnedOnDeath(const EntityConfig& entity);
  static const EntityConfig* Created(const AttackConfig& attack);  // throws for one that there is not

  using Ask = std::function<bool(const EntityConfig&)>;
  // Until `ask` is true of one; false when it never is. Throws where a child is unknown.
  static bool AskChildren(const EntityConfig& entity, const Ask& ask);

  // Much of what is told of an entity is true of something that it brings along. This asks the entity itself first,
  // then what it spawns, what it leaves when it dies, and its children, each of them with all that these bring along,
  // until one has an answer. `askAfterwards` is for those whose followers had none. False: nobody had one.
  enum class Whom { All, Spawned, Children };
  static bool AskInTurn(const EntityConfig& entity, const Ask& ask, Whom whom = Whom::All,
                        const Ask& askAfterwards = {});
};

// The way on which a search came to an entity. Links may lead in a circle, where it has to turn back.
class EntityPath {
 public:
  explicit EntityPath(const EntityConfig& entity, const EntityPath* before = nullptr)
      : entity_(&entity), before_(before) {}
  bool IsCircle() const;

 private:
  const EntityConfig* const entity_;
  const EntityPath* const before_;
};

namespace WYL::Combat::Entity {

// How far an entity reaches: by itself, or by its children. 0: not at all.
struct EntityHelpers {
  static float GetRange(const EntityConfig& entityConfig);
  static float GetMinRange(const EntityConfig& entityConfig);  // the shortest of them
};

}  // namespace WYL::Combat::Entity
