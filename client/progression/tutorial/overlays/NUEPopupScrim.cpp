/*
 * Adds the scrim prefab, then sets its "BottomBarBg" object active or inactive from IsNUEOnRails()
 * after each mount and update. A prefab without that object is left as it is.
 */
#include "client/progression/tutorial/overlays/NUEPopupScrim.h"

#include "client/core/runtime/Util.h"
#include "client/progression/tutorial/rules/NUEUtils.h"

ReactiveViewLayer::ElementPtr NUEPopupScrim::Render() {
  auto root = GetComponentRoot();
  root->Add(Prefab("PopupScrim", "UI/SharedComponents/nue_popupScrim_01_pre"));
  return root;
}

void NUEPopupScrim::Update() {
  auto* bottomScrim = Hux::Util::GetObjectExactMatch(scrim, "BottomBarBg");
  if (bottomScrim) bottomScrim->SetActive(!NUEUtils::IsNUEOnRails());
}
