/*
 * Drives the window of an accepted quest, from filling it to claiming the reward. SetupWindow
 * locks the camera, takes the data from Open, registers the listeners and builds the rows;
 * afterwards inventory and player data changes pass through Refresh, which rereads the quest from
 * the log. The main button either claims or looks for the first open requirement, depending on
 * CanQuestBeCompleted. A claim freezes Refresh until the window closes or OnClaimRefused undoes
 * it. OnCloseWindow records how the camera should be released, and TeardownWindow gives back what
 * setup took, even if there was no outro.
 */
#include "client/progression/quests/screens/QuestingSummaryUIPopup.h"

#include "client/assets/BundleManager.h"
#include "client/core/runtime/Coroutines.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioManager.h"
#include "client/fx/CurveManager.h"
#include "client/fx/FloatingTextManager.h"
#include "client/kernel/WylLogger.h"
#include "client/progression/quests/model/QuestManager.h"
#include "client/progression/quests/model/QuestUtils.h"
#include "client/progression/quests/region/QuestCameraController.h"
#include "client/progression/quests/region/QuestViewUtils.h"
#include "client/progression/quests/screens/QuestScreens.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/region/RegionManager.h"
#include "client/region/scene/RegionCameraStore.h"
#include "client/rules/data/ProgressionRows.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxInventoryListener.h"
#include "client/session/PlayerDataManager.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/items/LocalItemUtils.h"
#include "client/ui/kit/PlayerFaction.h"
#include "client/ui/kit/UIHelper.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/widgets/UITextureRef.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/map/objects/WorldViewUtils.h"
#include "engine/core/Find.h"
#include "engine/core/SetIfChanged.h"
#include "toolkit/input/Listener.h"

REGISTER_CLASS(QuestingSummaryUIPopup, NoxPopup);

using Hux::Localizer;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ViewStateTracker;

// Set by SetupWindow. It lets the static OnClaimRefused reach the window, since a refused command
// knows nothing of it.
static engine::Ref<QuestingSummaryUIPopup> openSummary;

static WylCommon::WylLogger& SummaryLog() { return WylCommon::WylLogger::GetLogger<QuestingSummaryUIPopup>(); }

static std::string InCapitals(std::string_view id) { return Localizer::ToUpper(Localizer::GetString(id)); }

void QuestingSummaryUIPopup::Open(const InitInfo& info) {
  const auto init = std::make_shared<Hux::WindowInitInfo>();
  init->sourceName = "QuestingSummary";
  // The window gets its own copy of the data, so Refresh can replace `currentQuest` without
  // changing the caller's object.
  init->data = std::make_shared<InitInfo>(info);
  Hux::WindowManager::Instance()->Open(QueltWindowLayer::Popup(), NAME, init);
}

// ---- Opening

static void AllowCamera(bool isAllowed) {
  GroundCameraDirector* camera = RegionManager::ActiveCameraDirector();
  if (!camera) return;
  if (isAllowed) {
    camera->EnableInput();
  } else {
    camera->DisableInput();
  }
}

void QuestingSummaryUIPopup::SetupWindow() {
  NoxPopup::SetupWindow();
  openSummary = this;
  // Locked before the data is checked, so even a window that stops at one of the errors below
  // depends on TeardownWindow to unlock the camera.
  AllowCamera(false);
  const auto windowInfo = Hux::Window::InitInfo();
  if (!windowInfo) return SummaryLog().Error("QuestingSummaryUIPopup > SetupWindow > initData is missing.");
  const auto* data = windowInfo->data.GetIf<std::shared_ptr<InitInfo>>();
  if (!data) return SummaryLog().Error("QuestingSummaryUIPopup > SetupWindow > initInfo data structure missing.");
  initInfo = *data;
  currentQuestConfig = QuestUtils::ConfigOf(initInfo->currentQuest.questId);
  questGiverIcon->Owner().SetActive(false);
  button = StyleGuide::AddCtaButton(*buttonPlace);
  button->SetMode(CTAButton::Mode::OneLine);
  button->SetOnClickCallback({this, &QuestingSummaryUIPopup::OnConfirmClick});
  // Both kinds of change lead to Refresh, because progress can come from the inventory as well as
  // from the player's data. StopListening in TeardownWindow ends this.
  Listen(WYL::NoxInventoryListener::OnInventoryChange, &QuestingSummaryUIPopup::OnInventoryChange);
  Listen<PlayerDataManager>(&PlayerDataManager::OnPlayerDataChanged, &QuestingSummaryUIPopup::OnPlayerDataChanged);
  Listen<PlayerDataManager>(&PlayerDataManager::OnFetchPlayerDataComplete,
                            &QuestingSummaryUIPopup::OnPlayerDataChanged);
  toolkit::Listener& outside = toolkit::Listener::Get(*offPanelTarget);
  outside.onClick += {this, &QuestingSummaryUIPopup::CloseWindowDelegate};
  outside.onDragStart += {this, &QuestingSummaryUIPopup::CloseWindowDelegate};
  SetupSummaryPopup();
  if (auto* tracker = ViewStateTracker::Instance()) m_viewState = tracker->Push(ViewStateTracker::ViewMode::QuestUI);
  StartRoutine(QuestScreens::DelayShow(&Owner(), questGiverIcon));
}

