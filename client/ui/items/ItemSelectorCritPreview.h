/*
 * Declares a component that is created from the prefab of GetPrefab() and then filled by
 * Configure(), which calls AddLoot() for each reward it shows.
 */
#pragma once

#include "engine/scene/SceneObject.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/text/Label.h"

// Declarations are enough here, since these types are used only by reference.
struct RedeemerObject;
namespace WorldShared {
class ContinentContext;
struct EntityData;
struct ObjectData;
}  // namespace WorldShared

// Shows the possible loot of an army's harvest, with its chances.
class ItemSelectorCritPreview : public engine::Component {
 public:
  static engine::SceneObject* GetPrefab();
  void Configure(const WorldShared::ContinentContext& context, const WorldShared::EntityData& armyEntity,
                 const WorldShared::ObjectData& harvestable);

  static void describe(auto& type) {
    Fields<&ItemSelectorCritPreview::Title, &ItemSelectorCritPreview::Value, &ItemSelectorCritPreview::rewardGrid>(
        type);
  }

 private:
  // The percentage is a whole number from 1 to 100.
  void AddLoot(const RedeemerObject& loot, int percent);

  engine::Ref<toolkit::Label> Title, Value;
  engine::Ref<toolkit::Grid> rewardGrid;
};
