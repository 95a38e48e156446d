#pragma once

#include <string>
#include <string_view>

#include "client/ui/widgets/layout/AlignUIElements.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/text/Label.h"

// A row with an icon, a title and one value or two. Any of its parts may be missing.
class SimpleItemController : public engine::Component {
 public:
  // `whiteValue` is empty if there is only one value.
  void Setup(const std::string& iconPath, std::string_view itemTitle, std::string_view itemValue,
             std::string_view whiteValue);

  static void describe(auto& type) {
    Fields<&SimpleItemController::ItemIcon, &SimpleItemController::ItemTitleLabel,
           &SimpleItemController::ItemValueLabel, &SimpleItemController::ItemWhiteLabel,
           &SimpleItemController::Aligner>(type);
  }

 private:
  engine::Ref<Hux::UITextureRef> ItemIcon;
  engine::Ref<toolkit::Label> ItemTitleLabel, ItemValueLabel, ItemWhiteLabel;
  engine::Ref<Hux::AlignUIElements> Aligner;
};
