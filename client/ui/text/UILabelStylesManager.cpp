/*
 * Reads named label styles from a configured list and applies them to labels or compares them with
 * labels. A style consists mostly of optional parts: a part that the data leaves out stays unset,
 * Apply then leaves that property of the label alone, and MatchesStyle ignores it. The first
 * manager created becomes the shared one, and labels reach it through the toolkit's `applyStyle`
 * hook.
 */
#include "client/ui/text/UILabelStylesManager.h"

#include "client/assets/Assets.h"
#include "client/core/data/Dot.h"
#include "client/core/data/Serialization.h"
#include "client/ui/text/ConfigList.h"
#include "client/ui/text/UIColorLookupTable.h"
#include "engine/core/Entry.h"
#include "engine/core/Find.h"

namespace Hux::UI {

REGISTER_CLASS(UILabelStylesManager, engine::Component);

using engine::Color;
using engine::Json;
using engine::Vector2;
using toolkit::Label;

// ---- Reading

template <class T>
static std::optional<T> ReadOptional(std::string_view name, const Json& data) {
  T value{};
  // An empty result keeps a missing value apart from one that equals the default.
  return Serialization::Deserialize(name, data, value) ? std::optional(value) : std::nullopt;
}

// Returns the first member of the enumeration for unknown names.
template <class E>
static E ReadMember(std::string_view name, const Json& data) {
  return engine::ParseEnum<E>(data[name].Text()).value_or(E());
}

// Problems with the font are only logged, and the other properties are still read.
// RefreshStyleData later drops the style if it is not valid.
LabelStyleData::LabelStyleData(const Json& data) : StyleName(Dot::String("styleName", data)) {
  const std::string path = Dot::String("fontAsset", data);
  if (path.empty()) {
    engine::log::Error("UILabelStylesManager.LabelStyleData Style named '{}' has no 'fontAsset' property.", StyleName);
  } else if (const auto* font = Assets::Load<engine::SceneObject>(path); !font) {
    engine::log::Error("UILabelStylesManager.LabelStyleData Could not find asset at path: '{}'", path);
  } else {
    CustomFont = font->Get<toolkit::LabelCustomFont>();
    FontSelector = font->Get<toolkit::LabelFontSelector>();
    if (!IsValid()) engine::log::Error("UILabelStylesManager.LabelStyleData No font component at path: '{}'", path);
  }

  // -1 stands for a missing size, which leaves FontSize unset.
  if (const int size = Dot::Integer("fontSize", data, -1); size != -1) FontSize = size;
  // Asks for the key first, because ReadMember gives a member even for unknown names, and a style
  // without this key would then override the label's font style.
  if (data.Has("fontStyle")) FontStyle = ReadMember<toolkit::FontStyle>("fontStyle", data);
  FontColor = ReadOptional<Color>("fontColor", data);
  for (const Json& color : data["gradientColors"].Items()) {
    // The entry is added before it is read, so an unreadable color still takes its place and the
    // next ones keep their index: 0 is the top, 1 the bottom.
    Serialization::Deserialize(color, GradientColors.emplace_back());
  }
  const Json& effect = data["effect"];
  if (!effect.IsTable()) return;
  // Once there is an effect table, the effect style is set, with the first member for an unknown
  // name. Color and offset may still stay unset.
  FontEffectStyle = ReadMember<Label::Effect>("style", effect);
  FontEffectColor = ReadOptional<Color>("color", effect);
  FontEffectOffset = ReadOptional<Vector2>("offset", effect);
}

Json LabelStyleData::Serialize() const {
  engine::log::Error(
      "LabelStyleData.Serialize method is not available outside of the editor, because it needs the asset database.");
  return Json::Table();
}

std::string LabelStyleData::GetFontAssetPath() const {
  engine::log::Error("UILabelStylesManager > GetFontAssetPath is not supported outside of the editor.");
  return {};
}

// ---- The styles

static engine::Ref<UILabelStylesManager> stylesManager;

UILabelStylesManager* UILabelStylesManager::Instance() { return stylesManager.Get(); }

void UILabelStylesManager::OnCreate() {
  // A second manager is reported, loads no styles and does not replace the first.
  if (stylesManager) {
    engine::log::Error("UILabelStylesManager > Only one instance should be created.");
    return;
  }
  stylesManager = this;
  RefreshStyleData();
}

void UILabelStylesManager::RefreshStyleData() {
  const auto styles = ReadConfigList("UILabelStylesManager", Config.LabelStylesConfigPath);
  // Returns before clearing, so a failed read keeps the old styles. A successful one also removes
  // styles added with SetLabelStyle.
  if (!styles) return;
  _styles.clear();
  for (const Json& data : *styles) {
    LabelStyleData style(data);
    if (style.IsValid()) SetLabelStyle(std::move(style));
  }
}

const LabelStyleData* UILabelStylesManager::GetLabelStyle(std::string_view labelStyleName) const {
  return engine::FindByKey(_styles, labelStyleName);
}

void UILabelStylesManager::SetLabelStyle(LabelStyleData labelStyle) {
  // The key is copied first, because the style itself is moved in the next call. If a name occurs
  // twice, the later style wins.
  std::string name = labelStyle.StyleName;
  _styles.insert_or_assign(std::move(name), std::move(labelStyle));
}

std::vector<std::string> UILabelStylesManager::GetLabelStyleNames() const {
  std::vector<std::string> names;
  for (const auto& [name, style] : _styles) names.push_back(name);
  return names;
}

// Logs an error for each style, because LabelStyleData::Serialize does, and gives a list of empty
// tables.
Json UILabelStylesManager::Serialize() const {
  std::vector<Json> list;
  for (const auto& [name, style] : _styles) list.push_back(style.Serialize());
  return Json::List(std::move(list));
}

// ---- Labels

bool UILabelStylesManager::Apply(Label& label, std::string_view labelStyleName) const {
  const LabelStyleData* style = labelStyleName.empty() ? nullptr : GetLabelStyle(labelStyleName);
  if (!style) return false;
  // A font asset may have both components, in which case the custom font wins. MatchesStyle
  // follows the same order.
  if (style->CustomFont) {
    label.SetCustomFont(style->CustomFont);
  } else if (style->FontSelector) {
    label.SetSelectorFont(style->FontSelector);
  }
  if (style->FontStyle) label.SetFontStyle(*style->FontStyle);
  if (style->FontColor) label.SetColor(*style->FontColor);
  // A gradient needs two colors, and further ones are ignored. With fewer, the label keeps the
  // gradient settings it has, so what an earlier style set can remain.
  if (style->GradientColors.size() >= 2) {
    label.SetGradient(true);
    label.SetGradientTop(style->GradientColors[0]);
    label.SetGradientBottom(style->GradientColors[1]);
  }
  if (style->FontSize) label.SetFontSize(*style->FontSize);
  if (style->FontEffectStyle) label.SetEffect(*style->FontEffectStyle);
  if (style->FontEffectColor) label.SetEffectColor(*style->FontEffectColor);
  if (style->FontEffectOffset) label.SetEffectDistance(*style->FontEffectOffset);
  return true;
}

bool UILabelStylesManager::MatchesStyle(const Label& label, std::string_view labelStyleName) const {
  const LabelStyleData* style = labelStyleName.empty() ? nullptr : GetLabelStyle(labelStyleName);
  if (!style) return false;
  // Colors are compared with a tolerance, while fonts, sizes and enumerations must be equal.
  const auto matchesColor = [](const std::optional<Color>& wanted, const Color& color) {
    return !wanted || CheckColorsMatch(*wanted, color);
  };
  const auto matches = [](const auto& wanted, const auto& value) { return !wanted || *wanted == value; };
  const std::vector<Color>& gradient = style->GradientColors;
  // An unset offset falls back to the label's own, which makes the difference zero. Otherwise each
  // axis may be off by up to 0.5: a wanted 1 matches 1.4 but not 1.6.
  const Vector2 difference = label.EffectDistance() - style->FontEffectOffset.value_or(label.EffectDistance());
  // The selector is compared only if the style has no custom font, because Apply would not have
  // set it otherwise.
  return (!style->CustomFont || style->CustomFont == label.CustomFont()) &&
         (!style->FontSelector || style->CustomFont || style->FontSelector == label.SelectorFont()) &&
         matches(style->FontStyle, label.GetFontStyle()) && matchesColor(style->FontColor, label.GetColor()) &&
         (gradient.size() < 2 ||
          (matchesColor(gradient[0], label.GradientTop()) && matchesColor(gradient[1], label.GradientBottom()))) &&
         matches(style->FontSize, label.FontSize()) && matches(style->FontEffectStyle, label.GetEffect()) &&
         matchesColor(style->FontEffectColor, label.EffectColor()) && std::abs(difference.x) <= 0.5f &&
         std::abs(difference.y) <= 0.5f;
}

bool UILabelStylesManager::CheckColorsMatch(const Color& c1, const Color& c2) {
  // Uses the default of comparing alpha too, since Apply sets the color of a style with its alpha.
  return UIColorLookupTable::CheckColorsMatch(c1, c2);
}

static const engine::AtStart provideStyles([] {
  toolkit::textHooks.applyStyle = [](Label& label, const std::string& styleName) {
    // The manager is looked up at each call, so the hook can be installed before there is one.
    // Until then it returns false, as for an unknown style.
    return stylesManager && stylesManager->Apply(label, styleName);
  };
});

}  // namespace Hux::UI
