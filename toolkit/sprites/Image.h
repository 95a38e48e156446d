#pragma once

#include "toolkit/core/Widget.h"
#include "toolkit/sprites/Flip.h"

namespace toolkit {

// What sprites and textures have in common: they can be mirrored, drawn with another shader, and shown in part.
class Image : public Widget {
 public:
  Flip GetFlip() const { return flip_; }
  void SetFlip(Flip flip) { SetAndRedraw(flip_, flip); }
  // Null: the default shader of its class.
  virtual void SetShader(const Held<Shader>& shader) { SetAndRedraw(shader_, shader); }
  const Held<Shader>& OwnShader() const { return shader_; }
  Shader* GetShader() const override { return shader_ ? shader_.Get() : Widget::GetShader(); }

  // ---- Fill
  // Horizontal fills from the left, Vertical from the bottom, and Radial360 clockwise from the top.
  enum class FillDirection { Horizontal, Vertical, Radial360 };
  float FillAmount() const { return fillAmount_; }  // the visible fraction
  void SetFillAmount(float amount) { SetAndRedraw(fillAmount_, engine::Clamp01(amount)); }
  FillDirection GetFillDirection() const { return fillDirection_; }
  void SetFillDirection(FillDirection direction) { SetAndRedraw(fillDirection_, direction); }
  bool IsFillInverted() const { return isFillInverted_; }  // starts at the opposite side, or goes counterclockwise
  void SetFillInverted(bool inverted) { SetAndRedraw(isFillInverted_, inverted); }

  void Remember(engine::InitialState& initialState) override;

  static void describe(auto& type) {
    type.prop("flip", &Image::GetFlip, &Image::SetFlip);
    type.prop("shader", &Image::OwnShader, &Image::SetShader);
    type.prop("fillAmount", &Image::FillAmount, &Image::SetFillAmount);
    type.prop("fillDirection", &Image::GetFillDirection, &Image::SetFillDirection);
    type.prop("invertFill", &Image::IsFillInverted, &Image::SetFillInverted);
  }

 protected:
  Vector4 Flipped(const Vector4& uv) const;
  // Adds the filled part of the rectangle, with the matching part of the picture.
  void AddFilled(Geometry& to, const Vector4& rectangle, const Vector4& uv, const Color& color) const;

 private:
  void AddRadial(Geometry& to, const Vector4& rectangle, const Vector4& uv, const Color& color) const;

  Flip flip_ = Flip::Nothing;
  Held<Shader> shader_;
  float fillAmount_ = 1;
  FillDirection fillDirection_ = FillDirection::Horizontal;
  bool isFillInverted_ = false;
};

}  // namespace toolkit
