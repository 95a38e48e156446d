#pragma once

#include <cstdint>
#include <vector>

#include "engine/anim/Curve.h"
#include "engine/render/BillboardMesh.h"
#include "engine/render/Renderer.h"

namespace engine {

// Emits particles such as sparks, smoke or leaves: small pictures that fly and fade. All particles of a system are
// drawn together. A Vector2 is the range of a random value.
class ParticleSystem : public Renderer {
 public:
  struct Burst {
    float time = 0;
    int count = 0;
    static void describe(auto& type) { Fields<&Burst::time, &Burst::count>(type); }
  };

  // ---- Emission
  float duration = 1;       // seconds
  bool loop = false;        // begins again when `duration` is over
  bool playOnAwake = true;  // plays whenever it is enabled
  float startDelay = 0;     // seconds
  float rate = 0;           // particles per second
  std::vector<Burst> bursts;
  int maxParticles = 500;

  // ---- Particles
  Vector2 lifetime{1, 1};  // seconds
  Vector2 speed{1, 1};
  Vector2 size{0.2f, 0.2f};
  Vector2 spin{0, 0};         // degrees per second
  float radius = 0;           // of the sphere in which particles start
  float spread = 180;         // maximum degrees between a particle's direction and the object's y axis; 180: any
  Vector3 pull{0};            // acceleration, such as gravity; in world space if `inWorld`
  std::vector<Color> colors;  // blended one after the other over the life of a particle
  Curve sizeOverLife = Curve::Constant(1);
  bool inWorld = true;  // particles stay behind when the object moves

  void Play();   // restarts from the beginning
  void Stop();   // emits no more particles
  void Clear();  // removes all particles
  bool IsPlaying() const { return isPlaying_; }
  bool IsAlive() const { return isPlaying_ || !particles_.empty(); }
  void Simulate(float seconds);  // shows a still picture of the system this long after its start

  Mesh* DrawnMesh() override;

  static void describe(auto& type) {
    Fields<&ParticleSystem::duration, &ParticleSystem::loop, &ParticleSystem::playOnAwake, &ParticleSystem::startDelay,
           &ParticleSystem::rate, &ParticleSystem::bursts, &ParticleSystem::maxParticles, &ParticleSystem::lifetime,
           &ParticleSystem::speed, &ParticleSystem::size, &ParticleSystem::spin, &ParticleSystem::radius,
           &ParticleSystem::spread, &ParticleSystem::pull, &ParticleSystem::colors, &ParticleSystem::sizeOverLife,
           &ParticleSystem::inWorld>(type);
  }

 protected:
  void OnEnable() override;
  void OnLateUpdate() override;

 private:
  struct Particle {
    Vector3 position, velocity;
    float age = 0, life = 0, size = 0, rotation = 0, spin = 0;
  };

  void Advance(float seconds);
  void Emit(float from, float to);  // emits the particles that are due between two times
  void Add(int count);
  Color ColorAt(float life) const;

  std::vector<Particle> particles_;
  float time_ = 0;          // seconds since the start
  float particlesDue_ = 0;  // fraction of the next particle that is already due
  bool isPlaying_ = false, isFrozen_ = false, isChanged_ = false;
  std::uint32_t placement_ = 0;  // PlacementVersion of the object for which mesh_ was built
  Mesh* drawn_ = nullptr;        // the result of mesh_.End()
  BillboardMesh mesh_;
};

}  // namespace engine
