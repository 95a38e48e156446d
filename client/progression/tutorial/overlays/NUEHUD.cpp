#include "client/progression/tutorial/overlays/NUEHUD.h"

#include "client/progression/campaign/CampaignActions.h"
#include "client/progression/quests/model/QuestUtils.h"
#include "client/progression/tutorial/overlays/NUEBox.h"
#include "client/progression/tutorial/overlays/NUEHighlight.h"
#include "client/progression/tutorial/overlays/NUEPointers.h"
#include "client/progression/tutorial/overlays/NUEPopupScrim.h"
#include "client/progression/tutorial/overlays/NUEScrimManager.h"
#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUECover.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/region/scene/RegionGameObjectStore.h"
#include "client/rules/data/RulesFacade.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/startup/cinematics/CinematicStore.h"
#include "client/startup/cinematics/SkipOverlay.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/map/SelectionStore.h"
#include "engine/core/Text.h"
#include "engine/core/Time.h"

using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewContext;
using ReactiveViewLayer::ViewElement;
using WylApp::CinematicStore;

// After a speech that a tap anywhere ends, taps do nothing for so many seconds: players who tap on to read must not
// open what appears behind the speech.
static constexpr float kRestAfterSpeech = 0.6f;

// The current step; null if there is none, or if its game mode is not the current one.
static const NUEStepsConfig* PresentStep() {
  const auto state = NUEStore::Instance().GetState();
  return state->NUEIsValid() ? NUEUtils::GetConfigForActiveNUE(state->nueData.get()) : nullptr;
}

// ---- Updates

static bool isAnybodySpeaking = false;

bool NUEHUD::IsSpeaking() { return isAnybodySpeaking; }

void NUEHUD::SetSpeaking(bool isSpeaking) { isAnybodySpeaking = isSpeaking; }

void NUEHUD::ComponentDidMount() {
  Listen(NUEStore::Instance().onChanged, &NUEHUD::UpdateState);
  Listen(RegionGameObjectStore::Instance().onChanged, &NUEHUD::UpdateState);
  Listen(SelectionStore::Instance().onChanged, &NUEHUD::UpdateState);
  Listen(CinematicStore::Instance().onChanged, &NUEHUD::UpdateState);
  Listen(NUEStore::Instance().onShowScrim, &NUEHUD::OnShowScrim);
  Listen(NUEStore::Instance().onHideScrim, &NUEHUD::OnHideScrim);
  Listen(NoxTimeManager::Instance().OnLateUpdate, &NUEHUD::OnFrame);
  Dispatcher::RegisterHandler(this, &NUEHUD::OnCampaignBoxClosed);
  if (auto* windows = Hux::WindowManager::Instance()) {
    // Does not use `Listen`, because the window manager may be destroyed before this view.
    windows->StackChangeNotification += {this, &NUEHUD::OnWindowsChanged};
  }
}

void NUEHUD::ComponentWillUnmount() {
  Dispatcher::UnregisterHandler(this, &NUEHUD::OnCampaignBoxClosed);
  SetSpeaking(false);
}

void NUEHUD::UpdateState() {
  if (isShowing_ || CinematicStore::IsPlaying() || PresentStep()) MarkDirty();
}

// Steps look different while a window is open.
void NUEHUD::OnWindowsChanged(const Hux::WindowLayer*) {
  if (PresentStep()) MarkDirty();
}

void NUEHUD::OnShowScrim(const NUEStepsConfig& step) { NUEScrimManager::Instance().ShowScrim(step, step.onTopOfScrim); }

void NUEHUD::OnHideScrim() { NUEScrimManager::Instance().RemoveScrim(); }

// Ignores taps for a moment after a character on the campaign's map has spoken: a tap anywhere ends that speech, too.
void NUEHUD::OnCampaignBoxClosed(const CampaignBoxClosed&) {
  rest_ = kRestAfterSpeech;
  MarkDirty();
}

void NUEHUD::OnFrame() {
  if (rest_ > 0 && (rest_ -= engine::time::FrameTime()) <= 0) MarkDirty();
}

// ---- Rendering

static void AddHighlights(ViewElement& to, const NUEStepsConfig& step) {
  for (const std::string& name : step.highlightGO) {
    to.Add(ViewContext::Element<NUEHighlight>("NUEHighlight_" + name, {.nueStepId = step.id, .gameObjectName = name}));
  }
}