void QuestingSummaryUIPopup::SetupSummaryPopup() {
  constexpr std::size_t kVisibleRows = 4;
  if (!currentQuestConfig) return;
  blurb->SetText(currentQuestConfig->FlavorSummary());
  questName->SetText(currentQuestConfig->FlavorName());
  if (const auto* giver = RulesFacade::Instance().GetQuestGiversConfig(currentQuestConfig->GetSpecificGiverId())) {
    questGiverName->SetText(giver->FlavorName());
    QuestScreens::ShowPortrait(*questGiverIcon, *giver);
  }
  AddRequirements();
  requirementsLbl->SetText(InCapitals("ID_REQUIREMENTS"));
  completedLbl->SetText(InCapitals("ID_COMPLETED"));
  const auto& rewards = currentQuestConfig->rewardRedeemers;
  UIHelper::DestroyChildren(rewardsGrid);
  rewardsLbl->SetText(rewards.empty() ? "" : InCapitals("ID_REWARDS"));
  InitializeCostButtons(rewards);
  const auto scrollFrom = [](toolkit::ScrollView& view) {
    view.ResetPosition();
    view.RestrictWithinBounds(true);
  };
  // Done after the rows are added, because the scroll range depends on them. Four rows leave the
  // view as it is; a fifth makes it start from the top and stay within its bounds.
  if (questReqRows.size() > kVisibleRows) scrollFrom(*requirementsScrollView);
  if (rewards.size() > kVisibleRows) scrollFrom(*rewardsScrollView);
  // Comes last, because it updates the rows created above and sets the caption of the button.
  Refresh();
}

// Adds a row for each item in order, so that `questReqRows[i]` belongs to `items[i]`; Refresh and
// the search for items rely on this. The vector is not cleared here, so this must run once per
// window.
void QuestingSummaryUIPopup::AddRequirements() {
  const QuestsConfig& config = *currentQuestConfig;
  const auto prefab = engine::Held(BundleManager::Load("UI/SharedComponents/QuestReqRow"));
  UIHelper::DestroyChildren(requirementsGrid);
  for (std::size_t i = 0; i < config.items.size(); ++i) {
    auto* row = UIHelper::AddChild(requirementsGrid, prefab)->Get<QuestReqRow>();
    questReqRows.emplace_back(row);
    // The counts and icons may be shorter than the list of items. With three items and two counts,
    // the third row gets a count of 0; a missing icon becomes an empty name.
    row->Initialize(config.items[i], i < config.itemCount.size() ? config.itemCount[i] : 0, config.type,
                    static_cast<int>(i), QuestUtils::GetQuestItemProgress(&config, &initInfo->currentQuest, i),
                    initInfo->currentQuest, i < config.overrideItemIcons.size() ? config.overrideItemIcons[i] : "");
    row->OnClickFind += {this, &QuestingSummaryUIPopup::OnClickFind};
  }
}

void QuestingSummaryUIPopup::InitializeCostButtons(const std::vector<RedeemerObject>& rewards) {
  using Data = CostButton::InitData;
  for (const RedeemerObject& reward : rewards) {
    Data data;
    // This type is passed on as the redeemer itself with a fixed caption. The others are looked up
    // as a displayable good by `data` and shown with their quantity.
    if (reward.type == "uu") {
      data.redeemerObject = reward;
      data.labelStyle = CostButton::LabelStyle::Custom;
      data.customLabelOverride = Localizer::GetString("ID_UI_NEW_UNIT");
    } else {
      data =
          Data(DisplayableGoodObject{RulesFacade::Instance().GetDisplayableGoodById(reward.data, {}), reward.quantity},
               CostButton::LabelStyle::Reward);
    }
    CostButton* item = CostItemFactory::AddCostItem(*rewardsGrid, data, /*useGoTo=*/true);
    item->OnGotoButton += {this, &QuestingSummaryUIPopup::OnClickRewardButton};
  }
}

// ---- Progress

bool QuestingSummaryUIPopup::CanQuestBeCompleted() const {
  const auto player = LocalPlayerUtils::PlayerData();
  // Asks the current log, not the copy in `initInfo`. OnConfirmClick calls this again at the tap,
  // so the action follows the latest data even if the caption is older.
  return initInfo && player && QuestUtils::IsQuestFulfilled(player->qLog, initInfo->currentQuest.questId);
}

