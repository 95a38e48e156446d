#pragma once

#include <cstdint>
#include <map>
#include <span>
#include <string>
#include <utility>

#include "engine/render/Shader.h"

namespace engine {

// A shader with values for its properties. Values for properties that the shader does not have are kept, but have no
// effect.
class Material : public Asset {
 public:
  explicit Material(Shader* shader = nullptr);  // without a shader it draws nothing
  Material(const Material& other);              // also copies the name
  Material& operator=(const Material&) = delete;

  Shader* GetShader() const { return shader_.Get(); }
  void SetShader(Shader* shader);

  // ---- Properties
  bool Has(Property property) const { return shader_ && shader_->Defaults().Has(property); }
  float GetFloat(Property property) const { return BlockWith(property).GetFloat(property); }
  int GetInt(Property property) const { return BlockWith(property).GetInt(property); }
  Vector4 GetVector(Property property) const { return BlockWith(property).GetVector(property); }
  Color GetColor(Property property) const { return BlockWith(property).GetColor(property); }
  Texture* GetTexture(Property property) const { return BlockWith(property).GetTexture(property); }
  Vector2 GetTextureScale(Property texture) const;
  Vector2 GetTextureOffset(Property texture) const;
  void SetFloat(Property property, float value) { properties_.SetFloat(property, value); }
  void SetInt(Property property, int value) { properties_.SetInt(property, value); }
  void SetVector(Property property, const Vector4& value) { properties_.SetVector(property, value); }
  void SetVectors(Property property, std::span<const Vector4> values) { properties_.SetVectors(property, values); }
  void SetMatrix(Property property, const Matrix& value) { properties_.SetMatrix(property, value); }
  void SetColor(Property property, const Color& value) { properties_.SetColor(property, value); }
  void SetTexture(Property property, const Ref<Texture>& texture) { properties_.SetTexture(property, texture); }
  void SetTextureScale(Property texture, Vector2 scale);
  void SetTextureOffset(Property texture, Vector2 offset);
  void CopyPropertiesFrom(const Material& other);  // also copies keywords

  // ---- Keywords, and tags for other code to read
  void EnableKeyword(Property keyword) { keywords_.Set(keyword, /*on=*/true); }
  void DisableKeyword(Property keyword) { keywords_.Set(keyword, /*on=*/false); }
  bool IsKeywordEnabled(Property keyword) const { return keywords_.Has(keyword); }
  void SetOverrideTag(const std::string& tag, std::string value) { tags_[tag] = std::move(value); }
  std::string GetTag(const std::string& tag) const;

  // Lower queues are drawn first. Queues up to 2500 draw from front to back, higher ones from far to near.
  int RenderQueue() const;
  void SetRenderQueue(int queue) { queue_ = queue; }  // -1: uses the shader's queue

  bool enableInstancing = false;

  // ---- For drawing
  const PropertyBlock& Properties() const { return properties_; }
  std::uint64_t KeywordBits() const;  // see Shader::KeywordBits; includes the global keywords

 private:
  const PropertyBlock& BlockWith(Property property) const;

  Held<Shader> shader_;
  PropertyBlock properties_;
  Keywords keywords_;
  std::map<std::string, std::string> tags_;
  int queue_ = -1;

  struct CachedKeywordBits {
    std::uint64_t bits = 0;
    std::uint32_t ownVersion = 0, globalVersion = 0;  // versions of the keywords from which `bits` was computed
    bool isKnown = false;
  };
  mutable CachedKeywordBits cachedKeywordBits_;
};

}  // namespace engine
