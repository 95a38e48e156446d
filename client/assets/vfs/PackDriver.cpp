/*
 * Turns tables of contents into searchable packs and passes each hit on to the driver that holds
 * the file. Mounting checks the table, builds the pack's own lookups, registers its bundles and
 * scenes, and adds the pack to the combined index last, so that no lookup sees a half-mounted
 * pack. The index holds views and pointers into strings owned by the packs, so a pack must not
 * change once it is added, and the index is rebuilt when one is replaced.
 */
#include "client/assets/vfs/PackDriver.h"

#include <algorithm>
#include <filesystem>
#include <optional>

#include "client/assets/AssetBundleManager.h"
#include "client/assets/Assets.h"
#include "client/assets/vfs/HuxFSLog.h"
#include "client/assets/vfs/Manager.h"
#include "client/assets/vfs/OdrDriver.h"
#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/core/runtime/Flag.h"
#include "client/core/runtime/LoadTimeProfiler.h"
#include "engine/assets/WebRequest.h"
#include "engine/core/Find.h"
#include "engine/core/PathInside.h"
#include "engine/core/Text.h"
#include "engine/core/TypeName.h"

namespace Hux::FileSystem {
namespace {

using engine::Json;
using engine::Routine;

constexpr const char* kToc = "toc.txt";

// The two low bits are IgnoreCase (1) and IgnoreExt (2), so both together select lookup 3. The
// mask drops other options, such as NoExtract, which don't affect the names.
std::size_t LookupIndex(FindOptions options) { return static_cast<std::size_t>(options) & 3; }

// Cuts at the last dot: "UI/Star.png" becomes "UI/Star". A name whose only dot is its first
// character stays whole.
std::string_view WithoutExtension(std::string_view file) {
  const std::size_t dot = file.rfind('.');
  return dot == file.npos || dot == 0 ? file : file.substr(0, dot);
}

std::string Join(const std::string& folder, const std::string& path) {
  return (std::filesystem::path(folder) / path).string();
}

// Returns an empty string if the name leads outside the pack's storage.
std::string PathInPack(const std::string& name) { return engine::PathInside("", name).value_or("").string(); }

// Returns nothing if the list contains anything but strings.
std::optional<std::vector<std::string>> ToTexts(const Json& list) {
  std::vector<std::string> texts;
  for (const Json& item : list.Items()) {
    // One wrong item rejects the whole list, so that the caller can refuse the pack rather than
    // mount a part of it.
    if (!item.IsText()) return {};
    texts.emplace_back(item.Text());
  }
  return texts;
}

bool CheckResponse(const engine::WebRequest& request) {
  if (!request.IsOk()) HuxFSLog::LogError("Failed to load " + request.Url() + " " + request.Error());
  return request.IsOk();
}

}  // namespace

// ---- Finding

std::string PackDriver::PackInfo::GetFileNameInPack(const std::string& file, FindOptions options) const {
  const auto& lookup = fileLookups[LookupIndex(options)];
  const std::string* fullName = engine::FindByKey(lookup, file);
  return fullName ? *fullName : "";
}

void PackDriver::BuildFileLookups(PackInfo& info) {
  for (const std::string& file : info.files) {
    const std::string lower = engine::ToLower(file);
    // The order must match LookupIndex: exact, lower case, no extension, both.
    const std::string_view keys[] = {file, lower, WithoutExtension(file), WithoutExtension(lower)};
    // `emplace` keeps an existing key, so the first file in the list wins: after
    // "Data/Items.json", a listed "data/items.json" doesn't take over the lower-case key. The
    // values point into `info.files`, which must not grow after this.
    for (std::size_t i = 0; i < info.fileLookups.size(); ++i) info.fileLookups[i].emplace(keys[i], &file);
  }
}

PackDriver::ListedFile PackDriver::Find(const std::string& filename, FindOptions options) const {
  std::string name = Manager::StripScheme(filename);
  // Only the case of the request is adapted, not its extension. With IgnoreExt, "UI/Star" matches
  // a listed "UI/Star.png", but a request for "UI/Star.png" finds nothing.
  if (Flag::IsSet(options, FindOptions::IgnoreCase)) name = engine::ToLower(name);
  const auto& lookup = _index[LookupIndex(options)];
  const ListedFile* listed = engine::FindByKey(lookup, name);
  return listed ? *listed : ListedFile();
}

bool PackDriver::Exists(const std::string& filename, std::string& url, FindOptions options) {
  url.clear();
  const auto [pack, file] = Find(filename, options);
  // The listed spelling is already exact, so the driver needs no options. If its storage lacks the
  // file, the answer is false, and packs further back are not tried.
  return pack && pack->driver->Exists(*file, url, FindOptions::None);
}

bool PackDriver::PrepExists(const std::string& filename, FindOptions options, const Action<bool>& callback) {
  const auto [pack, file] = Find(filename, options);
  if (pack) return pack->driver->PrepExists(Join(pack->basePath, *file), FindOptions::None, callback);
  // No driver takes part here, so the answer has to come from this method.
  if (callback) callback(false);
  return false;
}

// ---- Mounting

PackDriver::RoutineHandle PackDriver::Mount(std::string name, std::string basePath, SearchOrder order, Json toc) {
  return Coroutines::Run(_Mount(std::move(name), std::move(basePath), order, std::move(toc)));
}

PackDriver::RoutineHandle PackDriver::MountOdr(std::string name, std::string basePath, SearchOrder order) {
  return Coroutines::Run(_MountOdr(std::move(name), std::move(basePath), order));
}

void PackDriver::MountOdr(const std::string& tocFileName, const std::string& tocContents) {
  const Json toc = JSON::Parse(tocContents);
  if (toc.IsTable()) {
    // This base path makes _Mount choose the OdrDriver, and the parsed table saves it from reading
    // one.
    Mount(tocFileName, std::string(OdrDriver::ODR_SCHEMA), SearchOrder::First, toc);
  } else {
    HuxFSLog::LogError("PackDriver.MountOdr(string, string): tocFileName: " + tocFileName + " IS NULL!!!");
  }
}

Routine PackDriver::_MountOdr(std::string name, std::string basePath, SearchOrder order) {
  const std::string tocPath = Join(basePath, kToc);
  std::string url;
  if (!_manager.Find(tocPath, url)) {
    HuxFSLog::LogError("Failed to load " + tocPath);
    co_return;
  }
  const auto request = engine::WebRequest::Send({.url = url});
  co_await engine::Done(request);
  if (!CheckResponse(*request)) co_return;
  const Json toc = JSON::Parse(request->Text());
  if (toc.IsTable()) {
    // Waiting here keeps the caller's handle running until the pack is really mounted.
    co_await _Mount(std::move(name), std::string(OdrDriver::ODR_SCHEMA), order, toc);
  } else {
    HuxFSLog::LogError("PackDriver.MountOdr(string, string): tocFileName: " + tocPath + " IS NULL!!!  url: " + url);
  }
}

Routine PackDriver::_Mount(std::string name, std::string basePath, SearchOrder order, Json toc) {
  const LoadTimeProfiler::Segment segment("CorePackDriver.Mount");
  auto info = std::make_unique<PackInfo>();
  info->name = std::move(name);
  info->basePath = std::move(basePath);

  // Regardless of the base path, the pack's files are in the first storage that has a "toc.txt", unless they are
  // on-demand content.
  std::string url;
  if (!OdrDriver::IsOdrSchema(info->basePath)) {
    // With a table at hand, "toc.txt" only shows which storage to use and may be absent. Otherwise
    // it is required, and its absence is also reported through the manager's OnFatalError.
    info->driver = _manager.Find(kToc, url, toc.IsTable() ? FindOptions::None : FindOptions::Required);
    // A mounted pack may list "toc.txt" itself, and then the manager can answer with this driver.
    // The storage behind that pack is used instead, because a pack that pointed back here would
    // make lookups call themselves.
    if (info->driver == this) info->driver = Find(kToc, FindOptions::None).pack->driver;
  }
  if (!info->driver) info->driver = _manager.GetDriver<OdrDriver>();

  if (!toc.IsTable()) {
    // The URL is also empty for on-demand content, whose table must therefore be passed in.
    if (url.empty()) {
      HuxFSLog::LogError(std::string("Failed to load ") + kToc);
      co_return;
    }
    const auto request = engine::WebRequest::Send({.url = url});
    co_await engine::Done(request);
    if (!CheckResponse(*request)) co_return;
    toc = JSON::Parse(request->Text());
  }

  auto files = ToTexts(toc["files"]);
  const auto tags = ToTexts(toc["tags"]);
  // Checked before anything is registered, so a refused table leaves no tags, bundles or scenes
  // behind.
  if (!files || !tags) {
    HuxFSLog::LogError("PackDriver: The files and tags of a pack must be texts: " + info->name);
    co_return;
  }
  for (const std::string& file : *files) {
    if (const std::string name = PathInPack(file); !name.empty()) {
      info->files.push_back(name);
    } else {
      HuxFSLog::LogError("PackDriver: File outside its pack: " + file);
    }
  }
  // Must follow the loop above, because the lookups point to elements of `files`, which move when
  // the vector grows.
  BuildFileLookups(*info);
  _manager.GetDriver<OdrDriver>()->AddTags(*tags);

  co_await MountBundles(toc["bundles"], info->driver);
  MountScenes(toc["scenes"], *info);
  Add(std::move(info), order);
}

// Works in two passes, so that all usable bundles are registered before the first one is loaded.
// `bundles` is passed by value because the routine can be suspended while it iterates.
Routine PackDriver::MountBundles(Json bundles, Driver* driver) {
  AssetBundleManager& manager = AssetBundleManager::Instance();
  for (const auto& [name, entry] : bundles.Members()) {
    const std::string id(name);
    // File names are lowered, and the default comes from the bundle's name: "Heroes" without a
    // "file" becomes "heroes.assetbundle".
    const std::string file = engine::ToLower(Dot::String("file", entry, id + ".assetbundle"));
    std::string url;
    // An entry with "nobundle" skips the search and is registered with an empty URL.
    if (!Dot::Bool("nobundle", entry) && !driver->Exists(PathInPack(file), url, FindOptions::None)) {
      HuxFSLog::LogError("PackDriver: Missing asset bundle file: " + file +
                         " info.driver: " + engine::TypeName(typeid(*driver)));
      continue;
    }
    manager.Register(id, url, entry, driver);
  }
  for (const auto& [name, entry] : bundles.Members()) {
    // Bundles load one after another. Without a load to wait for, the loop goes straight on.
    if (const RoutineHandle load = manager.Automount(name)) co_await engine::Ended(load);
  }
}

void PackDriver::MountScenes(const Json& scenes, const PackInfo& info) {
  for (const auto& [name, value] : scenes.Members()) {
    const std::string path = PathInPack(Dot::String("", value));
    const std::string fullPath = Join(info.basePath, path);
    std::string url;
    // The empty path is tested separately, because `fullPath` would then name the base folder
    // itself.
    if (!path.empty() && info.driver->Exists(fullPath, url, FindOptions::None)) {
      AssetBundleManager::Instance().RegisterScene(std::string(name), url);
      Assets::AddScene(std::string(name));
    } else {
      HuxFSLog::LogError("PackDriver: Missing scene bundle file: " + fullPath);
    }
  }
}

void PackDriver::Add(Pack pack, SearchOrder order) {
  // This destroys the old pack while the index still refers to its strings, so nothing may look up
  // a file until the index is cleared below.
  const bool isReplaced = std::erase_if(_packs, [&](const Pack& old) { return old->name == pack->name; }) > 0;
  const auto addedPack = _packs.insert(order == SearchOrder::First ? _packs.begin() : _packs.end(), std::move(pack));
  if (!isReplaced) return Index(**addedPack, order);
  for (auto& lookup : _index) lookup.clear();
  // The packs are visited from the front, and with Last each one fills only keys that are still
  // free, so earlier packs win.
  for (const Pack& each : _packs) Index(*each, SearchOrder::Last);
}

void PackDriver::Index(const PackInfo& pack, SearchOrder order) {
  for (std::size_t i = 0; i < _index.size(); ++i) {
    for (const auto& [key, file] : pack.fileLookups[i]) {
      ListedFile& listed = _index[i][key];
      // First overwrites the entry but not its key, which remains a view into the pack that added
      // it. An entry can thus depend on two packs, which is why removing one takes a full rebuild.
      if (!listed.pack || order == SearchOrder::First) listed = {&pack, file};
    }
  }
}

std::vector<std::string> PackDriver::LoadedPacks() const {
  std::vector<std::string> names;
  for (const Pack& pack : _packs) names.push_back(pack->name);
  return names;
}

}  // namespace Hux::FileSystem