void QuestingSummaryUIPopup::Refresh() {
  // While a claim is pending, an inventory change could arrive with the quest still in the log.
  // Without the check of `m_isClaimed`, the button would reappear and could be tapped again.
  if (!initInfo || m_isClaimed) return;
  const auto player = LocalPlayerUtils::PlayerData();
  const QuestData* latestQuest =
      player ? QuestUtils::GetActiveQuestData(player->qLog, initInfo->currentQuest.questId) : nullptr;
  // If the quest has left the log, the last known copy stays, so the rows keep their progress.
  if (latestQuest) initInfo->currentQuest = *latestQuest;
  for (std::size_t i = 0; i < questReqRows.size(); ++i) {
    if (!questReqRows[i]) continue;
    questReqRows[i]->SetProgress(QuestUtils::GetQuestItemProgress(currentQuestConfig, &initInfo->currentQuest, i));
    questReqRows[i]->Refresh();
  }
  const bool canClaim = CanQuestBeCompleted();
  // Hides the button after a refused claim: the quest is missing until the backend corrects the player's data.
  button->SetVisible(latestQuest);
  button->SetState(InCapitals(canClaim ? "ID_CLAIM" : "ID_FIND"), {}, {}, CTAButton::Style::Active,
                   canClaim ? CTAButton::StyleColor::Primary : CTAButton::StyleColor::Secondary);
  requirementsLbl->Owner().SetActive(!canClaim);
  completedLbl->Owner().SetActive(canClaim);
}

// ---- Claiming and finding

void QuestingSummaryUIPopup::OnConfirmClick() {
  if (!initInfo || m_isClaimed) return;
  if (!CanQuestBeCompleted()) return DoFindForIncompleteQuest();
  WylGameplay::AudioManager::Play("ui_quest_complete");
  // The order matters: the callback may report a refusal before it returns, and OnClaimRefused
  // then expects the flag to be set and the subscription to exist, so that it can undo both.
  m_isClaimed = true;
  button->SetVisible(false);
  const bool closesWindow = currentQuestConfig->closeOnComplete;
  // A window that stays open waits for the next quest update, which closes it and may lead on to
  // another quest.
  if (!closesWindow) QuestManager::onQuestsUpdated += {this, &QuestingSummaryUIPopup::OnQuestsUpdated};
  if (initInfo->confirmationCallback) {
    // Converts the origin of the rewards view into the coordinates of this window.
    initInfo->confirmationCallback(UIHelper::LocalToLocal(engine::Vector3(0), rewardsScrollView->Owner(), Owner()));
  }
  if (closesWindow) OnCloseWindow(/*returnToPrevLookAtPos=*/true);
}

// Shows the button again, because no quest update will follow and close the window.
void QuestingSummaryUIPopup::OnClaimRefused() {
  // SetIfChanged tells whether the flag was set, so a refusal without a pending claim, or a second
  // one for the same claim, changes nothing.
  if (!openSummary || !engine::SetIfChanged(openSummary->m_isClaimed, /*value=*/false)) return;
  QuestManager::onQuestsUpdated -= {openSummary.Get(), &QuestingSummaryUIPopup::OnQuestsUpdated};
  // Must follow the reset of the flag, because Refresh returns early while a claim is pending.
  openSummary->Refresh();
}

// Opens the window of the next quest before closing this one, so that nothing else can open in between.
void QuestingSummaryUIPopup::OnQuestsUpdated() {
  // More updates may arrive while the window fades out.
  QuestManager::onQuestsUpdated -= {this, &QuestingSummaryUIPopup::OnQuestsUpdated};
  const auto info = initInfo;
  const std::string next = QuestManager::Instance()->GetQuestIdForGiver(info->currentQuest.giverId);
  // After "q1" is claimed, "q2" counts as new, but "q1" or an empty id does not; the window then
  // closes without calling `newQuestCallback`.
  const bool isNew = !next.empty() && next != info->currentQuest.questId;
  if (isNew && info->newQuestCallback) info->newQuestCallback(next);
  OnCloseWindow(/*returnToPrevLookAtPos=*/true);
}

void QuestingSummaryUIPopup::DoFindForIncompleteQuest() {
  // Takes the first unfulfilled row in item order: if the first of three is done, the second is
  // chosen. If there is none, the tap does nothing.
  auto* openRow = engine::FindIf(questReqRows, [](const auto& row) { return row && !row->IsFulfilled(); });
  if (openRow) OnClickFind(openRow);
}

void QuestingSummaryUIPopup::OnClickFind(QuestReqRow* row) {
  // Read before closing, because the row belongs to the window.
  const auto index = static_cast<std::size_t>(row->ReqIndex());
  // The search is about to lead elsewhere, so the camera should not return to its earlier
  // position.
  OnCloseWindow(/*returnToPrevLookAtPos=*/false);
  if (!initInfo) return;
  QuestViewUtils::FindQuestItem(&initInfo->currentQuest, currentQuestConfig, index,
                                CurveManager::Instance().GoThereDelay);
}

