#pragma once

#include <string>

#include "engine/scene/Component.h"

// Shows the icon that an item has for the player's faction, in the texture of its object.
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
