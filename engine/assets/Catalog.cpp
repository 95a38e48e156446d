#include "engine/assets/Catalog.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "engine/core/NeverDestroyed.h"
#include "engine/core/ScopedTimer.h"
#include "engine/core/Text.h"
#include "engine/core/TypeName.h"
#include "engine/scene/World.h"

namespace engine {
namespace {

std::vector<Catalog*>& TheCatalogs() {
  static NeverDestroyed<std::vector<Catalog*>> catalogs;
  return *catalogs;
}

std::string_view WithoutEnding(std::string_view file) {
  const std::size_t dot = file.rfind('.');
  const std::size_t name = file.rfind('/') + 1;
  return dot == std::string_view::npos || dot <= name ? file : file.substr(0, dot);
}

// Code and rules refer to models by name alone, so addresses leave out the folders below templates/Models/.
std::string_view AddressOf(std::string_view file) {
  const std::string_view path = WithoutEnding(file);
  return path.substr((path.starts_with("templates/Models/") ? path.rfind('/') : path.find('/')) + 1);
}

AssetMaker ReadAsset(const AssetKind& kind, const FileSet& files, const std::string& file) {
  const std::string_view address = AddressOf(file);
  const std::string_view name = address.substr(address.rfind('/') + 1);
  return kind.read({std::string(address), std::string(name), files.Read(file)});
}

}  // namespace

Catalog::Catalog(std::shared_ptr<const FileSet> files) : files_(std::move(files)) {
  for (const std::string& file : files_->List()) {
    const std::string_view folder = std::string_view(file).substr(0, file.find('/'));
    const AssetKind* kind = AssetKind::Find(folder);
    if (!kind || folder.size() == file.size()) continue;
    entries_.emplace(ToLower(AddressOf(file)), Entry{.kind = kind, .file = file, .asset = {}, .preparedMaker = {}});
  }
  TheCatalogs().push_back(this);
}

Catalog::~Catalog() { std::erase(TheCatalogs(), this); }

Catalog::Entries::value_type* Catalog::FindEntry(std::string_view address, const WantedType& wanted) {
  const auto [begin, end] = entries_.equal_range(ToLower(address));
  const auto found = std::find_if(begin, end, [&](const auto& at) { return wanted.CanBeIn(*at.second.kind); });
  return found == end ? nullptr : &*found;
}

Object* Catalog::Get(std::string_view address, const WantedType& wanted) {
  const auto [begin, end] = entries_.equal_range(ToLower(address));
  for (auto at = begin; at != end; ++at) {
    if (!wanted.CanBeIn(*at->second.kind)) continue;
    if (Object* part = FindSelfOrComponent(LoadEntry(*at), wanted.fits)) return part;
  }
  return nullptr;
}

Object* Catalog::LoadEntry(Entries::value_type& at) {
  Entry& entry = at.second;
  if (entry.asset) return entry.asset.Get();
  const std::string path = files_->Name() + "/" + entry.file;
  const ScopedTimer timer(Job::Asset, [&] { return path; });
  if (entry.isLoading) throw std::runtime_error(path + ": it refers back to itself");
  entry.isLoading = true;
  try {
    AssetMaker make = std::exchange(entry.preparedMaker, nullptr);
    if (!make) make = ReadAsset(*entry.kind, *files_, entry.file);
    entry.asset = make(*this);
  } catch (const std::exception& error) {
    entry.isLoading = false;
    throw std::runtime_error(path + ": " + error.what());
  }
  entry.isLoading = false;
  return entry.asset.Get();
}

// ---- Loading

Object* Catalog::Load(std::string_view address, const WantedType& wanted) {
  return LoadOrLog([&] { return GetOrThrow(address, wanted); });
}

Object* Catalog::Find(std::string_view address, const WantedType& wanted) {
  return LoadOrLog([&] { return Get(address, wanted); });
}

Object* Catalog::GetOrThrow(std::string_view address, const WantedType& wanted) {
  if (Object* found = Get(address, wanted)) return found;
  throw std::runtime_error(fmt::format("no {} found at {}", TypeName(wanted.type), address));
}

std::vector<Object*> Catalog::LoadAll(std::string_view folder, const WantedType& wanted) {
  const std::string start = folder.empty() ? "" : ToLower(folder) + "/";
  const ScopedTimer timer(Job::Assets, [&] { return files_->Name() + "/" + start; });
  std::vector<Object*> found;
  for (auto at = entries_.lower_bound(start); at != entries_.end() && at->first.starts_with(start); ++at) {
    if (!wanted.CanBeIn(*at->second.kind)) continue;
    if (Object* part = LoadOrLog([&] { return FindSelfOrComponent(LoadEntry(*at), wanted.fits); }))
      found.push_back(part);
  }
  return found;
}

AssetLoading::Read Catalog::PrepareLoad(std::string_view address, const WantedType& wanted) {
  auto* found = FindEntry(address, wanted);
  Entry* entry = found && !found->second.asset ? &found->second : nullptr;
  return [=, this, address = std::string(address), files = files_, home = weak_from_this(),
          kind = entry ? entry->kind : nullptr, file = entry ? entry->file : ""]() -> AssetLoading::Make {
    AssetMaker preparedMaker;
    try {
      if (kind) preparedMaker = ReadAsset(*kind, *files, file);
    } catch (const std::exception&) {
      // The load on the main thread fails in the same way, and reports it.
    }
    return [=, this, preparedMaker = std::move(preparedMaker)]() mutable -> Object* {
      const auto catalog = home.lock();
      if (!catalog) throw std::runtime_error(files->Name() + " was unloaded before " + address + " was loaded");
      if (entry && !entry->asset) entry->preparedMaker = std::move(preparedMaker);
      return GetOrThrow(address, wanted);
    };
  };
}

std::vector<std::string> Catalog::Addresses() const {
  std::vector<std::string> addresses;
  for (const auto& [address, entry] : entries_) addresses.push_back(address);
  return addresses;
}

void Catalog::DestroyLoaded() {
  for (auto& [address, entry] : entries_) DestroyNow(entry.asset);
}

// ---- References between assets

Object* Catalog::LoadReferenced(std::string_view address, const WantedType& wanted, bool mustExist) {
  if (Object* ownAsset = Get(address, wanted)) return ownAsset;
  for (Catalog* other : TheCatalogs()) {
    if (Object* found = other == this ? nullptr : other->Get(address, wanted)) return found;
  }
  return mustExist ? GetOrThrow(address, wanted) : nullptr;
}

std::optional<Bytes> Catalog::ReadReferenced(std::string_view address, std::type_index type) const {
  const AssetKind* kind = AssetKind::Find(type);
  const auto readFrom = [&](const Catalog& catalog) -> std::optional<Bytes> {
    const auto [begin, end] = catalog.entries_.equal_range(ToLower(address));
    const auto at = std::find_if(begin, end, [&](const auto& entry) { return entry.second.kind == kind; });
    if (at == end) return {};
    return catalog.files_->Read(at->second.file);
  };
  if (auto ownBytes = readFrom(*this)) return ownBytes;
  for (const Catalog* other : TheCatalogs()) {
    if (auto found = readFrom(*other)) return found;
  }
  return {};
}

}  // namespace engine