void QuestingSummaryUIPopup::OnClickRewardButton(CostButton* reward) {
  constexpr int kDelayMS = 100;
  // Set before the early return below, so that the HUD is restored whenever the window closes
  // later, not just when it closes here.
  openedFinder = true;
  // Copied, because the timeout runs after the window has begun to close and must not depend on
  // the button.
  const std::string item = reward->m_gotoItem, type = reward->m_gotoType;
  // For a world item with a config, the window stays open and no search starts here.
  if (WorldRulesFacade::Instance().GetItemConfig(item) && LocalItemUtils::IsWorldItem(item)) return;
  OnCloseWindow(/*returnToPrevLookAtPos=*/false);
  Hux::Coroutines::SetTimeout([item, type] { HomeMapController::RegionFindItem(item, type); }, kDelayMS);
}

void QuestingSummaryUIPopup::OnDeclineClick() {
  if (initInfo && initInfo->cancelCallback) initInfo->cancelCallback();
  OnCloseWindow(/*returnToPrevLookAtPos=*/true);
}

// ---- Messages and icons

void QuestingSummaryUIPopup::DisplayMessage(const std::string& message) {
  FloatingTextManager::SpawnTextUI(message, WorldViewUtils::kFriendlyUIColor, 0.5f, 0.75f);
}

void QuestingSummaryUIPopup::SetIconImage(const toolkit::Label& label, const std::string& spriteName) {
  engine::SceneObject* icon = label.Owner().Find("Object");
  if (!icon) return;
  // A texture is chosen by the player's faction, while a sprite uses the given name unchanged.
  // Without the child or either component, nothing happens.
  if (auto* texture = icon->Get<Hux::UITextureRef>()) {
    texture->SetBaseTexturePath(PlayerFaction::IconTexturePathForCurrentFaction(spriteName));
  } else if (auto* sprite = icon->Get<toolkit::Sprite>()) {
    sprite->SetSpriteName(spriteName);
  }
}

// ---- Closing

void QuestingSummaryUIPopup::CloseWindowDelegate(engine::SceneObject*) {
  // Until this condition holds, taps and drags beside the window are ignored, and the player has
  // to use its buttons.
  if (NUEUtils::IsNUEIslandComplete()) OnCloseWindow(/*returnToPrevLookAtPos=*/true);
}

void QuestingSummaryUIPopup::OnCloseWindow(bool returnToPrevLookAtPos) {
  AllowCamera(true);
  // Stored before the window closes, because ReleaseCamera reads it when the outro begins and
  // again at teardown.
  returnToPrevLookAt = returnToPrevLookAtPos;
  Dispatcher::Dispatch(SetRegionCameraMode{RegionCameraMode::ZoomedOut});
  // The qualified name bypasses this class's own CloseWindow, which calls OnCloseWindow and would
  // recurse without end.
  Hux::Window::CloseWindow(std::make_shared<Hux::WindowInitInfo>());
  if (openedFinder) Dispatcher::Dispatch(SetHUDVisibilityFlags{HUDVisibilityFlags::Default});
}

void QuestingSummaryUIPopup::OnOutroTransitionBegin() {
  NoxPopup::OnOutroTransitionBegin();
  // Lets go of the camera as the outro starts instead of after it. A normal close therefore calls
  // Release twice with the same key, here and in TeardownWindow.
  ReleaseCamera();
}

// Does not use `initInfo`, which is null if the window closes before SetupWindow.
void QuestingSummaryUIPopup::ReleaseCamera() const {
  const auto windowInfo = Hux::Window::InitInfo();
  const auto* data = windowInfo ? windowInfo->data.GetIf<std::shared_ptr<InitInfo>>() : nullptr;
  if (data) QuestCameraController::Release((*data)->focusKey, returnToPrevLookAt);
}

void QuestingSummaryUIPopup::TeardownWindow() {
  NoxPopup::TeardownWindow();
  ReleaseCamera();  // needed if there was no outro
  auto* tracker = ViewStateTracker::Instance();
  // The state is empty if SetupWindow stopped before pushing it. Resetting it below keeps a
  // repeated teardown from popping it twice.
  if (tracker && m_viewState) tracker->Pop(m_viewState);
  m_viewState = {};
  // Also covers a window that was closed without OnCloseWindow.
  AllowCamera(true);
  StopListening();
  // A claim may still be waiting for its update, which would otherwise call into a window that is
  // gone.
  QuestManager::onQuestsUpdated -= {this, &QuestingSummaryUIPopup::OnQuestsUpdated};
  Dispatcher::Dispatch(QuestingSummaryClosed());
}
