/*
 * Starts the asset system: mounts packs, collects scene names and bundle dependencies, and loads
 * the initial bundles. `Initialize` runs `_Initialize`, which finds "packs.txt" and passes its URL
 * to `_LoadPacks`; that mounts expansion files, registers scenes, reads manifests and mounts
 * packs, in this order. Tables of on-demand packs go through the manifest and pack steps only.
 * Results are kept in the shared AssetsState. Fatal file system errors reach
 * `AssetsState::OnFatalError`, whose flag makes `BlockOnFatalError` hold up a routine at its next
 * check.
 */
#include <filesystem>

#include "client/assets/AssetsState.h"
#include "client/assets/download/Cache.h"
#include "client/assets/vfs/Manager.h"
#include "client/assets/vfs/Obb.h"
#include "client/assets/vfs/PackDriver.h"
#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "engine/assets/AssetBundleManifest.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"
#include "engine/core/Text.h"

namespace Hux {
namespace {

using engine::Json;
using FileSystem::Error;
using FileSystem::FindOptions;
using FileSystem::Manager;
using FileSystem::PackDriver;
using Routine = Assets::Routine;

// Waits forever after a fatal error. Showing the error is up to the `OnError` callback.
Routine BlockOnFatalError() {
  while (AssetsState::Instance().fatalError) co_await engine::NextFrame();
}

// An empty prefix leaves the path as it is, and an absolute path replaces the prefix. "extra" and
// "first" give "extra/first".
std::string JoinPath(const std::string& prefix, std::string_view path) { return std::filesystem::path(prefix) / path; }

// ---- Bundle dependencies

void StoreDependencies(const engine::AssetBundleManifest& manifest) {
  for (const std::string& bundle : manifest.Bundles()) {
    // Drops the folder and the extension, so "Build/Ui.bundle" is stored under "ui". The listed
    // dependencies keep the manifest's spelling.
    const std::string name = engine::ToLower(std::filesystem::path(bundle).stem().string());
    AssetsState::Instance()._bundleDependencies[name] = manifest.Dependencies(bundle);
  }
}

// A failed download leaves the known dependencies unchanged and just ends this routine, so that
// the next manifest can be loaded.
Routine LoadManifest(std::string url) {
  const auto request = Cache::LoadFromCacheOrDownload(url);
  if (!request) co_return;
  co_await engine::Done(request);
  if (!request->IsOk()) {
    engine::log::Error("[CoreAssets::_LoadManifest] Error loading manifest: {} error: {}", url, request->Error());
    co_return;
  }
  auto* bundle = request->Make<engine::AssetBundle>();
  if (!bundle) co_return;
  const auto* manifest = bundle->Load<engine::AssetBundleManifest>("AssetBundleManifest");
  if (manifest) StoreDependencies(*manifest);
  // The dependencies have been copied by now, so the manifest may be destroyed along with its
  // bundle.
  bundle->Unload(/*destroysAssets=*/true);
}

Routine LoadManifests(Json table, std::string prefix) {
  for (const std::string& name : Dot::StringList("manifests", table)) {
    const std::string url = Manager::Instance().GetUrl(JoinPath(prefix, name + ".mbin"));
    Debug::Log("[CoreAssets] Load manifest from: ", url);
    co_await LoadManifest(url);
    co_await BlockOnFatalError();
  }
}

// ---- Packs

Routine MountExpansionFiles(Json sizes) {
  const auto onMounted = [](Error error) {
    if (error == Error::None) return;
    engine::log::Error("[CoreAssets] Obb Mount failed! {}", engine::EnumName(error));
    // Raises the manager's event. During start-up, its handler sets the flag that is checked after
    // mounting.
    Manager::FatalError(error);
  };
  const auto mounting =
      FileSystem::Obb::Mount(Dot::Long("totalSize", sizes), Dot::Long("extractSize", sizes), onMounted);
  co_await engine::Ended(mounting);
  co_await BlockOnFatalError();
}

using LoadPackFunction = Assets::RoutineHandle (*)(const std::string& name, const std::string& basePath);

// Mounts one pack after another with `load`, so that a fatal error in one keeps the later ones
// from being mounted. With the prefix "extra", the entry "season": "first" is loaded as "season"
// from "extra/first".
Routine MountPacks(Json table, std::string prefix, LoadPackFunction load) {
  const Json packs = table["packs"];
  for (const auto& [name, path] : packs.Members()) {
    const auto mounting = load(std::string(name), JoinPath(prefix, Dot::String("", path)));
    co_await engine::Ended(mounting);
    co_await BlockOnFatalError();
  }
}

Routine _LoadPacks(std::string url, std::string prefix) {
  auto request = engine::WebRequest::Send({.url = url});
  co_await engine::Done(request);
  while (!request->IsOk()) {
    Debug::Log("[CoreAssets] Load pack error: " + url + "\n" + request->Error());
    request = engine::WebRequest::Send({.url = url});
    co_await engine::Done(request);
  }
  const Json table = JSON::Parse(request->Text());
  if (table.Has("obb")) co_await MountExpansionFiles(table["obb"]);
  for (const std::string& scene : Dot::StringList("scenes", table)) Assets::AddScene(scene);
  // Dependencies are stored before the packs are mounted, and so before `_Initialize` loads their
  // bundles.
  co_await LoadManifests(table, prefix);
  co_await MountPacks(table, prefix, Assets::LoadPack);
}

Routine _LoadOdrPacks(std::string url, std::string prefix) {
  const auto request = engine::WebRequest::Send({.url = url});
  co_await engine::Done(request);
  if (!request->IsOk()) {
    engine::log::Error("Failed to load {} {}", url, request->Error());
    co_return;
  }
  const Json table = JSON::Parse(request->Text());
  co_await LoadManifests(table, prefix);
  co_await MountPacks(table, prefix, Assets::LoadOdrPack);
}

Routine _Initialize(Assets::Options options) {
  // Stored before the handler is registered, because the handler calls `OnError` from these
  // options.
  AssetsState::Instance()._options = std::move(options);
  AssetsState::Instance().fatalError = false;
  Manager::Instance().OnFatalError += {&AssetsState::Instance(), &AssetsState::OnFatalError};
  const std::string url = Manager::Instance().GetUrl("packs.txt", FindOptions::Required);
  // The lookup of the required file may have failed fatally. Without this check, `_LoadPacks`
  // would go on to request a useless URL again and again.
  co_await BlockOnFatalError();
  co_await _LoadPacks(url, "");
  co_await AssetBundleManager::Instance().AutomountAllBundles();
  for (const std::string& bundle : AssetsState::Instance()._options.bundles) {
    const auto loading = AssetBundleManager::Instance().LoadBundle(bundle);
    if (loading) co_await engine::Ended(loading);
  }
  AssetsState::Instance()._initializing = false;
  AssetsState::Instance()._initialized = true;
}

}  // namespace

void AssetsState::OnFatalError(FileSystem::Error error) {
  engine::log::Error("[CoreAssets] Fatal Filesystem Error! {}", engine::EnumName(error));
  // This alone interrupts nothing: start-up stops where it next awaits `BlockOnFatalError`.
  fatalError = true;
  if (_options.OnError) _options.OnError(error);
}

Assets::RoutineHandle Assets::Initialize(Options options) {
  if (IsInitialized()) return {};
  // Reads and sets the flag in one step: the first call gets false and goes on, a second gets true
  // and leaves. After a fatal error during start-up the flag stays set, so later calls are refused
  // as well.
  if (std::exchange(AssetsState::Instance()._initializing, true)) return {};
  return Coroutines::Run(_Initialize(std::move(options)));
}
bool Assets::IsInitialized() { return AssetsState::Instance()._initialized; }

Assets::RoutineHandle Assets::LoadPacks(std::string url, std::string prefix) {
  return Coroutines::Run(_LoadPacks(std::move(url), std::move(prefix)));
}
Assets::RoutineHandle Assets::LoadOdrPacks(std::string url, std::string prefix) {
  return Coroutines::Run(_LoadOdrPacks(std::move(url), std::move(prefix)));
}

Assets::RoutineHandle Assets::LoadPack(const std::string& name, const std::string& basePath) {
  Debug::Log("[CoreAssets] Load pack from: ", basePath);
  return Manager::Instance().GetDriver<PackDriver>()->Mount(name, basePath, FileSystem::SearchOrder::First);
}
Assets::RoutineHandle Assets::LoadOdrPack(const std::string& name, const std::string& basePath) {
  Debug::Log("[CoreAssets] Load odr pack from: ", basePath);
  return Manager::Instance().GetDriver<PackDriver>()->MountOdr(name, basePath, FileSystem::SearchOrder::First);
}

// The pointer leads into the shared map, so reading another manifest that lists the same bundle
// changes the result behind it.
const std::vector<std::string>* Assets::GetBundleDependencies(std::string_view bundle) {
  return engine::FindByKey(AssetsState::Instance()._bundleDependencies, engine::ToLower(bundle));
}

void Assets::AddScene(const std::string& sceneName) {
  auto& _scenes = AssetsState::Instance()._scenes;
  // Case matters: "Meadow" added twice gives one entry, but "meadow" becomes another.
  if (!engine::Contains(_scenes, sceneName)) _scenes.push_back(sceneName);
}
const std::vector<std::string>& Assets::Scenes() { return AssetsState::Instance()._scenes; }

}  // namespace Hux
