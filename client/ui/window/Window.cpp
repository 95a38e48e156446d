/*
 * Takes a screen from loading through setup, intro and outro to its destruction. Initialize starts
 * a chain of steps that ends in ShowWindow, with waits for data and widgets on the way. Closing is
 * requested from the window manager; CloseWindowExternal then plays the outro or skips it, and
 * FinishClosing leads to DestroyWindow. The paths share _state, whose changes also move the
 * objects between render layers, and transitionId, which makes callbacks of replaced transitions
 * return early. Touches are blocked from Initialize until the intro has ended, and again during
 * the outro.
 */
#include "client/ui/window/Window.h"

#include "client/core/runtime/BugsnagNox.h"
#include "client/core/runtime/Coroutines.h"
#include "client/core/runtime/SafeAction.h"
#include "client/core/runtime/Util.h"
#include "client/ui/widgets/UIUtils.h"
#include "client/ui/window/focus/UIControlGraph.h"
#include "client/ui/window/transitions/HuxUI_TransitionManager.h"
#include "client/ui/window/transitions/UITransition.h"
#include "client/ui/window/WindowManager.h"
#include "engine/core/Log.h"
#include "engine/core/NotifyAll.h"
#include "engine/core/SetIfChanged.h"
#include "toolkit/core/Panel.h"

