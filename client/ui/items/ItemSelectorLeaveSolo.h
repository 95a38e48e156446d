#pragma once

#include <string_view>

#include "client/ui/items/ItemSelectorHeader.h"
#include "toolkit/layout/Grid.h"

class ClientContinentContext;

// What an army has gathered so far, which the player gives up when he calls it away.
class ItemSelectorLeaveSolo : public engine::Component {
 public:
  static engine::SceneObject* GetPrefab();
  void init(const ClientContinentContext& context, std::string_view entityId);

  static void describe(auto& type) {
    type.field("Title", &ItemSelectorLeaveSolo::Title);
    type.field("Grid", &ItemSelectorLeaveSolo::Grid);
    type.field("Info", &ItemSelectorLeaveSolo::Info);
  }

 private:
  engine::Ref<toolkit::Label> Title;
  engine::Ref<toolkit::Grid> Grid;
  engine::Ref<engine::SceneObject> Info;
};
