#pragma once

#include <climits>
#include <memory>
#include <string>
#include <string_view>

#include "toolkit/core/Widget.h"
#include "toolkit/text/BitmapFont.h"
#include "toolkit/text/GlyphAtlas.h"
#include "toolkit/text/LabelFonts.h"
#include "toolkit/text/TextHooks.h"
#include "toolkit/text/TextLayout.h"
#include "toolkit/text/TrueTypeFont.h"

namespace toolkit {

// Shows a text in any language. Through TextHooks, the game translates it, breaks it into lines and applies styles.
class Label : public Widget, private GlyphAtlas::User {
 public:
  const std::string& Text() const { return text_; }
  void SetText(std::string_view text);  // identifiers, which begin with "ID_", are replaced with their text
  bool mEnableLocalization = true;      // false: identifiers are shown as they are
  // Call this after the language has changed. It updates the fonts and lines of all labels, and translates identifiers
  // that they still show. Texts that are already translated stay as they are.
  static void RefreshAll();
  bool SupportsEncoding() const { return supportsEncoding_; }  // whether markup is applied; Markup.h describes it
  void SetSupportsEncoding(bool on) { SetAndLayOut(supportsEncoding_, on); }

  // ---- Font
  BitmapFont* GetBitmapFont() const;  // the current bitmap font, from any of the sources below; or null
  TrueTypeFont* GetTrueTypeFont() const;
  LabelFontSelector* SelectorFont() const { return selectorFont_.Get(); }
  LabelCustomFont* CustomFont() const { return customFont_.Get(); }
  // The font comes from one of four sources: setting one clears the other three.
  void SetBitmapFont(const Ref<BitmapFont>& font);
  void SetTrueTypeFont(const Held<TrueTypeFont>& font);
  void SetSelectorFont(const Ref<LabelFontSelector>& font);
  void SetCustomFont(const Ref<LabelCustomFont>& font);
  int FontSize() const { return fontSize_; }
  void SetFontSize(int size) { SetAndLayOut(fontSize_, size); }
  int FinalFontSize() {  // the size after shrinking the text until it fits
    UpdateLayout();
    return finalFontSize_;
  }
  FontStyle GetFontStyle() const { return fontStyle_; }
  void SetFontStyle(FontStyle style) { SetAndLayOut(fontStyle_, style); }
  const std::string& LabelStyleName() const { return labelStyleName_; }
  void SetLabelStyleName(std::string name);  // applies the style now, and again in Start

  // ---- Layout
  enum class Overflow { ShrinkContent, ClampContent, ResizeFreely, ResizeHeight };
  Overflow GetOverflow() const { return overflow_; }
  void SetOverflow(Overflow overflow) { SetAndLayOut(overflow_, overflow); }
  bool UsesEllipsis() const { return usesEllipsis_; }  // has no effect: clamped text is only cut
  void SetUsesEllipsis(bool on) { SetAndLayOut(usesEllipsis_, on); }
  const Vector2& Spacing() const { return spacing_; }  // between characters and between lines
  void SetSpacing(const Vector2& spacing) { SetAndLayOut(spacing_, spacing); }
  int MaxLineCount() const { return maxLineCount_; }  // 0: any
  void SetMaxLineCount(int count) { SetAndLayOut(maxLineCount_, count); }
  enum class Alignment { Automatic, Left, Center, Right };
  Alignment GetAlignment() const { return alignment_; }  // Automatic: follows the pivot
  void SetAlignment(Alignment alignment) { SetAndRedraw(alignment_, alignment); }
  int minWidth = 0, minHeight = 0;  // only for labels that take the size of their text
  void SetDimensions(int width, int height) override;
  bool FitToContent(bool width, bool height) override;
  const Vector2& PrintedSize() {  // size of the text as it is shown
    UpdateLayout();
    return layout_.Size();
  }
  Vector4 PrintedSides();               // sides of the text: left, bottom, right, top; left and top are rounded
  Vector2 TextAlignment() const;        // position of the text in the label, from 0, 0 at the bottom left to 1, 1
  const std::string& ProcessedText() {  // the text, broken into lines by line feeds
    UpdateLayout();
    return wrapped_.text;
  }

  // ---- Appearance
  enum class Effect { None, Shadow, Outline, Outline8 };
  Effect GetEffect() const { return effect_; }
  void SetEffect(Effect effect) { SetAndRedraw(effect_, effect); }
  const Color& EffectColor() const { return effectColor_; }
  void SetEffectColor(const Color& color) { SetAndRedraw(effectColor_, color); }
  const Vector2& EffectDistance() const { return effectDistance_; }  // to the right and down
  void SetEffectDistance(const Vector2& distance) { SetAndRedraw(effectDistance_, distance); }
  bool HasGradient() const { return hasGradient_; }  // whether a vertical gradient tints each character
  void SetGradient(bool on) { SetAndRedraw(hasGradient_, on); }
  const Color& GradientTop() const { return gradientTop_; }
  void SetGradientTop(const Color& color) { SetAndRedraw(gradientTop_, color); }
  const Color& GradientBottom() const { return gradientBottom_; }
  void SetGradientBottom(const Color& color) { SetAndRedraw(gradientBottom_, color); }
  Material* GetMaterial() const override;  // null: the default one
  void SetMaterial(const Held<Material>& material) { SetAndRedraw(material_, material); }
  Texture* MainTexture() const override { return GlyphAtlas::Shared().GetTexture(); }
  Shader* GetShader() const override;
  bool premultipliedAlpha = false;  // set in Start if the material's shader needs it
  int GlyphCount() {
    UpdateLayout();
    return layout_.GlyphCount();
  }
  // Shows only the first glyphs, for effects that reveal the text. Lines and size do not change.
  void ShowGlyphs(int count = INT_MAX) { SetAndRedraw(maxVisibleGlyphs_, count); }

