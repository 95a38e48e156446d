#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "client/social/alliance/AllianceStore.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/map/HexOverlayProperties.h"
#include "toolkit/text/Label.h"

// A panel next to a sacred site: its owner, score and state, when that state ends, and the rewards for the owner.
class SacredSiteInfoOverlay : public PinnedView<HexOverlayProperties> {
 public:
  static ReactiveViewLayer::ElementPtr CreateElement(const HexOverlayProperties& props) {
    return Element<SacredSiteInfoOverlay>("SacredSiteInfoOverlay", props);
  }

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override;

 protected:
  WorldShared::EntityData& GetEntity() const { return *props->entity; }
  const ClientContinentContext& Continent() const { return **continentContext; }

  // The panel of a control point overrides the virtual ones.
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
  std::string shownRewardsId_;  // id of the site whose rewards are shown
  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::FromStore<AllianceStore> alliances{this};  // updates the view when the owner's name arrives
};

// A panel next to a control point: its position around the site, and its effect on the site's owner.
class ControlPointInfoOverlay : public SacredSiteInfoOverlay {
 public:
  static ReactiveViewLayer::ElementPtr CreateElement(const HexOverlayProperties& props) {
    return Element<ControlPointInfoOverlay>("ControlPointInfoOverlay", props);
  }

 protected:
  bool IsSite() const override { return false; }
  std::int32_t GetScore() const override;
  bool IsScoreShown() const override { return GetEntity().aid != 0; }
};
