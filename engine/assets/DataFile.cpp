// Records of described classes, one to a file: { "WorldMapConfig": { "zoomSpeed": 2 } }.

#include <fmt/format.h>

#include <stdexcept>

#include "engine/assets/Asset.h"
#include "engine/assets/Catalog.h"
#include "engine/core/Class.h"
#include "engine/core/FieldType.h"
#include "engine/core/Json.h"

namespace engine {
namespace {

// Texts that refer to assets are their addresses.
struct Addresses : RefResolver {
  explicit Addresses(Catalog& home) : home(home) {}
  Object* Resolve(const Json& data, const std::type_info& wanted, bool (*fits)(const Object&)) override {
    return data.IsText() ? home.Refer(data.Text(), {wanted, fits}) : nullptr;
  }
  Catalog& home;
};

Object* LoadDataFile(const AssetFile& file) {
  const JsonText text = ReadJson(AsText(file.bytes));
  if (!text.fault.empty()) throw std::runtime_error(text.fault);
  if (text.value.Size() != 1 || !text.value.IsTable()) throw std::runtime_error("it is no table of one class's fields");
  const auto& [name, fields] = text.value.Members().front();

  const Class* type = Class::Find(name);
  std::unique_ptr<Object> made = type && type->IsA(*Class::Of<Asset>()) ? type->CreateObject() : nullptr;
  if (!made) throw std::runtime_error(fmt::format("there is no asset class {}", name));
  made->SetName(file.name);
  Addresses addresses(*file.home);
  for (const auto& [member, value] : fields.Members()) {
    const Field* field = type->FindField(member);
    if (!field || !field->stored) throw std::runtime_error(fmt::format("{} has no {} field", name, member));
    if (!field->Set(type->Self(made.get()), value, &addresses)) {
      throw std::runtime_error(fmt::format("{}.{} cannot be {:.60}", name, member, value.ToText()));
    }
  }
  Object* asset = made.get();
  AddAsset(std::unique_ptr<Asset>(static_cast<Asset*>(made.release())));
  return asset;
}

const bool isAdded = AssetKind::Add({"data", typeid(void), LoadDataFile});

}  // namespace
}  // namespace engine
