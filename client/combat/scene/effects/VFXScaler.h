#pragma once

#include "engine/scene/Component.h"

struct EntityConfig;

// Scales an effect to its entity's attack range or damage radius.
class VFXScaler : public engine::Component {
 public:
  enum eScaleSource { kSS_None, kSS_AttackRange, kSS_DamageAoE };
  eScaleSource m_scaleSource = kSS_None;

  void SetEntityConfig(const EntityConfig* config) { m_entityConfig = config; }

  static void describe(auto& type) { type.field("m_scaleSource", &VFXScaler::m_scaleSource).main(); }

 protected:
  void OnStart() override;

 private:
  const EntityConfig* m_entityConfig = nullptr;
};
