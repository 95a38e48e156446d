#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"

// Small parts for scenes that somebody works on.

// A flat piece of a circle on the ground, about the object's x axis.
class DebugWedge : public engine::Component {
 public:
  void Init(float radius, float angleDeg);
  void SetParams(float radius, float angleDeg);  // from the next frame on
  void UpdateMesh(float radius, float angleDeg);

 protected:
  void OnUpdate() override;

 private:
  float m_Radius = 0, m_AngleDeg = 0;  // of its mesh
  float m_NewRadius = 0, m_NewAngleDeg = 0;
};

// How large a battlefield is: as its renderer, or as it says.
class MapMesh : public engine::Component {
 public:
  bool m_UseDefaultDimensions = true;
  float m_EdgeLengthX = 0, m_EdgeLengthZ = 0;

  void GetDimensions(float& edgeLengthX, float& edgeLengthZ) const;

  static void describe(auto& type) {
    Fields<&MapMesh::m_UseDefaultDimensions, &MapMesh::m_EdgeLengthX, &MapMesh::m_EdgeLengthZ>(type);
  }
};

// What somebody wants to tell the next one who opens a scene.
struct ThisIsComment : engine::Component {
  std::string Notes = "Comment Here.";

  static void describe(auto& type) { type.field("Notes", &ThisIsComment::Notes).main(); }
};

// Writes into the log where the player would be led for each of these goods. "Log/Where goods come from" has all.
struct LocateUtilsTester : engine::Component {
  std::vector<std::string> ItemsToTest;
  void Test();

  static void describe(auto& type) {
    Fields<&LocateUtilsTester::ItemsToTest>(type);
    type.method("Test", &LocateUtilsTester::Test);
  }
};
