#pragma once

#include <memory>
#include <optional>

#include "client/world/data/ClientContinentContext.h"
#include "client/world/details/DetailsView.h"

struct WorldHarvestableConfig;

struct PendingRallyInfoProperties : ReactiveViewLayer::GameObjectProperties {
  std::shared_ptr<WorldShared::EntityData> groupEntity;  // the leader of the rally
};

// A gathering rally: its size, travel time and departure, with a button to join or cancel it.
class PendingRallyInfoView : public ReactiveViewLayer::View<PendingRallyInfoProperties> {
 public:
  using Entity = std::shared_ptr<WorldShared::EntityData>;
  static constexpr const char* kPrefab = "UI/SharedComponents/WorldDetails/PendingRallyInfoWidget";

  static ReactiveViewLayer::ElementPtr CreateElement(const Entity& groupEntity);

  ReactiveViewLayer::ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { OncePerSecond(); }

 private:
  using Card = StatCardView::Properties;

  Card GetParticipantCount() const;
  Card GetTravelTime() const;
  Card GetHarvestSpeedCardProps(const WorldHarvestableConfig& config) const;
  Card GetHarvestSkillCardProps(const WorldHarvestableConfig& config) const;
  std::optional<CTAButtonView::Properties> GetButton();  // none if the player takes part without leading the rally
  void OnButtonClicked();
  void OncePerSecond();

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Child<toolkit::Label> label2{this, "Label2"};
};
