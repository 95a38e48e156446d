#pragma once

#include <string_view>

#include "engine/scene/SceneObject.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/text/Label.h"

class ClientContinentContext;

// Shows what an army has gathered so far, with a warning about leaving early.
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
