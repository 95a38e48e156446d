/*
 * Shows a list of commander names with their talents, hands the clicked name to a callback, and
 * supplies helpers that fill grids with copied rows. setCommanders stores the names and fills row
 * i from entry i; a click later turns the row's position back into a name. The rows and the stored
 * names must therefore keep the same order.
 */
#include "client/devtools/combat-loader/CombatLoaderCommanders.h"

#include <algorithm>

#include "client/core/runtime/Util.h"
#include "client/devtools/combat-loader/CombatLoaderUtils.h"
#include "client/fx/AudioClick.h"
#include "client/rules/data/CommanderRows.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "toolkit/input/Listener.h"
#include "toolkit/text/Label.h"

REGISTER_CLASS(CombatLoaderCommanders, engine::Component);
REGISTER_CLASS(CombatLoaderPopupGrid, engine::Component);

using toolkit::Label;
using toolkit::Listener;

// The first row is the template for copies, so it is kept and merely hidden at 0. From 3 rows, a
// count of 0 destroys two and hides the remaining one, while a count of 5 adds two copies.
void SetRowCount(engine::SceneObject& grid, std::size_t count) {
  while (grid.ChildCount() > std::max<std::size_t>(count, 1)) Hux::Util::Destroy(grid.Child(1));
  while (grid.ChildCount() < count) Hux::Util::AddChild(&grid, grid.Child(0));
  grid.Child(0)->SetActive(count > 0);
}

void CombatLoaderPopupGrid::OnCreate() {
  if (!GridItem) return engine::log::Info("ERROR in CombatLoaderPopupGrid: GridItem is null!");
  for (int i = 0; i < NumGridItems; ++i) Hux::Util::AddChild(&Owner(), GridItem);
}

// Returns the descriptions of a commander's talents, one per line.
static std::string TalentsOf(const std::string& name) {
  const CommanderConfig* commander = CombatLoaderUtils::FindCommander(name);
  // An unknown name gives empty text.
  std::string text = commander ? CombatLoaderUtils::GetLocalizedTalentDescriptions(commander->id) : "";
  engine::ReplaceAll(text, ", ", "\n");
  return text;
}

void CombatLoaderCommanders::setCommanders(const std::vector<std::string>& names, const OnCallback& callback) {
  Commanders->SetActive(true);
  m_list = names;
  m_onCallback = callback;
  Listener::Get(*CommandersBackground).onClick = {this, &CombatLoaderCommanders::OnBackgroundClicked};
  SetRowCount(*CommandersGrid, names.size());
  for (std::size_t i = 0; i < names.size(); ++i) {
    SceneObject* item = CommandersGrid->Child(i);
    Hux::Util::FindComponent<Label>(item, "GridItemName")->SetText(names[i]);
    Hux::Util::FindComponent<Label>(item, "Skills")->SetText(TalentsOf(names[i]));
    Listener::Get(*item).onClick = AudioClick::Add({this, &CombatLoaderCommanders::OnCommanderClicked});
  }
}

void CombatLoaderCommanders::OnCommanderClicked(SceneObject* item) {
  const auto index = static_cast<std::size_t>(item->SiblingIndex());
  // The parent check rejects objects outside the grid, whose sibling index would not match m_list.
  if (item->Parent() == CommandersGrid.Get() && index < m_list.size()) m_onCallback(m_list[index]);
  Commanders->SetActive(false);
}

void CombatLoaderCommanders::OnBackgroundClicked(SceneObject*) { Commanders->SetActive(false); }
