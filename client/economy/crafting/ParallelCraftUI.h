#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "client/ui/kit/NoxPopup.h"

struct BuildingData;

// What a building can make: a slot for each recipe, and the chosen one with what it takes. The camera is near the
// building meanwhile.
class ParallelCraftUI : public NoxPopup {
 public:
  struct InitInfo {
    std::shared_ptr<BuildingData> buildingData;
  };

  static void Open(const std::shared_ptr<BuildingData>& building);
  static ParallelCraftUI* Instance() { return instance_.Get(); }  // null while it is not open

  void SelectCraft(const std::string& recipeId);
  void Refresh();  // all slots
  void ClosePopup();

  // ---- Arrows for who guides the player
  void PointToCraftItem(std::string_view recipeId);
  void PointToCraftButton();

 private:
  static inline engine::Ref<ParallelCraftUI> instance_;
};
