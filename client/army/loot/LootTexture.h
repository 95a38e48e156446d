#pragma once

#include <string>
#include <string_view>

#include "client/ui/widgets/UITextureRef.h"

// The picture of a good, without anything else.
class LootTexture : public engine::Component {
 public:
  void InitializeWithIconPath(const std::string& iconPath) { Icon->SetBaseTexturePath(iconPath); }
  void InitializeWithItemId(std::string_view itemID);  // as the player's faction has it

  static void describe(auto& type) { type.field("Icon", &LootTexture::Icon); }

 private:
  engine::Ref<Hux::UITextureRef> Icon;
};
