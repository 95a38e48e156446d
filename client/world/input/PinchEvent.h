/*
 * Keeps the state of one gesture with two fingers. Start, Update and End each pass the positions
 * and the phase through Move. Start and Update also measure the distance between the fingers, from
 * which Delta derives the latest change.
 */
#pragma once

#include "engine/core/Math.h"

enum class InputEventPhase { None, Started, Updated, Ended };

// Two fingers on the scene, from when the second lands until one is lifted.
struct PinchEvent {
  using Vector2 = engine::Vector2;

  void Start(Vector2 p0, Vector2 p1) {
    Touch0StartPosition = p0;
    Touch1StartPosition = p1;
    Move(p0, p1, InputEventPhase::Started);
    // Both distances start equal, so Delta is 0 until the first Update.
    PreviousMagnitude = Magnitude = glm::distance(p0, p1);
    Active = true;
  }
  void Update(Vector2 p0, Vector2 p1) {
    Move(p0, p1, InputEventPhase::Updated);
    // Must come before the new distance is stored: from 100 to 130 pixels, Delta returns 30.
    PreviousMagnitude = Magnitude;
    Magnitude = glm::distance(p0, p1);
  }
  void End(Vector2 p0, Vector2 p1) {
    Move(p0, p1, InputEventPhase::Ended);
    Active = false;
  }
  float Delta() const { return Magnitude - PreviousMagnitude; }

  Vector2 Touch0StartPosition{0}, Touch0CurrentPosition{0}, Touch1StartPosition{0}, Touch1CurrentPosition{0};
  float Magnitude = 0, PreviousMagnitude = 0;  // distance between the fingers, in pixels
  InputEventPhase Phase = InputEventPhase::None;
  bool Active = false;

 private:
  void Move(Vector2 p0, Vector2 p1, InputEventPhase phase) {
    Touch0CurrentPosition = p0;
    Touch1CurrentPosition = p1;
    Phase = phase;
  }
};
