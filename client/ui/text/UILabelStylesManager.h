#pragma once

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"
#include "toolkit/text/Label.h"

namespace Hux::UI {

// The look of one kind of label. Absent values leave the label's own unchanged.
struct LabelStyleData {
  LabelStyleData() = default;
  explicit LabelStyleData(const engine::Json& data);
  bool IsValid() const { return CustomFont || FontSelector; }
  engine::Json Serialize() const;        // not supported: logs an error, and returns an empty table
  std::string GetFontAssetPath() const;  // not supported: logs an error, and returns an empty string

  std::string StyleName;
  engine::Ref<toolkit::LabelCustomFont> CustomFont;      // chooses the font, and may replace the spacing
  engine::Ref<toolkit::LabelFontSelector> FontSelector;  // chooses the font; ignored if CustomFont is set
  std::optional<int> FontSize;
  std::optional<toolkit::FontStyle> FontStyle;
  std::optional<engine::Color> FontColor;
  std::vector<engine::Color> GradientColors;  // top and bottom; a single color is ignored
  std::optional<toolkit::Label::Effect> FontEffectStyle;
  std::optional<engine::Color> FontEffectColor;
  std::optional<engine::Vector2> FontEffectOffset;
};

struct UILabelStylesManagerConfig {
  std::string LabelStylesConfigPath = "UI/uiLabelStylesConfig";
};

// The styles of labels, by name. A label whose `labelStyleName` is one of these names takes that style when it starts,
// and whenever the name changes. The color of a style replaces the label's own, even one from UIColorLookupTable.
class UILabelStylesManager : public engine::Component {
 public:
  static UILabelStylesManager* Instance();  // null until there is one
  static inline UILabelStylesManagerConfig Config;

  void RefreshStyleData();  // reads the file again; a broken file changes nothing
  bool LabelStyleExists(std::string_view labelStyleName) const { return GetLabelStyle(labelStyleName) != nullptr; }
  const LabelStyleData* GetLabelStyle(std::string_view labelStyleName) const;  // null if there is no such style
  void SetLabelStyle(LabelStyleData labelStyle);
  std::vector<std::string> GetLabelStyleNames() const;
  engine::Json Serialize() const;  // a list of all styles

  // Returns false, and changes nothing, if there is no style of that name.
  bool Apply(toolkit::Label& label, std::string_view labelStyleName) const;
  bool MatchesStyle(const toolkit::Label& label, std::string_view labelStyleName) const;
  static bool CheckColorsMatch(const engine::Color& c1, const engine::Color& c2);  // like UIColorLookupTable

 protected:
  void OnCreate() override;

 private:
  std::map<std::string, LabelStyleData, std::less<>> _styles;
};

}  // namespace Hux::UI
