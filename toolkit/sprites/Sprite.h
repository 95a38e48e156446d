#pragma once

#include <optional>

#include "toolkit/sprites/Atlas.h"
#include "toolkit/sprites/Image.h"
#include "toolkit/sprites/MultiSlicedSpriteRuntimeInfo.h"

namespace toolkit {

// Shows a sprite of an atlas. One that the atlas lacks shows as its sprite "MISSING", and the log names it once; "" and
// "blank" show nothing.
class Sprite : public Image {
 public:
  enum class Type {
    Simple,  // stretched
    Sliced,  // the same for the middle only, where the sprite has a border
    Tiled,   // repeated
    Filled,  // the part that FillAmount says
  };
  enum class Center { Invisible, Sliced };
  enum class ExtensionType { Standard, Multislice };

  const std::string& SpriteName() const { return spriteName_; }
  void SetSpriteName(const std::string& name) { Show(spriteName_, name); }
  Atlas* GetAtlas() const { return atlas_ ? atlas_.Get() : Atlas::Usual(); }
  void SetAtlas(const Ref<Atlas>& atlas) { Show(atlas_, atlas); }
  const SpriteRecord* Record() const;  // null when the atlas has none of that name

  Type GetType() const { return type_; }
  void SetType(Type type) { Show(type_, type); }
  Center CenterType() const { return centerType_; }  // whether a sliced one has a middle
  void SetCenterType(Center center) { Show(centerType_, center); }
  Vector4 Border() const;  // of the sprite in units: left, bottom, right, top

  Material* GetMaterial() const override;
  Texture* MainTexture() const override;
  void Fill(Geometry& to) override;

  // ---- Sprites that stretch in several places
  ExtensionType GetExtensionType() const { return extensionType_; }
  void SetExtensionType(ExtensionType type);
  Hux::UI::MultiSlicedSpriteRuntimeInfo* MultiSliceInfo() { return mMultiSliceInfoIsValid ? &multiSliceInfo_ : nullptr; }
  void SetMultiSliceInfo(std::optional<Hux::UI::MultiSlicedSpriteRuntimeInfo> info);
  void SetDimensions(int width, int height) override;
  bool FitToContent(bool width, bool height) override;  // of sprites without a border

  void Remember(engine::MadeState& made) override;

  static void describe(auto& type) {
    type.prop("spriteName", &Sprite::SpriteName, &Sprite::SetSpriteName).main();
    type.prop("atlas", &Sprite::OwnAtlas, &Sprite::SetAtlas);
    type.prop("type", &Sprite::GetType, &Sprite::SetType);
    type.prop("centerType", &Sprite::CenterType, &Sprite::SetCenterType);
    type.prop("extensionType", &Sprite::GetExtensionType, &Sprite::SetExtensionType);
  }

 protected:
  Color FillColor() const;  // as the atlas wants it
  void FillSimple(Geometry& to, const SpriteRecord& record) const;
  void FillSliced(Geometry& to, const SpriteRecord& record) const;

 private:
  const Ref<Atlas>& OwnAtlas() const { return atlas_; }
  const SpriteRecord* ShownRecord() const;
  Vector4 OuterUv(const SpriteRecord& record) const;
  void FillTiled(Geometry& to, const SpriteRecord& record) const;
  void FillMultiSliced(Geometry& to, const SpriteRecord& record);
  bool IsMultiSliced(const SpriteRecord* record) const;
  // The slices as they are in this widget, made on first use and whenever another sprite is shown.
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
