#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/render/Renderer.h"

// A disc on the ground under a unit. Units of one family that stand together share a single disc.
class CombatSelectionDecal : public engine::Component {
 public:
  std::string ID;              // identifies the family
  float IndividualSize = 1;    // the radius under a unit that stands alone
  float MaxGroupDistance = 2;  // from the center of the family; units farther away have a disc of their own
  engine::Held<engine::Material> Material;

  void EnableDecal() {}
  void DisableDecal() { m_targetRadius = 0; }  // hides the disc until the manager's next update
  void UpdateMesh(const engine::Vector3& center, float radius);
  float CurrentRadius() const { return m_currentRadius; }

  static void describe(auto& type) {
    Fields<&CombatSelectionDecal::ID, &CombatSelectionDecal::IndividualSize, &CombatSelectionDecal::MaxGroupDistance,
           &CombatSelectionDecal::Material>(type);
  }

 protected:
  void OnStart() override;
  void OnDestroy() override;

 private:
  void OnUpdate() override;

  engine::Ref<engine::MeshRenderer> m_meshRenderer;
  float m_targetRadius = 1, m_currentRadius = 1, m_radialVelocity = 0;
};

// Decides in each frame which units share a disc.
class CombatSelectionDecalManager : public engine::Component {
 public:
  static void Register(CombatSelectionDecal& decal);
  static void Unregister(const CombatSelectionDecal& decal);
  static engine::Mesh* CreateDecalMesh(const engine::Vector3& center, float radius);

 private:
  using Family = std::vector<CombatSelectionDecal*>;

  void OnUpdate() override;
  static bool Group(const Family& family);  // returns false if all units stand alone

  static std::map<std::string, Family, std::less<>> m_decals;
};
