#include "client/startup/UiSetup.h"

#include "client/assets/Assets.h"
#include "client/assets/TexturePoolManager.h"
#include "client/ui/text/UIColorLookupTable.h"
#include "client/ui/text/UILabelStylesManager.h"
#include "client/ui/view/Store.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/ui/widgets/UIAtlasManager.h"
#include "client/ui/widgets/UIResolutionManager.h"
#include "client/ui/window/blockers/BusyBlockerManager.h"
#include "client/ui/window/focus/FocusManager.h"
#include "client/ui/window/layers/WindowLayerManager.h"
#include "client/ui/window/transitions/HuxUI_TransitionManager.h"
#include "client/ui/window/WindowManager.h"
#include "client/ui/window/WindowManagerDebug.h"

namespace Hux {

static void LoadBlockerFlags() {
  using UI::BusyBlockerFlagManager;
  BusyBlockerFlagManager::Initialize(Assets::LoadTextAssetFromResources("UI/BlockerFlagsConfig"));
  const auto flag = [](const char* name) { return BusyBlockerFlagManager::Instance()->GetByName(name); };
  // Requests that are answered quickly don't need a busy indicator.
  BusyBlockerManager::Config.DisplayDelayPerBlockerFlag = {{flag("ServerCommunication"), 0.5f},
                                                           {flag("ServerTransaction"), 3.0f}};
}

bool SetUpWindows() {
  ReactiveViewLayer::Stores::EnsureAll();
  WindowManager::Config.InitializeAsynchronously = false;
  UI::WindowLayerManager::LoadConfig();
  const auto* layers = UI::WindowLayerManager::Instance();
  if (!layers || !layers->HasRequiredLayers()) return false;
  LoadBlockerFlags();
  engine::SceneObject* object = engine::SceneObject::Create("UI");
  object->KeepAcrossScenes();
  object->Add<UI::UIColorLookupTable>();
  object->Add<UI::UILabelStylesManager>();
  object->Add<CoreTexturePoolManager>();
  object->Add<UIAtlasManager>();
  object->Add<UIResolutionManager>();
  object->Add<HuxUI_TransitionManager>();
  object->Add<ReactiveViewLayer::ViewStateTracker>();
  auto* windows = object->Add<WindowManager>();
  windows->Initialize();
  object->Add<FocusManager>()->SetWindowManager(windows);
  WindowManagerDebug::Create(*windows);
  return true;
}

}  // namespace Hux
