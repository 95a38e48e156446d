#include "engine/assets/Catalog.h"

#include <algorithm>
#include <stdexcept>

#include "engine/core/Log.h"
#include "engine/core/Text.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

// Filled by static initialisers, so it must exist before the first of them.
std::vector<std::unique_ptr<AssetKind>>& TheKinds() {
  static auto& kinds = *new std::vector<std::unique_ptr<AssetKind>>;
  return kinds;
}

std::vector<Catalog*>& TheCatalogs() {
  static auto& catalogs = *new std::vector<Catalog*>;
  return catalogs;
}

template <class Member>
const AssetKind* FindKind(Member member, const auto& value) {
  const auto found = std::ranges::find(TheKinds(), value, [member](const auto& kind) { return (*kind).*member; });
  return found == TheKinds().end() ? nullptr : found->get();
}

// "templates/Kit/Button.json" is "templates", "Kit/Button", "Button".
struct FileName {
  explicit FileName(std::string_view file)
      : folder(file.substr(0, file.find('/'))), address(file.substr(std::min(folder.size() + 1, file.size()))) {
    const std::size_t start = address.rfind('/') + 1;
    if (const std::size_t dot = address.rfind('.'); dot != std::string_view::npos && dot > start) {
      address = address.substr(0, dot);
    }
    name = address.substr(start);
  }
  std::string_view folder, address, name;
};

}  // namespace

void AssetKind::Add(AssetKind kind) { TheKinds().push_back(std::make_unique<AssetKind>(std::move(kind))); }
const AssetKind* AssetKind::Find(std::string_view folder) { return FindKind(&AssetKind::folder, folder); }
const AssetKind* AssetKind::Find(std::type_index type) { return FindKind(&AssetKind::type, type); }

Object* FittingPart(Object* object, const std::function<bool(const Object&)>& fits) {
  if (!object || fits(*object)) return object;
  const auto* owner = dynamic_cast<SceneObject*>(object);
  if (!owner) return nullptr;
  const auto found = std::ranges::find_if(owner->Components(), [&](const auto& part) { return fits(*part); });
  return found == owner->Components().end() ? nullptr : found->get();
}

Catalog::Catalog(std::shared_ptr<const FileSet> files) : files_(std::move(files)) {
  for (const std::string& file : files_->List()) {
    const FileName name(file);
    const AssetKind* kind = AssetKind::Find(name.folder);
    if (kind) entries_.emplace(ToLower(name.address), Entry{kind, file, {}});
  }
  TheCatalogs().push_back(this);
}

Catalog::~Catalog() { std::erase(TheCatalogs(), this); }

bool Catalog::Has(std::string_view address, std::type_index wanted) const {
  const AssetKind* only = AssetKind::Find(wanted);
  const auto [begin, end] = entries_.equal_range(ToLower(address));
  return std::any_of(begin, end, [only](const auto& at) { return !only || at.second.kind == only; });
}

Object* Catalog::Load(std::string_view address, std::type_index wanted, Fits fits) {
  const AssetKind* only = AssetKind::Find(wanted);
  const auto [begin, end] = entries_.equal_range(ToLower(address));
  for (auto at = begin; at != end; ++at) {
    if (only && at->second.kind != only) continue;
    if (Object* part = FittingPart(Made(at->first, at->second), fits)) return part;
  }
  return nullptr;
}

Object* Catalog::Made(const std::string& address, Entry& entry) {
  if (entry.made) return entry.made.Get();
  const std::string place = files_->Name() + "/" + entry.file;
  if (entry.isLoading) throw std::runtime_error(place + ": it refers back to itself");
  entry.isLoading = true;
  try {
    entry.made = entry.kind->load({address, std::string(FileName(entry.file).name), files_->Read(entry.file), this});
  } catch (const std::exception& fault) {
    entry.isLoading = false;
    throw std::runtime_error(place + ": " + fault.what());
  }
  entry.isLoading = false;
  return entry.made.Get();
}

std::vector<std::string> Catalog::AddressesBelow(std::string_view folder, std::type_index wanted) const {
  const AssetKind* only = AssetKind::Find(wanted);
  const std::string start = folder.empty() ? "" : ToLower(folder) + "/";
  std::vector<std::string> found;
  for (auto at = entries_.lower_bound(start); at != entries_.end() && at->first.starts_with(start); ++at) {
    if ((!only || at->second.kind == only) && (found.empty() || found.back() != at->first)) found.push_back(at->first);
  }
  return found;
}

Object* Catalog::LoadReferenced(std::string_view address, std::type_index wanted, Fits fits) {
  if (Object* own = Load(address, wanted, fits)) return own;
  for (Catalog* other : TheCatalogs()) {
    if (Object* found = other == this ? nullptr : other->Load(address, wanted, fits)) return found;
  }
  return nullptr;
}

std::optional<Bytes> Catalog::ReadReferenced(std::string_view address, const AssetKind& kind) const {
  const auto readFrom = [&](const Catalog& catalog) -> std::optional<Bytes> {
    const auto [begin, end] = catalog.entries_.equal_range(ToLower(address));
    const auto at = std::find_if(begin, end, [&](const auto& entry) { return entry.second.kind == &kind; });
    if (at == end) return {};
    return catalog.files_->Read(at->second.file);
  };
  if (auto own = readFrom(*this)) return own;
  for (const Catalog* other : TheCatalogs()) {
    if (auto found = readFrom(*other)) return found;
  }
  return {};
}

}  // namespace engine