// Returns the id of the step that points at what the player needs next: the quest giver, then the building for the
// quest, and in its window the button. The player can move freely all the while.
static std::string FindFirstQuestStep(const NUEStepsConfig& step) {
  const auto* view = ReactiveViewLayer::ViewStateTracker::Instance();
  if (view && view->AtRegion() && !UIUtils::AreWindowsOpen()) {
    const bool hasQuest = QuestUtils::IsQuestAccepted(LocalPlayerUtils::QuestLog(), step.continueValue);
    return NUEUtils::OwnStep(hasQuest ? "first_quest_pointer" : "first_quest_giver");
  }
  const auto popup = Hux::WindowManager::Instance()->Peek(QueltWindowLayer::Popup());
  if (!popup || popup->name != "ParallelCraftUI2" || UIUtils::AreModalsOpen()) return step.id;
  std::string highlight = NUEUtils::OwnStep("first_quest_highlight");
  const bool isItsWindow = WindowSubject::Find(popup->name)->isIt(*popup, step.clickGO);
  return isItsWindow && RulesFacade::Instance().GetNUEStepsConfig(highlight) ? highlight : step.id;
}

// Whether the player may do something else before they complete the step. Steps about a window block everything else,
// or wait until it is closed.
static bool AllowsOtherActivity(const NUEStepsConfig& step) {
  return HasWord(step.type, "StaticBox") && !step.wantsClickBlocker && step.continueType != "AllWindowsClosed";
}

// Adds the views of a step. Returns whether the speech box is one of them.
static bool AddStep(ViewElement& to, const NUEStepsConfig& step, const std::string& moduleId) {
  // Steps are hidden while a dialog is open in a battle, such as the question whether to leave.
  if (NUEStore::Instance().GetState()->gameMode == "Combat" && UIUtils::AreModalsOpen()) return false;
  const std::string& type = step.type;
  const NUEStepProperties properties{.nueStepId = step.id};
  if (NUECover::IsInterrupted()) return false;
  if (step.wantsScrim && UIUtils::ArePopupsOpen()) to.Add(ViewContext::Element<NUEPopupScrim>("NUEPopupScrim"));
  AddHighlights(to, step);
  if (AllowsOtherActivity(step) && (UIUtils::ArePopupsOpen() || UIUtils::AreModalsOpen())) return false;
  // The panel of a selected hex takes the place of the box.
  const bool looksAtHex = SelectionStore::Instance().GetState()->IsHexSelected();
  const bool hasBox =
      HasWord(type, "Box") && !(AllowsOtherActivity(step) && looksAtHex) && !NUEUtils::WantsHiddenNueBox();
  if (hasBox) {
    to.Add(ViewContext::Element<NUEBox>(moduleId, properties));  // one box for all steps of a module
  } else if (step.wantsClickBlocker && (HasWord(type, "Delay") || HasWord(type, "Blocked"))) {
    to.Add(ViewContext::Prefab("NUEBlocker", "UI/SharedComponents/NUEBlocker"));
  }
  const std::string& arrow = step.arrowPrefab;
  const bool isRadial = HasWord(arrow, "vfx");
  if (!arrow.empty() && !isRadial) to.Add(ViewContext::Element<NUEArrow>("NUEArrow", properties));
  if (isRadial || HasWord(engine::ToLower(arrow), "arrow")) {
    to.Add(ViewContext::Element<NUERadial>("NUERadial", properties));
  }
  if (HasWord(type, "FirstQuestHack")) {
    to.Add(
        ViewContext::Element<NUEFirstQuestComponent>("NUEFirstQuestHack", {.currentStep = FindFirstQuestStep(step)}));
  }
  return hasBox;
}

ElementPtr NUEHUD::Render() {
  auto root = GetComponentRoot();
  const NUEStepsConfig* step = PresentStep();
  const bool isFilm = CinematicStore::IsPlaying();
  isShowing_ = step || isFilm;
  const bool hasBox =
      step && AddStep(*root->Add(Group("NUE")), *step, NUEStore::Instance().GetState()->nueData->currentModule);
  const bool isSpeaking = hasBox && !step->text.empty();
  const bool wasEndedByTap = std::exchange(endsByTap_, isSpeaking && HasWord(step->continueType, "Anywhere"));
  if (wasEndedByTap && !isSpeaking) rest_ = kRestAfterSpeech;
  SetSpeaking(isSpeaking);
  if (isFilm && !hasBox) root->Add(Element<WylApp::SkipOverlay>("SkipButton"));
  if (rest_ > 0 && !hasBox && !isFilm) root->Add(Prefab("Rest", "UI/SharedComponents/NUEBlocker"));
  return root;
}

ElementPtr NUEFirstQuestComponent::Render() {
  auto root = GetComponentRoot();
  const auto group = root->Add(Group("FirstQuest"));
  const NUEStepsConfig* step = RulesFacade::Instance().GetNUEStepsConfig(props->currentStep);
  if (!step) return root;
  AddHighlights(*group, *step);
  if (step->arrowPrefab.empty()) return root;
  const NUEStepProperties properties{.nueStepId = step->id};
  group->Add(HasWord(step->arrowPrefab, "vfx") ? Element<NUERadial>("NUERadial", properties)
                                               : Element<NUEArrow>("NUEArrow", properties));
  return root;
}
