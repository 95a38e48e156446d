#include "client/progression/tutorial/overlays/NUEHUD.h"

#include "client/progression/tutorial/overlays/NUEBox.h"
#include "client/progression/tutorial/overlays/NUEHighlight.h"
#include "client/progression/tutorial/overlays/NUEPointers.h"
#include "client/progression/tutorial/overlays/NUEPopupScrim.h"
#include "client/progression/tutorial/overlays/NUEScrimManager.h"
#include "client/progression/tutorial/rules/NUEStatus.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/progression/tutorial/store/NUETapBlocker.h"
#include "client/region/scene/RegionGameObjectStore.h"
#include "client/rules/data/RulesFacade.h"
#include "client/startup/cinematics/CinematicStore.h"
#include "client/startup/cinematics/SkipOverlay.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/map/SelectionStore.h"
#include "engine/core/Text.h"

using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewContext;
using ReactiveViewLayer::ViewElement;
using WylApp::CinematicStore;

// Returns the current step; null if there is none, or if it belongs to another game mode.
static const NUEStepsConfig* PresentStep() {
  const auto state = NUEStore::Instance().GetState();
  return state->NUEIsValid() ? NUEUtils::GetConfigForActiveNUE(state->nueData.get()) : nullptr;
}

// ---- Updates

static bool isAnybodySpeaking = false;

bool NUEHUD::IsSpeaking() { return isAnybodySpeaking; }

void NUEHUD::ComponentDidMount() {
  Listen(NUEStore::Instance().onChanged, &NUEHUD::UpdateState);
  Listen(RegionGameObjectStore::Instance().onChanged, &NUEHUD::UpdateState);
  Listen(SelectionStore::Instance().onChanged, &NUEHUD::UpdateState);
  Listen(CinematicStore::Instance().onChanged, &NUEHUD::UpdateState);
  Listen(NUEStore::Instance().onShowScrim, &NUEHUD::OnShowScrim);
  Listen(NUEStore::Instance().onHideScrim, &NUEHUD::OnHideScrim);
  if (auto* windows = Hux::WindowManager::Instance()) {
    // Does not use `Listen`, because the window manager may be destroyed before this view.
    windows->StackChangeNotification += {this, &NUEHUD::OnWindowsChanged};
  }
}

void NUEHUD::ComponentWillUnmount() { isAnybodySpeaking = false; }

void NUEHUD::UpdateState() {
  if (isShowing_ || CinematicStore::IsPlaying() || PresentStep()) MarkDirty();
}

// Renders again, because steps look different while a window is open.
void NUEHUD::OnWindowsChanged(const Hux::WindowLayer*) {
  if (PresentStep()) MarkDirty();
}

void NUEHUD::OnShowScrim(const NUEStepsConfig& step) { NUEScrimManager::Instance().ShowScrim(step, step.onTopOfScrim); }

void NUEHUD::OnHideScrim() { NUEScrimManager::Instance().RemoveScrim(); }

// ---- Rendering

static void AddHighlights(ViewElement& parent, const NUEStepsConfig& step) {
  for (const std::string& name : step.highlightGO) {
    parent.Add(
        ViewContext::Element<NUEHighlight>("NUEHighlight_" + name, {.nueStepId = step.id, .gameObjectName = name}));
  }
}

// Returns the id of the step that points at what the player needs next for the first quest: the building, or the button
// in its window. The player can move freely, so each rendering checks again.
static std::string FindFirstQuestStep(const NUEStepsConfig& step) {
  const auto* view = ReactiveViewLayer::ViewStateTracker::Instance();
  if (view && view->AtRegion() && !UIUtils::AreWindowsOpen()) return NUEUtils::StepForFaction("first_quest_pointer");
  const auto popup = Hux::WindowManager::Instance()->Peek(QueltWindowLayer::Popup());
  if (!popup || popup->name != "ParallelCraftUI2" || UIUtils::AreModalsOpen()) return step.id;
  std::string highlight = NUEUtils::StepForFaction("first_quest_highlight");
  const bool isItsWindow = WindowSubject::Find(popup->name)->matches(*popup, step.clickGO);
  return isItsWindow && RulesFacade::Instance().GetNUEStepsConfig(highlight) ? highlight : step.id;
}

// Adds the views of a step. Returns whether the speech box is one of them.
static bool AddStep(ViewElement& parent, const NUEStepsConfig& step, const std::string& moduleId) {
  // Steps are hidden while a dialog is open in a battle, such as the question whether to leave.
  if (NUEStore::Instance().GetState()->gameMode == "Combat" && UIUtils::AreModalsOpen()) return false;
  const std::string& type = step.type;
  const NUEStepProperties properties{.nueStepId = step.id};
  if (NUETapBlocker::IsInterrupted()) return false;
  if (step.wantsScrim && UIUtils::ArePopupsOpen()) parent.Add(ViewContext::Element<NUEPopupScrim>("NUEPopupScrim"));
  AddHighlights(parent, step);
  const bool hasBox = engine::ContainsText(type, "Box") && !NUEUtils::WantsHiddenNueBox();
  if (hasBox) {
    parent.Add(ViewContext::Element<NUEBox>(moduleId, properties));  // one box for all steps of a module
  } else if (step.wantsClickBlocker && (engine::ContainsText(type, "Delay") || engine::ContainsText(type, "Blocked"))) {
    parent.Add(ViewContext::Prefab("NUEBlocker", "UI/SharedComponents/NUEBlocker"));
  }
  const std::string& arrow = step.arrowPrefab;
  const bool isRadial = engine::ContainsText(arrow, "vfx");
  if (!arrow.empty() && !isRadial) parent.Add(ViewContext::Element<NUEArrow>("NUEArrow", properties));
  if (isRadial || engine::ContainsText(engine::ToLower(arrow), "arrow")) {
    parent.Add(ViewContext::Element<NUERadial>("NUERadial", properties));
  }
  if (engine::ContainsText(type, "FirstQuestHack")) {
    parent.Add(
        ViewContext::Element<NUEFirstQuestComponent>("NUEFirstQuestHack", {.currentStep = FindFirstQuestStep(step)}));
  }
  return hasBox;
}

ElementPtr NUEHUD::Render() {
  auto root = GetComponentRoot();
  const NUEStepsConfig* step = PresentStep();
  const bool isCinematicPlaying = CinematicStore::IsPlaying();
  isShowing_ = step || isCinematicPlaying;
  const bool hasBox =
      step && AddStep(*root->Add(Group("NUE")), *step, NUEStore::Instance().GetState()->nueData->currentModule);
  // A question on the critical layer only pauses the speech: other windows keep waiting for its end.
  const auto* windows = Hux::WindowManager::Instance();
  const bool isPaused = step && windows && windows->Peek(QueltWindowLayer::Critical());
  if (!isPaused) isAnybodySpeaking = hasBox && !step->text.empty();
  if (isCinematicPlaying && !hasBox) root->Add(Element<WylApp::SkipOverlay>("SkipButton"));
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
  group->Add(engine::ContainsText(step->arrowPrefab, "vfx") ? Element<NUERadial>("NUERadial", properties)
                                                            : Element<NUEArrow>("NUEArrow", properties));
  return root;
}
