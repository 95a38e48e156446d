#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "client/economy/crafting/CraftCostMotionController.h"
#include "client/economy/crafting/CraftState.h"
#include "client/region/data/BaseData.h"
#include "client/ui/items/CostButton.h"
#include "client/ui/kit/NoxPopup.h"
#include "toolkit/layout/Grid.h"

struct CraftRecipe;

// The crafting window of a building: a slot for each recipe, and the selected recipe with its ingredients. The camera
// stays close to the building while it is open.
class ParallelCraftUI : public NoxPopup {
 public:
  using Building = std::shared_ptr<BuildingData>;

  static void Open(const Building& building);
  static ParallelCraftUI* Instance() { return m_instance.Get(); }  // null while it is not open

  void SelectCraft(const std::string& recipeId);
  void Refresh();  // updates all slots and the selected recipe
  void ClosePopup();

  // ---- Arrows that guide the player
  void PointToCraftItem(std::string_view recipeId);
  void PointToCraftButton();

  void SetupWindow() override;
  void TeardownWindow() override;

  static void describe(auto& type) {
    Fields<&ParallelCraftUI::CraftStates, &ParallelCraftUI::SelectionPanel, &ParallelCraftUI::Grid,
           &ParallelCraftUI::ItemLabel, &ParallelCraftUI::InventoryCount, &ParallelCraftUI::DurationLabel,
           &ParallelCraftUI::CraftButton, &ParallelCraftUI::CraftMaxButton, &ParallelCraftUI::RadialPointerLeft,
           &ParallelCraftUI::RadialPointerRight, &ParallelCraftUI::CostSprite, &ParallelCraftUI::CostTexture>(type);
    type.method("OnTappedOutside", &ParallelCraftUI::OnTappedOutside);
    type.method("OnDraggedOutside", &ParallelCraftUI::OnDraggedOutside);
    type.method("OnCraft", &ParallelCraftUI::OnCraft);
    type.method("OnCraftMax", &ParallelCraftUI::OnCraftMax);
  }

 protected:
  void OnUpdate() override;

 private:
  // Icons of ingredients that fly to the slot of an order. They are reused in turn.
  struct IconPool {
    std::vector<engine::Ref<CraftCostMotionController>> icons;
    std::size_t next = 0;
  };

  Building FindBuilding() const;  // the current record; null if the building is gone
  CraftState* FindSlot(std::string_view recipeId) const;
  void OnBaseUpdated(const std::shared_ptr<BaseData>&) { m_isStale = true; }
  void OnInventoryChanged(std::string_view, std::int32_t) { m_isStale = true; }
  void OnCraftUpdated(const Building&, const std::string& recipeId, int collected);

  // ---- Rendering
  void SetUpSlots(const BuildingData& building);
  engine::Routine PlayIntro();
  void ShowRecipe(const BuildingData& building);
  void ShowIngredients(const CraftRecipe& recipe);
  void TurnPointers(const CraftState& slot);

  // ---- Player actions
  void OnTappedOutside();
  void OnDraggedOutside();
  void OnSlotTapped(CraftState& slot);
  void OnSpeedUp(CraftState& slot);
  void OnCraft();
  void OnCraftMax();
  void TryToCraft(std::int32_t amount);
  bool Order(std::int32_t amount, bool buyMissing);  // returns false if the order is refused
  void OnDeficitBought();
  void OnFindMissing(CostButton* card);  // leads the player to a good that the order lacks
  void OnGoto(CostButton* card);         // leads the player to an ingredient of the recipe

  // ---- Order effects
  void PlayCraftFeedback(std::int32_t amount);
  void FlyIcon(const CostButton& card, float delay);
  CraftCostMotionController* TakeIcon(IconPool& pool);

  static inline engine::Ref<ParallelCraftUI> m_instance;
  static constexpr std::size_t kMaxIngredients = 6;

  std::string m_entityId;                    // id of the building
  std::string buttonItemId;                  // id of the selected recipe
  const BuildingConfig* m_config = nullptr;  // config of the building whose recipes are shown
  std::string m_craftingVerb, m_actNow;      // texts of the slots, which depend on the type of building
  std::vector<engine::Ref<CostButton>> m_costItems;
  std::string m_shownRecipe;     // the recipe that m_costItems belong to
  std::int32_t craftAmount = 0;  // size of the order that lacks ingredients
  bool isMaxCraftMode = false;   // something was ordered: offer the maximum amount next
  bool m_isStale = false;        // goods or queues have changed since the last refresh
  IconPool m_sprites, m_textures;

  engine::Held<engine::SceneObject> CostSprite, CostTexture;
  engine::Ref<toolkit::Widget> CraftStates, SelectionPanel, CraftButton, CraftMaxButton, RadialPointerLeft,
      RadialPointerRight;
  engine::Ref<toolkit::Grid> Grid;
  engine::Ref<toolkit::Label> ItemLabel, InventoryCount, DurationLabel;
};
