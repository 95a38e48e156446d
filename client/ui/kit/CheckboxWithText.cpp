/*
 * Fills a row of text with an optional checkbox and fits its height to the text. The visibility of
 * the check sprite is the only record of the checked state.
 */
#include "client/ui/kit/CheckboxWithText.h"

#include "toolkit/scroll/DragScroll.h"

REGISTER_CLASS(CheckboxWithText, engine::Component);

void CheckboxWithText::Init(std::string_view text, bool showCheckbox, toolkit::ScrollView* scrollView) {
  SetText(text);
  if (!showCheckbox) HideCheckbox();
  if (scrollView) Owner().GetOrAdd<toolkit::DragScroll>().scrollView = scrollView;
  // Lays out the text, because the label's height depends on it.
  Message->PrintedSize();
  Owner().Get<toolkit::Widget>()->SetHeight(Message->Height() + 32);
}

void CheckboxWithText::HideCheckbox() {
  constexpr float kBoxLeft = -428;
  // Unchecks first, so that IsChecked is false for a row without a box.
  SetState(false);
  CheckBox->SetActive(false);
  Message->Owner().SetLocalPosition({kBoxLeft, 0, 0});
}

void CheckboxWithText::OnToggle() {
  if (!CheckBox->IsActive()) return;
  SetState(!IsChecked());
  // Runs after the change, so the callback gets the new state.
  if (onToggle) onToggle(IsChecked());
}
