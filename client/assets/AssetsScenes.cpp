/*
 * Changes scenes in coroutines, one at a time. The public functions pass a mode and a force flag
 * to `Start`, which runs `_LoadScene`. That routine claims `IsLoadingScene` in AssetsState,
 * fetches the scene's bundle if there is a URL, has the world load the scene by name, reports to
 * the caller, and finally releases the bundle and sweeps unused assets. The helpers hand the
 * bundle back through a shared pointer whose content stays null on failure.
 */
#include "client/assets/AssetsState.h"
#include "client/assets/download/Cache.h"
#include "client/assets/ODRLink.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace Hux {
namespace {

using engine::AssetBundle;
using engine::World;
using Bundle = std::shared_ptr<engine::Ref<AssetBundle>>;  // filled by the routine that loads it

// On servers, scene URLs are in lower case. Local URLs keep their case.
std::string UrlOf(const std::string& sceneName) {
  const std::string url = AssetBundleManager::Instance().GetSceneUrl(sceneName);
  return url.starts_with("file:") || url.starts_with("jar:") ? url : engine::ToLower(url);
}

Assets::Routine LoadOnDemand(std::string sceneName, Bundle bundle) {
  if (!ODRLink::Instance()) {
    Debug::LogError(
        "ODRManager has not been initialized and registered with Zentro.Hub yet!  Can't use it for "
        "AssetBundle: " +
        sceneName);
    co_return;
  }
  // Captures copies, because the name and the pointer must stay valid for as long as the callback
  // is kept.
  const auto onLoaded = [sceneName, bundle](AssetBundle* loaded) {
    *bundle = loaded;
    if (!loaded) Debug::LogError("ODRManager failed to load AssetBundle: " + sceneName);
  };
  co_await ODRLink::Instance()->LoadAssetBundle(sceneName, onLoaded);
}

Assets::Routine LoadSceneBundle(std::string sceneName, std::string url, Bundle bundle) {
  if (url.starts_with("odr://")) co_await LoadOnDemand(sceneName, bundle);
  // Set only if the on-demand load succeeded; the cache is then not asked.
  if (*bundle) co_return;
  const auto request = Cache::LoadFromCacheOrDownload(url);
  if (!request) co_return;
  co_await engine::Done(request);
  if (request->IsOk()) {
    *bundle = request->Make<AssetBundle>();
  } else {
    engine::log::Warning("Cannot load the scene {}: {}", sceneName, request->Error());
  }
}

Assets::Routine _LoadScene(std::string sceneName, Assets::OnReady fnOnReady, World::Mode mode, bool forceLoad) {
  AssetsState& state = AssetsState::Instance();
  while (state.IsLoadingScene) co_await engine::NextFrame();
  // Checked after the wait, because the scene that was loading may be the one requested here.
  // Returning before the flag is set leaves nothing to reset.
  if (state.CurrentScene == sceneName && !forceLoad) co_return;
  // No co_await lies between the end of the wait and this line, so two waiting requests cannot
  // both go on.
  state.IsLoadingScene = true;

  const std::string url = UrlOf(sceneName);
  Debug::Log("[CoreAssets::LoadScene] loading scene bundle: ", sceneName, ", url: ", url);
  const auto bundle = std::make_shared<engine::Ref<AssetBundle>>();
  if (!url.empty()) co_await LoadSceneBundle(sceneName, url, bundle);

  // Reached even if the bundle failed to load, as the scene may also ship with the game.
  const auto loading = World::Instance().LoadScene(sceneName, mode);
  state._loadLevelOperation = loading;
  // While activation is held back, the operation cannot finish, so waiting for its end would never
  // reach the callback that allows activation. A progress of 0.9 counts as loaded instead.
  if (loading && fnOnReady && mode == World::Mode::Single) {
    loading->allowActivation = false;  // until the receiver of `fnOnReady` allows it
    while (loading->Progress() < 0.9f) co_await engine::NextFrame();
  } else if (loading) {
    co_await engine::Done(loading);
  }
  if (fnOnReady && (loading || mode == World::Mode::Additive)) {
    // An exception must not block later scenes.
    engine::Guarded("the callback for the scene " + sceneName, [&] { fnOnReady(sceneName); });
  }

  state.CurrentScene = sceneName;
  // `false` keeps the assets already taken from the bundle, which the scene still uses.
  if (*bundle) {
    Debug::Log("[CoreAssets::LoadScene] going to unload scene bundle: ", (*bundle)->Name(), " = ", sceneName);
    (*bundle)->Unload(false);
  }
  co_await engine::Done(Assets::UnloadUnusedAssets());
  // Cleared only after the sweep, so the next scene waits for that too.
  state.IsLoadingScene = false;
}

Assets::RoutineHandle Start(std::string sceneName, Assets::OnReady fnOnReady, World::Mode mode, bool forceLoad) {
  return Coroutines::Run(_LoadScene(std::move(sceneName), std::move(fnOnReady), mode, forceLoad));
}

}  // namespace

Assets::RoutineHandle Assets::LoadLevel(std::string sceneName, OnReady fnOnReady) {
  return Start(std::move(sceneName), std::move(fnOnReady), World::Mode::Single, /*forceLoad=*/false);
}
Assets::RoutineHandle Assets::ForceLoadLevel(std::string sceneName, OnReady fnOnReady) {
  return Start(std::move(sceneName), std::move(fnOnReady), World::Mode::Single, /*forceLoad=*/true);
}
// Does nothing if the scene is the one loaded last.
Assets::RoutineHandle Assets::LoadLevelAdditive(std::string sceneName, OnReady fnOnReady) {
  return Start(std::move(sceneName), std::move(fnOnReady), World::Mode::Additive, /*forceLoad=*/false);
}
Assets::RoutineHandle Assets::ForceLoadLevelAdditive(std::string sceneName) {
  return Start(std::move(sceneName), {}, World::Mode::Additive, /*forceLoad=*/true);
}

std::shared_ptr<World::Loading> Assets::LoadLevelOperation() { return AssetsState::Instance()._loadLevelOperation; }
const std::string& Assets::CurrentScene() { return AssetsState::Instance().CurrentScene; }
bool Assets::IsLoadingScene() { return AssetsState::Instance().IsLoadingScene; }

}  // namespace Hux
