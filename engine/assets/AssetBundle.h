#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/assets/Catalog.h"

namespace engine {

class ZipArchive;

// Assets that are delivered together: a zip archive with the layout of content/. An asset's name is its address in
// lower case, or the FNV-1 hash of that address, written as a signed decimal number. A bundle lives until it is
// unloaded or destroyed.
class AssetBundle : public Asset {
 public:
  // Loads the bundle that begins `offset` bytes into the file. The path may lead into an archive, such as
  // "base.apk/assets/ui.bundle". If there is no bundle, logs an error and returns null.
  static AssetBundle* FromFile(const std::string& path, std::uint64_t offset = 0);
  static AssetBundle* FromMemory(Bytes bytes, std::string name);

  explicit AssetBundle(std::shared_ptr<const ZipArchive> archive);

  std::vector<std::string> AssetNames() const { return files_->Addresses(); }
  template <class T>
  T* Load(std::string_view name) {
    return files_->Load<T>(AddressOf(name));
  }
  template <class T>
  T* Find(std::string_view name) {  // like Load, but logs nothing if it is absent
    return files_->Find<T>(AddressOf(name));
  }
  template <class T>
  std::shared_ptr<Loading<T>> LoadAsync(std::string_view name) {
    return files_->LoadAsync<T>(AddressOf(name));
  }

  // Destroys the bundle; `destroysAssets`: also everything that was loaded from it.
  void Unload(bool destroysAssets);

 private:
  std::string_view AddressOf(std::string_view name) const;

  std::shared_ptr<Catalog> files_;
  std::unordered_map<std::int32_t, std::string> byHash_;  // addresses
};

}  // namespace engine
