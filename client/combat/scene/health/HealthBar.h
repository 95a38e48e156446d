#pragma once

#include <algorithm>
#include <vector>

#include "client/combat/hud/deploy/Pip.h"
#include "client/combat/scene/EventManager.h"
#include "client/core/simulation/FrameRecord.h"
#include "toolkit/sprites/Image.h"
#include "toolkit/text/Label.h"

class Entity;
struct EntityConfig;
namespace WylGameplay {
class AssetCache;
}

// What a unit or a building has left, over its head. Healthy units show nothing, towers always do. The more a unit can
// bear, the wider is its bar.
class HealthBar : public engine::Component {
 public:
  using SceneObject = engine::SceneObject;
  using Knob = WylCombatSim::SimContextKnob;

  // ---- What its template sets
  struct HealthBarComponents {
    engine::Ref<SceneObject> BarRootObject;
    engine::Ref<toolkit::Image> BarTexture;
    engine::Ref<toolkit::Image> ExtraBarTexture;  // stays empty; may be absent

    static void describe(auto& type) {
      Fields<&HealthBarComponents::BarRootObject, &HealthBarComponents::BarTexture,
                     &HealthBarComponents::ExtraBarTexture>(type);
    }
  };
  engine::Ref<toolkit::Widget> m_mainSizeWidget;  // has the width
  engine::Ref<toolkit::Widget> m_entityLevelWidget;
  engine::Ref<toolkit::Label> m_healthValueLabel;
  HealthBarComponents m_healthBarComponents, m_shieldBarComponents;
  engine::Ref<SceneObject> m_convertedIndicator, m_poisonedIndicator, m_stunnedIndicator;

  // Makes the bar of an entity below `container`, and tells the entity of it. One without a row of its own has none.
  static void CreateHealthBarForEntity(SceneObject& container, Entity& entity, const WylCombatSim::EntityInfo& info,
                                       WylGameplay::AssetCache& assetCache);

  // True when something has changed. `forced`: also where it looks the same.
  bool UpdateValues(float health, float shieldAmount, bool stunned, bool forced, bool damaged);
  void UpdateColor(int playerIndex);  // for who owns it now
  void UpdateOccupancy(const Knob& simKnob, int occupancy, int playerIdx);

  static void describe(auto& type) {
    Fields<&HealthBar::m_mainSizeWidget, &HealthBar::m_entityLevelWidget, &HealthBar::m_healthValueLabel,
                   &HealthBar::m_healthBarComponents, &HealthBar::m_shieldBarComponents,
                   &HealthBar::m_convertedIndicator, &HealthBar::m_poisonedIndicator, &HealthBar::m_stunnedIndicator>(
        type);
  }

 protected:
  void OnCreate() override;
  void OnDestroy() override;

 private:
  class Bar {
   public:
    Bar() = default;
    Bar(HealthBarComponents components, float maxValue)
        : m_components(components), m_maxValue(std::max(maxValue, 1.0f)) {}
    bool SetVisible(bool visible, bool forced);  // whether that has changed it
    void SetValue(float currentHealth);

   private:
    HealthBarComponents m_components;
    float m_maxValue = 1;
    bool m_isVisible = false;
  };

  void Initialize(Entity& entity, const WylCombatSim::EntityInfo& info, WylGameplay::AssetCache& assetCache);
  void ShowLevel(int playerIndex, int level);
  void EnableLevelFade(bool enable);
  void CreatePips(WylGameplay::AssetCache& assetCache);
  void FlashDamage();
  void ShowLostHealth(float lost);
  bool ShowsNumber() const;

  void onUnitDeath(const WylCombatSim::EntityId& id);
  void onUnitVisibility(const WylGameplay::EventManager::UnitVisibility& data);

  const EntityConfig* m_entityConfig = nullptr;
  WylCombatSim::EntityId m_ownerId;
  Bar m_healthBar, m_shieldBar;
  std::vector<engine::Ref<Pip>> m_pips;
  float m_health = -1, m_shields = -1;  // last shown
  float m_maxHealth = 0, m_maxShields = 0;
  bool m_isLocal = false;
  bool m_isTower = false;  // whose bar is always seen
};

// On a number that rises from a unit. Its animation ends it.
class HealthBarDamage : public engine::Component {
 public:
  void DestroyParent();

  static void describe(auto& type) { type.method("DestroyParent", &HealthBarDamage::DestroyParent); }
};
