/*
 * Builds a viewer scene in Init and takes it down in OnDestroy. The camera director comes first,
 * then the input handler and the state that use it, then the view manager and the window that
 * share the state. From then on OnUpdate drives the timing of presses, while each change of the
 * state marks the views as out of date. The menu entries at the end open the viewer with different
 * scenes.
 */
#include "client/devtools/zoo/ZooMap.h"

#include <stdexcept>

#include "client/assets/Assets.h"
#include "client/devtools/zoo/ZooCameraToggle.h"
#include "client/devtools/zoo/ZooLocalState.h"
#include "client/devtools/zoo/ZooMapInputHandler.h"
#include "client/devtools/zoo/ZooMapUI.h"
#include "client/modes/GameModeCog.h"
#include "client/modes/LoaderModes.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/camera/GroundCameraDirector.h"
#include "client/world/camera/MainGameCamera.h"
#include "engine/gui/DevMenu.h"
#include "toolkit/input/Touch.h"

REGISTER_CLASS(ZooMap, engine::Component);
REGISTER_CLASS(ZooViewManager, engine::Component);

static constexpr const char* kWindow = "ZooMapUI";

ZooMap::ZooMap() = default;
ZooMap::~ZooMap() = default;

void ZooMap::Init() {
  auto* main = MainGameCamera::Instance();
  auto* config = Hux::Assets::Load<GroundCameraConfig>("Config/ScriptableObjects/ZooCameraDirectorConfig");
  // Checked before anything is added, so a failure leaves no half-built viewer behind.
  if (!main || !config) throw std::runtime_error("the camera of the viewer or its settings are missing");
  cameraDirector = Owner().Add<GroundCameraDirector>();
  cameraDirector->Initialize(main->Camera(), &main->Owner(), config, kZooDragSqrThreshold);
  inputHandler = std::make_unique<ZooMapInputHandler>(*cameraDirector);  // before the state, to receive touches first
  localState = std::make_shared<ZooLocalState>(*cameraDirector, *inputHandler);
  // Without a root for the view layer, the view manager is put on this object.
  viewManager = (viewLayerRootGO ? *viewLayerRootGO : Owner()).Add<ZooViewManager>();
  viewManager->Init(localState);

  const auto info = std::make_shared<Hux::WindowInitInfo>();
  info->sourceName = "OpenZooMapUI";
  info->data = ZooMapUI::InitInfo{localState};
  const auto window = Hux::WindowManager::Instance()->Open(QueltWindowLayer::Overlay(), kWindow, info);
  window->AddListenerOnce(Hux::WindowInfo::Event::TransitionInEnd, {this, &ZooMap::OnWindowOpened});

  cameraDirector->MoveTo(engine::Vector3(0), cameraDirector->CurrentZoom(), 0);
  if (auto* toggle = engine::World::Instance().FindComponent<ZooCameraToggle>()) toggle->Init();
}

// The window is known only after its opening transition. If it is of another type, the cast gives
// null and zooMapUI stays empty.
void ZooMap::OnWindowOpened(Hux::WindowInfoPtr info) { zooMapUI = dynamic_cast<ZooMapUI*>(info->window.Get()); }

bool ZooMap::IsReady() const {
  return !zooMapUI || zooMapUI->GetState() == Hux::Window::State::Open || !zooMapUI->DoesViewNeedUpdate();
}

void ZooMap::OnUpdate() {
  // Updates may come before Init, when there is no state yet.
  if (localState) localState->Tick();
}

void ZooMap::OnDestroy() {
  // The view manager and the window's data share the state, so it can outlive this component. It
  // is disposed of explicitly, because it refers to the input handler, which this component alone
  // owns.
  if (localState) localState->Dispose();
  if (inputHandler) inputHandler->RemoveInputListeners();
}

// ---- Views

void ZooViewManager::Init(std::shared_ptr<ZooLocalState> state) {
  localState = std::move(state);
  localState->watchers += {this, &ZooViewManager::MarkViewAsDirty};
  toolkit::CustomInput() += {this, &ZooViewManager::UpdateAfterInput};
  // Nothing has been drawn for this state yet, so the views start out of date.
  doesViewNeedUpdate = true;
}

void ZooViewManager::OnDestroy() {
  // CustomInput doesn't belong to this object, so the callback has to be removed before the
  // component is gone. The state is null if Init never ran.
  toolkit::CustomInput() -= {this, &ZooViewManager::UpdateAfterInput};
  if (localState) localState->watchers -= {this, &ZooViewManager::MarkViewAsDirty};
}

// ---- Developers' menu

static void OpenViewer(const char* scene) {
  using namespace WylGameplay;
  GameModeCog::TransitionIfPossible(GameModeCog::MODE_ZOO, ZooModeInit{"", scene});
}
static const engine::DevMenu viewer("Look/Viewer", [] { OpenViewer("ZooCombat"); });
static const engine::DevMenu viewerOfMap("Look/Viewer of the map", [] { OpenViewer("ZooWorldMap"); });
static const engine::DevMenu viewerOfTown("Look/Viewer of the town", [] { OpenViewer("ZooRegion"); });
static const engine::DevMenu viewerOfSizes("Look/Viewer of sizes", [] { OpenViewer("ZooRegionScale"); });
