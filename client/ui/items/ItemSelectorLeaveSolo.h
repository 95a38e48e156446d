#pragma once

#include <string_view>

#include "engine/scene/SceneObject.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/text/Label.h"

class ClientContinentContext;

// What an army has gathered so far, and what it gives up when the player calls it away.
class ItemSelectorLeaveSolo : public engine::Component {
 public:
  static engine::SceneObject* GetPrefab();
  void init(const ClientContinentContext& context, std::string_view entityId);

  static void describe(auto& type) {
    Fields<&ItemSelectorLeaveSolo::Title, &ItemSelectorLeaveSolo::Grid, &ItemSelectorLeaveSolo::Info>(type);
  }

 private:
  engine::Ref<toolkit::Label> Title;
  engine::Ref<toolkit::Grid> Grid;
  engine::Ref<engine::SceneObject> Info;
};