  // ---- For the text hooks
  bool ForceRtLParsing() const { return forceRtLParsing_; }  // whether text runs from right to left in every language
  void SetForceRtLParsing(bool on) { SetAndLayOut(forceRtLParsing_, on); }
  std::shared_ptr<void> rightToLeftCache;  // owned by the hooks; cleared when the text changes
  // Copies the label's settings to the measurer.
  void LoadSettings(TextMeasurer& measurer = TextMeasurer::Shared()) const;

  void Start() override;
  void Remember(engine::InitialState& initialState) override;
  void Fill(Geometry& to) override;

  static void describe(auto& type) {
    Fields<&Label::mEnableLocalization>(type);
    type.prop("supportEncoding", &Label::SupportsEncoding, &Label::SetSupportsEncoding);
    type.prop("overflow", &Label::GetOverflow, &Label::SetOverflow);
    type.prop("useEllipsis", &Label::UsesEllipsis, &Label::SetUsesEllipsis);
    type.prop("bitmapFont", &Label::OwnBitmapFont, &Label::SetBitmapFont);
    type.prop("trueTypeFont", &Label::OwnTrueTypeFont, &Label::SetTrueTypeFont);
    type.prop("selectorFont", &Label::OwnSelectorFont, &Label::SetSelectorFont);
    type.prop("customFont", &Label::OwnCustomFont, &Label::SetCustomFont);
    type.prop("fontSize", &Label::FontSize, &Label::SetFontSize);
    type.prop("fontStyle", &Label::GetFontStyle, &Label::SetFontStyle);
    type.prop("labelStyleName", &Label::LabelStyleName, &Label::SetLabelStyleName);
    type.prop("spacing", &Label::Spacing, &Label::SetSpacing);
    type.prop("maxLineCount", &Label::MaxLineCount, &Label::SetMaxLineCount);
    type.prop("alignment", &Label::GetAlignment, &Label::SetAlignment);
    Fields<&Label::minWidth, &Label::minHeight>(type);
    type.prop("effect", &Label::GetEffect, &Label::SetEffect);
    type.prop("effectColor", &Label::EffectColor, &Label::SetEffectColor);
    type.prop("effectDistance", &Label::EffectDistance, &Label::SetEffectDistance);
    type.prop("gradient", &Label::HasGradient, &Label::SetGradient);
    type.prop("gradientTop", &Label::GradientTop, &Label::SetGradientTop);
    type.prop("gradientBottom", &Label::GradientBottom, &Label::SetGradientBottom);
    Fields<&Label::material_>(type);
    type.prop("forceRtLParsing", &Label::ForceRtLParsing, &Label::SetForceRtLParsing);
    type.prop("text", &Label::Text, &Label::SetText).main();
  }

 private:
  template <class T>
  void SetAndLayOut(T& member, const T& value) {
    if (member == value) return;
    member = value;
    InvalidateLayout();
  }
  Ref<BitmapFont> OwnBitmapFont() const { return bitmapFont_; }
  Held<TrueTypeFont> OwnTrueTypeFont() const { return trueTypeFont_; }
  Ref<LabelFontSelector> OwnSelectorFont() const { return selectorFont_; }
  Ref<LabelCustomFont> OwnCustomFont() const { return customFont_; }
  template <class Font>
  void SetFont(Font& source, const Font& font);

  bool TakesSizeOfText() const { return overflow_ == Overflow::ResizeFreely || overflow_ == Overflow::ResizeHeight; }
  bool IsRightToLeft() const;
  bool IsIdentifier(std::string_view text) const;
  void InvalidateLayout();  // has the text laid out again before its next use
  void UpdateLayout();      // lays out the text if anything has changed
  void Wrap(TextMeasurer& measurer);
  int NextFontSize(int size) const;  // the next smaller size to try; 0: none
  void AddEffect(Geometry& text) const;
  void UpdateStyle();
  void OnGlyphsLost() override;

  std::string text_, labelStyleName_;
  Ref<BitmapFont> bitmapFont_;
  Held<TrueTypeFont> trueTypeFont_;
  Ref<LabelFontSelector> selectorFont_;
  Ref<LabelCustomFont> customFont_;
  Held<Material> material_;
  int fontSize_ = 20, maxLineCount_ = 0, maxVisibleGlyphs_ = INT_MAX;
  FontStyle fontStyle_ = FontStyle::Normal;
  Overflow overflow_ = Overflow::ShrinkContent;
  Alignment alignment_ = Alignment::Automatic;
  Effect effect_ = Effect::None;
  bool supportsEncoding_ = true, usesEllipsis_ = false, hasGradient_ = false, forceRtLParsing_ = false;
  Vector2 spacing_{0}, effectDistance_{1};
  Color effectColor_{0, 0, 0, 1}, gradientTop_, gradientBottom_{0.7f, 0.7f, 0.7f, 1};

  WrappedText wrapped_;
  TextLayout layout_;
  int finalFontSize_ = 0;
  float density_ = 2;
  bool isSetUp_ = false;  // true after its start
  bool isLayoutCurrent_ = false;
};

}  // namespace toolkit
