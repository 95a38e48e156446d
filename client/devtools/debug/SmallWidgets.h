#pragma once

#include <string>
#include <vector>

#include "engine/scene/Component.h"

// Small components for developers' scenes.

// A flat sector of a circle on the ground, centered on the object's x axis.
class DebugWedge : public engine::Component {
 public:
  void Init(float radius, float angleDeg);
  void SetParams(float radius, float angleDeg);  // takes effect in the next frame
  void UpdateMesh(float radius, float angleDeg);

 protected:
  void OnUpdate() override;

 private:
  float m_Radius = 0, m_AngleDeg = 0;  // values of the current mesh
  float m_NewRadius = 0, m_NewAngleDeg = 0;
};

// The size of a battlefield: by default its renderer's size, otherwise the edge lengths below.
class MapMesh : public engine::Component {
 public:
  bool m_UseDefaultDimensions = true;
  float m_EdgeLengthX = 0, m_EdgeLengthZ = 0;
  std::string m_FileName = "SimTempFirstMissionMap_A01.json";  // not read

  void GetDimensions(float& edgeLengthX, float& edgeLengthZ) const;

  static void describe(auto& type) {
    Fields<&MapMesh::m_UseDefaultDimensions, &MapMesh::m_EdgeLengthX, &MapMesh::m_EdgeLengthZ, &MapMesh::m_FileName>(
        type);
  }
};

// A note for the next person who opens the scene.
struct ThisIsComment : engine::Component {
  std::string Notes = "Comment Here.";

  static void describe(auto& type) { type.field("Notes", &ThisIsComment::Notes).main(); }
};

// Runs the self-check of LocateUtils.
struct LocateUtilsTester : engine::Component {
  std::vector<std::string> ItemsToTest;  // not read
  void Test();

  static void describe(auto& type) {
    Fields<&LocateUtilsTester::ItemsToTest>(type);
    type.method("Test", &LocateUtilsTester::Test);
  }
};

struct FPSDisplay : engine::Component {};   // does nothing, but templates may contain it
struct DrawVectors : engine::Component {};  // does nothing, but templates may contain it

namespace Hux::UI {
// Records that the developers' menu for the UI was added, and keeps its object across scenes.
struct AddUIDebugMenu : engine::Component {
  static inline bool AddedUIMenu = false;
  static void AddUIMenu() { AddedUIMenu = true; }

 protected:
  void OnCreate() override;
};
}  // namespace Hux::UI

namespace Hux::DebugMenu {
// Records that the default menus for developers were added, and keeps their object across scenes.
struct QueltDefaultDebugMenus : engine::Component {
  static inline bool AddedZentroMenus = false;
  static void AddZentroMenus() { AddedZentroMenus = true; }

 protected:
  void OnCreate() override;
};
}  // namespace Hux::DebugMenu
