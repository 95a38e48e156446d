#pragma once

#include <vector>

#include "engine/anim/Curve.h"
#include "engine/render/FacingMesh.h"
#include "engine/render/Renderer.h"

namespace engine {

// Sparks, smoke, leaves: many small pictures that come, fly and fade. All of a system are drawn at once.
class ParticleSystem : public Renderer {
 public:
  struct Burst {
    float time = 0;
    int count = 0;
    static void describe(auto& type) { Fields<&Burst::time, &Burst::count>(type); }
  };

  // ---- When they come: over `duration` seconds, then, with `loop`, over again
  float duration = 1;
  bool loop = false;
  bool playOnAwake = true;  // whenever its object is switched on
  float startDelay = 0;
  float rate = 0;  // a second
  std::vector<Burst> bursts;
  int maxParticles = 500;

  // ---- What each is like; of two numbers, anything between them
  Vector2 lifetime{1, 1};
  Vector2 speed{1, 1};
  Vector2 size{0.2f, 0.2f};
  Vector2 spin{0, 0};  // degrees a second
  float radius = 0;    // of the ball in which they begin
  float spread = 180;  // degrees by which their way may differ from the object's y axis; 180: everywhere
  Vector3 pull{0};     // what speeds them up, such as gravity, in the world
  std::vector<Color> colors;  // one after the other in the course of a life
  Curve sizeOverLife = Curve::Constant(1);
  bool inWorld = true;  // they stay behind when the object moves on

  void Play();   // from the beginning
  void Stop();   // no more come
  void Clear();  // those that are there are gone
  bool IsPlaying() const { return isPlaying_; }
  bool IsAlive() const { return isPlaying_ || !particles_.empty(); }
  void Simulate(float seconds);  // as it is so long after its beginning, standing still

  Mesh* DrawnMesh() override;

  static void describe(auto& type) {
    Fields<&ParticleSystem::duration, &ParticleSystem::loop, &ParticleSystem::playOnAwake,
           &ParticleSystem::startDelay, &ParticleSystem::rate, &ParticleSystem::bursts,
           &ParticleSystem::maxParticles, &ParticleSystem::lifetime, &ParticleSystem::speed,
           &ParticleSystem::size, &ParticleSystem::spin, &ParticleSystem::radius, &ParticleSystem::spread,
           &ParticleSystem::pull, &ParticleSystem::colors, &ParticleSystem::sizeOverLife,
           &ParticleSystem::inWorld>(type);
  }

 protected:
  void OnEnable() override;
  void OnLateUpdate() override;

 private:
  struct Particle {
    Vector3 position, speed;
    float age = 0, life = 0, size = 0, turn = 0, spin = 0;
  };

  void Move(float seconds);
  void Emit(float from, float to);  // those that are due between two times
  void Add(int count);
  Color ColorAt(float life) const;

  std::vector<Particle> particles_;
  float time_ = 0;  // since the beginning
  float due_ = 0;   // a part of the next particle
  bool isPlaying_ = false, isStill_ = false, isChanged_ = false;
  std::uint32_t placement_ = 0;  // of its object, for which mesh_ holds
  Mesh* drawn_ = nullptr;        // of mesh_
  FacingMesh mesh_;
};

}  // namespace engine
