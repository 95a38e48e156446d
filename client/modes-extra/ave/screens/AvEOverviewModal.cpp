/*
 * Shows one run in a slide modal, with a tab for all squads and one for each squad. The
 * constructor takes the run's data from AvEManager, and activeIndex then decides which page,
 * counts and leaderboard Render builds. A tab click goes through UpdateIndex, which takes the
 * squad's map from the manager or fetches it, and SetInstance, which derives openNodeMap from it.
 * A map that arrives late is stored and drawn only if its tab is still selected. The smaller
 * render methods read aveData without a check and rely on Render having returned early when it is
 * null.
 */
#include "client/modes-extra/ave/screens/AvEOverviewModal.h"

#include "client/core/runtime/Time.h"
#include "client/core/text/Localizer.h"
#include "client/modes-extra/ave/hud/AvEBossGridView.h"
#include "client/modes-extra/ave/hud/AvEBossProgressSquadView.h"
#include "client/modes-extra/ave/hud/AvEStratSnapView.h"
#include "client/modes-extra/ave/hud/AvEXYHeaderView.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvEInfoTextModalView.h"
#include "client/modes-extra/ave/screens/AvELeaderboardPanelView.h"
#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/modes/ave/AvEModeInitData.h"
#include "client/modes/GameModeCog.h"
#include "client/sdk/hub/Hub.h"
#include "client/session/TimeUtils.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/NoxTabsView.h"
#include "client/ui/kit/ReactSlideModal.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/GridViewComponent.h"
#include "client/world/map/SelectionActions.h"
#include "engine/core/Find.h"

using Hux::Localizer;
using ReactiveViewLayer::ElementPtr;

void AvEOverviewModal::Open(const std::string& aveId) {
  Properties props;
  props.aveId = aveId;
  ReactSlideModal::Open<AvEOverviewModal>(std::move(props));
}

// Selects the player's own squad first.
AvEOverviewModal::AvEOverviewModal(const Properties& properties) {
  // A missing piece ends the constructor early. Without the run, Render adds nothing to the root;
  // without the player's squad or its loaded data, activeIndex stays 0, the tab for all squads.
  AvEManager* runs = Hux::Zentro::Hub::Find<AvEManager>();
  aveData = runs ? runs->GetAvEData(properties.aveId) : nullptr;
  if (!aveData) return;
  const std::string ownInstanceId = AvEUtils::GetInstanceIdWithLocalParticipant(*aveData);
  const int index = engine::IndexOf(aveData->instanceIds, ownInstanceId);
  const auto instance = index < 0 ? nullptr : runs->GetInstanceData(ownInstanceId);
  if (!instance) return;
  // Tab 0 is taken, so squad tabs are one ahead of instanceIds. For the ids "boat" and "raft" with
  // "raft" as the player's squad, index is 1, activeIndex becomes 2 and SquadId() reads
  // instanceIds[1].
  activeIndex = index + 1;
  SetInstance(instance);
}

// Showing an overview can put AvEStore in the Capture state, so closing the window has to bring
// back Normal.
void AvEOverviewModal::ComponentWillUnmount() {
  AvEStore::Instance().SetRenderState(AvERenderState::Normal);
  ReactiveViewLayer::Dispatcher::Dispatch(ClearSelectionAction());
}

// ---- Selecting a squad

void AvEOverviewModal::SetInstance(const AvEManager::Instance& instance) {
  // An instance without a map counts as not loaded. Storing null also drops the previous squad's
  // map, so that it can't be drawn under the new tab.
  instanceData = instance && instance->HasMap() ? instance : nullptr;
  if (!instanceData) return;
  // Built anew with the size of this map, so that no island of the squad shown before stays
  // marked.
  openNodeMap = {instanceData->mapWidth, instanceData->mapHeight};
  AvEUtils::UpdateOpenNodeMap(*instanceData, openNodeMap);
}

// Draws at once, even if the map is still to come; the fetch callback marks the view dirty again
// when it arrives.
void AvEOverviewModal::OnTabClicked(int index) {
  UpdateIndex(index);
  MarkDirty();
}

void AvEOverviewModal::UpdateIndex(int index) {
  // Has to be set first, because IsSquadTab() and SquadId() below read it.
  activeIndex = index;
  if (!IsSquadTab()) return;
  SetInstance(Hux::Zentro::Hub::Find<AvEManager>()->GetInstanceData(SquadId()));
  if (instanceData) return;
  const auto onFetched = [self = engine::Ref<AvEOverviewModal>(this), index](const std::string&,
                                                                             const AvEManager::Instance& instance) {
    // The reply can come after the window has gone or another tab was chosen. If tab 1 is clicked
    // and then tab 2, the reply for tab 1 holds index 1, finds activeIndex 2 and is dropped. A
    // failed fetch gives no instance and leaves the loading state as it is.
    if (!self || self->activeIndex != index || !instance) return;
    self->SetInstance(instance);
    self->MarkDirty();
  };
  Hux::Zentro::Hub::Find<AvEManager>()->FetchInstance(SquadId(), onFetched);
}

// ---- Rendering

