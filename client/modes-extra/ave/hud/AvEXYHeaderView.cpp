/*
 * Fills a header widget with a title and a localized ratio of two numbers, such as participants
 * out of the possible total.
 */
#include "client/modes-extra/ave/hud/AvEXYHeaderView.h"

#include "client/core/text/Localizer.h"

ReactiveViewLayer::ElementPtr AvEXYHeaderView::Element(std::string id, Properties props) {
  // Has to happen before the properties are moved into the element below.
  if (props.useContainerBounds) props.SetDimensionsToParent();
  return ViewContext::Element<AvEXYHeaderView>(std::move(id), "UI/SharedComponents/AvE/AvEXYHeaderWidget",
                                               std::move(props));
}

ReactiveViewLayer::ElementPtr AvEXYHeaderView::Render() {
  auto root = GetComponentRoot();
  root->Add(Bind("TitleLabel", GOP().SetLabelText(props->title)));
  // The localized text decides how the numbers are arranged; the code only supplies the numerator
  // as "number1" and the denominator as "number2".
  root->Add(Bind("ParticipantCountLabel", GOP().SetLabelText(Hux::Localizer::Substitute(
                                              "ID_BASIC_RATIO", {{"number1", std::to_string(props->numerator)},
                                                                 {"number2", std::to_string(props->denominator)}}))));
  return root;
}
