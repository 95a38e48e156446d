/*
 * Builds an entry with the icon, the name and the gained levels of a unit or unit filter, without
 * keeping any state.
 */
#include "client/modes-extra/ave/hud/AvEBuffDisplayView.h"

#include "client/army/select/UnitIconView.h"
#include "client/core/text/Localizer.h"
#include "client/rules/data/RulesFacade.h"

using ReactiveViewLayer::ViewContext;

ReactiveViewLayer::ElementPtr AvEBuffDisplayView::Element(const Properties& props) {
  const UnitConfig* unit = RulesFacade::Instance().GetUnitConfig(props.buffId);
  // An id that is not a unit is taken for a filter: "X" gets the text of
  // "ID_STAT_OBJECT_FILTER_X".
  const std::string name =
      unit ? unit->FlavorName() : Hux::Localizer::GetString("ID_STAT_OBJECT_FILTER_" + props.buffId);
  const std::string levelText = Hux::Localizer::Substitute("ID_LEVEL_DISP_COUNT", "number", props.count);
  auto entry =
      ViewContext::Prefab(props.buffId, "UI/SharedComponents/AvE/AvEBuffDisplayWidget", {}, ViewContext::Flags::UI);
  entry->Add(ViewContext::Bind("IconContainer"))
      ->Add(UnitIconView::Element("Icon", {.unitId = props.buffId, .showBorder = true}));
  // The markup puts the levels on a second line in green, and the closing tags end the colour
  // there.
  entry->Add(ViewContext::Bind(
      "Label", ViewContext::GOP().SetLabelText(fmt::format("{}\n[c][00ff00]+{}[-][/c]", name, levelText))));
  return entry;
}
