#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "engine/assets/AssetKind.h"
#include "engine/assets/AssetLoading.h"
#include "engine/assets/FileSet.h"
#include "engine/core/Object.h"

namespace engine {

// Finds the files of a set by address, and creates one engine object from each. An address is the path below the folder
// of the file's kind, without the extension; letter case is ignored. Loading an absent or broken asset logs one error,
// with the file and position, and returns null. Templates can also be loaded as one of their components.
class Catalog : public std::enable_shared_from_this<Catalog> {
 public:
  explicit Catalog(std::shared_ptr<const FileSet> files);
  ~Catalog();
  Catalog(const Catalog&) = delete;
  Catalog& operator=(const Catalog&) = delete;

  template <class T>
  T* Load(std::string_view address) {
    return dynamic_cast<T*>(Load(address, WantedType::Of<T>()));
  }
  // Like Load, but logs nothing if the asset is absent.
  template <class T>
  T* Find(std::string_view address) {
    return dynamic_cast<T*>(Find(address, WantedType::Of<T>()));
  }
  // Loads all assets in a folder and its subfolders, sorted by address.
  template <class T>
  std::vector<T*> LoadAll(std::string_view folder) {
    std::vector<T*> found;
    for (Object* object : LoadAll(folder, WantedType::Of<T>())) found.push_back(dynamic_cast<T*>(object));
    return found;
  }
  template <class T>
  std::shared_ptr<Loading<T>> LoadAsync(std::string_view address) {
    return std::make_shared<Loading<T>>(PrepareLoad(address, WantedType::Of<T>()));
  }
  template <class T>
  bool IsLoaded(std::string_view address) {  // whether Load would return it immediately
    const auto* entry = FindEntry(address, WantedType::Of<T>());
    return entry && entry->second.asset;
  }
  // Returns the URL of the asset's file, for a WebRequest. Empty if there is no such file, or if it has no URL.
  template <class T>
  std::string UrlOf(std::string_view address) {
    const auto* found = FindEntry(address, WantedType::Of<T>());
    return found ? files_->UrlOf(found->second.file) : std::string();
  }
  std::vector<std::string> Addresses() const;  // in lower case

  // ---- For loaders of files that refer to other assets

  // Looks in this catalog first, then in all others. Throws if the asset is absent or broken.
  template <class T>
  T* LoadReferenced(std::string_view address) {
    return dynamic_cast<T*>(LoadReferenced(address, WantedType::Of<T>(), /*mustExist=*/true));
  }
  // Like LoadReferenced<T>, but returns null if the asset is absent, unless `mustExist` is set.
  Object* LoadReferenced(std::string_view address, const WantedType& wanted, bool mustExist = false);
  // Like LoadReferenced, but returns the raw content of the asset's file; nothing if there is none.
  std::optional<Bytes> ReadReferenced(std::string_view address, std::type_index type) const;

  void DestroyLoaded();

 private:
  struct Entry {
    const AssetKind* kind;
    std::string file;
    Held<Object> asset;
    bool isLoading = false;
    AssetMaker preparedMaker;  // creates the object from what a worker has already read; otherwise empty
  };

  Object* Load(std::string_view address, const WantedType& wanted);
  Object* Find(std::string_view address, const WantedType& wanted);
  std::vector<Object*> LoadAll(std::string_view folder, const WantedType& wanted);
  AssetLoading::Read PrepareLoad(std::string_view address, const WantedType& wanted);

  using Entries = std::multimap<std::string, Entry, std::less<>>;  // by address in lower case

  Entries::value_type* FindEntry(std::string_view address, const WantedType& wanted);
  Object* Get(std::string_view address, const WantedType& wanted);  // null if there is none; throws if it is broken
  Object* GetOrThrow(std::string_view address, const WantedType& wanted);  // also throws if there is none
  Object* LoadEntry(Entries::value_type& entry);

  std::shared_ptr<const FileSet> files_;
  Entries entries_;
};

}  // namespace engine
