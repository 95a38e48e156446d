#include "toolkit/sprites/Image.h"

#include <cmath>
#include <numbers>

namespace toolkit {

REGISTER_CLASS(Image, Widget);

void Image::Remember(engine::InitialState& initialState) {
  Widget::Remember(initialState);
  initialState.Add([this, flip = flip_, shader = shader_, amount = fillAmount_, direction = fillDirection_,
                    isInverted = isFillInverted_] {
    SetFlip(flip);
    SetShader(shader);
    SetFillAmount(amount);
    SetFillDirection(direction);
    SetFillInverted(isInverted);
  });
}

Vector4 Image::Flipped(const Vector4& uv) const {
  const bool x = IsFlippedHorizontally(flip_);
  const bool y = IsFlippedVertically(flip_);
  return {x ? uv.z : uv.x, y ? uv.w : uv.y, x ? uv.x : uv.z, y ? uv.y : uv.w};
}

void Image::AddFilled(Geometry& to, const Vector4& rectangle, const Vector4& uv, const Color& color) const {
  if (fillAmount_ <= 0) return;
  if (fillAmount_ >= 1) return to.AddQuad(rectangle, uv, color);
  if (fillDirection_ == FillDirection::Radial360) return AddRadial(to, rectangle, uv, color);
  const int low = fillDirection_ == FillDirection::Horizontal ? 0 : 1, high = low + 2;
  const auto filledPart = [&](Vector4 sides) {
    (isFillInverted_ ? sides[low] : sides[high]) =
        glm::mix(sides[low], sides[high], isFillInverted_ ? 1 - fillAmount_ : fillAmount_);
    return sides;
  };
  to.AddQuad(filledPart(rectangle), filledPart(uv), color);
}

// Adds the part that a clock's hand has swept, as a fan of quads around the center. Each quad covers up to a quarter
// turn, with a corner of the rectangle in the middle.
void Image::AddRadial(Geometry& to, const Vector4& rectangle, const Vector4& uv, const Color& color) const {
  const auto addVertex = [&](Vector2 at) {  // from -1, -1 to 1, 1
    if (isFillInverted_) at.x = -at.x;
    const Vector2 part = (at + 1.0f) * 0.5f;
    to.vertices.emplace_back(glm::mix(Vector2(rectangle), Vector2(rectangle.z, rectangle.w), part), 0);
    to.uvs.push_back(glm::mix(Vector2(uv), Vector2(uv.z, uv.w), part));
    to.colors.push_back(color);
  };
  const auto pointOnEdge = [](float turn) {  // where the hand meets the edge after this many turns
    const float angle = turn * 2 * std::numbers::pi_v<float>;
    const Vector2 hand(std::sin(angle), std::cos(angle));
    return hand / std::max(std::abs(hand.x), std::abs(hand.y));
  };
  constexpr float kEighthTurn = 0.125f;
  for (float from = 0; from < fillAmount_; from += 2 * kEighthTurn) {
    addVertex({0, 0});
    addVertex(pointOnEdge(from));
    addVertex(pointOnEdge(std::min(from + kEighthTurn, fillAmount_)));
    addVertex(pointOnEdge(std::min(from + 2 * kEighthTurn, fillAmount_)));
  }
}

}  // namespace toolkit
