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

// The files of a set by address, and the engine objects that were made of them, each once. An address is the path below
// the folder of its kind without the ending; letter case is ignored. What is absent or broken gives null and one log
// line that names the file and the place. A component's class finds the template that has the component.
class Catalog : public std::enable_shared_from_this<Catalog> {
 public:
  explicit Catalog(std::shared_ptr<const FileSet> files);
  ~Catalog();
  Catalog(const Catalog&) = delete;
  Catalog& operator=(const Catalog&) = delete;

  template <class T>
  T* Load(std::string_view address) {
    return dynamic_cast<T*>(Load(address, Wanted::A<T>()));
  }
  // The same for who looks in several places: absence is no log line.
  template <class T>
  T* Find(std::string_view address) {
    return dynamic_cast<T*>(Find(address, Wanted::A<T>()));
  }
  // All in a folder and those below it, by address.
  template <class T>
  std::vector<T*> LoadAll(std::string_view folder) {
    std::vector<T*> found;
    for (Object* object : LoadAll(folder, Wanted::A<T>())) found.push_back(dynamic_cast<T*>(object));
    return found;
  }
  template <class T>
  std::shared_ptr<Loading<T>> LoadAsync(std::string_view address) {
    return std::make_shared<Loading<T>>(PrepareLoad(address, Wanted::A<T>()));
  }
  template <class T>
  bool IsLoaded(std::string_view address) {  // whether Load would give it at once
    const auto* entry = FindEntry(address, Wanted::A<T>());
    return entry && entry->second.made;
  }
  // For a WebRequest: where the file of that kind lies. Empty when there is none, or it is a part of another.
  template <class T>
  std::string UrlOf(std::string_view address) {
    const auto* found = FindEntry(address, Wanted::A<T>());
    return found ? files_->UrlOf(found->second.file) : std::string();
  }
  std::vector<std::string> Addresses() const;  // in lower case

  // For loaders, whose files refer to others. What is absent here is looked for in all other catalogs. These throw what
  // is broken, and the first also what is absent.
  template <class T>
  T* Refer(std::string_view address) {
    return dynamic_cast<T*>(Refer(address, Wanted::A<T>(), true));
  }
  Object* Refer(std::string_view address, const Wanted& wanted, bool mustExist = false);
  std::optional<Bytes> ReadReferred(std::string_view address, std::type_index type) const;  // such a file, as it is

  void DestroyLoaded();

 private:
  struct Entry {
    const AssetKind* kind;
    std::string file;
    Held<Object> made;
    bool isLoading = false;
    AssetMaker ahead;  // where a worker has read the file already
  };

  Object* Load(std::string_view address, const Wanted& wanted);
  Object* Find(std::string_view address, const Wanted& wanted);
  std::vector<Object*> LoadAll(std::string_view folder, const Wanted& wanted);
  AssetLoading::Read PrepareLoad(std::string_view address, const Wanted& wanted);

  using Entries = std::multimap<std::string, Entry, std::less<>>;  // by address in lower case

  Entries::value_type* FindEntry(std::string_view address, const Wanted& wanted);
  Object* Get(std::string_view address, const Wanted& wanted);     // null when there is none; throws what is broken
  Object* Demand(std::string_view address, const Wanted& wanted);  // throws that too
  Object* Made(Entries::value_type& entry);

  std::shared_ptr<const FileSet> files_;
  Entries entries_;
};

}  // namespace engine
