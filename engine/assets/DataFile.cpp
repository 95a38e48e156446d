// Records of described classes, one to a file: { "WorldMapConfig": { "zoomSpeed": 2 } }.

#include <fmt/format.h>

#include <stdexcept>

#include "engine/assets/Asset.h"
#include "engine/assets/Catalog.h"
#include "engine/core/Class.h"
#include "engine/core/Json.h"

namespace engine {
namespace {

// Resolves references to assets, which are written as addresses.
struct AddressResolver : RefResolver {
  explicit AddressResolver(Catalog& catalog) : catalog(catalog) {}
  Object* Resolve(const Json& data, const std::type_info& wanted, bool (*fits)(const Object&)) override {
    return data.IsText() ? catalog.LoadReferenced(data.Text(), {wanted, fits}) : nullptr;
  }
  Catalog& catalog;
};

Object* MakeRecord(std::string_view className, const Json& fields, Catalog& catalog) {
  const Class* type = Class::Find(className);
  std::unique_ptr<Object> record = type && type->IsA(*Class::Of<Asset>()) ? type->CreateObject() : nullptr;
  if (!record) throw std::runtime_error(fmt::format("unknown asset class {}", className));
  AddressResolver resolver(catalog);
  for (const auto& [name, value] : fields.Members()) {
    const Field* field = type->FindField(name);
    if (!field || !field->stored) throw std::runtime_error(fmt::format("{} has no {} field", className, name));
    if (!field->Set(type->Self(record.get()), value, &resolver)) {
      throw std::runtime_error(fmt::format("{}.{} cannot be {:.60}", className, name, value.ToText()));
    }
  }
  auto* asset = static_cast<Asset*>(record.release());
  AddAsset(std::unique_ptr<Asset>(asset));
  return asset;
}

AssetMaker ReadDataFile(const AssetFile& file) {
  const Json data = file.AsJson();
  if (!data.IsTable() || data.Size() != 1) throw std::runtime_error("expected a table with one class and its fields");
  return [name = file.name, only = data.Members().front()](Catalog& catalog) {
    Object* record = MakeRecord(only.name, only.value, catalog);
    record->SetName(name);
    return record;
  };
}

const bool isDataAdded = AssetKind::Add({"data", typeid(void), ReadDataFile});

}  // namespace
}  // namespace engine
