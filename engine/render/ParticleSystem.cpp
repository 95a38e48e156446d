/*
 * Moves particles step by step and builds one mesh from them. Play resets the clock, and each late
 * update then calls Advance, which ages and moves the existing particles before Emit adds those
 * that have become due. DrawnMesh rebuilds the mesh only after such a change or when the object
 * has moved under particles kept in world space. Simulate runs the same steps at once and then
 * freezes the result.
 */
#include "engine/render/ParticleSystem.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/scene/SceneObject.h"

namespace engine {
namespace {

float RandomIn(Vector2 range) { return random::Range(range.x, range.y); }

// Returns a random direction at most `spread` degrees off the y axis.
Vector3 DirectionWithin(float spread) {
  // Choosing the height evenly, rather than the angle, spreads directions evenly over the sphere's
  // surface. A spread of 90 gives heights from 0 to 1, and 180 gives -1 to 1.
  const float height = random::Range(std::cos(glm::radians(std::clamp(spread, 0.0f, 180.0f))), 1.0f);
  const float angle = random::Value() * 2 * std::numbers::pi_v<float>;
  const float across = std::sqrt(std::max(0.0f, 1 - height * height));
  return {std::cos(angle) * across, height, std::sin(angle) * across};
}

}  // namespace

void ParticleSystem::Play() {
  Clear();
  // The clock runs from below zero during the delay, and Emit ignores that part.
  time_ = -startDelay;
  particlesDue_ = 0;
  isPlaying_ = true;
  isFrozen_ = false;
}

void ParticleSystem::Stop() { isPlaying_ = false; }

void ParticleSystem::Clear() {
  particles_.clear();
  isChanged_ = true;
}

void ParticleSystem::Simulate(float seconds) {
  constexpr float kStepSeconds = 1.0f / 30;
  constexpr float kMaxSeconds = 60;
  Play();
  // Small steps keep the motion close to that of live play; the last one covers the remainder. The
  // cap bounds the work to about 1800 steps.
  for (float left = std::min(seconds, kMaxSeconds); left > 0; left -= kStepSeconds)
    Advance(std::min(kStepSeconds, left));
  // Must follow Play, which clears the flag.
  isFrozen_ = true;
}

void ParticleSystem::OnEnable() {
  Renderer::OnEnable();
  if (playOnAwake) Play();
}

void ParticleSystem::OnLateUpdate() {
  // After Stop, the remaining particles fly on until the last has expired.
  if (IsAlive() && !isFrozen_) Advance(time::FrameTime());
}

void ParticleSystem::Advance(float seconds) {
  isChanged_ = true;
  for (Particle& particle : particles_) {
    particle.age += seconds;
    particle.velocity += pull * seconds;
    particle.position += particle.velocity * seconds;
    particle.rotation += particle.spin * seconds;
  }
  std::erase_if(particles_, [](const Particle& particle) { return particle.age >= particle.life; });
  if (!isPlaying_) return;
  // Keeps fmod below from dividing by zero.
  const float length = std::max(duration, 0.01f);
  const float before = time_;
  time_ += seconds;
  // Emits up to the end of the round; a loop adds the rest after wrapping. With length 1, a step
  // of 0.3 from 0.9 emits for 0.9 to 1 and then for 0 to 0.2.
  Emit(before, std::min(time_, length));
  if (time_ < length) return;
  if (loop) {
    time_ = std::fmod(time_, length);
    Emit(0, time_);
  } else {
    isPlaying_ = false;
  }
}

void ParticleSystem::Emit(float from, float to) {
  // If the delay ends exactly at 0, bursts at 0 are left to the next step, which starts there.
  if (to <= 0 && from < 0) return;
  for (const Burst& burst : bursts) {
    const bool isFirst = burst.time <= 0 && from <= 0;
    // The start is excluded and the end included, so a burst on the border of two steps belongs to
    // the earlier one.
    if (isFirst || (burst.time > from && burst.time <= to)) Add(burst.count);
  }
  // Fractions are carried over: at rate 10, a step of 0.25 seconds makes 2.5 due, of which 2 are
  // added and 0.5 is kept.
  particlesDue_ += std::max(0.0f, to - std::max(from, 0.0f)) * rate;
  const float dueCount = std::floor(particlesDue_ + 1e-3f);  // tolerates rounding errors, which add up over frames
  particlesDue_ -= dueCount;
  Add(static_cast<int>(dueCount));
}

void ParticleSystem::Add(int count) {
  // Particles beyond the maximum are dropped, not postponed.
  for (int i = std::min(count, maxParticles - static_cast<int>(particles_.size())); i > 0; --i) {
    Particle particle;
    particle.position = random::InUnitSphere() * radius;
    particle.velocity = DirectionWithin(spread) * RandomIn(speed);
    if (inWorld) {
      particle.position = Owner().ToWorld(particle.position);
      particle.velocity = Owner().DirectionToWorld(particle.velocity);
    }
    // The minimum keeps DrawnMesh from dividing by zero.
    particle.life = std::max(RandomIn(lifetime), 0.01f);
    particle.size = RandomIn(size);
    particle.spin = RandomIn(spin);
    particle.rotation = spin == Vector2(0) ? 0 : random::Range(0.0f, 360.0f);
    particles_.push_back(particle);
  }
}

Color ParticleSystem::ColorAt(float life) const {
  if (colors.empty()) return {1, 1, 1, 1 - life};
  // With three colors and life 0.75, the position is 1.5, halfway between the second and third.
  // The limits below keep both indices valid at the end of life.
  const float position = life * static_cast<float>(colors.size() - 1);
  const auto first = std::min(static_cast<std::size_t>(position), colors.size() - 1);
  const auto second = std::min(first + 1, colors.size() - 1);
  return Lerp(colors[first], colors[second], position - static_cast<float>(first));
}

Mesh* ParticleSystem::DrawnMesh() {
  if (particles_.empty()) return nullptr;
  // Particles in local space move along with the object, so its placement does not matter to their
  // mesh.
  const std::uint32_t placement = inWorld ? Owner().PlacementVersion() : 0;
  if (isChanged_ || placement_ != placement) {
    // The mesh is in the object's space, so particles in world space are converted back.
    const Matrix toLocal = inWorld ? Owner().WorldToLocal() : Matrix(1);
    mesh_.Begin();
    for (const Particle& particle : particles_) {
      const float life = particle.age / particle.life;
      mesh_.AddSquare(Vector3(toLocal * Vector4(particle.position, 1)), particle.size * sizeOverLife.At(life),
                      particle.rotation, ColorAt(life));
    }
    isChanged_ = false;
    placement_ = placement;
    drawn_ = mesh_.End();
  }
  return drawn_;
}

REGISTER_CLASS(ParticleSystem, Renderer);

}  // namespace engine
