/*
 * Turns touches into a decaying field of pushes and glow, and uploads it as a texture for shaders.
 * A touch reaches ApplyForce(), which strengthens the cells around it and lists them as active.
 * Each frame OnUpdate() lets Step() weaken the active cells and write their pixels, drops those
 * that came to rest, and uploads the picture once. Only listed cells are visited, so a field at
 * rest costs almost nothing.
 */
#include "client/fx/VectorFieldManager.h"

#include <algorithm>
#include <cmath>

#include "client/fx/TouchBehavior.h"
#include "engine/gui/DevGui.h"
#include "engine/render/Globals.h"
#include "engine/scene/World.h"

REGISTER_CLASS(VectorFieldManager, engine::Component);

using engine::Clamp01;
using engine::Vector3;

// The casts cut off the fraction: a cell is 10 / 32 = 0.3125 units wide, so x = 1 gives 3.2 and
// thus cell 3. The result may lie outside the field; ApplyForce() limits its loops instead.
VectorFieldManager::Point VectorFieldManager::World2Coord(const Vector3& position) {
  return {static_cast<int>(position.x / FIELD_RATIO), static_cast<int>(position.z / FIELD_RATIO)};
}

Vector3 VectorFieldManager::Coord2World(int x, int y) {
  return Vector3(static_cast<float>(x), 0, static_cast<float>(y)) * FIELD_RATIO;
}

void VectorFieldManager::OnStart() {
  m_vfxObj = engine::World::Instance().Find("BioVFX");
  // A push of 0 is stored as 0 / 4 + 0.5, so 0.5 in red and green means that the ground is still.
  std::ranges::fill(m_pixels.pixels, engine::Pixel(engine::Color{0.5f, 0.5f, 0, 1}));
  m_texture = engine::MakeAsset<engine::Texture>(FIELD_SIZE, FIELD_SIZE, engine::Texture::Format::RGBA32, false);
  m_texture->SetWrap(engine::Texture::Wrap::Clamp);
  m_texture->SetPixels(m_pixels);
  m_texture->Apply();
  engine::render::Globals().SetTexture("_VectorFieldTexture", m_texture);
  TouchBehavior::Instance().OnTouchMove += {this, &VectorFieldManager::OnTouch};
}

void VectorFieldManager::OnDestroy() { TouchBehavior::Instance().OnTouchMove -= {this, &VectorFieldManager::OnTouch}; }

void VectorFieldManager::OnTouch(const Vector3& position) {
  constexpr float kIntensity = 1, kRange = 0.75f;
  if (engine::Near(position, m_previousPosition)) return;
  m_previousPosition = position;
  ApplyForce({position, kIntensity, kRange});
  if (m_vfxObj) m_vfxObj->SetPosition(position);
}

void VectorFieldManager::ApplyForce(const VectorForce& force) {
  const int reach = static_cast<int>(std::ceil(force.Range));
  const Point center = World2Coord(force.Center);
  const int right = std::min(center.X + reach, FIELD_SIZE);
  const int top = std::min(center.Y + reach, FIELD_SIZE);
  for (int y = std::max(center.Y - reach, 0); y < top; ++y) {
    for (int x = std::max(center.X - reach, 0); x < right; ++x) {
      const auto index = static_cast<std::size_t>(y * FIELD_SIZE + x);
      VectorInstance& cell = m_field[index];
      // Normalizing a zero vector would give NaN, which would then stay in the cell's direction
      // for good.
      const auto normalized = [](const Vector3& direction) {
        return direction == Vector3(0) ? direction : glm::normalize(direction);
      };
      const Vector3 away = Coord2World(x, y) - force.Center;
      // Negative for cells farther away than Range. The lower limits of the clamps below keep such
      // cells from dropping under zero.
      const float nearness = force.Range - glm::length(away);
      cell.m_direction = normalized(cell.m_direction + normalized(away));
      cell.m_bioIntensity = Clamp01(cell.m_bioIntensity + nearness);
      // The limit of 2 matters to Step(): direction * 2 / 4 + 0.5 stays between 0 and 1 and so
      // fits into a byte.
      cell.m_intensity = std::clamp(cell.m_intensity + nearness * force.Intensity, 0.f, 2.f);
      cell.m_perbutationIntensity = Clamp01(cell.m_intensity);
      // Lists a cell only when it was at rest. A second entry would make it decay twice per frame.
      if (!std::exchange(cell.isActive, true)) m_activeInstances.push_back(index);
    }
  }
}

bool VectorFieldManager::Step(VectorInstance& cell, engine::Pixel& pixel) {
  constexpr float kIntensityKept = 0.97f, kPhaseLost = 0.02f, kGlowLost = 0.00625f;  // in each frame
  constexpr float kMinIntensity = 0.01f, kRadiansPerPhase = 10;
  cell.m_intensity *= kIntensityKept;
  cell.m_perbutationIntensity -= kPhaseLost;
  cell.m_bioIntensity = std::max(cell.m_bioIntensity - kGlowLost, 0.f);
  cell.isActive = cell.m_bioIntensity > 0 || cell.m_intensity > kMinIntensity;
  // Makes the push exactly 0, so the last pixel written for this cell is neutral: 0.5 * 255 + 0.5
  // gives 128 in red and green.
  if (!cell.isActive) cell.m_intensity = 0;
  const float push = std::sin(cell.m_perbutationIntensity * kRadiansPerPhase) * cell.m_intensity;
  const auto byte = [](float value) { return static_cast<std::uint8_t>(value * 255 + 0.5f); };
  pixel = {byte(cell.m_direction.x * push / 4 + 0.5f), byte(cell.m_direction.z * push / 4 + 0.5f),
           byte(cell.m_bioIntensity)};
  return cell.isActive;
}

void VectorFieldManager::OnUpdate() {
  if (IsAtRest()) return;
  const auto begin = std::chrono::steady_clock::now();
  // The predicate does the work of the frame, and runs once for each active cell. A cell that
  // comes to rest has already written its final pixel when its index is removed.
  std::erase_if(m_activeInstances, [this](std::size_t index) { return !Step(m_field[index], m_pixels.pixels[index]); });
  m_texture->SetPixels(m_pixels);
  m_texture->Apply();
  m_elapsed = std::chrono::steady_clock::now() - begin;
}

void VectorFieldManager::Draw() {
  if (!m_texture) return;
  using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
  const engine::DevGui::Panel panel("Ripples", {16, 600});
  engine::DevGui::Picture(*m_texture, {256, 256});
  engine::DevGui::Text("Active Instances: " + std::to_string(m_activeInstances.size()));
  // A tick is 100 nanoseconds, as the ratio of Ticks says.
  engine::DevGui::Text("Elapsed Ticks: " + std::to_string(std::chrono::duration_cast<Ticks>(m_elapsed).count()));
}
