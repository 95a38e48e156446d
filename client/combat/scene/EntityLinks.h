#pragma once

#include <functional>

struct AttackConfig;
struct EntityConfig;
struct SpawnConfig;

// Finds what an entity brings into battle besides itself, by the references in its EntityConfig. Returns null if a
// reference is empty or unknown. Main thread.
struct EntityLinks {
  static const AttackConfig* Attack(const EntityConfig& entity);
  static const SpawnConfig* Spawn(const EntityConfig& entity);
  static const EntityConfig* Spawned(const EntityConfig& entity);  // the first entity that it spawns
  static const EntityConfig* Spawned(const SpawnConfig& spawn);
  static const EntityConfig* SpawnedOnDeath(const EntityConfig& entity);
  static const EntityConfig* Created(const AttackConfig& attack);  // throws if the reference is unknown

  using Visitor = std::function<bool(const EntityConfig&)>;
  // Calls `visit` for each child until it returns true. Returns false if it never does; throws if a child is unknown.
  static bool SearchChildren(const EntityConfig& entity, const Visitor& visit);

  // Searches an entity and everything that it brings along, where many of its properties are defined. Calls `visit` for
  // the entity itself, then recursively for what it spawns, what it leaves when it dies, and its children, until a call
  // returns true. If `visit` returned false for an entity and everything that it brings along, calls `visitAfterwards`
  // for that entity. Returns false if no call returned true.
  enum class Scope { All, Spawned, Children };
  static bool Search(const EntityConfig& entity, const Visitor& visit, Scope scope = Scope::All,
                     const Visitor& visitAfterwards = {});
};

// The path by which a search reached an entity. It detects cycles, because links may form them.
class EntityPath {
 public:
  explicit EntityPath(const EntityConfig& entity, const EntityPath* previous = nullptr)
      : entity_(&entity), previous_(previous) {}
  bool IsCycle() const;

 private:
  const EntityConfig* const entity_;
  const EntityPath* const previous_;
};

namespace WYL::Combat::Entity {

// Attack range of an entity, or of its children; 0: none.
struct EntityHelpers {
  static float GetRange(const EntityConfig& entityConfig);
  // The shortest minimum range of the entity and its children; 0: none.
  static float GetMinRange(const EntityConfig& entityConfig);
};

}  // namespace WYL::Combat::Entity
