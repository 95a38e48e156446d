#pragma once

#include <array>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "client/assets/vfs/Driver.h"
#include "client/core/runtime/Coroutines.h"
#include "engine/core/Json.h"

namespace Hux::FileSystem {

class Manager;

// Packs: named sets of files, each described by a table of contents, "toc.txt":
//
//   { "files": ["UI/Icons/star.png"],                       // in the same storage as the table itself
//     "bundles": { "Heroes": { "file": "heroes.assetbundle", "mount": "Auto", "paths": { ... } } },
//     "scenes": { "Harbour": "scenes/harbour.assetbundle" },
//     "tags": ["heroes"] }                                  // of on-demand content
//
// See AssetBundleInfo for the other fields of a bundle. If several packs list a file, the first pack in search order
// wins. A lookup takes a single access to a hash table, regardless of the number of packs.
class PackDriver : public Driver {
 public:
  using RoutineHandle = Coroutines::RoutineHandle;

  struct PackInfo {
    std::string name;
    std::string basePath;
    Driver* driver = nullptr;  // finds the files
    std::vector<std::string> files;
    // Maps requested names to listed files, for each combination of FindOptions::IgnoreCase and IgnoreExt.
    std::array<std::unordered_map<std::string, const std::string*>, 4> fileLookups;

    // Returns the name as listed; empty if the file is not listed.
    std::string GetFileNameInPack(const std::string& file, FindOptions options) const;
  };
  static void BuildFileLookups(PackInfo& info);

  explicit PackDriver(Manager& manager) : _manager(manager) {}

  std::string Name() const override { return "pack"; }
  bool Exists(const std::string& filename, std::string& url, FindOptions options) override;
  bool PrepExists(const std::string& filename, FindOptions options, const Action<bool>& callback) override;

  // Mounts a pack with its bundles and scenes, and replaces a pack of the same name. The files can be found once the
  // routine has finished. Without `tocContents`, "toc.txt" is read.
  RoutineHandle Mount(std::string name, std::string basePath, SearchOrder order, engine::Json tocContents = {});
  // Like `Mount`, but for on-demand content. The table of contents is read from `basePath`, or passed as `tocContents`.
  RoutineHandle MountOdr(std::string name, std::string basePath, SearchOrder order);
  void MountOdr(const std::string& tocFileName, const std::string& tocContents);

  std::vector<std::string> LoadedPacks() const;  // in search order

 private:
  using Pack = std::unique_ptr<const PackInfo>;
  struct ListedFile {
    const PackInfo* pack = nullptr;
    const std::string* file = nullptr;
  };

  engine::Routine _Mount(std::string name, std::string basePath, SearchOrder order, engine::Json toc);
  engine::Routine _MountOdr(std::string name, std::string basePath, SearchOrder order);
  engine::Routine MountBundles(engine::Json bundles, Driver* driver);
  void MountScenes(const engine::Json& scenes, const PackInfo& info);
  void Add(Pack pack, SearchOrder order);
  void Index(const PackInfo& pack, SearchOrder order);
  ListedFile Find(const std::string& filename, FindOptions options) const;

  Manager& _manager;
  std::vector<Pack> _packs;
  std::array<std::unordered_map<std::string_view, ListedFile>, 4> _index;  // combined file lookups of all packs
};

}  // namespace Hux::FileSystem
