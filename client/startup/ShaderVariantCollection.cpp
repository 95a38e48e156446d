/*
 * Compiles shader variants ahead of use: a temporary material turns a variant's keywords into
 * bits, and with these the program of each pass is requested.
 */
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
  for (const std::string& keyword : variant.keywords) material.EnableKeyword(keyword);
  bool hasSucceeded = true;
  for (int pass = 0; pass < shader->PassCount(); ++pass) {
    // `&=` still makes the call after a failure, so the remaining passes are compiled too.
    // WarmUp() treats the variants likewise.
    hasSucceeded &= shader->Program(pass, material.KeywordBits()) != nullptr;
  }
  return hasSucceeded;
}

bool ShaderVariantCollection::WarmUp() const {
  bool hasSucceeded = true;
  for (const Variant& variant : variants) hasSucceeded &= Compile(variant);
  return hasSucceeded;
}

}  // namespace WylApp
