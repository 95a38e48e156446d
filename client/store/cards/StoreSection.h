#pragma once

#include <string_view>

#include "engine/scene/SceneObject.h"
#include "toolkit/text/Label.h"

// A title, and below it a grid of cards of one kind.
class StoreSection : public engine::Component {
 public:
  void InitSection(std::string_view titleText, engine::SceneObject& itemPrefab, bool wantsRefreshButton);
  engine::SceneObject* AddItemToGrid();  // returns a new card for the caller to fill
  void ResizeToFitChildren();

  static void describe(auto& type) {
    Fields<&StoreSection::grid, &StoreSection::title, &StoreSection::refreshButton>(type);
  }

 private:
  engine::Ref<engine::SceneObject> grid, refreshButton, gridCardPrefab;
  engine::Ref<toolkit::Label> title;
};
