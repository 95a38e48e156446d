#include "client/startup/ShaderVariantCollection.h"

#include "engine/core/Log.h"
#include "engine/render/Material.h"

namespace WylApp {

REGISTER_CLASS(ShaderVariantCollection, engine::Asset);

static bool Compile(const ShaderVariantCollection::Variant& variant) {
  engine::Shader* shader = engine::Shader::Find(variant.shader);
  if (!shader) {
    engine::log::Error("Shader {} not found", variant.shader);
    return false;
  }
  engine::Material material(shader);
  for (const std::string& word : variant.keywords) material.EnableKeyword(word);
  bool isGood = true;
  for (int pass = 0; pass < shader->PassCount(); ++pass) isGood &= shader->Program(pass, material.Choice()) != nullptr;
  return isGood;
}

bool ShaderVariantCollection::WarmUp() const {
  bool isGood = true;
  for (const Variant& variant : variants) isGood &= Compile(variant);
  return isGood;
}

}  // namespace WylApp
