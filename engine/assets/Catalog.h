#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "engine/assets/FileSet.h"
#include "engine/core/Object.h"

namespace engine {

class Catalog;

// A file from which an engine object is to be made.
struct AssetFile {
  std::string address;
  std::string name;  // the object's: the file's own, without its folder and ending
  Bytes bytes;
  Catalog* home = nullptr;  // where addresses in the file are looked up first
};

// A kind of file, known by the top folder that it lies in.
struct AssetKind {
  std::string folder;
  std::type_index type = typeid(void);  // what its files hold; void when they say so themselves
  std::function<Object*(const AssetFile&)> load;  // throws what is wrong with the file

  static void Add(AssetKind kind);
  static const AssetKind* Find(std::string_view folder);
  static const AssetKind* Find(std::type_index type);
};

// The files of a set by address, and the objects that were made of them. An address is the path below the folder of
// its kind without the ending; its letter case is ignored. What is broken throws a message that names the file and
// the place; what is absent is null.
class Catalog {
 public:
  using Fits = bool (*)(const Object&);

  explicit Catalog(std::shared_ptr<const FileSet> files);
  Catalog(const Catalog&) = delete;
  Catalog& operator=(const Catalog&) = delete;
  ~Catalog();

  bool Has(std::string_view address, std::type_index wanted) const;
  // The object at the address, or the component of it, that fits. Made once.
  Object* Load(std::string_view address, std::type_index wanted, Fits fits);
  std::vector<std::string> AddressesBelow(std::string_view folder, std::type_index wanted) const;
  // The same as Load for an address in a file of this catalog, which may also mean something in another one.
  Object* LoadReferenced(std::string_view address, std::type_index wanted, Fits fits);
  // The bytes of such a file.
  std::optional<Bytes> ReadReferenced(std::string_view address, const AssetKind& kind) const;

 private:
  struct Entry {
    const AssetKind* kind;
    std::string file;
    Held<Object> made;
    bool isLoading = false;
  };
  Object* Made(const std::string& address, Entry& entry);

  std::shared_ptr<const FileSet> files_;
  std::multimap<std::string, Entry, std::less<>> entries_;  // by address in lower case
};

// The object itself, or the first of its components, that fits.
Object* FittingPart(Object* object, const std::function<bool(const Object&)>& fits);

}  // namespace engine
