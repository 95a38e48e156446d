#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "client/ui/view/ViewComponent.h"
#include "client/ui/window/Window.h"
#include "client/world/data/ClientContinentContext.h"
#include "client/world/details/CommanderDisplayInfo.h"
#include "client/world/details/DetailsView.h"

struct WorldDetailsProperties : ReactiveViewLayer::GameObjectProperties {
  // What to show. The first values correspond to the types of entities.
  enum class Mode {
    Base,
    Army,
    AllianceHome,
    SacredSite,
    ControlPoint,
    NPC,           // a camp
    GroupMembers,  // the members of a rally
    GroupBattles,  // the battles of a rally's members
    Battle,        // a single entity's battle
  };
  Mode mode{};
  std::string id;  // the entity's id; for a camp, the object's id
};

struct WorldDetailsState {  // the target; null if the continent's caches don't have it
  std::shared_ptr<WorldShared::EntityData> entity;
  std::shared_ptr<WorldShared::ObjectData> objectData;  // for a camp, instead of `entity`
};

// Details about something on the map: who is there, how strong they are, and whom they fight. Updates itself when that
// changes. Requires "continentContext" in the view context.
class DetailsControllerView : public ReactiveViewLayer::View<WorldDetailsProperties, WorldDetailsState> {
 public:
  using Mode = WorldDetailsProperties::Mode;
  using ElementPtr = ReactiveViewLayer::ElementPtr;

  ElementPtr Render() override;
  void ComponentDidMount() override;
  void ComponentDidUpdate() override { UpdateTitle(); }

 private:
  using EntityData = WorldShared::EntityData;
  using Entity = std::shared_ptr<EntityData>;
  using Entities = std::vector<Entity>;
  using LabelFunction = Hux::Function<DetailsLabels>;
  using Button = std::optional<CTAButtonView::Properties>;

  static constexpr int kScrollerViewWidth = 1300, kScrollViewHeight = 600;
  static constexpr int kDetailCardWidth = 420;  // width of a card with a single side
  static constexpr int kButtonHeight = 58;
  static constexpr const char* kMemberListIcon = "Bundles/UITextures/Icons/Neutral/Misc/ui_01_icn_viewMembers";

  // ---- Target and title
  void UpdateStateIfNeeded();
  bool HaveEntitiesAtOrEnrouteChanged();
  std::string GetMenuTitle() const;
  std::string GetArmyMenuTitle(EntityData& army) const;
  void UpdateTitle();

  // ---- Single targets (DetailsControllerViewCards.cpp). Null if there is nothing to show.
  ElementPtr RenderBaseDetails();
  ElementPtr RenderArmyDetails();
  ElementPtr RenderNPCDetails(const WorldShared::ObjectData& camp);
  ElementPtr RenderBattleView(const Entity& entity, const std::string& action);
  ElementPtr RenderBattleView(const std::string& id, const CommanderDisplayInfo& defender,
                              const CommanderDisplayInfo& attacker, const std::string& combatId, bool canJoin);
  ElementPtr RenderCommanderView(const std::string& id, const CommanderDisplayInfo& info,
                                 const Button& centerButton = {}, const ElementPtr& contentBottom = {});
  static DetailsContent ContentOf(const CommanderDisplayInfo& info);
  std::string GetEntityTitle(EntityData& entity) const;
  static std::string GetHarvestText(const ClientContinentContext& context, const EntityData& army);
  static Button GetBattleJoinOrWatchButtonData(const std::string& combatId, bool canJoin);

  // ---- The groups on a hex (DetailsControllerViewGroups.cpp)
  static ElementPtr Row();
  static void AddToLayout(const ElementPtr& child, int width, ReactiveViewLayer::ViewElement& row);  // ignores null
  static ElementPtr RenderScrollingLayout(const ElementPtr& row);
  ElementPtr RenderGroupList(HexPos hex);
  void RenderGroupIntoLayout(HexPos hex, ReactiveViewLayer::ViewElement& row);
  ElementPtr RenderGroupView(const Entity& group);
  ElementPtr RenderGroupBattleView(const Entity& defender, const Entity& attacker);
  DetailsContent GetGroupOrSoloBattleContentProperties(const Entity& group);
  std::string GetGroupTitle(const EntityData& entity) const;
  static std::string GetGroupSubtitle(const EntityData& group);
  LabelFunction GetGroupLabelProperties(const Entity& group, const Entity& attacker) const;
  static CTAButtonView::Properties SecondaryButton(std::string label, const Hux::Action<>& onClick);

  // ---- The members of a group (DetailsControllerViewMembers.cpp)
  void ForEachParticipant(const EntityData& group,
                          const std::function<void(const Entity&, const WorldShared::ParticipantData&)>& visit) const;
  ElementPtr RenderGroupMemberList();
  ElementPtr RenderGroupBattleList();
  ElementPtr RenderPendingRally(const Entity& group);

  ReactiveViewLayer::Context<std::shared_ptr<ClientContinentContext>> continentContext{this, "continentContext"};
  ReactiveViewLayer::Context<engine::Ref<Hux::Window>> window{this, "window"};
  Entities entitiesAtOrEnroute;  // on the target's hex or marching there, as of the last update
};
