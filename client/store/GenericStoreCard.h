#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "client/ui/kit/UIFactionItemTexture.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/controls/Button.h"
#include "toolkit/text/Label.h"

// A row of a list that sells something, with a picture, texts and a button with the price. Texts can be text ids.
class GenericStoreCard : public engine::Component {
 public:
  Hux::Action<> OnPurchased;
  std::int32_t sortIndex = 0;

  static std::int32_t CompareTo(const GenericStoreCard& lhs, const GenericStoreCard& rhs) {
    return lhs.sortIndex - rhs.sortIndex;
  }
  static void NotEnoughItems(std::string_view itemId);  // tells the player that they have too few

  static void describe(auto& type) {
    Fields<&GenericStoreCard::Icon, &GenericStoreCard::ButtonPurchase>(type);
    type.field("title", &GenericStoreCard::LabelTitle).ref("Title");
    type.field("description", &GenericStoreCard::LabelDesc).ref("Desc");
    type.field("purchaseIcon", &GenericStoreCard::PurchaseIcon).ref("IconHC");
    type.field("purchaseLabel", &GenericStoreCard::LabelPurchase).ref("PurchaseLabel");
    type.field("subLabel", &GenericStoreCard::LabelSub).ref("SubBox");
    type.method("OnPurchasePressed", &GenericStoreCard::OnPurchasePressed);
  }

 protected:
  template <class T>
  using Ref = engine::Ref<T>;

  void Initialize(std::string_view title, std::string_view description, const std::string& iconPath);
  void SetPurchaseText(std::string_view text, const std::string& iconType = {});  // shows the icon of item `iconType`
  void SetSubText(std::string_view subText);                                      // an empty text hides the label

  Ref<toolkit::Button> ButtonPurchase;
  Ref<toolkit::Label> LabelPurchase;

 private:
  void OnPurchasePressed() {
    if (OnPurchased) OnPurchased();
  }

  Ref<Hux::UITextureRef> Icon;
  Ref<toolkit::Label> LabelTitle, LabelDesc, LabelSub;
  Ref<UIFactionItemTexture> PurchaseIcon;
};
