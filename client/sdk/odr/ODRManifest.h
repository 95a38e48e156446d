#pragma once

#include <cstdint>
#include <deque>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/core/Json.h"
#include "engine/core/Text.h"

// What the backend says of the content that a build fetches on demand: archives, called WADs, and what each holds.
// These records throw when they are made from data that lacks what they cannot do without.
namespace Hux::Zentro {

// Something that is stored in an archive.
struct ZentroZipEntry {
  std::string Name;          // in the archive
  std::uint64_t Offset = 0;  // in the archive's file, where its data begins; 0: not told

  explicit ZentroZipEntry(const engine::Json& entry);
};
struct AssetBundleData : ZentroZipEntry {
  std::vector<std::string> Dependencies;  // the bundles that it needs

  explicit AssetBundleData(const engine::Json& entry);
};
struct RawData : ZentroZipEntry {
  std::int64_t Size = -1;  // -1: not told

  explicit RawData(const engine::Json& entry);
};

// A file that is in no archive: it comes from its own address.
struct RawDataMount {
  std::string Path, Url;

  explicit RawDataMount(const engine::Json& entry);
};

// Records by their names, in the order in which these came first. They stay where they are.
template <class T>
class NamedRecords {
 public:
  NamedRecords() = default;
  NamedRecords(NamedRecords&&) = default;
  NamedRecords& operator=(NamedRecords&&) = default;

  void Set(T record) {  // in place of one of that name
    const auto found = byName_.find(record.Name);
    T* place = found == byName_.end() ? nullptr : found->second;
    if (place) {
      byName_.erase(found);  // its key lies in the record
      *place = std::move(record);
    } else {
      place = &records_.emplace_back(std::move(record));
    }
    byName_.emplace(place->Name, place);
  }
  T* Find(std::string_view name) const {
    const auto found = byName_.find(name);
    return found == byName_.end() ? nullptr : found->second;
  }
  auto begin() { return records_.begin(); }
  auto end() { return records_.end(); }
  auto begin() const { return records_.begin(); }
  auto end() const { return records_.end(); }
  std::size_t size() const { return records_.size(); }

 private:
  std::deque<T> records_;
  std::unordered_map<std::string_view, T*> byName_;
};

// An archive, and the zip file around it that is downloaded.
struct WADManifest {
  std::string Name;
  std::string Url;           // of the download
  std::int64_t ZipSize = 0;  // the download's
  std::string Filename;      // the archive's in the download
  std::int64_t Size = 0, Crc = 0;
  std::string DownloadedFile;  // where the archive lies on this device; empty until it has come
  bool HasFailed = false;      // to come, the last time

  NamedRecords<AssetBundleData> AssetBundles;
  std::vector<ZentroZipEntry> Tocs;
  std::vector<RawData> RawDataEntries;
  std::vector<RawDataMount> RawDataMounts;

  explicit WADManifest(const engine::Json& wad);
};

// All content of one published build. Only what has come of it ever changes.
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
  std::int64_t AllWadsSize = 0;  // of the archives, without the downloads around them

  NamedRecords<WADManifest> WadManifests;
  std::unordered_map<std::string_view, WADManifest*> AssetBundlesToWads;  // by the bundles' names
  WADManifest* GetWadForAssetBundle(std::string_view bundle) const;       // null when none has it

  // Files by their paths, with or without their extension.
  RawFile FindRawFile(std::string_view path) const;            // in any letter case
  const RawDataMount* FindMount(std::string_view path) const;  // null when there is none

  // What a bundle needs, directly or not; what others need comes before them, and may come several times.
  std::vector<std::string> GetFlattenedAssetBundleDependencies(std::string_view bundle, bool addSelf) const;

  static std::string_view GetFilePathWithoutExtension(std::string_view path);

 private:
  // What a bundle needs, then what each of these needs, and so on.
  using Chain = std::vector<const std::vector<std::string>*>;

  void Index(WADManifest& wad);
  const AssetBundleData* FindBundle(std::string_view name) const;
  bool BuildChain(const AssetBundleData& bundle, std::vector<std::string_view>& branch, std::size_t& names,
                  Chain& chain) const;
  std::vector<std::string> EachDependencyOnce(const AssetBundleData& bundle) const;

  // Paths in any case of the letters A to Z.
  struct IgnoringCase {
    std::size_t operator()(std::string_view path) const;
    bool operator()(std::string_view a, std::string_view b) const { return engine::EqualsIgnoringCase(a, b); }
  };
  std::unordered_map<std::string_view, RawFile, IgnoringCase, IgnoringCase> RawDataMap, RawDataNoFileExtMap;
  std::unordered_map<std::string_view, const RawDataMount*> RawDataMountMap, RawDataMountNoFileExtMap;
};

}  // namespace Hux::Zentro
