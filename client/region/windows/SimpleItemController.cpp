/*
 * Fills one row with its icon and texts, skipping parts that the template lacks.
 */
#include "client/region/windows/SimpleItemController.h"

REGISTER_CLASS(SimpleItemController, engine::Component);

void SimpleItemController::Setup(const std::string& iconPath, std::string_view itemTitle, std::string_view itemValue,
                                 std::string_view whiteValue) {
  if (ItemIcon) ItemIcon->SetBaseTexturePath(iconPath);
  if (ItemTitleLabel) ItemTitleLabel->SetText(itemTitle);
  if (ItemValueLabel) ItemValueLabel->SetText(itemValue);
  if (!ItemWhiteLabel) return;
  ItemWhiteLabel->Owner().SetActive(!whiteValue.empty());
  ItemWhiteLabel->SetText(whiteValue);
  // Comes last, so that the row is aligned with the new text and visibility of the second value.
  if (Aligner) Aligner->Reposition();
}
