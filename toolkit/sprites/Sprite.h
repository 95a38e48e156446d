#pragma once

#include <optional>
#include <string>

#include "toolkit/sprites/Atlas.h"
#include "toolkit/sprites/Image.h"
#include "toolkit/sprites/MultiSlicedSpriteRuntimeInfo.h"

namespace toolkit {

// Shows a sprite of an atlas. If the atlas has none of that name, it shows the sprite "MISSING" instead, and logs the
// name once. "" and "blank" show nothing.
class Sprite : public Image {
 public:
  enum class Type {
    Simple,  // stretched
    Sliced,  // stretched, except for the sprite's border
    Tiled,   // repeated
    Filled,  // shown in part, as set by FillAmount
  };
  enum class Center { Invisible, Sliced };
  enum class ExtensionType { Standard, Multislice };

  const std::string& SpriteName() const { return spriteName_; }
  void SetSpriteName(const std::string& name) { SetAndRedraw(spriteName_, name); }
  Atlas* GetAtlas() const { return atlas_ ? atlas_.Get() : Atlas::Default(); }
  void SetAtlas(const Ref<Atlas>& atlas) { SetAndRedraw(atlas_, atlas); }
  const SpriteRecord* Record() const;  // null if the atlas has no sprite with that name

  Type GetType() const { return type_; }
  void SetType(Type type) { SetAndRedraw(type_, type); }
  Center CenterType() const { return centerType_; }  // whether the center of a sliced sprite is shown
  void SetCenterType(Center center) { SetAndRedraw(centerType_, center); }
  Vector4 Border() const;  // in units: left, bottom, right, top

  Material* GetMaterial() const override;
  Texture* MainTexture() const override;
  void Fill(Geometry& to) override;

  // ---- Multi-sliced sprites, which stretch in several places
  ExtensionType GetExtensionType() const { return extensionType_; }
  void SetExtensionType(ExtensionType type);
  Hux::UI::MultiSlicedSpriteRuntimeInfo* MultiSliceInfo() {
    return mMultiSliceInfoIsValid ? &multiSliceInfo_ : nullptr;
  }
  void SetMultiSliceInfo(std::optional<Hux::UI::MultiSlicedSpriteRuntimeInfo> info);
  void SetDimensions(int width, int height) override;
  bool FitToContent(bool width, bool height) override;  // returns false for sprites with a border or slices

  void Remember(engine::InitialState& initialState) override;

  static void describe(auto& type) {
    type.prop("spriteName", &Sprite::SpriteName, &Sprite::SetSpriteName).main();
    type.prop("atlas", &Sprite::OwnAtlas, &Sprite::SetAtlas);
    type.prop("type", &Sprite::GetType, &Sprite::SetType);
    type.prop("centerType", &Sprite::CenterType, &Sprite::SetCenterType);
    type.prop("extensionType", &Sprite::GetExtensionType, &Sprite::SetExtensionType);
  }

 protected:
  Color FillColor() const;  // premultiplied by alpha if the atlas is
  void FillSimple(Geometry& to, const SpriteRecord& record) const;
  void FillSliced(Geometry& to, const SpriteRecord& record) const;

 private:
  const Ref<Atlas>& OwnAtlas() const { return atlas_; }
  const SpriteRecord* ShownRecord() const;
  Vector4 OuterUv(const SpriteRecord& record) const;
  void FillTiled(Geometry& to, const SpriteRecord& record) const;
  void FillMultiSliced(Geometry& to, const SpriteRecord& record);
  bool IsMultiSliced(const SpriteRecord* record) const;
  // Returns the slice sizes of this widget. They are set up on first use, and when the sprite has changed.
  Hux::UI::MultiSlicedSpriteRuntimeInfo& ValidateMultiSlice(const SpriteRecord& record);

  std::string spriteName_;
  Ref<Atlas> atlas_;
  Type type_ = Type::Sliced;
  Center centerType_ = Center::Sliced;
  ExtensionType extensionType_ = ExtensionType::Standard;
  Hux::UI::MultiSlicedSpriteRuntimeInfo multiSliceInfo_;
  bool mMultiSliceInfoIsValid = false;
};

}  // namespace toolkit
