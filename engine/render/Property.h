#pragma once

#include <concepts>
#include <cstdint>
#include <span>
#include <string_view>
#include <vector>

#include "engine/core/Math.h"
#include "engine/core/Saturate.h"
#include "engine/render/Texture.h"

namespace engine {

// The name of a shader's input, stored as an id that is constant while the program runs. Code that often sets the same
// input caches its id:
//
//   static const int fade = Property("_Fade").Id();
//   material->SetFloat(fade, 0.5f);
class Property {
 public:
  template <std::convertible_to<std::string_view> Text>
  Property(const Text& name) : id_(FindOrAdd(name)) {}
  Property(int id) : id_(id) {}

  int Id() const { return id_; }
  std::string_view Name() const;
  Property ScaleAndOffset() const;  // "_MainTex_ST" for the texture "_MainTex"

 private:
  static int FindOrAdd(std::string_view name);
  int id_;
};

// Values for the inputs of shaders. Floats, integers and colors are all stored as vectors, so a value can be read as
// any of these types. Properties that are not set read as 0 or null.
class PropertyBlock {
 public:
  void SetFloat(Property property, float value) { SetVector(property, {value, 0, 0, 0}); }
  void SetInt(Property property, int value) { SetFloat(property, static_cast<float>(value)); }
  void SetColor(Property property, const Color& color) { SetVector(property, {color.r, color.g, color.b, color.a}); }
  void SetVector(Property property, const Vector4& value) { SetVectors(property, {&value, 1}); }
  void SetVectors(Property property, std::span<const Vector4> values);
  void SetMatrix(Property property, const Matrix& matrix) { SetVectors(property, {&matrix[0], 4}); }
  void SetTexture(Property property, const Ref<Texture>& texture);

  float GetFloat(Property property) const { return GetVector(property).x; }
  int GetInt(Property property) const { return Saturate<int>(GetFloat(property)); }
  Color GetColor(Property property) const;
  Vector4 GetVector(Property property) const;
  std::span<const Vector4> GetVectors(Property property) const;
  Texture* GetTexture(Property property) const;

  bool Has(Property property) const;
  bool IsEmpty() const { return ranges_.empty() && textures_.empty(); }
  void Clear();

  std::uint32_t Version() const { return version_; }  // changes with each modification; copies keep the version

 private:
  struct ValueRange {  // range of a property's values in values_
    int id;
    std::uint32_t start, count;
  };
  struct TextureEntry {
    int id;
    Held<Texture> texture;
  };

  std::vector<ValueRange> ranges_;  // sorted by id; values_ has the same order
  std::vector<Vector4> values_;
  std::vector<TextureEntry> textures_;  // sorted by id
  std::uint32_t version_ = 0;
};

}  // namespace engine
