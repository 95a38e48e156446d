/*
 * Registers the tag components and implements the lookups by which tests reach objects: names set
 * on tags, items counted within collections, and visibility. Names are written to `_targetName`,
 * either by a direct call or when a tag is created. Collection lookups climb from an object
 * towards its root and share one list of additional collection types, which must be filled before
 * a search can find them.
 */
#include "client/devtools/automation/Targets.h"

#include <limits>
#include <vector>

#include "engine/core/Find.h"
#include "toolkit/core/Panel.h"

using engine::SceneObject;

namespace Vardel::Gorvane {

REGISTER_CLASS(AutomationTag, engine::Component);
REGISTER_CLASS(NamedTargetTag, engine::Component);
REGISTER_CLASS(PredefinedNamedTargetTag, NamedTargetTag);
REGISTER_CLASS(PrefixParentNamedTargetTag, NamedTargetTag);
REGISTER_CLASS(GorvaneIgnore, engine::Component);
REGISTER_CLASS(AutomationDelayer, engine::Component);
REGISTER_CLASS(GorvaneAutoInteract, engine::Component);
REGISTER_CLASS(GorvaneTagger, engine::Component);
REGISTER_CLASS(GorvaneSlider, engine::Component);
REGISTER_CLASS(GorvaneOverlayActivator, engine::Component);
REGISTER_CLASS(PermanentObject, engine::Component);
REGISTER_CLASS(GorvaneCollection, engine::Component);
REGISTER_CLASS(CollectionItemIndexTag, engine::Component);

// Holds addresses, so a registered class must outlive its use here. The order of registration
// decides which type is searched for first.
static std::vector<const engine::Class*> GameSpecificCollectionTypes;

void NamedTargetTag::SetTargetName(SceneObject& object, const std::string& name) {
  object.GetOrAdd<NamedTargetTag>()._targetName = name;
}

// Joins the names without a separator: parent "Shop" and name "Buy" give "ShopBuy". Without a
// parent the name stays as it was.
void PrefixParentNamedTargetTag::OnCreate() {
  if (const SceneObject* parent = Owner().Parent()) _targetName = parent->Name() + _targetName;
}

void PermanentObject::OnCreate() {
  Owner().SetParent(nullptr);
  Owner().KeepAcrossScenes();
}

void GorvaneCollection::RegisterCollectionType(const engine::Class& type) {
  if (!engine::Contains(GameSpecificCollectionTypes, &type)) GameSpecificCollectionTypes.push_back(&type);
}

// A GorvaneCollection wins over the registered types, even if one of those is nearer. Among these,
// the type registered first wins, because the whole chain of parents is searched for one type
// before the next. The object itself counts as well.
engine::Component* GorvaneCollection::FindCollectionParent(const SceneObject& object) {
  if (auto* collection = object.GetInParents<GorvaneCollection>()) return collection;
  for (const engine::Class* type : GameSpecificCollectionTypes) {
    for (const SceneObject* at = &object; at; at = at->Parent()) {
      if (engine::Component* found = at->Get(*type)) return found;
    }
  }
  return nullptr;
}

// Climbs to the direct child of the collection that holds this tag, so the tag may sit deeper
// inside the item. Siblings without a tag count, too. A tag on the collection's own object gives
// -1, as the climb starts above its children.
std::int32_t CollectionItemIndexTag::ComputeIndex(const engine::Component* collection) const {
  if (!collection) return -1;
  for (const SceneObject* at = &Owner(); at; at = at->Parent()) {
    if (at->Parent() == &collection->Owner()) return at->SiblingIndex() + 1;
  }
  return -1;
}

SceneObject* CollectionTargeting::GetIndexedCollectionItem(const SceneObject& collectionRoot,
                                                           std::int32_t targetIndex) {
  std::vector<CollectionItemIndexTag*> items;
  collectionRoot.GetAllInChildren(items);
  // Counts tags in the order of the search, starting at 1. With three tags, 3 returns the owner of
  // items[2], while 0 and 4 return null.
  return targetIndex > 0 && targetIndex <= std::ssize(items) ? &items[targetIndex - 1]->Owner() : nullptr;
}

bool GraphicExtensions::IsVisible(const toolkit::Widget* graphic) {
  return graphic && graphic->IsActiveAndEnabled() && IsVisible(&graphic->Owner());
}

bool GraphicExtensions::IsVisible(const SceneObject* object) {
  if (!object || !object->IsActiveInHierarchy()) return false;
  for (const SceneObject* at = object; at; at = at->Parent()) {
    const auto* panel = at->Get<toolkit::Panel>();
    // Each panel is tested by itself, and alphas are not multiplied. The limit is the smallest
    // positive float, so an alpha of 0 hides everything below the panel, but 0.01 still counts as
    // visible.
    if (panel && panel->alpha <= std::numeric_limits<float>::denorm_min()) return false;
  }
  return true;
}

}  // namespace Vardel::Gorvane
