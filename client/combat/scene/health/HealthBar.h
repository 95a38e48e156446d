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
// bear, the wider is its bar. A squad that came together has one bar and one level, over the middle one of those who
// are left.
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
  static HealthBar* CreateHealthBarForEntity(SceneObject& container, Entity& entity,
                                             const WylCombatSim::EntityInfo& info, WylGameplay::AssetCache& assetCache);

  // ---- Who shares it
  bool Join(Entity& entity, const WylCombatSim::EntityInfo& info);  // false: he is not of that squad
  void Leave(WylCombatSim::EntityId id);                            // the last one takes it with him
  void Update(const WylCombatSim::EntityInfo& info);                // what the simulation says of one of them

  // Of all of them. True when something has changed. `forced`: also where it looks the same.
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
    void SetMax(float maxValue) { m_maxValue = std::max(maxValue, 1.0f); }
    bool SetVisible(bool visible, bool forced);  // whether that has changed it
    void SetValue(float currentHealth);

   private:
    HealthBarComponents m_components;
    float m_maxValue = 1;
    bool m_isVisible = false;
  };

  struct Member {
    WylCombatSim::EntityId id;
    engine::Ref<Entity> entity;
    float health = 0, shields = 0;
    std::int32_t state = 0;  // of his flags those that count here
    bool isAlive = true, isVisible = true;

    bool IsSeen() const { return isAlive && isVisible && !SimBridge::HasFlag(state, SimBridge::kEF_Deploying); }
  };

  void Initialize(Entity& entity, const WylCombatSim::EntityInfo& info, WylGameplay::AssetCache& assetCache);
  void Add(Entity& entity, const WylCombatSim::EntityInfo& info);
  std::vector<Member>::iterator Find(WylCombatSim::EntityId id);
  void Place();
  void ShowLevel(int playerIndex, int level);
  void EnableLevelFade(bool enable);
  void CreatePips(WylGameplay::AssetCache& assetCache);
  void FlashDamage();
  void ShowLostHealth(float lost);
  bool ShowsNumber() const;

  void onUnitDeath(const WylCombatSim::EntityId& id);
  void onUnitVisibility(const WylGameplay::EventManager::UnitVisibility& data);

  const EntityConfig* m_entityConfig = nullptr;
  std::vector<Member> m_members;  // dead ones too, until their views are gone
  Bar m_healthBar, m_shieldBar;
  std::vector<engine::Ref<Pip>> m_pips;
  float m_health = -1, m_shields = -1;  // last shown
  float m_maxHealth = 0, m_maxShields = 0;  // of one, and then of all
  int m_fighters = 2;  // players from there on are neutral
  bool m_isLocal = false;
  bool m_isTower = false;  // whose bar is always seen
};

// On a number that rises from a unit. Its animation ends it.
class HealthBarDamage : public engine::Component {
 public:
  void DestroyParent();

  static void describe(auto& type) { type.method("DestroyParent", &HealthBarDamage::DestroyParent); }
};
