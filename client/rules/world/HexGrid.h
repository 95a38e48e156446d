#pragma once

#include <cstddef>
#include <cstdint>
#include <stdexcept>
#include <vector>

namespace WorldShared {

// Holds a value for each cell of a map, which repeats over larger continents. Not to be confused with ::HexGrid, which
// converts between cells and positions in the scene.
template <class Value>
class HexGrid {
 public:
  HexGrid() = default;
  HexGrid(std::int32_t width, std::int32_t height)
      : width_(width), height_(height), values_(static_cast<std::size_t>(width) * static_cast<std::size_t>(height)) {}

  std::int32_t Width() const { return width_; }
  std::int32_t Height() const { return height_; }
  bool Contains(std::int32_t q, std::int32_t r) const { return q >= 0 && r >= 0 && q < width_ && r < height_; }

  // Throws std::out_of_range for negative positions, and for any position in an empty map.
  Value& At(std::int32_t q, std::int32_t r) { return values_[IndexOf(q, r)]; }
  const Value& At(std::int32_t q, std::int32_t r) const { return values_[IndexOf(q, r)]; }
  Value* Row(std::int32_t r) { return values_.data() + static_cast<std::size_t>(r) * width_; }

 private:
  std::size_t IndexOf(std::int32_t q, std::int32_t r) const {
    if (q < 0 || r < 0 || values_.empty()) throw std::out_of_range("the cell lies outside the map");
    return static_cast<std::size_t>(r % height_) * width_ + q % width_;
  }

  std::int32_t width_ = 0;
  std::int32_t height_ = 0;
  std::vector<Value> values_;
};

}  // namespace WorldShared
