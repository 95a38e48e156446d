#pragma once

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Json.h"
#include "engine/core/Math.h"
#include "engine/scene/Component.h"

namespace toolkit {
class Widget;
}

namespace Hux::UI {

struct ColorData {
  static constexpr std::string_view NameTag = "n", ColorTag = "c", ChangesAlphaTag = "a";

  ColorData() = default;
  explicit ColorData(const engine::Json& data);
  engine::Json Serialize() const { return engine::Json::Table(); }  // an empty table: the game does not write colors

  std::string Name;
  engine::Color Color;
  bool ChangesAlpha = false;  // false: widgets keep their alpha
};

struct UIColorLookupTableConfig {
  std::string ColorLookupConfigPath = "UI/uiColorLookupTable";
};

// The colors of the user interface, by name. A widget whose `colorLookupName` is one of these names takes that color
// when it starts, and whenever the name changes.
class UIColorLookupTable : public engine::Component {
 public:
  static UIColorLookupTable* Instance();  // null until there is one
  static inline UIColorLookupTableConfig Config;

  void RefreshData();  // reads the file again; a broken file changes nothing
  const ColorData* GetColorData(std::string_view colorName) const;  // null if there is no such color
  void SetColorData(ColorData entry);
  std::vector<std::string> GetColorEntryNames() const;
  bool LabelStyleExists(std::string_view labelStyleName) const {  // whether there is a color of that name
    return GetColorData(labelStyleName) != nullptr;
  }
  engine::Json Serialize() const;  // a list of all colors

  // Returns false, and changes nothing, if there is no color of that name.
  bool Apply(toolkit::Widget* widget, std::string_view colorLookupName) const;
  bool CheckMatches(const toolkit::Widget& widget, std::string_view colorLookupName) const;
  // Compares two colors, ignoring differences that are lost when a channel is stored in 8 bits.
  static bool CheckColorsMatch(const engine::Color& c1, const engine::Color& c2, bool matchAlpha = true);

 protected:
  void OnCreate() override;

 private:
  std::map<std::string, ColorData, std::less<>> _styles;
};

}  // namespace Hux::UI
