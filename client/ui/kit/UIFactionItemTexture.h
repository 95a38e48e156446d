#pragma once

#include <string>

#include "engine/scene/Component.h"

// Shows an item's icon, in the variant for the player's faction. The object needs a UITextureRef.
class UIFactionItemTexture : public engine::Component {
 public:
  void SetItemId(const std::string& id);
  void UpdateTexture();

  static void describe(auto& type) { type.field("itemId", &UIFactionItemTexture::itemId).main(); }

 protected:
  void OnCreate() override { UpdateTexture(); }

 private:
  std::string itemId;
};