namespace Hux {

REGISTER_CLASS(Window, engine::Component);

using engine::SceneObject;

// ---- Opening

void Window::Initialize(const WindowInfoPtr& info, engine::Value data) {
  if (!info) engine::log::Error("Window.Initialize on '{}' was passed no windowInfo!", ObjectName());
  // wasActive starts as true, so this first change of state finds a difference and moves the
  // objects to the disabled layer, if it exists. They stay there until ShowWindow sets Animating.
  SetState(State::Uninitialized);
  introTransition = &DefaultIntroTransition;
  outroTransition = &DefaultOutroTransition;
  windowData = std::move(data);
  windowInfo = info;
  SetState(State::WaitingForDependencies);
  Block(true);
  // windowInfo must be set by now, because a failing step passes it to CloseEntry.
  RunOpeningStep("InitializeEndPointCalls", &Window::InitializeEndPointCalls);
}

// Runs a step of opening. A window that fails is closed, because it would otherwise block touches forever. Returns
// false if the window has failed, or closed itself.
bool Window::RunOpeningStep(const char* step, void (Window::*run)()) {
  const bool hasSucceeded = Try(step, run);
  if (!hasSucceeded && windowManager && _state != State::Destroying) windowManager->CloseEntry(windowInfo, {});
  return hasSucceeded && _state != State::Destroying;
}

bool Window::Try(const char* step, void (Window::*run)()) {
  // A pointer to a virtual method still calls the override of the derived screen, so failures in
  // overrides end up here too.
  return engine::Guarded([&] { return fmt::format("{} of window {}", step, NameForLog()); }, [&] { (this->*run)(); });
}

void Window::InitializeEndPointCalls() { WaitForUIDependencies(); }

void Window::WaitForUIDependencies() {
  dependencies = UIUtils::GetUIDependencies(this);
  UIUtils::WaitForUIDependencies({this, &Window::OnUIDependenciesReady}, dependencies);
}

// The window can be closed before the next frame, which is why SetUpAndShow checks the state
// first.
void Window::OnUIDependenciesReady() { Coroutines::NextFrame({this, &Window::SetUpAndShow}); }

void Window::SetUpAndShow() {
  if (_state != State::WaitingForDependencies) return;  // it has been set up or closed already
  InitializeGraphs();
  // Window::SetupWindow raises this counter. Afterwards 0 means that an override did not call the
  // base method, and 2 that it was called twice. Either is only logged, and the window still
  // opens.
  wasSetup = 0;
  if (!RunOpeningStep("SetupWindow", &Window::SetupWindow)) return;
  if (wasSetup != 1) {
    engine::log::Error("Failed to call base.SetupWindow() from {} setupCalls={}", NameForLog(), wasSetup);
  }
  SetState(State::ReadyToShow);
  RunOpeningStep("WindowReady", &Window::WindowReady);
}

void Window::SetupWindow() {
  const engine::Class* type = engine::Class::Of(*this);
  BugsnagNox::Data data{{"source", windowInfo && windowInfo->initData ? windowInfo->initData->sourceName : "null"}};
  if (std::string details = BugsnagData(); !details.empty()) data["data"] = std::move(details);
  BugsnagNox::LeaveBreadcrumb("SetupWindow " + std::string(type ? type->ShortName() : "Window"), data);
  ++wasSetup;
}

// Tells two failures of FindInitData apart: the opener passed data, but of another type, or it
// passed no data at all.
void Window::LogInvalidInitData() const {
  const auto info = InitInfo();
  engine::log::Error("{} > SetupWindow > {}", engine::Class::Of(*this)->ShortName(),
                     info && !info->data.IsEmpty() ? "initInfo data structure missing." : "initData is missing.");
}

// The check only logs. The window is shown in either case.
void Window::WindowReady() {
  if (_state != State::ReadyToShow) {
    engine::log::Error(
        "The window '{}' had WindowReady called when it was not in the ReadyToShow state. Possible causes:\n"
        "Are you calling this before base.WindowReady has already been called?\n"
        "Is custom initialization code calling WindowReady() more than once?",
        NameForLog());
  }
  ShowWindow();
}

// Runs before SetupWindow, so overrides of that method find the graphs initialized.
void Window::InitializeGraphs() {
  for (UIControlGraph* graph : Util::FindAllComponents<UIControlGraph>(&Owner())) graph->Initialize();
  NotifyFocusManager();
}

// An override that does not call this keeps listeners from receiving the Loaded event.
void Window::OnAddedToStack() { windowInfo->Emit(WindowInfo::Event::Loaded); }

// ---- Showing and hiding

// Listeners may show, hide or close the window while it is being shown or hidden. Only the latest request counts;
// `transitionId` identifies it.

void Window::ShowWindow(const Action<>& WindowShown) {
  // Example: this show takes id 5, and a listener of TransitionInBegin closes the window.
  // DestroyWindow raises transitionId to 6, so the check after NotifyListeners returns and no
  // intro starts.
  const int id = ++transitionId;
  // Showing cancels a close whose outro is still playing. The callback of that outro has an
  // outdated id and returns before it could destroy the window.
  isClosing = false;
  // OnOutroTransitionComplete has deactivated the object if the window was hidden before.
  Owner().SetActive(true);
  SetState(State::Animating);
  if (windowManager) windowManager->UpdateLayerVisibility();  // this window may now cover others
  Try("OnIntroTransitionBegin", &Window::OnIntroTransitionBegin);
  NotifyListeners(WindowInfo::Event::TransitionInBegin);
  if (id != transitionId) return;
  introTransition(windowInfo, SafeAction::Wrap(this, [this, WindowShown, id] {
                    if (id != transitionId) return;
                    SetState(State::Open);
                    Try("OnIntroTransitionComplete", &Window::OnIntroTransitionComplete);
                    NotifyListeners(WindowInfo::Event::TransitionInEnd);
                    engine::NotifyAll("Window.WindowShown", WindowShown);
                    // The listeners and callbacks above may have started another transition or
                    // destroyed the window. Lifting the block now would undo the block of a newer
                    // transition.
                    if (id != transitionId) return;
                    Block(false);
                    windowManager->NotifyWindowOpen(windowInfo);
                  }));
}

void Window::HideWindow(const Action<>& WindowHidden) {
  const int id = ++transitionId;
  SetState(State::Animating);
  // Stays on until the outro has ended, so a button cannot be clicked while the window fades.
  Block(true);
  Try("OnOutroTransitionBegin", &Window::OnOutroTransitionBegin);
  NotifyListeners(WindowInfo::Event::TransitionOutBegin);
  if (id != transitionId) return;
  outroTransition(windowInfo, SafeAction::Wrap(this, [this, WindowHidden, id] {
                    if (id != transitionId) return;
                    SetState(State::Closed);
                    Try("OnOutroTransitionComplete", &Window::OnOutroTransitionComplete);
                    NotifyListeners(WindowInfo::Event::TransitionOutEnd);
                    engine::NotifyAll("Window.WindowHidden", WindowHidden);
                    // A plain HideWindow leaves isClosing false and keeps the window, so that it
                    // can be shown again later. In a close, FinishClosing changes transitionId
                    // through DestroyWindow, which has already lifted the block, so the next line
                    // is skipped.
                    if (id == transitionId && isClosing) FinishClosing();
                    if (id == transitionId) Block(false);
                    windowManager->NotifyWindowClose(windowInfo);
                  }));
}

void Window::WindowReEntryExternal() {
  // Blocks before the step, because an override may do other work before it calls ShowWindow. The
  // end of the intro lifts the block.
  Block(true);
  RunOpeningStep("WindowReEntry", &Window::WindowReEntry);
}

// Repeats only the intro. SetupWindow is not called again, so a screen whose content may have
// changed has to refresh it in an override.
void Window::WindowReEntry() { ShowWindow(); }

WindowInfoPtr Window::Show(const WindowLayer* layer, const std::string& className, engine::Value data,
                           std::string_view opener) {
  const auto info = std::make_shared<WindowInitInfo>();
  // Keeps the part after the last dot: "Hux.HarvesterPopup" becomes "HarvesterPopup". Without a
  // dot, rfind returns npos, and npos + 1 wraps to 0, which keeps the whole name.
  const std::string name = className.substr(className.rfind('.') + 1);
  info->sourceName = name;
  info->sourceName += opener;
  info->data = std::move(data);
  return WindowManager::Instance()->Open(layer, name, info);
}

void Window::OnIntroTransitionComplete() { NotifyFocusManager(); }
void Window::OnOutroTransitionBegin() { NotifyFocusManager(); }
void Window::OnOutroTransitionComplete() { Owner().SetActive(false); }

// Plays the window's own transition and its parts' transitions at the same time. Calls back when all have ended.
static void Animate(const WindowInfo& window, void (UITransition::*playOwn)(const Action<>&),
                    void (HuxUI_TransitionManager::*playParts)(SceneObject&, const Action<>&),
                    const Action<>& completed) {
  // Both players receive this action and must share one counter. The first call lowers it to 1,
  // the second to 0, which completes the transition.
  const Action<> done = SafeAction::Wrap(window.window, [remaining = 2, completed]() mutable {
    if (--remaining == 0) completed();
  });
  SceneObject& screen = *window.screenObject;
  if (auto* transition = screen.Get<UITransition>()) {
    (transition->*playOwn)(done);
  } else {
    // Stands in for the missing own transition. Without this call the counter would stop at 1, and
    // the window would remain in Animating with touches blocked.
    done();
  }
  (HuxUI_TransitionManager::Instance()->*playParts)(screen, done);
}

void Window::DefaultIntroTransition(WindowInfoPtr windowInfo, Action<> completionCallback) {
  Animate(*windowInfo, &UITransition::TransitionIn, &HuxUI_TransitionManager::RunIntroTransitions, completionCallback);
}

void Window::DefaultOutroTransition(WindowInfoPtr windowInfo, Action<> completionCallback) {
  Animate(*windowInfo, &UITransition::TransitionOut, &HuxUI_TransitionManager::RunOutroTransitions, completionCallback);
}

// ---- Closing

void Window::CloseWindow() { CloseWindow(nullptr); }

void Window::CloseWindow(const WindowInitInfoPtr& closingData) {
  if (!windowManager) return DestroyWindow();  // shown without a manager, by a tool
  if (isClosing) return;                       // keeps the data of the first call
  // Stored before the manager is asked to close, so that listeners of the Closed event find it in
  // the record.
  windowInfo->closingData = closingData;
  windowManager->Close(windowInfo->layer, windowInfo->name, {}, closingData);
}

void Window::CloseWindowExternal(const Action<>& windowClosed) {
  // Added before the early return, so a second caller during the outro is also called back when it
  // ends.
  whenClosed += windowClosed;
  if (isClosing && _state == State::Animating) return;  // the outro is already playing
  // Must be set before HideWindow. A transition may complete at once, and its callback reads this
  // flag to decide whether to destroy the window.
  isClosing = true;
  if (_state == State::Open) {
    HideWindow();
  } else {
    // There is no outro here: the window is not visible yet, is already hidden, or is in the
    // middle of another transition, which DestroyWindow cancels.
    FinishClosing();
  }
}

void Window::FinishClosing() {
  // Emptied before the calls. If a callback closes the window again, the nested FinishClosing does
  // not repeat the list, and the outer DestroyWindow returns early.
  const Action<> callbacks = std::exchange(whenClosed, {});
  engine::NotifyAll("Window.whenClosed", callbacks);
  DestroyWindow();
}

// preventCloseCallback only suppresses the Closed event. Callbacks in whenClosed are run by
// FinishClosing, so a direct call of this method does not run them.
void Window::DestroyWindow(bool preventCloseCallback) {
  if (_state == State::Destroying) return;
  // Makes the callbacks of a running transition outdated. They would have lifted the block, so the
  // next line does it.
  ++transitionId;
  Block(false);
  SetState(State::Destroying);
  if (windowInfo) {
    if (windowManager) windowManager->SaveWindowData(*windowInfo, windowData);
    if (!preventCloseCallback) windowInfo->Emit(WindowInfo::Event::Closed);
  }
  wasTorndown = 0;
  // The result is ignored: the object is destroyed even if the teardown fails.
  Try("TeardownWindow", &Window::TeardownWindow);
  if (wasTorndown != 1) {
    engine::log::Error("Failed to call base.TeardownWindow() from {} teardown calls={}", NameForLog(), wasTorndown);
  }
  Util::Destroy(&Owner());
}

void Window::TeardownWindow() {
  StopListening();
  ++wasTorndown;
}

// ---- Visibility and blocking

void Window::SetState(State state) {
  // Set first, because the update derives the visibility from it.
  _state = state;
  UpdateLayerVisibility();
}

void Window::SetBlocking(bool isBlocking) {
  // Before Initialize there is no windowInfo and thus no layer to check, so the value is accepted.
  // A refused call keeps the old value.
  if (windowInfo && !windowInfo->layer->BlocksInputBelow) {
    return engine::log::Error(
        "'isBlocking' field cannot be set for this window ({}) because its layer ({}) has BlocksInputBelow=false",
        windowInfo->name, windowInfo->layer->Name);
  }
  _isBlocking = isBlocking;
}

// Moves an object and its children to the GUI layer. Parts whose names start with RearCameraLayerPrefix go to the rear
// layer, which is drawn behind the GUI layer.
static void ShowOnLayers(SceneObject& object, const WindowClassConfig& config) {
  if (object.Name().starts_with(config.RearCameraLayerPrefix)) {
    // Moves the whole subtree, so the recursion ends here. If the rear layer does not exist, the
    // subtree keeps its layers.
    if (config.GUIRearLayer >= 0) Util::SetLayerRecursive(&object, config.GUIRearLayer);
    return;
  }
  if (config.GUILayer >= 0) object.SetLayer(config.GUILayer);
  for (const auto& child : object.Children()) ShowOnLayers(*child, config);
}

bool Window::CoversWindowsBelow() const { return _isBlocking && (_state == State::Animating || _state == State::Open); }

void Window::UpdateLayerVisibility() {
  // Destroying counts as seen, although CoversWindowsBelow excludes it. An open window is thus not
  // moved to the disabled layer during its teardown, while the models of windows below may return.
  const bool isSeen = _state == State::Animating || _state == State::Open || _state == State::Destroying;
  const bool isActive = isSeen && windowManager && windowInfo && windowManager->IsLayerEnabled(windowInfo->layer);
  const bool areModelsActive = isActive && !windowManager->IsCovered(windowInfo->layer);
  if (isActive == wasActive && areModelsActive == wereModelsActive) return;
  // Must run before PutOnLayers, which overwrites the layer by which models are recognized. Models
  // hidden earlier are on the disabled layer, so they are not collected twice.
  Util::RecursiveOp(&Owner(), [this](SceneObject& object) {
    if (object.Layer() == Config.GUI3DLayer) models.emplace_back(&object);
    return true;
  });
  if (engine::SetIfChanged(wasActive, isActive)) PutOnLayers(isActive);
  wereModelsActive = areModelsActive;
  // Runs after PutOnLayers, which has moved the models along with everything else. A covered
  // window thus shows its widgets while its models stay hidden, and they remain in the list until
  // they are shown again.
  for (const engine::Ref<SceneObject>& model : models) {
    if (model) model->SetLayer(areModelsActive ? Config.GUI3DLayer : Config.GUIDisabledLayer);
  }
  if (areModelsActive) models.clear();
}

void Window::PutOnLayers(bool isActive) {
  if (isActive && Config.EnableRearLayer) {
    ShowOnLayers(Owner(), Config);
  } else if (const int layer = isActive ? Config.GUILayer : Config.GUIDisabledLayer; layer >= 0) {
    Util::SetLayerRecursive(&Owner(), layer);
  }
  // Requested after the move, so that the update of these panels happens with the new layers.
  for (toolkit::Panel* panel : Util::FindAllComponents<toolkit::Panel>(&Owner())) {
    if (panel->widgetsAreStatic) panel->updateOnce = true;
  }
}

// ---- Notifications

void Window::Block(bool isBusy) {
  if (windowInputBlocker) windowInputBlocker->BlockWindow(windowInfo, isBusy);
}

// Notifies the listeners of this window, then the listeners of the window manager.
void Window::NotifyListeners(WindowInfo::Event event) {
  using Event = WindowInfo::Event;
  windowInfo->Emit(event);
  switch (event) {
    case Event::TransitionInBegin: return windowManager->NotifyWindowTransitionInBegin(windowInfo);
    case Event::TransitionInEnd: return windowManager->NotifyWindowTransitionInEnd(windowInfo);
    case Event::TransitionOutBegin: return windowManager->NotifyWindowTransitionOutBegin(windowInfo);
    case Event::TransitionOutEnd: return windowManager->NotifyWindowTransitionOutEnd(windowInfo);
    // These two have no counterpart in the manager here. OnAddedToStack and DestroyWindow emit
    // them directly.
    case Event::Loaded:
    case Event::Closed: break;
  }
}

void Window::NotifyFocusManager() {
  if (auto* focus = FocusManager::Instance()) focus->NotifyWindowChange();
}

const std::string& Window::NameForLog() const { return windowInfo ? windowInfo->name : ObjectName(); }

}  // namespace Hux
