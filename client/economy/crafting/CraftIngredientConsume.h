#pragma once

#include <deque>
#include <string>
#include <vector>

#include "client/fx/rewards/CollectMotionController.h"

struct CraftRecipe;

// An area into which ingredients fly one after another, and vanish.
class CraftIngredientConsume : public engine::Component {
 public:
  struct CraftDropInfo {
    std::string ItemID;
    engine::Vector3 StartPosition{0};  // relative to the area
    int Count = 0;
  };
  float DropDelay = 0.2f;                        // in seconds
  engine::Held<engine::SceneObject> CardPrefab;  // a LootCard

  static void AddLootIconToList(std::vector<CraftDropInfo>& list, const engine::Vector3& localPosition,
                                const std::string& itemId, int count) {
    list.push_back({itemId, localPosition, count});
  }
  void AddLoot(const std::vector<CraftDropInfo>& loot);
  void Initialize();  // makes the ingredients spread over the area; otherwise all fly to its center

  // Not supported: always throws.
  [[noreturn]] static void AddLootFromRecipe(const CraftRecipe& recipe, const engine::Vector3& localPosition,
                                             bool forceStacks);
  [[noreturn]] static int GetTotalUnits(const CraftRecipe& recipe);  // not supported: always throws

  static void describe(auto& type) {
    Fields<&CraftIngredientConsume::DropDelay, &CraftIngredientConsume::CardPrefab>(type);
    type.method("Initialize", &CraftIngredientConsume::Initialize);
  }

 private:
  engine::Routine DropAll();
  void Drop(const CraftDropInfo& loot);
  static void OnArrived(CollectMotionController* motion);

  std::deque<CraftDropInfo> m_loot;
  bool m_animating = false;
  float m_hw = 0, m_hh = 0;  // half the width and height of the area
};