static ElementPtr Button(const char* id, const char* text, Hux::Action<> onClick, bool hasBanner = false) {
  CTAButtonProperties button;
  button.label1 = text;
  button.color = CTAButton::StyleColor::Secondary;
  button.onClick = std::move(onClick);
  if (hasBanner) button.bannerStyle = CTAButtonView::BannerStyle::FirstTimeRewards;
  return CTAButtonView::OneLineContainerSized(id, std::move(button));
}

ElementPtr AvEOverviewModal::Render() {
  auto root = GetComponentRoot();
  if (!aveData) return root;
  const std::string& difficultyId = aveData->aveConfigId;
  auto layout = root->Add(Prefab("AvEOverviewModal", "UI/SharedComponents/AvE/AvEOverviewModal"))->Add(Bind("Layout"));
  layout->Add(Bind("SquadTabsContainer"))->Add(RenderTabGrid());
  layout->Add(Bind("LeaderboardContainer"))->Add(RenderLeaderboard());
  layout->Add(Bind("RewardsButtonContainer"))
      ->Add(Button("Button", "ID_AVE_REWARDS_BUTTON", {this, &AvEOverviewModal::OnRewardsButtonClicked},
                   AvEUtils::HasFirstTimeRewards(difficultyId)));
  layout->Add(Bind("FeaturedTroopsButtonContainer"))
      ->Add(
          Button("Button", "ID_AVE_FEATURED_TROOPS_BUTTON", {this, &AvEOverviewModal::OnFeaturedTroopsButtonClicked}));
  layout->Add(Bind("TimeRemainingLabel", GOP().SetLabelText(TimeText())));

  // Both pages are bound on each full render and one of them is switched off, so that changing
  // tabs hides the page shown before.
  auto allSquads = layout->Add(Bind("AllSquads", GOP().SetActive(!IsSquadTab())));
  auto singleSquad = layout->Add(Bind("SingleSquad", GOP().SetActive(IsSquadTab())));
  allSquads->Add(Bind("InfoButton", GOP().SetOnClick(this, &AvEOverviewModal::OnInfoClicked)));
  // The boss header and grid have containers of the same name on both pages, so one pair of calls
  // fills whichever page is active.
  auto& page = IsSquadTab() ? singleSquad : allSquads;
  page->Add(Bind("BossHeaderContainer"))->Add(RenderBossHeader());
  page->Add(Bind("BossGridContainer"))->Add(RenderBossGrid());
  if (!IsSquadTab()) {
    const auto* difficulty = AvEUtils::GetDifficultyConfig(difficultyId);
    allSquads->Add(Bind("DifficultyHeader", GOP().SetLabelText(difficulty ? difficulty->displayName : "")));
    allSquads->Add(Bind("GridContainer"))->Add(RenderBossProgressGrid());
    return root;
  }
  singleSquad->Add(Bind("MapContainer"))->Add(RenderStratSnapView());
  // A player who is already on this squad's map has nowhere to go, so the button is left out.
  if (AvEUtils::IsModeActive() && AvEUtils::ActiveInstanceId() == SquadId()) return root;
  singleSquad->Add(Bind("GoToButtonContainer"))
      ->Add(Button("GoToButton", "ID_AVE_GOTO_MAP", {this, &AvEOverviewModal::OnGoToMapClicked}));
  return root;
}

ElementPtr AvEOverviewModal::RenderTabGrid() {
  const AvEUIConfig& config = AvEUIConfig::Instance();
  NoxTabsProperties tabs;
  tabs.tabInfos.emplace_back("All_Squads", "ID_AVE_ALL_SQUADS");
  // The tabs must keep the order of instanceIds, because OnTabClicked gets only a position, which
  // SquadId() turns back into an index. Names and texts count from 1.
  for (std::size_t i = 0; i < aveData->instanceIds.size(); ++i) {
    const std::string number = std::to_string(i + 1);
    TabInfo tab("Team " + number, Localizer::GetString("ID_AVE_INSTANCE_NAME_" + number));
    if (AvEUtils::IsLocalPlayerParticipating(*aveData, aveData->instanceIds[i])) {
      tab.tabMode = NoxTab::Mode::OneLineWithIcon;
      tab.spriteName = config.myTeamTabSprite;
    }
    tabs.tabInfos.push_back(std::move(tab));
  }
  tabs.style = TabsWidget::Style::HorizontalBar;
  tabs.tabWidth = static_cast<float>(config.OverviewTabWidth);
  tabs.tabHeight = static_cast<float>(config.OverviewTabHeight);
  tabs.margin = static_cast<float>(config.OverviewTabMargin);
  tabs.fontSize = config.OverviewTabFontSize;
  tabs.bgWidth = config.OverviewTabBarWidth;
  tabs.activeIndex = activeIndex;
  tabs.onClickTab = {this, &AvEOverviewModal::OnTabClicked};
  return NoxTabsView::Element("TabsView", std::move(tabs));
}

