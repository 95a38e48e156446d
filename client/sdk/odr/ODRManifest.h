#pragma once

#include <cstddef>
#include <cstdint>
#include <deque>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/core/Find.h"
#include "engine/core/Json.h"
#include "engine/core/Text.h"

// The backend's description of a build's on-demand content: archives, called WADs, and what each contains. The
// constructors throw if essential data is missing.
namespace Hux::Zentro {

// An entry of an archive.
struct ZentroZipEntry {
  std::string Name;          // name in the archive
  std::int64_t Index = -1;   // position in the archive; -1: unknown
  std::uint64_t Offset = 0;  // offset of its data in the archive file; 0: unknown

  explicit ZentroZipEntry(const engine::Json& entry);
};
struct AssetBundleData : ZentroZipEntry {
  std::vector<std::string> Dependencies;  // the bundles that it needs

  explicit AssetBundleData(const engine::Json& entry);
};
struct RawData : ZentroZipEntry {
  std::int64_t Size = -1;  // -1: unknown

  explicit RawData(const engine::Json& entry);
};

// A file outside all archives, which has a URL of its own.
struct RawDataMount {
  std::string Path, Url;

  explicit RawDataMount(const engine::Json& entry);
};

// Records by name, in the order in which the names were first added. Their addresses never change.
template <class T>
class NamedRecords {
 public:
  NamedRecords() = default;
  NamedRecords(NamedRecords&&) = default;
  NamedRecords& operator=(NamedRecords&&) = default;

  void Set(T record) {  // replaces a record of the same name
    const auto found = byName_.find(record.Name);
    T* existing = found == byName_.end() ? nullptr : found->second;
    if (existing) {
      byName_.erase(found);  // its key points into the record
      *existing = std::move(record);
    } else {
      existing = &records_.emplace_back(std::move(record));
    }
    byName_.emplace(existing->Name, existing);
  }
  T* Find(std::string_view name) const { return engine::FindByKey(byName_, name); }
  auto begin() { return records_.begin(); }
  auto end() { return records_.end(); }
  auto begin() const { return records_.begin(); }
  auto end() const { return records_.end(); }
  std::size_t size() const { return records_.size(); }

 private:
  std::deque<T> records_;
  std::unordered_map<std::string_view, T*> byName_;
};

// An archive, which is downloaded inside a zip file.
struct WADManifest {
  std::string Name;
  std::string Url;           // URL of the zip file
  std::int64_t ZipSize = 0;  // size of the zip file
  std::string Filename;      // name of the archive in the zip file
  std::int64_t Size = 0, Crc = 0;
  std::string DownloadedFile;  // path of the archive on this device; empty until downloaded
  bool HasFailed = false;      // whether the last download failed

  NamedRecords<AssetBundleData> AssetBundles;
  std::vector<ZentroZipEntry> Tocs;
  std::vector<RawData> RawDataEntries;
  std::vector<RawDataMount> RawDataMounts;

  explicit WADManifest(const engine::Json& wad);
};

// All on-demand content of one published build. Only the state of the downloads ever changes.
class ODRManifest {
 public:
  struct RawFile {
    WADManifest* wad = nullptr;
    const RawData* raw = nullptr;
  };

  explicit ODRManifest(const engine::Json& build);
  ODRManifest(const ODRManifest&) = delete;
  ODRManifest& operator=(const ODRManifest&) = delete;

  std::string BuildConfig, CL, Platform, BuildMachine;
  std::int64_t AllWadsSize = 0;  // total size of the archives, not of their zip files

  NamedRecords<WADManifest> WadManifests;
  std::unordered_map<std::string_view, WADManifest*> AssetBundlesToWads;  // by bundle name
  WADManifest* GetWadForAssetBundle(std::string_view bundle) const;       // null if no archive contains it

  // Finds a file by its path, with or without the extension. Ignores case.
  RawFile FindRawFile(std::string_view path) const;
  // Finds a file outside all archives by its path, with or without the extension. Returns null if there is none.
  const RawDataMount* FindMount(std::string_view path) const;

  // Returns direct and indirect dependencies, each before the bundles that need it. Names may occur more than once.
  std::vector<std::string> GetFlattenedAssetBundleDependencies(std::string_view bundle, bool addSelf) const;
  std::vector<std::string> GetFlattenedAssetBundleDependencies() const;  // lists all bundles after their dependencies

  static std::string_view GetFilePathWithoutExtension(std::string_view path);

 private:
  // A bundle's list of dependencies, then each dependency's own list, and so on.
  using Chain = std::vector<const std::vector<std::string>*>;

  void Index(WADManifest& wad);
  const std::vector<const AssetBundleData*>& FindBundles(std::string_view name) const;  // in the order of the archives
  const AssetBundleData* FindBundle(std::string_view name) const;  // the first archive's entry; null if there is none
  bool BuildChain(const AssetBundleData& bundle, std::vector<std::string_view>& branch, std::size_t& nameCount,
                  Chain& chain) const;
  std::vector<std::string> CollectUniqueDependencies(const AssetBundleData& bundle) const;

  std::unordered_map<std::string_view, std::vector<const AssetBundleData*>> AssetBundlesByName;

  // For paths; ignores the case of the letters A to Z.
  struct IgnoringCase {
    std::size_t operator()(std::string_view path) const;
    bool operator()(std::string_view a, std::string_view b) const { return engine::EqualsIgnoringCase(a, b); }
  };
  std::unordered_map<std::string_view, RawFile, IgnoringCase, IgnoringCase> RawDataMap, RawDataNoFileExtMap;
  std::unordered_map<std::string_view, const RawDataMount*> RawDataMountMap, RawDataMountNoFileExtMap;
};

}  // namespace Hux::Zentro
