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

// The health of a unit or building, shown above it. Undamaged units have no bar, but towers always do. The higher the
// maximum health, the wider the bar.
class HealthBar : public engine::Component {
 public:
  using SceneObject = engine::SceneObject;
  using Knob = WylCombatSim::SimContextKnob;

  // ---- Set by the template
  struct HealthBarComponents {
    engine::Ref<SceneObject> BarRootObject;
    engine::Ref<toolkit::Image> BarTexture;
    engine::Ref<toolkit::Image> ExtraBarTexture;  // its fill amount stays 0; may be null

    static void describe(auto& type) {
      Fields<&HealthBarComponents::BarRootObject, &HealthBarComponents::BarTexture,
             &HealthBarComponents::ExtraBarTexture>(type);
    }
  };
  engine::Ref<toolkit::Widget> m_mainSizeWidget;  // the frame: sets the width of the bar
  engine::Ref<toolkit::Widget> m_entityLevelWidget;
  engine::Ref<toolkit::Label> m_healthValueLabel;
  HealthBarComponents m_healthBarComponents, m_shieldBarComponents;
  engine::Ref<SceneObject> m_convertedIndicator, m_poisonedIndicator, m_stunnedIndicator;

  // Creates the bar of an entity below `container`, and passes it to the entity. Entities without an EntitySetupConfig
  // get none.
  static void CreateHealthBarForEntity(SceneObject& container, Entity& entity, const WylCombatSim::EntityInfo& info,
                                       WylGameplay::AssetCache& assetCache);

  // Returns whether the health or the shield has changed. `forced`: refreshes parts even if their visibility stays the
  // same.
  bool UpdateValues(float health, float shieldAmount, bool stunned, bool forced, bool damaged);
  void UpdateColor(int playerIndex);  // call when the entity has a new owner
  void UpdateOccupancy(const Knob& simKnob, int occupancy, int playerIdx);

  static void describe(auto& type) {
    Fields<&HealthBar::m_mainSizeWidget, &HealthBar::m_entityLevelWidget, &HealthBar::m_healthValueLabel,
           &HealthBar::m_healthBarComponents, &HealthBar::m_shieldBarComponents, &HealthBar::m_convertedIndicator,
           &HealthBar::m_poisonedIndicator, &HealthBar::m_stunnedIndicator>(type);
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
    bool SetVisible(bool visible, bool forced);  // returns whether this changed anything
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
  int m_fighterCount = 2;  // players from this index on are neutral
  bool m_isLocal = false;
  bool m_isTower = false;  // its bar is always visible
};

// A damage number that rises from a unit. Its animation destroys it at the end.
class HealthBarDamage : public engine::Component {
 public:
  void DestroyParent();

  static void describe(auto& type) { type.method("DestroyParent", &HealthBarDamage::DestroyParent); }
};