ElementPtr AvEOverviewModal::RenderLeaderboard() const {
  AvELeaderboardPanelProperties panel;
  // SquadId() may only be called on a squad tab: on tab 0 it would read index -1. That is why the
  // choice is made with IsSquadTab() here and in the methods below.
  panel.participants = AvEUtils::GetParticipantList(*aveData, IsSquadTab() ? SquadId() : "");
  panel.aveConfigId = aveData->aveConfigId;
  panel.leaderboardType = IsSquadTab() ? AvELeaderboardType::Team : AvELeaderboardType::Overall;
  panel.showActionsSpent = true;
  panel.leaderboardHeight = AvEUIConfig::Instance().BriefingRoomLeaderboardModalHeight;
  // Differs from tab to tab, so that the lists of two squads don't pass for the same scroll
  // content.
  panel.scrollViewContentID = IsSquadTab() ? SquadId() : aveData->aveId;
  return AvELeaderboardPanelView::Element("AvEBriefingRoomLeaderboardPanelView", std::move(panel));
}

ElementPtr AvEOverviewModal::RenderBossHeader() const {
  AvEXYHeaderProperties header;
  header.title = IsSquadTab() ? "ID_AVE_SQUAD_BOSSES_DEFEATED" : "ID_AVE_BOSSES_DEFEATED";
  header.numerator =
      IsSquadTab() ? AvEUtils::GetClearedBossCount(*aveData, SquadId()) : AvEUtils::GetClearedBossCount(*aveData);
  // A squad's total depends on the run's config alone, while the overall total is worked out from
  // the run itself.
  header.denominator =
      IsSquadTab() ? AvEUtils::GetInstanceBossCount(aveData->aveConfigId) : AvEUtils::GetTotalBossCount(*aveData);
  header.useContainerBounds = true;
  return AvEXYHeaderView::Element("BossDefeatedHeader", std::move(header));
}

ElementPtr AvEOverviewModal::RenderBossGrid() const {
  const AvEUIConfig& config = AvEUIConfig::Instance();
  AvEBossGridProperties bosses;
  bosses.aveData = aveData;
  bosses.aveConfigId = aveData->aveConfigId;
  bosses.instanceId = IsSquadTab() ? SquadId() : "";
  bosses.spacing = config.OverviewBossGridSpacing;
  bosses.scale = config.OverviewBossGridScale;
  bosses.style = IsSquadTab() ? AvE::UIDisplayStyle::TeamProgress : AvE::UIDisplayStyle::OverallProgress;
  return Element<AvEBossGridView>("BossGridView", std::move(bosses));
}

ElementPtr AvEOverviewModal::RenderBossProgressGrid() const {
  const AvEUIConfig& config = AvEUIConfig::Instance();
  auto grid = Element<ReactiveViewLayer::GridViewComponent>(
      "GridViewComponent",
      {.maxPerLine = 1, .elementWidth = config.OverviewGridColumnWidth, .elementHeight = config.OverviewGridRowHeight});
  int number = 0;
  for (const std::string& id : aveData->instanceIds) {
    AvEBossProgressSquadProperties squad;
    // Counts from 1 like the tabs. A squad without a summary still gets its row, with an empty
    // boss list, so the numbers stay in step with the tabs.
    squad.instanceNumber = ++number;
    if (const auto* summary = engine::FindByKey(aveData->summaries, id)) squad.bossStatusList = summary->bosses;
    grid->Add(Element<AvEBossProgressSquadView>(id, std::move(squad)));
  }
  return grid;
}

ElementPtr AvEOverviewModal::RenderStratSnapView() const {
  // The map is missing while a fetch is under way and stays missing if it fails. openNodeMap may
  // still belong to another squad then, so it must not be used.
  if (!instanceData) return Group("Loading");
  AvEStratSnapProperties map;
  map.instanceData = instanceData;
  map.openNodeMap = openNodeMap;
  return Element<AvEStratSnapView>("StratSnap", std::move(map));
}

std::string AvEOverviewModal::TimeText() const {
  // The run counts as ended from the second of endTS on. With endTS 1000, time 999 leaves 1
  // second, which is shown; time 1000 leaves 0 and gives the ended text.
  const std::int64_t secondsLeft = aveData->endTS - Hux::Time::Now();
  return secondsLeft < 1 ? Localizer::GetString("ID_AVE_HUD_ENDED")
                         : Localizer::Substitute("ID_AVE_HUD_TIME_REMAINING_NUM", "timeString",
                                                 TimeUtils::GameFormatSeconds(secondsLeft));
}

// ---- Buttons

void AvEOverviewModal::OnInfoClicked() { AvEInfoTextModalView::Open(); }
void AvEOverviewModal::OnRewardsButtonClicked() { AvEUtils::ShowRewards(aveData->aveConfigId); }
void AvEOverviewModal::OnFeaturedTroopsButtonClicked() { AvEUtils::ShowFeaturedTroops(aveData->aveConfigId); }

void AvEOverviewModal::OnGoToMapClicked() {
  // A copy, because SquadId() returns a reference into data that this view holds, and the window
  // is closed before the ID is used.
  const std::string instanceId = SquadId();
  if (*window) (*window)->CloseWindow();
  using WylGameplay::GameModeCog;
  GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_AVE, AvEModeInitData{instanceId, {}});
}
