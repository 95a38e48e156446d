#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <typeindex>
#include <typeinfo>

#include "engine/core/Bytes.h"
#include "engine/core/Object.h"

namespace engine {

class Catalog;
class Json;

// A file from which an engine object is to be made.
struct AssetFile {
  std::string address;  // in the file's own letter case
  std::string name;     // the object's name: the file name without its extension
  Bytes bytes;
  Catalog* catalog = nullptr;  // finds the assets that the file refers to; set on the main thread only

  Json AsJson() const;  // throws if it can't be parsed
};

// Makes the object, on the main thread.
using AssetMaker = std::function<Object*(Catalog& catalog)>;

// A kind of file, identified by its top folder.
struct AssetKind {
  std::string folder;
  std::type_index type = typeid(void);  // the class of the object in each file; void if the file itself names it
  // Parses a file, on any thread. Both `read` and the AssetMaker that it returns throw if the file is broken.
  std::function<AssetMaker(AssetFile file)> read;

  static bool Add(AssetKind kind);
  static const AssetKind* Find(std::string_view folder);
  static const AssetKind* Find(std::type_index type);
};

// The type that a caller expects at an address.
struct WantedType {
  const std::type_info& type;
  bool (*fits)(const Object&);

  bool CanBeIn(const AssetKind& kind) const;  // whether files of this kind may contain an object of this type

  template <class T>
  static WantedType Of() {
    return {typeid(T), IsKindOf<T>};
  }
};

// Returns the object if it fits, otherwise its first component that fits, or null.
Object* FindSelfOrComponent(Object* object, const std::function<bool(const Object&)>& fits);

}  // namespace engine
