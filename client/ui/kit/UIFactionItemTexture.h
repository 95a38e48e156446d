#pragma once

#include <string>

#include "engine/scene/Component.h"

// Gives the texture of its object the icon of an item, as the player's faction sees it.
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
