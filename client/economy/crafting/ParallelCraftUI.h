#pragma once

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

// What a building can make: a slot for each recipe, and the chosen one with what it takes. The camera is near the
// building meanwhile.
class ParallelCraftUI : public NoxPopup {
 public:
  using Building = std::shared_ptr<BuildingData>;

  static void Open(const Building& building);
  static ParallelCraftUI* Instance() { return m_instance.Get(); }  // null while it is not open

  void SelectCraft(const std::string& recipeId);
  void Refresh();  // all slots and the chosen recipe, as the player's goods and queues are now
  void ClosePopup() { CloseWindow(); }

  // ---- Arrows for who guides the player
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
  // Pictures of what an order takes, on their way to its slot. They are used in turn.
  struct Flock {
    std::vector<engine::Ref<CraftCostMotionController>> icons;
    std::size_t next = 0;
  };

  Building FindBuilding() const;  // as it is now; null when it has gone
  CraftState* FindSlot(std::string_view recipeId) const;
  void OnBaseUpdated(const std::shared_ptr<BaseData>&) { m_isStale = true; }
  void OnInventoryChanged(std::string_view, std::int32_t) { m_isStale = true; }
  void OnCraftUpdated(const Building&, const std::string& recipeId, int collected);

  // ---- What is seen
  void SetUpSlots(const BuildingData& building);
  static void PlaceSlot(engine::SceneObject& slot, int index, int recipes);
  engine::Routine PlayIntro();
  void ShowRecipe(const BuildingData& building);
  void ShowIngredients(const CraftRecipe& recipe);
  void TurnPointers(const CraftState& slot);

  // ---- What the player does
  void OnTappedOutside();
  void OnDraggedOutside();
  void OnSlotTapped(CraftState& slot);
  void OnSpeedUp(CraftState& slot);
  void OnCraft();
  void OnCraftMax();
  void TryToCraft(std::int32_t amount);
  bool Order(std::int32_t amount, bool buyMissing);  // false: it is refused
  void OnDeficitBought();
  void OnFind(CostButton* card);

  // ---- How an order looks
  void PlayCraftFeedback(std::int32_t amount);
  void FlyIcon(const CostButton& card, float delay);
  CraftCostMotionController* TakeIcon(Flock& flock);

  static inline engine::Ref<ParallelCraftUI> m_instance;
  static constexpr std::size_t kMostIngredients = 6;

  std::string m_entityId, buttonItemId;      // of the building, and of the chosen recipe
  const BuildingConfig* m_config = nullptr;  // whose recipes are shown
  std::string m_craftingVerb, m_actNow;
  std::vector<engine::Ref<CostButton>> m_costItems;
  std::string m_shownRecipe;     // whose ingredients these are
  std::int32_t craftAmount = 0;  // of the order for which something is missing
  bool isMaxCraftMode = false;   // one was ordered: now he may want more at once
  bool m_isStale = false;        // goods or queues have changed since it was drawn
  Flock m_sprites, m_textures;

  engine::Held<engine::SceneObject> CostSprite, CostTexture;
  engine::Ref<toolkit::Widget> CraftStates, SelectionPanel, CraftButton, CraftMaxButton, RadialPointerLeft,
      RadialPointerRight;
  engine::Ref<toolkit::Grid> Grid;
  engine::Ref<toolkit::Label> ItemLabel, InventoryCount, DurationLabel;
};
