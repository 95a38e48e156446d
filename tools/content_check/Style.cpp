#include <algorithm>
#include <set>
#include <span>

#include "engine/core/Text.h"
#include "tools/content_check/Checks.h"

using engine::Json;

namespace {

using Names = std::set<std::string, std::less<>>;

Json ReadFile(const engine::FileSet& content, const std::string& file) {
  return engine::ReadJson(engine::AsText(content.Read(file))).value;
}

// The names that templates may use, so that all screens look alike.
struct StyleGuide {
  Names sprites, colors, styles;
  std::set<std::int64_t> sizes;  // font sizes

  // The tables stay in local variables because Items refers to data inside them, which must
  // outlive the loops.
  StyleGuide(const engine::FileSet& content) : sprites(DrawnSprites(content)) {
    const Json colorTable = ReadFile(content, "text/UI/uiColorLookupTable.json");
    for (const Json& color : colorTable.Items()) colors.emplace(color["n"].Text());
    const Json styleTable = ReadFile(content, "text/UI/uiLabelStylesConfig.json");
    for (const Json& style : styleTable.Items()) {
      styles.emplace(style["styleName"].Text());
      sizes.insert(style["fontSize"].Integer());
    }
  }
};

// Checks one template, node by node.
class StyleCheck {
 public:
  StyleCheck(const StyleGuide& styleGuide, std::string_view file, Report& report)
      : styleGuide_(styleGuide), file_(file), report_(report) {}

  // An empty style name or a fontSize of 0 counts as not set and is skipped. The path is "" for
  // the root and "/a/b" for the kid b of its kid a.
  void Check(const Json& node, const std::string& path) const {
    CheckColor(node["color"], path);
    if (const std::string_view style = node["style"].Text(); !style.empty() && !styleGuide_.styles.contains(style)) {
      Error(path, "unknown style \"{}\"", style);
    }
    if (const std::int64_t size = node["Label"]["fontSize"].Integer(); size && !styleGuide_.sizes.contains(size)) {
      Error(path, "no style has the fontSize {}", size);
    }
    const Json& sprite = node["Sprite"];
    // A sprite is either a table with a spriteName and an atlas, or the name itself.
    CheckSprite(sprite.IsTable() ? sprite["spriteName"] : sprite, sprite["atlas"].Text(), path);
    for (const char* state : {"hover", "pressed", "disabled"}) CheckSprite(node["Button"][state], {}, path);
    for (const auto& [name, kid] : node["kids"].Members()) Check(kid, fmt::format("{}/{}", path, name));
  }

 private:
  template <class... Args>
  void Error(const std::string& path, fmt::format_string<Args...> text, Args&&... args) const {
    report_.Error("{}: {}: {}", file_, path.empty() ? "/" : path, fmt::format(text, std::forward<Args>(args)...));
  }

  // Allows grays, which only make something lighter, darker or fainter, and the pale color of most texts. Any other
  // color has a meaning, so it needs a name.
  void CheckColor(const Json& color, const std::string& path) const {
    // A color is a name, a list that begins with a name, or a list of numbers. For example, [0.5,
    // 0.5, 0.5, 0.3] passes as a gray, but [0.5, 0.5, 0.6] is reported.
    const std::span<const Json> parts = color.Items();
    if (const Json& name = parts.empty() ? color : parts[0]; name.IsText()) {
      if (!styleGuide_.colors.contains(name.Text())) Error(path, "unknown color {}", name.ToText());
    } else if (parts.size() >= 3 && (parts[0] != parts[1] || parts[1] != parts[2]) && !IsOfText(parts)) {
      Error(path, "the color {} must be named in the table of colors", color.ToText());
    }
  }

  // Needs at least three items, which the caller checks first. A fourth one is ignored.
  static bool IsOfText(std::span<const Json> color) {
    static const Json text = Json::List({0.91, 0.94, 0.96});
    return std::ranges::equal(color.first(3), text.Items());
  }

  void CheckSprite(const Json& sprite, std::string_view atlas, const std::string& path) const {
    const std::string_view name = sprite.Text();
    // Only the last part of the atlas counts: "a/b" gives the prefix "b/". Without a slash, rfind
    // returns npos, and adding 1 wraps it to 0, so the whole name is kept.
    const std::string prefix = atlas.empty() ? "" : fmt::format("{}/", atlas.substr(atlas.rfind('/') + 1));
    if (!name.empty() && !styleGuide_.sprites.contains(prefix + std::string(name))) {
      Error(path, "unknown sprite \"{}{}\"", prefix, name);
    }
  }

  // Both the guide and the text behind file_ must outlive this object.
  const StyleGuide& styleGuide_;
  const std::string_view file_;
  Report& report_;
};

}  // namespace

std::set<std::string, std::less<>> DrawnSprites(const engine::FileSet& content) {
  Names sprites;
  for (const std::string& file : content.List()) {
    if (!file.starts_with("sprites/")) continue;
    // For "sprites/icons/gold.svg", end is 14 and start is 8, so the atlas is "icons/" and the
    // name is "gold". The prefix tested above ensures that end is at least 8, so end - 2 cannot
    // wrap.
    const std::size_t end = file.rfind('/') + 1;
    const std::size_t start = file.rfind('/', end - 2) + 1;
    const std::string atlas = file.substr(start, end - start);
    // Adds the name both with and without its atlas, since templates may leave out the atlas.
    const auto add = [&](std::string_view name) { sprites.insert({std::string(name), atlas + std::string(name)}); };
    if (file.ends_with(".svg")) add(std::string_view(file).substr(end, file.size() - end - 4));
    if (!file.ends_with("/atlas.json")) continue;
    const Json settings = ReadFile(content, file);
    // These names have no drawing of their own, but count as sprites of the same atlas.
    for (const auto& [drawing, others] : settings["alike"].Members())
      for (const Json& other : others.Items()) add(other.Text());
  }
  return sprites;
}

void CheckStyle(const engine::FileSet& content, Report& report) {
  const StyleGuide styleGuide(content);
  for (const std::string& file : content.List()) {
    if (!engine::ContainsText(file, "templates/") || !file.ends_with(".json")) continue;
    StyleCheck(styleGuide, file, report).Check(ReadFile(content, file), "");
  }
}
