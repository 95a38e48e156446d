/*
 * Turns a text and its settings into the geometry of a label. Setters store a value and either
 * invalidate the layout or just ask for a redraw. UpdateLayout then loads the settings into the
 * shared measurer, wraps the text at smaller and smaller sizes if it has to shrink, and lays out
 * the result; labels that take the size of their text are resized in the same step. Fill prints
 * that layout with glyphs from the atlas and adds the shadow or outline. Until Start has run, most
 * changes only mark the layout as outdated.
 */
#include "toolkit/text/Label.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <tuple>

#include "engine/core/Text.h"
#include "engine/scene/World.h"
#include "toolkit/core/Panel.h"
#include "toolkit/text/LabelConfig.h"

namespace toolkit {

REGISTER_CLASS(LabelFontSelector, Component);
REGISTER_CLASS(LabelCustomFont, Component);
REGISTER_CLASS(Label, Widget);

constexpr int kUnlimited = 1000000;  // in units; the space for text that determines the size of its label

// ---- Text

bool Label::IsIdentifier(std::string_view text) const {
  // Outside a scene, an identifier stays as it is, and Start translates it later.
  return text.starts_with("ID_") && mEnableLocalization && textHooks.localize && Owner().GetScene();
}

void Label::SetText(std::string_view text) {
  // Declared out here because `text` refers to it until the end of the method.
  std::string localized;
  if (IsIdentifier(text)) {
    localized = textHooks.localize(text);
    if (const BitmapFont* font = GetBitmapFont(); font && font->isUpperCaseOnly) localized = engine::ToUpper(localized);
    text = localized;
  }
  if (text == text_) return;
  text_ = text;
  rightToLeftCache.reset();
  InvalidateLayout();
  // InvalidateLayout does this only after Start. Here the size is also updated before it, so that
  // a caller can read it at once.
  if (TakesSizeOfText() && Owner().GetScene()) UpdateLayout();
}

void Label::RefreshAll() {
  std::vector<Label*> labels;
  for (const SceneObject* object : engine::World::Instance().AllObjects(engine::Inactive::Included)) {
    object->AppendAll(labels);
  }
  for (Label* label : labels) {
    // Passes a copy, because SetText overwrites text_ while its argument is still a view.
    if (label->IsIdentifier(label->text_)) label->SetText(std::string(label->text_));
    // Also needed where the text is unchanged, since the hooks may now choose another font,
    // direction or line breaks.
    label->InvalidateLayout();
  }
}

bool Label::IsRightToLeft() const { return textHooks.isRightToLeft && textHooks.isRightToLeft(); }

// ---- Fonts

BitmapFont* Label::GetBitmapFont() const {
  if (BitmapFont* font = selectorFont_ ? selectorFont_->SelectedFont() : nullptr) return font;
  if (customFont_ && customFont_->IsBitmap()) return customFont_->GetBitmapFont();
  return bitmapFont_.Get();
}

TrueTypeFont* Label::GetTrueTypeFont() const {
  if (trueTypeFont_) return trueTypeFont_.Get();
  if (TrueTypeFont* font = selectorFont_ ? selectorFont_->SelectedTrueTypeFont() : nullptr) return font;
  if (customFont_ && customFont_->IsTrueType()) return customFont_->GetTrueTypeFont();
  // A bitmap font ends the search, even if it has no dynamic font. The default is used only if no
  // source is set, so a selector or custom font without a result gives null.
  if (const BitmapFont* font = GetBitmapFont()) return font->dynamicFont.Get();
  return selectorFont_ || customFont_ ? nullptr : TrueTypeFont::Default();
}

template <class Font>
void Label::SetFont(Font& source, const Font& font) {
  // Setting a source that is already null to null therefore leaves the other three alone, for
  // example when properties are applied one by one.
  if (source == font) return;
  const Font newFont = font;  // a copy, because `font` may refer to one of the members below
  bitmapFont_ = nullptr;
  trueTypeFont_ = nullptr;
  selectorFont_ = nullptr;
  customFont_ = nullptr;
  source = newFont;
  InvalidateLayout();
}
void Label::SetBitmapFont(const Ref<BitmapFont>& font) { SetFont(bitmapFont_, font); }
void Label::SetTrueTypeFont(const Held<TrueTypeFont>& font) { SetFont(trueTypeFont_, font); }
void Label::SetSelectorFont(const Ref<LabelFontSelector>& font) { SetFont(selectorFont_, font); }
void Label::SetCustomFont(const Ref<LabelCustomFont>& font) { SetFont(customFont_, font); }

Material* Label::GetMaterial() const {
  if (material_) return material_.Get();
  if (bitmapFont_ && bitmapFont_->material) return bitmapFont_->material.Get();
  if (trueTypeFont_ && trueTypeFont_->material) return trueTypeFont_->material.Get();
  // A selector ends the search even if its material is null.
  if (selectorFont_) return selectorFont_->GetMaterial();
  return customFont_ ? customFont_->GetMaterial() : nullptr;
}

Shader* Label::GetShader() const {
  static const Held<Shader> shader = Shader::Find("HuxG/UI/Text");
  return shader.Get();
}

// ---- Start and style

void Label::Start() {
  if (HasStarted()) return;
  Widget::Start();
  // The style comes after the font size and the text, so it can override them. The material is
  // read after the style, which may change it. isSetUp_ is set last, so that these steps do not
  // each lay out the text through InvalidateLayout.
  if (customFont_ && customFont_->IsBitmap()) SetFontSize(customFont_->BitmapFontSize());
  if (IsIdentifier(text_)) SetText(std::string(text_));
  UpdateStyle();
  const Material* material = GetMaterial();
  if (material && material->GetShader() && engine::ContainsText(material->GetShader()->Name(), "Premultiplied")) {
    premultipliedAlpha = true;
  }
  isSetUp_ = true;
  if (TakesSizeOfText()) UpdateLayout();
}

void Label::Remember(engine::InitialState& initialState) {
  const std::string text = text_;  // may be an identifier, which Start replaces with its text
  Widget::Remember(initialState);
  // Returns references to the members, so the same list serves to copy, compare and restore them.
  // A setting that is missing here is not restored.
  const auto settings = [this] {
    return std::tie(mEnableLocalization, labelStyleName_, bitmapFont_, trueTypeFont_, selectorFont_, customFont_,
                    material_, fontSize_, maxLineCount_, fontStyle_, overflow_, alignment_, effect_, supportsEncoding_,
                    usesEllipsis_, hasGradient_, forceRtLParsing_, spacing_, effectDistance_, effectColor_,
                    gradientTop_, gradientBottom_, minWidth, minHeight);
  };
  // Turns the references into values; without this, the remembered state would change along with
  // the label.
  const auto copy = [](const auto&... values) { return std::tuple(values...); };
  initialState.Add([this, settings, text, values = std::apply(copy, settings()), width = Width(), height = Height()] {
    if (settings() != values) {
      // Bypasses the setters, so the layout is invalidated once for all members. The text follows,
      // because its translation depends on the localization flag and the font restored here.
      settings() = values;
      InvalidateLayout();
    }
    SetText(text);
    SetDimensions(width, height);  // the text that the label has shown since may have changed them
  });
}

void Label::SetLabelStyleName(std::string name) {
  if (name == labelStyleName_) return;
  labelStyleName_ = std::move(name);
  if (Owner().GetScene()) {
    UpdateStyle();
  } else if (textHooks.applyStyle) {
    // Gives the template its true size. A missing style is reported by the template's copies.
    textHooks.applyStyle(*this, labelStyleName_);
  }
}

void Label::UpdateStyle() {
  // The hook is called for an empty name too, but its failure is then not an error.
  if (textHooks.applyStyle && textHooks.applyStyle(*this, labelStyleName_)) return;
  if (labelStyleName_.empty()) return;
  engine::log::Error("Label > '{}' > Could not find style called '{}'", Owner().Path(), labelStyleName_);
}

// ---- Layout

void Label::InvalidateLayout() {
  isLayoutCurrent_ = false;
  MarkAsChanged();
  if (!isSetUp_) return;
  // Comes before NotifyChange, so that listeners find the new size.
  if (TakesSizeOfText()) UpdateLayout();
  NotifyChange();  // the size of the text may have changed, even if the label's has not
}

void Label::SetDimensions(int width, int height) {
  if (width == Width() && height == Height()) return;
  isLayoutCurrent_ = false;  // set before listeners are notified, because they may ask for the layout
  Widget::SetDimensions(width, height);
  // The text has the last word: with ResizeFreely both requested sizes are replaced, with
  // ResizeHeight just the height.
  if (isSetUp_ && TakesSizeOfText()) UpdateLayout();
}

bool Label::FitToContent(bool width, bool height) {
  // ResizeFreely fits the height as well, so the present height becomes the minimum and the label
  // cannot get lower.
  if (width && !height) minHeight = Height();
  overflow_ = width ? Overflow::ResizeFreely : Overflow::ResizeHeight;
  InvalidateLayout();
  // Before Start, InvalidateLayout does not lay out the text, but the caller needs the size now.
  UpdateLayout();
  return true;
}

void Label::LoadSettings(TextMeasurer& measurer) const {
  measurer.font = GetTrueTypeFont();
  measurer.symbols = GetBitmapFont();
  measurer.fontSize = fontSize_;
  measurer.fontStyle = fontStyle_;
  measurer.rectWidth = measurer.regionWidth = overflow_ == Overflow::ResizeFreely ? kUnlimited : Width();
  measurer.rectHeight = measurer.regionHeight = TakesSizeOfText() ? kUnlimited : Height();
  measurer.maxLines = maxLineCount_;
  measurer.spacing = customFont_ && customFont_->Spacing() != Vector2(0) ? customFont_->Spacing() : spacing_;
  measurer.encoding = supportsEncoding_;
  const float pixelSize = textHooks.pixelSize ? textHooks.pixelSize() : 0;
  // Pixels per unit: a pixel size of 0.5 gives 2, which is also the value without a hook.
  measurer.density = pixelSize > 0 ? 1 / pixelSize : 2;
}

void Label::UpdateLayout() {
  if (isLayoutCurrent_) return;
  TextMeasurer& measurer = TextMeasurer::Shared();
  LoadSettings(measurer);
  // Runs once unless the text has to shrink. When it ends, the measurer, finalFontSize_ and
  // wrapped_ all belong to the last size tried, which LayOut relies on.
  for (int size = std::max(fontSize_, 1); size > 0; size = NextFontSize(size)) {
    measurer.fontSize = finalFontSize_ = size;
    Wrap(measurer);
  }
  layout_.LayOut(wrapped_.text, measurer, wrapped_.isVisual);
  density_ = measurer.density;
  isLayoutCurrent_ = true;
  if (!TakesSizeOfText()) return;
  const Vector2 size = glm::ceil(layout_.Size());
  // Calls the base class, because the label's own SetDimensions would invalidate the layout just
  // made. A text of 103.2 x 38.5 gives 104 x 39, unless the minimum is larger.
  Widget::SetDimensions(overflow_ == Overflow::ResizeFreely ? std::max(static_cast<int>(size.x), minWidth) : Width(),
                        std::max(static_cast<int>(size.y), minHeight));
}

void Label::Wrap(TextMeasurer& measurer) {
  wrapped_.widthUsage = wrapped_.heightUsage = 0;
  wrapped_.fits = true;
  wrapped_.isVisual = false;
  const bool isClamped = overflow_ == Overflow::ClampContent;
  if (textHooks.wrapRightToLeft && (forceRtLParsing_ || IsRightToLeft())) {
    textHooks.wrapRightToLeft(*this, wrapped_);
  } else if (textHooks.wrap) {
    textHooks.wrap(text_, {.clampHeight = isClamped, .useEllipsis = isClamped && usesEllipsis_}, wrapped_);
  } else {
    wrapped_.text = text_;
    // The share of the space that is used: 1.25 means a quarter too much. The lower limit of 1
    // avoids dividing by zero in a label without size.
    const Vector2 usage =
        measurer.PrintedSize(text_) / glm::max(Vector2(measurer.rectWidth, measurer.rectHeight), 1.0f);
    wrapped_.widthUsage = usage.x;
    wrapped_.heightUsage = usage.y;
    wrapped_.fits = usage.x <= 1 && usage.y <= 1;
  }
}

int Label::NextFontSize(int size) const {
  if (wrapped_.fits || overflow_ != Overflow::ShrinkContent) return 0;
  // From 20 this tries 18, 16 and so on down to 2. The last size is kept even if the text still
  // does not fit.
  if (labelConfig.ActiveResizeStrategy == ResizeStrategy::DEFAULT_SHRINK) return size >= 3 ? size - 2 : 0;
  int next = size - 1;
  for (const float usage : {wrapped_.widthUsage, wrapped_.heightUsage}) {
    // Jumps close to the size that should fit: 20 with a usage of 1.25 gives 16, and 15 is tried
    // next. A usage below 1 cannot raise the size, because `next` starts at size - 1.
    if (usage > 0) next = std::min(next, static_cast<int>(std::lrint(static_cast<float>(size) / usage)));
  }
  return next >= 2 ? next - 1 : 0;
}

Vector2 Label::TextAlignment() const {
  const Vector2 pivot = PivotOffset();
  switch (alignment_) {
    case Alignment::Automatic: break;
    case Alignment::Left: return {0.0f, pivot.y};
    case Alignment::Center: return {0.5f, pivot.y};
    case Alignment::Right: return {1.0f, pivot.y};
  }
  return pivot;
}

Vector4 Label::PrintedSides() {
  // Must come before Sides, because it may lay out the text and so resize the label.
  const Vector2 size = PrintedSize();
  const Vector2 alignment = TextAlignment();
  const Vector4 box = Sides();
  // In a box from 0 to 100, a centered text 40 wide starts halfway between 0 and 60, at 30.
  const float left = std::nearbyint(glm::mix(box.x, box.z - size.x, alignment.x));
  const float top = std::nearbyint(glm::mix(box.y + size.y, box.w, alignment.y));
  return {left, top - size.y, left + size.x, top};
}

// ---- Drawing

void Label::Fill(Geometry& to) {
  UpdateLayout();
  GlyphAtlas& atlas = GlyphAtlas::Shared();
  // Drops the bands of the previous drawing; the label is passed to Print as the user of the
  // glyphs it shows now.
  atlas.Forget(*this);
  if (Material* material = GetMaterial(); material && material->GetTexture("_MainTex") != atlas.GetTexture()) {
    material->SetTexture("_MainTex", atlas.GetTexture());
  }
  TextLayout::Appearance appearance;
  appearance.box = Sides();
  appearance.alignment = TextAlignment();
  appearance.color = ShownColor();
  if (hasGradient_) {
    appearance.top = gradientTop_;
    appearance.bottom = gradientBottom_;
  }
  appearance.slant = IsRightToLeft() ? -0.1f : 0.1f;
  appearance.density = density_;
  appearance.glyphs = maxVisibleGlyphs_;
  layout_.Print(appearance, to, *this);
  AddEffect(to);
}

// Adds copies of the text behind it, in the color of the effect.
void Label::AddEffect(Geometry& text) const {
  static constexpr std::array<std::array<float, 2>, 8> kDirections{
      {{1, -1}, {-1, 1}, {1, 1}, {-1, -1}, {-1, 0}, {1, 0}, {0, 1}, {0, -1}}};  // the first is the shadow
  std::size_t copies = 0;
  if (effect_ == Effect::Shadow) copies = 1;
  if (effect_ == Effect::Outline) copies = 4;
  if (effect_ == Effect::Outline8) copies = 8;
  // Leaves just the first direction, so the outline becomes a shadow.
  if (effect_ == Effect::Outline8 && labelConfig.DisableOutlineEffects) copies = 1;
  // Counts everything in `text`, so it must hold nothing but this label's glyphs. It is fixed here
  // because the loop appends to the same arrays.
  const std::size_t vertexCount = text.vertices.size();
  for (std::size_t copy = labelConfig.DisableShadowEffects ? 1 : 0; copy < copies; ++copy) {
    const Vector3 offset(kDirections[copy][0] * effectDistance_.x, kDirections[copy][1] * effectDistance_.y, 0);
    for (std::size_t i = 0; i < vertexCount; ++i) {
      text.vertices.push_back(text.vertices[i] + offset);
      text.uvs.push_back(text.uvs[i]);
      // Multiplied by the glyph's alpha, so that the effect fades with the text.
      text.colors.push_back({effectColor_.r, effectColor_.g, effectColor_.b, effectColor_.a * text.colors[i].a});
    }
  }
  const auto putLast = [vertexCount](auto& values) {
    // Moves the original glyphs behind the copies in the arrays, so that they are drawn over them.
    // All three arrays must be rotated alike to stay matched; without copies nothing moves.
    std::rotate(values.begin(), values.begin() + vertexCount, values.end());
  };
  putLast(text.vertices);
  putLast(text.uvs);
  putLast(text.colors);
}

void Label::OnGlyphsLost() {
  // The layout stays valid; only the geometry has to be filled again. That is left for later,
  // because this can be called while another label is requesting glyphs.
  MarkAsChanged();
  if (Panel* panel = GetPanel()) panel->updateOnce = true;
}

}  // namespace toolkit
