/*
 * Loads materials from JSON and decides where each of their values comes from. A lookup prefers
 * the material's own block and falls back to the defaults of the shader, as does the render queue.
 * Keyword bits are computed on demand and cached until the shader, the own keywords or the global
 * keywords change.
 */
#include "engine/render/Material.h"

#include <stdexcept>

#include "engine/assets/Catalog.h"
#include "engine/assets/Resources.h"
#include "engine/core/Class.h"
#include "engine/core/Find.h"
#include "engine/render/Globals.h"

namespace engine {

REGISTER_CLASS(Material, Asset);

namespace {

// Reads { "shader": "Lit", "queue": 2100, "keywords": ["FADE"], "_Color": [1, 0, 0, 1], "_MainTex": "Ground/Grass" }
std::unique_ptr<Material> ReadMaterial(const AssetFile& file) {
  const Json data = file.AsJson();
  // The shader comes first, wherever its key stands, because the loop checks the other keys
  // against it.
  auto material = std::make_unique<Material>(file.catalog->LoadReferenced<Shader>(data["shader"].Text()));
  for (const auto& [key, value] : data.Members()) {
    Vector4 vector(0);
    if (key == "shader") continue;
    if (key == "queue") {
      material->SetRenderQueue(static_cast<int>(value.Integer()));
    } else if (key == "instancing") {
      material->enableInstancing = value.Bool();
    } else if (key == "keywords") {
      for (const Json& word : value.Items()) material->EnableKeyword(word.Text());
    } else if (!material->Has(key)) {
      // A misspelled property thus fails while loading instead of being kept without effect.
      throw std::runtime_error(fmt::format("unknown property {} of the shader", key));
    } else if (value.IsText()) {
      material->SetTexture(key, file.catalog->LoadReferenced<Texture>(value.Text()));
    } else if (value.IsNumber()) {
      material->SetFloat(key, static_cast<float>(value.Number()));
    } else if (FieldTypeOf<Vector4>()->Read(&vector, value, nullptr)) {
      material->SetVector(key, vector);
    } else {
      throw std::runtime_error(fmt::format("{} cannot be {:.60}", key, value.ToText()));
    }
  }
  return material;
}

// Initializing this constant registers the loader.
const bool areMaterialsLoaded = resources::AddLoader<Material>("materials", ReadMaterial);

}  // namespace

Material::Material(Shader* shader) : shader_(shader) {}

// The base is built anew, so only the name is taken from it. The cached keyword bits are left out
// and start as unknown.
Material::Material(const Material& other)
    : Asset(),
      enableInstancing(other.enableInstancing),
      shader_(other.shader_),
      properties_(other.properties_),
      keywords_(other.keywords_),
      tags_(other.tags_),
      queue_(other.queue_) {
  SetName(other.Name());
}

void Material::SetShader(Shader* shader) {
  shader_ = shader;
  // The versions that KeywordBits compares do not change with the shader, so they would not reveal
  // that the bits are stale.
  cachedKeywordBits_.isKnown = false;
}

const PropertyBlock& Material::BlockWith(Property property) const {
  // Without a shader there are no defaults, so even a missing property is looked up in the own
  // block.
  return properties_.Has(property) || !shader_ ? properties_ : shader_->Defaults();
}

// ---- Scale and offset of textures

static Vector4 ScaleAndOffsetOf(const Material& material, Property texture) {
  const Property scaleAndOffset = texture.ScaleAndOffset();
  // The first test finds a value set on this material, the second a default of the shader. With
  // neither, scale 1 and offset 0 leave the coordinates unchanged.
  return material.Properties().Has(scaleAndOffset) || material.Has(scaleAndOffset) ? material.GetVector(scaleAndOffset)
                                                                                   : Vector4(1, 1, 0, 0);
}

Vector2 Material::GetTextureScale(Property texture) const { return Vector2(ScaleAndOffsetOf(*this, texture)); }
Vector2 Material::GetTextureOffset(Property texture) const {
  const Vector4 scaleAndOffset = ScaleAndOffsetOf(*this, texture);
  return {scaleAndOffset.z, scaleAndOffset.w};
}
void Material::SetTextureScale(Property texture, Vector2 scale) {
  // Scale and offset share one vector, so the other half is read back first. Scale (2, 2) with
  // offset (0.5, 0) is stored as (2, 2, 0.5, 0).
  SetVector(texture.ScaleAndOffset(), {scale, GetTextureOffset(texture)});
}
void Material::SetTextureOffset(Property texture, Vector2 offset) {
  SetVector(texture.ScaleAndOffset(), {GetTextureScale(texture), offset});
}

// ---- Keywords, tags and render queue

void Material::CopyPropertiesFrom(const Material& other) {
  // Shader, tags, queue and instancing stay as they are.
  properties_ = other.properties_;
  keywords_ = other.keywords_;
  // Each Keywords counts its own changes, so the copied version can equal the cached one although
  // the keywords differ.
  cachedKeywordBits_.isKnown = false;
}

std::string Material::GetTag(const std::string& tag) const {
  const std::string* value = FindByKey(tags_, tag);
  return value ? *value : "";
}

// Any negative queue counts as unset.
int Material::RenderQueue() const { return queue_ >= 0 || !shader_ ? queue_ : shader_->RenderQueue(); }

std::uint64_t Material::KeywordBits() const {
  const Keywords& global = render::GlobalKeywords();
  if (!cachedKeywordBits_.isKnown || cachedKeywordBits_.ownVersion != keywords_.Version() ||
      cachedKeywordBits_.globalVersion != global.Version()) {
    // The material must have a shader here. A keyword counts if it is enabled in either set.
    cachedKeywordBits_ = {shader_->KeywordBits(keywords_) | shader_->KeywordBits(global), keywords_.Version(),
                          global.Version(), true};
  }
  return cachedKeywordBits_.bits;
}

}  // namespace engine
