/*
 * Shows a squad member on an island in two separate views: the tent with its commander, and a name
 * card in the UI. The tent is rendered first and gets its commander after each mount or update.
 * The card is moved with every late update to stay at its world position.
 */
#include "client/modes-extra/ave/map/AvEParticipantView.h"

#include "client/army/map/CommanderRider.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes-extra/ave/screens/AvEUIConfig.h"
#include "client/modes-extra/ave/store/AvEStore.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/kit/PlayerFaction.h"

using ReactiveViewLayer::ElementPtr;

ElementPtr AvEParticipantView::Render() {
  static constexpr const char* kKovantPrefab = "pce_AvE_kovant_playerTent_01_pre";
  static constexpr const char* kTehlaniPrefab = "pce_AvE_tl_playerTent_01_pre";
  auto root = GetComponentRoot();
  // Without a node there is no offset for the tent, so the root stays empty.
  if (!props->node) {
    engine::log::Error("No node found! instanceId= {}", AvEUtils::ActiveInstanceId());
    return root;
  }
  root->Add(Prefab("Model", BySide(kTehlaniPrefab, kKovantPrefab),
                   GOP()
                       .SetLocalPosition(AvEUIConfig::Instance().GetNodeConfig(props->node->type).PlayerOffset)
                       .SetLayer(props->layer)));
  return root;
}

void AvEParticipantView::SeatCommander(const engine::SceneObject& model, std::int64_t uid) {
  const auto instance = AvEStore::Instance().GetState()->InstanceData;
  // The instance, the member or the commanders may be missing. The checks run in this order, so
  // begin() is never read from an empty list.
  const auto* member = instance ? AvEUtils::GetParticipant(std::as_const(*instance), uid) : nullptr;
  CommanderRider::SetRider(model, member && !member->commanders.empty() ? member->commanders.begin()->key : "");
}

// ---- Name card

// Everybody starts on the first island, so only the local player's name is shown there.
ElementPtr AvEParticipantOverlay::Render() {
  auto root = GetComponentRoot();
  auto visibilityRoot = root->Add(Group("VisibilityRoot"));
  const bool isCrowded = props->node && props->node->type == AvE::NodeType::Start;
  // VisibilityRoot was already added, so it exists even without a card.
  if (isCrowded && props->uid != LocalPlayerUtils::uid()) return root;
  auto card = visibilityRoot->Add(
      Prefab("ParticipantNameOverlay", "UI/SharedComponents/AvE/AvEParticipantOverlay", {}, Flags::PooledUI));
  UserProfileStore& profiles = UserProfileStore::Instance();
  card->Add(Bind("Name", GOP().SetLabelText(profiles.GetUserName(props->uid))));
  card->Add(Bind("Icon", GOP().SetTexturePath(profiles.GetUserPicturePath(props->uid))));
  return root;
}

void AvEParticipantOverlay::ComponentDidMount() {
  // The position is read from the props on each call, so a new worldPos needs no new helper. The
  // helper must exist before Tick is registered.
  uiHelper = std::make_unique<UIPositionHelper>(
      *worldCamera, *uiCamera, [this] { return props->worldPos; }, refGameObject);
  Listen(NoxTimeManager::Instance().OnLateUpdate, &AvEParticipantOverlay::Tick);
}

void AvEParticipantOverlay::Tick() {
  if (!visRootGO) return;
  uiHelper->SetPosition(*visRootGO, {0, 0, AvEUIConfig::Instance().PlayerNameOffset}, {0, props->uiOffset});
}
