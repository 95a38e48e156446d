#pragma once

#include <vector>

namespace toolkit {
struct SpriteRecord;
}

namespace Hux::UI {

// Divides a sprite into columns and rows. Some keep their size, and the others stretch to fill the rest of the widget,
// such as a banner between two ornaments. This belongs to the sprite, and is shared by all widgets that show it.
struct MultiSlicedSpriteData {
  enum class Style { Fixed, Stretched };
  enum class Direction { Column, Row };

  // A column or row. It ends where the next one starts, so the last one only marks the end.
  struct Slice {
    Slice() = default;
    Slice(Style style, float startPos);

    Style style = Style::Fixed;
    float startPos = 0;  // 0 to 1, from the left or from the top

    bool operator==(const Slice&) const = default;
    static void describe(auto& type) { Fields<&Slice::style, &Slice::startPos>(type); }
  };

  std::vector<Slice> rows, columns;
  // Each widget sets these values before it uses the shared slices.
  float pixelSize = 1;
  const toolkit::SpriteRecord* spriteData = nullptr;

  bool hasMultiSlicing() const { return rows.size() > 1 || columns.size() > 1; }
  MultiSlicedSpriteData Clone() const { return *this; }
  void Reset();     // makes the sprite a single piece
  bool Sanatize();  // makes rows and columns begin at 0 and end at 1; returns whether that changed them
  const std::vector<Slice>& GetSlices(Direction direction) const {
    return direction == Direction::Row ? rows : columns;
  }
  int GetDimension(Direction direction) const;  // the sprite's width or height, in pixels

  static void describe(auto& type) { Fields<&MultiSlicedSpriteData::rows, &MultiSlicedSpriteData::columns>(type); }
};

}  // namespace Hux::UI
