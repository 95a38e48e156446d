/*
 * Keeps the named colors of the user interface and gives them to widgets. The first component
 * created becomes the shared instance and fills its map from the configured list. Widgets reach it
 * through a function installed in the toolkit, which looks up the name, applies the color and logs
 * an error if that fails.
 */
#include "client/ui/text/UIColorLookupTable.h"

#include <cmath>

#include "client/core/data/Dot.h"
#include "client/core/data/Serialization.h"
#include "client/ui/text/ConfigList.h"
#include "client/ui/widgets/UIUtils.h"
#include "engine/core/Entry.h"
#include "engine/core/Find.h"
#include "toolkit/core/Widget.h"

namespace Hux::UI {

REGISTER_CLASS(UIColorLookupTable, engine::Component);

using engine::Color;
using toolkit::Widget;

ColorData::ColorData(const engine::Json& data)
    : Name(Dot::String(NameTag, data)), ChangesAlpha(Dot::Bool(ChangesAlphaTag, data)) {
  Serialization::Deserialize(ColorTag, data, Color);
}

// ---- The table

static engine::Ref<UIColorLookupTable> colorTable;

UIColorLookupTable* UIColorLookupTable::Instance() { return colorTable.Get(); }

void UIColorLookupTable::OnCreate() {
  // A second table is reported and stays empty, and the first remains the shared one.
  if (colorTable) {
    engine::log::Error("UIColorLookupTable > Only one instance should be created.");
    return;
  }
  colorTable = this;
  RefreshData();
}

void UIColorLookupTable::RefreshData() {
  const auto entries = ReadConfigList("UIColorLookupTable", Config.ColorLookupConfigPath);
  // The old colors are cleared only after the list was read. A successful read also drops colors
  // that were added with SetColorData.
  if (!entries) return;
  _styles.clear();
  for (const engine::Json& entry : *entries) SetColorData(ColorData(entry));
}

const ColorData* UIColorLookupTable::GetColorData(std::string_view colorName) const {
  return engine::FindByKey(_styles, colorName);
}

void UIColorLookupTable::SetColorData(ColorData entry) {
  // Copied, because `entry` is moved in the same call that needs the key. A repeated name replaces
  // the earlier color.
  std::string name = entry.Name;
  _styles.insert_or_assign(std::move(name), std::move(entry));
}

std::vector<std::string> UIColorLookupTable::GetColorEntryNames() const {
  std::vector<std::string> names;
  for (const auto& [name, entry] : _styles) names.push_back(name);
  return names;
}

engine::Json UIColorLookupTable::Serialize() const {
  std::vector<engine::Json> list;
  for (const auto& [name, entry] : _styles) list.push_back(entry.Serialize());
  return engine::Json::List(std::move(list));
}

// ---- Widgets

bool UIColorLookupTable::Apply(Widget* widget, std::string_view colorLookupName) const {
  const ColorData* entry = colorLookupName.empty() ? nullptr : GetColorData(colorLookupName);
  if (!widget || !entry) return false;
  Color color = entry->Color;
  // Keeps a half-transparent widget half transparent, unless the entry sets alpha too.
  if (!entry->ChangesAlpha) color.a = widget->Alpha();
  widget->SetColor(color);
  return true;
}

bool UIColorLookupTable::CheckMatches(const Widget& widget, std::string_view colorLookupName) const {
  const ColorData* entry = colorLookupName.empty() ? nullptr : GetColorData(colorLookupName);
  // Alpha counts only if the entry sets it, so a widget matches right after Apply.
  return entry && CheckColorsMatch(entry->Color, widget.GetColor(), entry->ChangesAlpha);
}

bool UIColorLookupTable::CheckColorsMatch(const Color& c1, const Color& c2, bool matchAlpha) {
  // The tolerance is about half a step of an 8-bit channel. 51/255 and 52/255 differ by about
  // 0.0039, more than 0.00195, so neighboring values still count as different.
  const auto isSame = [](float a, float b) { return std::abs(a - b) <= 1.0f / 512; };
  return isSame(c1.r, c2.r) && isSame(c1.g, c2.g) && isSame(c1.b, c2.b) && (!matchAlpha || isSame(c1.a, c2.a));
}

static void ApplyNamedColor(Widget& widget) {
  const std::string& name = widget.ColorLookupName();
  // An empty name means that no named color is wanted, so it is not an error. A missing table is
  // one, just like an unknown name.
  if (name.empty() || (colorTable && colorTable->Apply(&widget, name))) return;
  engine::log::Error("Widget > '{}' > Could not find color lookup entry called '{}'",
                     UIUtils::GetFullName(&widget.Owner()), name);
}
// Needs no table yet, because ApplyNamedColor looks for it at each call.
static const engine::AtStart provideColors([] { Widget::applyNamedColor = ApplyNamedColor; });

}  // namespace Hux::UI
