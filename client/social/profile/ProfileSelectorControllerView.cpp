/*
 * Lets the player pick a commander's picture as their portrait. FindCommanders builds the list
 * from the world rules, and Render hands it to the grid, whose icons report taps to
 * OnCommanderSelected. A valid tap changes m_currentSelection and marks the view dirty, so the
 * next Render highlights the new choice. Nothing is sent until ComponentWillUnmount compares the
 * selection with the picture that was set at the start.
 */
#include "client/social/profile/ProfileSelectorControllerView.h"

#include <algorithm>

#include "client/army/commanders/CommanderUtils.h"
#include "client/army/select/CommanderSelectViews.h"
#include "client/fx/FloatingTextManager.h"
#include "client/rules/data/CommanderData.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/session/commands/PlayerCommands.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/ZindleManager.h"
#include "client/ui/kit/ReactPopup.h"
#include "client/ui/kit/SimpleScrollViewComponent.h"
#include "client/ui/view/GridViewComponent.h"

using ReactiveViewLayer::ElementPtr;

// A commander that is known but still at level 0 counts as not owned.
static bool HasCommander(const std::string& commanderId) {
  const auto commander = LocalPlayerUtils::GetCommanderById(commanderId);
  return commander && commander->level > 0;
}

void ProfileSelectorControllerView::Open() {
  ReactPopup::Open<ProfileSelectorControllerView>("ID_PLAYER_PROFILE_PORTRAIT_TITLE",
                                                  "ID_PLAYER_PROFILE_PORTRAIT_SUBTITLE", HUDVisibilityFlags::Minimal,
                                                  HUDCurrencyFlags::Minimal);
}

ProfileSelectorControllerView::ProfileSelectorControllerView()
    : m_currentProfile(LocalPlayerUtils::PlayerData() ? LocalPlayerUtils::ProfilePictureSprite() : ""),
      m_currentSelection(m_currentProfile) {}

// Returns the commanders that the player's faction can have, beginning with the player's own. Sets `selectedId` to the
// commander whose picture is selected.
std::vector<ArmySelect::CommanderInfo> ProfileSelectorControllerView::FindCommanders(std::string& selectedId) const {
  std::vector<ArmySelect::CommanderInfo> commanders;
  for (const auto& [id, config] : WorldRulesFacade::Instance().worldRules->Commanders) {
    if (!CommanderUtils::CanUseCommander(config) || config.classId == "Donator") continue;
    // The current portrait may be stored under either sprite name, although OnCommanderSelected
    // sets the radial one.
    if (m_currentSelection == config.spriteName || m_currentSelection == config.radialSpriteName) selectedId = id;
    ArmySelect::CommanderInfo& info = commanders.emplace_back();
    info.commanderId = id;
    info.isAvailable = HasCommander(id);
  }
  // A stable partition keeps the order of the rules within both groups, so the icons don't jump
  // about between renders.
  std::ranges::stable_partition(commanders, &ArmySelect::CommanderInfo::isAvailable);
  return commanders;
}

ElementPtr ProfileSelectorControllerView::Render() {
  ProfileSelectGridProperties grid;
  grid.commanders = FindCommanders(grid.selectedId);
  grid.onCommanderPressed = {this, &ProfileSelectorControllerView::OnCommanderSelected};
  auto root = GetComponentRoot();
  root->Add(Prefab("Layout", "UI/SharedComponents/ProfileSelector/ProfileSelectorLayoutWidget"))
      ->Add(Element<ProfileSelectGridView>("GridView", std::move(grid)));
  return root;
}

void ProfileSelectorControllerView::OnCommanderSelected(const std::string& commanderId) {
  // Commanders that the player doesn't own are listed but can't be chosen; the earlier selection
  // stays.
  if (!HasCommander(commanderId)) return FloatingTextManager::SpawnTextUI("ID_PLAYER_PROFILE_INVALID_PORTRAIT");
  m_currentSelection = WorldRulesFacade::Instance().GetCommanderConfig(commanderId)->radialSpriteName;
  MarkDirty();
}

void ProfileSelectorControllerView::ComponentWillUnmount() {
  // Just the last choice is sent, not each tap, and nothing at all if it equals the picture from
  // the start.
  if (m_currentSelection == m_currentProfile) return;
  ZindleManager::QueueCommand(std::make_shared<Zindle::Player::SetProfilePicture>(m_currentSelection));
}

// ---- Grid, in which the commanders are ordered column by column

ElementPtr ProfileSelectGridView::Render() {
  constexpr int kRows = 2, kWidth = 240, kHeight = 260;
  const int count = static_cast<int>(props->commanders.size());
  // Adding 1 rounds up, which is right for two rows: 5 commanders give 3 in the top row and 2
  // below.
  const int perRow = (count + 1) / kRows;
  auto cells = Element<SimpleScrollViewComponent>("ScrollViewComponent",
                                                  {.movement = toolkit::ScrollView::Movement::Horizontal});
  auto grid = cells->Add(Element<ReactiveViewLayer::GridViewComponent>(
      "GridViewComponent",
      {.maxPerLine = perRow, .elementWidth = kWidth, .elementHeight = kHeight, .pivot = toolkit::Pivot::Left}));
  for (int cell = 0; cell < count; ++cell) {
    // The grid is filled row by row, but the list should read downwards. With 5 commanders and
    // perRow = 3, cells 0, 1, 2 take the even indices 0, 2, 4, and cells 3 and 4 take 1 and 3.
    const int index = cell < perRow ? cell * kRows : (cell - perRow) * kRows + 1;
    ProfileSelectCommanderIconProperties icon;
    icon.commanderInfo = props->commanders[index];
    icon.isSelected = icon.commanderInfo->commanderId == props->selectedId;
    icon.onPressed = props->onCommanderPressed;
    // The icon is named after its cell, not after its index in the list.
    grid->Add(ProfileSelectCommanderIconView::Element(std::to_string(cell), std::move(icon)));
  }
  return cells;
}
