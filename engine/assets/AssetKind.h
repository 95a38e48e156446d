#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <typeindex>

#include "engine/core/Bytes.h"
#include "engine/core/Object.h"

namespace engine {

class Catalog;
class Json;

// A file from which an engine object is to be made.
struct AssetFile {
  std::string address;  // in the file's own letter case
  std::string name;     // the object's: the file's own, without its folder and ending
  Bytes bytes;
  Catalog* home = nullptr;  // where to look for what the file refers to; on the main thread only

  Json AsJson() const;  // throws what is wrong with it
};

// Makes the object, on the main thread.
using AssetMaker = std::function<Object*(Catalog& home)>;

// A kind of file, known by the top folder that it lies in.
struct AssetKind {
  std::string folder;
  std::type_index type = typeid(void);  // what its files hold; void when they say so themselves
  // Takes a file apart, on any thread. Both this and the maker throw what is wrong with the file.
  std::function<AssetMaker(AssetFile file)> read;

  static bool Add(AssetKind kind);
  static const AssetKind* Find(std::string_view folder);
  static const AssetKind* Find(std::type_index type);
};

// What a caller asks for at an address.
struct Wanted {
  const std::type_info& type;
  bool (*fits)(const Object&);

  bool MayBe(const AssetKind& kind) const;  // whether files of this kind may hold such a thing

  template <class T>
  static Wanted A() {
    return {typeid(T), IsKindOf<T>};
  }
};

// The object itself, or the first of its components, that fits.
Object* FittingPart(Object* object, const std::function<bool(const Object&)>& fits);

}  // namespace engine
