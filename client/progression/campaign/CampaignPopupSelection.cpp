// What the player can do with a node of the campaign's map: select it, read about it, and start its battle.

#include <algorithm>

#include "client/army/ArmyUtils.h"
#include "client/army/march/MarchActions.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/fx/FloatingTextManager.h"
#include "client/progression/campaign/CampaignActions.h"
#include "client/progression/campaign/CampaignModals.h"
#include "client/progression/campaign/CampaignPopup.h"
#include "client/progression/campaign/CharacterBox.h"
#include "client/progression/campaign/map/CampaignBackground.h"
#include "client/progression/campaign/map/CampaignChapters.h"
#include "client/progression/campaign/map/CampaignColumns.h"
#include "client/progression/campaign/map/CampaignNodeView.h"
#include "client/region/scene/HomeMapController.h"
#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/GameData.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/TimeUtils.h"
#include "client/ui/items/CraftDeficitPopup.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/UISurfaceQueueManager.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/Find.h"

using Hux::Localizer;
using ReactiveViewLayer::Dispatcher;
using NodeState = CampaignManager::NodeState;

// ---- Selecting a node

void CampaignPopup::SelectNode(const std::string& nid) {
  // The ID is stored first because ShowTitle reads it from m_currentSelected. An empty ID
  // deselects: the title becomes empty and the background is told that no node is selected.
  m_currentSelected = nid;
  ShowTitle();
  CampaignBackground->ToggleSelected(!nid.empty());
  Columns->ShowSelected(nid);
}

// Shows the selected node's title in the header. Does nothing while a popup is open, because that uses the header
// itself.
void CampaignPopup::ShowTitle() {
  if (Hux::UIUtils::ArePopupsOpen()) return;
  UpdateTitle(m_currentSelected.empty() ? "" : CampaignManager::Instance()->getTitle(m_currentSelected));
}

// Selects `node`, to which the map has moved, or the next one if the player has already won there.
void CampaignPopup::SetSelectedFor(const CampaignNodeView& node) {
  const std::string nid = node.Config->id;
  CampaignChapters->SetChaptersToNode(nid);
  // One star is enough to count as a win here. The selection then goes to the first entry of Next,
  // and if the columns do not have that node, the earlier selection stays as it was.
  const std::int32_t stars = CampaignManager::Instance()->GetNodeValue(nid);
  if (stars != 0 && !node.Next.empty()) {
    if (Columns->hasNode(node.Next.front())) SelectNode(node.Next.front());
    return;
  }
  // This point is reached with no stars or with no next node. Only a node with all stars asks for
  // the first unstarted node; `node` itself is selected whenever the columns do not have the
  // resulting ID.
  const std::string unstartedNid =
      stars == CampaignRules::kAllStars ? CampaignManager::Instance()->GetFirstUnstarted() : "";
  SelectNode(Columns->hasNode(unstartedNid) ? unstartedNid : nid);
}

void CampaignPopup::OnNodeClicked(SceneObject* node) {
  constexpr float kMaxX = 375, kMinX = -296;  // farther out, the map moves to the node
  const std::string nid = node->Name();
  // Taps are dropped before the sound plays while an automatic step is running, because that step
  // sets the selection itself.
  if (m_visualState != VisualState::Idle) return;
  AudioSelect::Play();
  const CampaignNodeView* view = Columns->getCampaignNode(nid);
  if (!view) return;
  // The first tap selects a node, and a tap on the node that is already selected opens its info.
  if (nid == m_currentSelected) return OpenInfo(node, *view->Config);
  SelectNode(nid);
  const float x = node->Position().x;
  // A node at x = 400 lies beyond 375, so the map moves to it; a node at x = 0 stays where it is
  // and only the strip of chapters changes. The state remains Idle during this move, and EndPan
  // notices the arrival.
  if (x > kMaxX || x < kMinX) {
    PanToNid(nid, /*instant=*/false);  // the chapter follows when the map has arrived
  } else {
    CampaignChapters->SetChaptersToNode(nid);
  }
}

// ---- Node info

static std::int32_t GetDailyReward(const CampaignConfig& config) {
  // Parses the daily reward for the player's faction and picks the entry whose data is "camp".
  // Without such an entry the amount is 0.
  const auto goods = CampaignRules::ParseRewards(config.rewardDaily, LocalPlayerUtils::Faction());
  const RedeemerObject* tokens = engine::Find(goods, "camp", &RedeemerObject::data);
  return tokens ? static_cast<std::int32_t>(tokens->quantity) : 0;
}

// Returns one of two things: the ID of the node's own text if that string exists, or else
// finished, localized text. The info's body must therefore accept both.
static std::string GetDescription(const CampaignConfig& config) {
  const std::string bodyId = "ID_" + config.id + "_body";
  if (Localizer::HasString(bodyId)) return bodyId;
  std::string text = Localizer::Substitute("ID_CAMPAIGN_NODE_DEFAULT_BODY", "amount", GetDailyReward(config));
  if (CampaignManager::Instance()->GetMaxCollectAmount() < 1) return text;
  const std::int64_t seconds = CampaignManager::Instance()->TimeUntilCollect();
  return text + " " +
         (seconds <= 0 ? Localizer::GetString("ID_CAMPAIGN_NODE_DAILY_COLLECTION_NOW")
                       : Localizer::Substitute("ID_CAMPAIGN_NODE_DAILY_COLLECTION_TIMER", "time",
                                               TimeUtils::GameFormatSeconds(seconds)));
}

