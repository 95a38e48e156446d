#pragma once

#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/text/Label.h"

class ItemHintOverlay;

// The player wants to get to where a good comes from.
struct FindDisplayableGood {
  std::string id;
};

// A card of something that the player can keep: its picture, its name, and how many he has. A tap explains it.
class DisplayableItem : public engine::Component {
 public:
  Hux::Action<const std::string&> OnGotoButton;  // he wants to get to where there is more of it; else he is led there

  // The id is that of an item, a type of buildings, or a use: then the first item for that is shown.
  void Initialize(std::string_view id, Hux::UITextureRef* image, toolkit::Label* countLbl, toolkit::Label* nameLbl);
  void Initialize(std::string_view id, bool wantsSwipe = true, std::string_view countOverride = {});
  void UpdateCount();
  const std::string& id() const { return m_id; }  // of what is shown

  void Remember(engine::MadeState& made) override;

  static void describe(auto& type) {
    Fields<&DisplayableItem::ItemImage, &DisplayableItem::ItemCountText, &DisplayableItem::ItemNameText>(type);
  }

 private:
  ItemHintOverlay& ShowGood();
  void Show(const std::string& iconPath, const std::string& name);
  void OnClick(engine::SceneObject*);
  void OnFind(const engine::Value&);

  engine::Ref<Hux::UITextureRef> ItemImage;
  engine::Ref<toolkit::Label> ItemCountText, ItemNameText;
  std::string m_id;
};
