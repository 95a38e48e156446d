#pragma once

#include <string>
#include <string_view>

#include "client/ui/widgets/UITextureRef.h"

// The picture of an item or another reward, without a card around it.
class LootTexture : public engine::Component {
 public:
  void InitializeWithIconPath(const std::string& iconPath) { Icon->SetBaseTexturePath(iconPath); }
  void InitializeWithItemId(std::string_view itemID);  // shows the icon for the player's faction

  static void describe(auto& type) { Fields<&LootTexture::Icon>(type); }

 private:
  engine::Ref<Hux::UITextureRef> Icon;
};