void CampaignPopup::OpenInfo(SceneObject*, const CampaignConfig& config) {
  // This flag is independent of m_visualState, so it must be checked here even though
  // OnNodeClicked lets only Idle through.
  if (m_inputBlocked) return;
  AudioClick::Play();
  CampaignInfoProperties infoProperties;
  infoProperties.nid = config.id;
  infoProperties.body = GetDescription(config);
  CampaignInfoModalContent::Open(
      Localizer::Substitute("ID_CAMPAIGN_NODE_INFO_TITLE", "name", CampaignManager::Instance()->getTitle(config.id)),
      std::move(infoProperties));
}

// ---- Starting the battle

// Whether the chapter requires a building level that the rules do not have yet.
static bool IsComingSoon(const CampaignChapterConfig& chapter) {
  // True if at least one required type has no row that reaches the level. For types A and B and
  // level 10, rows up to A 10 and B 9 give true. One level, the first in the list, applies to all
  // types, so a chapter that names a type must also have a level.
  const auto& buildings = RulesFacade::Instance().rules->BuildingConfigs;
  return std::ranges::any_of(chapter.RequiredBuildingType, [&](const std::string& type) {
    return std::ranges::none_of(buildings, [&](const auto& entry) {
      return entry.row.BuildingType == type && entry.row.Level >= chapter.RequiredBuildingLevel.front();
    });
  });
}

static void OnDeficitPopupFindButton(CostButton* button) {
  CraftDeficitPopup::Close();
  HomeMapController::RegionFindItem(button->m_gotoItem, button->m_gotoType, /*needDelay=*/false, button->m_gotoCount);
}

void CampaignPopup::NodeCTAClicked(NodeState state, const CampaignConfig& config) {
  if (m_inputBlocked) return;
  // A completed node can be fought again. After the Locked case, the remaining states are treated
  // as a chapter whose building requirements are not met, so a new state would end up there too.
  if (state == NodeState::Available || state == NodeState::Completed) return StartBattle(config);
  if (state == NodeState::Locked) return FloatingTextManager::SpawnTextUI("ID_CAMPAIGN_NODE_NOT_AVAILABLE");
  // The node must belong to a chapter of the map, since the result is dereferenced directly.
  const CampaignChapterConfig& chapter = *CampaignManager::Instance()->Map().ChapterOf(config.id)->config;
  // The popup with requirements is kept for levels that exist in the rules; for others a short
  // message appears instead.
  if (IsComingSoon(chapter)) return FloatingTextManager::SpawnTextUI("ID_CAMPAIGN_NODE_COMING_SOON");
  CraftDeficitPopup::OpenWithBuildingReqs({}, {}, &OnDeficitPopupFindButton, chapter, "ID_CAMPAIGN_NODE_LOCKED");
}

void CampaignPopup::StartBattle(const CampaignConfig& config) {
  if (m_visualState == VisualState::TransitioningOut) return;
  // The selection is saved here and sent with the action below, and both must happen before
  // SelectNode clears it.
  m_selectedBeforeBattle = m_currentSelected;
  m_visualState = VisualState::TransitioningToCombat;
  Dispatcher::Dispatch(CampaignMarchBuilderOpened{m_currentSelected});
  SelectNode({});
  ToggleBlock(/*visual=*/true, /*input=*/true);
  const auto target =
      std::make_shared<ArmySelect::TargetInfo>(CampaignManager::Instance()->CreateTargetInfo(config.id));
  // Remembers the token count from before the battle. PanToPending compares it with the count
  // afterwards to find out whether new tokens were won.
  CampaignManager::Instance()->TokensShown = LocalPlayerUtils::camp();
  Dispatcher::Dispatch(MarchBuilder::ShowMarchBuilder{target, {}, {std::string(ArmyUtils::DefaultArmyId)}});
}

// ---- What a character says about the node

// Lets the character speak as soon as no popup is open or queued, and holds back new popups until the player closes the
// text.
void CampaignPopup::ShowBox() {
  constexpr float kTimeoutSeconds = 900;
  auto* surfaces = UISurfaceQueueManager::Instance();
  // Returning without a change of state makes Step call this again in the next frame, until
  // nothing is open or queued.
  if (Hux::UIUtils::ArePopupsOpen() || !surfaces->IsQueueEmpty()) return;
  // The ID must be kept, because OnBoxClosed needs it to end this pause. The timeout is passed
  // along with the pause.
  m_boxQueueId = surfaces->PauseQueue(kTimeoutSeconds);
  const CampaignConfig& config = *CampaignManager::Instance()->Map().Find(m_currentSelected)->config;
  m_characterBox = CharacterBox::Open(*BoxRoot, CampaignManager::Instance()->getTitle(config.id), config.characterText,
                                      {this, &CampaignPopup::OnBoxClosed});
  // The text counts as seen once it opens, not when it is closed, so PanToCurrent does not start
  // it again for this node.
  CampaignManager::Instance()->SeenCharacterBox(m_currentSelected);
  m_visualState = VisualState::UpdateBox;
}

// Ends the pause that ShowBox began. The state is not changed here: Step leaves UpdateBox once
// m_characterBox is null.
void CampaignPopup::OnBoxClosed() {
  UISurfaceQueueManager::Instance()->Finish(m_boxQueueId);
  Dispatcher::Dispatch(CampaignBoxClosed{m_currentSelected});
}
