#pragma once

#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/text/Label.h"

class ItemHintOverlay;

// Action: the player wants to be led to a source of this good.
struct FindDisplayableGood {
  std::string id;
};

// A card for a good or a building, with its picture, name and count. A tap explains it.
class DisplayableItem : public engine::Component {
 public:
  Hux::Action<const std::string&> OnGotoButton;  // leads the player to a source; null: the card does it itself

  // `id`: an item, a building type, or a method of consumables, to show the first item with that method.
  void Initialize(std::string_view id, Hux::UITextureRef* image, toolkit::Label* countLbl, toolkit::Label* nameLbl);
  void Initialize(std::string_view id, bool wantsSwipe = true, std::string_view countOverride = {});
  void UpdateCount();
  const std::string& id() const { return m_id; }  // id of the good that is shown

  void Remember(engine::InitialState& initialState) override;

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
