#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/combat/reports/defense/BaseDefenseStore.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/view/ViewComponent.h"
#include "toolkit/text/Label.h"

struct BaseDefenseInfoProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<const BaseDefense::BaseDefenseState> defenseState;
};

// Shows the health of the gate and its turrets, with buttons to repair them.
class BaseDefenseInfoView : public ReactiveViewLayer::View<BaseDefenseInfoProperties> {
 public:
  enum class RepairState { Repaired, Cooldown, FreeRepair };

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;

  static RepairState GateState(const BaseDefense::BaseDefenseState& defense);
  static RepairState TurretState(const BaseDefense::BaseDefenseState& defense);

 private:
  void AddGate(ReactiveViewLayer::ViewElement& widget) const;
  void AddTurrets(ReactiveViewLayer::ViewElement& widget) const;
  void OncePerSecond();

  ReactiveViewLayer::Child<CTAButtonView> repairGateButton{this, "RepairGateButton"};
  ReactiveViewLayer::Child<CTAButtonView> repairTurretsButton{this, "RepairTurretsButton"};
  ReactiveViewLayer::Child<toolkit::Label> gateHealthLabel{this, "GateHealthRatio"};
  // As last rendered.
  RepairState lastGateState{}, lastTurretState{};
  bool wasAboutToRelocate = false;
};

struct BaseDefenseGateHealthBarProperties : ReactiveViewLayer::GameObjectProperties {
  int health = 0, maxHealth = 0;
};

// A bar with one chunk per health point.
struct BaseDefenseGateHealthBarView : ReactiveViewLayer::View<BaseDefenseGateHealthBarProperties> {
  ReactiveViewLayer::ElementPtr Render() override;
};

struct BaseDefenseGateHealthChunkProperties : ReactiveViewLayer::GameObjectProperties {
  int width = 0;
  engine::Color color;
};

struct BaseDefenseGateHealthChunkView : ReactiveViewLayer::View<BaseDefenseGateHealthChunkProperties> {
  ReactiveViewLayer::ElementPtr Render() override;
};

struct BaseDefenseArmyProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<CommanderData> commanderData;  // null: nobody defends the gate
};

// Shows the commander and units that defend the gate.
class BaseDefenseArmyView : public ReactiveViewLayer::View<BaseDefenseArmyProperties> {
 public:
  ReactiveViewLayer::ElementPtr Render() override;

 private:
  std::string PortraitPath(float health) const;
  void AddDeck(ReactiveViewLayer::ViewElement& container) const;
};

// Message that nobody is able to defend the gate.
struct BaseDefenseArmyStatusView {
  static ReactiveViewLayer::ElementPtr Element();
};

// One of the turrets at the gate. `turretIndex` is zero-based, `health` is from 0 to 1.
struct BaseDefenseTurretView {
  static ReactiveViewLayer::ElementPtr Element(std::string id, std::int32_t turretIndex, float health);
};
