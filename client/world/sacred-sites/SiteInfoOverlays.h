#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/social/alliance/AllianceStore.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/map/HexOverlayProperties.h"
#include "toolkit/text/Label.h"

// Tells beside a sacred site who holds it and how well, what comes next and when, and what it gives to its holder.
class SacredSiteInfoOverlay : public PinnedView<HexOverlayProperties> {
 public:
  static ReactiveViewLayer::ElementPtr CreateElement(const HexOverlayProperties& props) {
    return Element<SacredSiteInfoOverlay>("SacredSiteInfoOverlay", props);
  }

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;

 protected:
  WorldShared::EntityData& Place() const { return *props->entity; }
  const ClientContinentContext& Continent() const { return **continentContext; }

  // What the panel of an outpost says otherwise
  virtual bool IsSite() const { return true; }
  std::string GetName() const;
  virtual std::int32_t GetScore() const;
  virtual bool IsScoreShown() const;

 private:
  void PopulateSacredSiteRewards();
  void OncePerSecond();
  void OnScoreTapped();

  using Part = ReactiveViewLayer::Child<engine::SceneObject>;

  Part score{this, "Score"}, rewardsGrid{this, "RGrid"}, seasonGrid{this, "SGrid"}, ssGrid{this, "SSGrid"};
  ReactiveViewLayer::Child<toolkit::Label> timeLeft{this, "Subtitle"};
  std::string rewardsOf_;  // the row of the site whose rewards are seen
  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::FromStore<AllianceStore> alliances{this};  // the name of who holds it may come later
};

// Tells beside an outpost where around its site it lies, and what it does for or against who holds that.
class ControlPointInfoOverlay : public SacredSiteInfoOverlay {
 public:
  static ReactiveViewLayer::ElementPtr CreateElement(const HexOverlayProperties& props) {
    return Element<ControlPointInfoOverlay>("ControlPointInfoOverlay", props);
  }

 protected:
  bool IsSite() const override { return false; }
  std::int32_t GetScore() const override;
  bool IsScoreShown() const override { return Place().aid != 0; }
};
