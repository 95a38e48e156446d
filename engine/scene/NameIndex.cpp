/*
 * Keeps a doubly linked list of objects for each name. The map holds only the two ends; the links
 * are in the objects themselves, which the index does not own.
 */
#include "engine/scene/NameIndex.h"

#include "engine/core/Find.h"
#include "engine/scene/SceneObject.h"

namespace engine {

void NameIndex::Add(SceneObject& object) {
  Named& named = names_[object.Name()];
  object.sameNameBefore_ = named.last;
  object.sameNameAfter_ = nullptr;
  (named.last ? named.last->sameNameAfter_ : named.first) = &object;
  named.last = &object;
}

void NameIndex::Remove(SceneObject& object) {
  SceneObject* const before = object.sameNameBefore_;
  SceneObject* const after = object.sameNameAfter_;
  // In the middle of a list neither end changes, so the map need not be searched.
  if (before && after) {
    before->sameNameAfter_ = after;
    after->sameNameBefore_ = before;
    return;
  }
  const auto found = names_.find(object.Name());
  Named& named = found->second;
  (before ? before->sameNameAfter_ : named.first) = after;
  (after ? after->sameNameBefore_ : named.last) = before;
  // An entry without objects is erased, so each one in the map has both a first and a last object.
  if (!named.first) names_.erase(found);
}

SceneObject* NameIndex::First(std::string_view name) const {
  const Named* named = FindByKey(names_, name);
  return named ? named->first : nullptr;
}

SceneObject* NameIndex::Next(const SceneObject& object) { return object.sameNameAfter_; }

}  // namespace engine
