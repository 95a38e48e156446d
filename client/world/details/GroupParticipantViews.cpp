/*
 * Builds the small views for the members of a group: slots of players, cards of
 * computer-controlled armies and rows of a list. The latter two are put together once from their
 * properties, while a player's slot is a component that can also animate health the army gets
 * back. Its rendering and its animation share `m_animationStarted`: from the moment there is
 * health to give back, Render leaves both bars to MaybeAnimate. An entity may be null in all three
 * views, which then leave out what depends on the army.
 */
#include "client/world/details/GroupParticipantViews.h"

#include "client/army/commanders/ClientCommanderUtils.h"
#include "client/army/commanders/CommanderSmallViews.h"
#include "client/army/select/ArmySelectConfig.h"
#include "client/core/runtime/Coroutines.h"
#include "client/core/text/Localizer.h"
#include "client/fx/FloatingTextManager.h"
#include "client/fx/LerpEnumerator.h"
#include "client/rules/data/AllianceRows.h"
#include "client/rules/data/CommanderRows.h"
#include "client/rules/data/WorldRulesFacade.h"
#include "client/rules/world/ArmyPowerUtils.h"
#include "client/rules/world/RallyUtils.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/UIUtils.h"
#include "client/world/data/ParticipantStateManager.h"
#include "engine/core/Find.h"
#include "engine/core/Log.h"

namespace UIUtils = Hux::UIUtils;
using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewContext;
using toolkit::ProgressBar;
using WorldShared::ParticipantState;

// Returns the health bar of an army, which is hidden at full health.
static ElementPtr BindHealth(const ClientContinentContext& context, WorldShared::EntityData* army, bool isShown) {
  // Without an army the health counts as full, which hides the bar. At 0.6 the bar is rendered,
  // provided that the caller wants it shown.
  const float health = army ? ParticipantStateManager::GetEntityHealth(context, *army) : 1;
  auto bar =
      ViewContext::Bind("Health", ViewContext::GOP().SetIsRendering(isShown && health < 1).SetProgressBar(health));
  const engine::Color color = ClientCommanderUtils::HealthColor(health);
  bar->Add(ViewContext::Bind("Foreground", ViewContext::GOP().SetWidgetColor(color)));
  return bar;
}

// ---- Slots of players

static void ExplainLockedSlot(int slotIndex) {
  // Slots count from zero, so a `rallySize` of 4 opens slots 0 to 3 and slot 4 needs at least 5.
  // The first matching row ends the search, so the level named is the lowest one only if the rows
  // come in rising order. If no row is large enough, no text appears.
  for (const auto& [level, config] : WorldRulesFacade::Instance().worldRules->AllianceConfig) {
    if (config.rallySize <= slotIndex) continue;
    const std::string text = Hux::Localizer::Substitute("ID_RALLY_ALLIANCE_LEVEL_NEEDED", "num", level);
    return FloatingTextManager::SpawnTextUI(text);
  }
}

ElementPtr GroupParticipantStatusView::CreateElement(std::string id, Properties props) {
  // The click handler must be set before `props` is moved into the element, and it keeps its own
  // copy of the index.
  if (!props.isSlotAvailable) props.SetOnClick([slot = props.slotIndex] { ExplainLockedSlot(slot); });
  return Element<GroupParticipantStatusView>(std::move(id), "UI/SharedComponents/CommanderRallyWidget",
                                             std::move(props));
}

ElementPtr GroupParticipantStatusView::Render() {
  constexpr float kLevelBadgeScale = 0.45f;
  // A locked slot is treated as empty even if an entity was passed, so name, portrait and level
  // badge stay away. Code below must use `army`, not `props->entity`, to keep to this.
  const auto army = props->isSlotAvailable ? props->entity : nullptr;
  const CommanderConfig* config = army ? WorldRulesFacade::Instance().GetCommanderConfig(army->configId) : nullptr;
  auto root = GetComponentRoot();
  root->Add(Bind("MemberLabel", GOP().SetLabelText(army ? army->playerName : "")));
  root->Add(Bind("LockIcon", GOP().SetIsRendering(!props->isSlotAvailable)));
  root->Add(Bind("KOIcon", GOP().SetIsRendering(army && ParticipantStateManager::IsOut(props->participantState))));
  root->Add(Bind("CombatIcon", GOP().SetIsRendering(props->participantState == ParticipantState::Fighting)));
  auto portrait = GOP().SetIsRendering(config != nullptr);
  if (config) portrait.SetTexturePath(UIUtils::GetUITexturePath(config->fullSpriteName));
  if (const auto* selectConfig = ArmySelectConfig::Instance())
    portrait.SetTextureShader(selectConfig->CommanderIconDefaultShader);
  root->Add(Bind("Texture", std::move(portrait)));
  auto badge = root->Add(Bind("LevelBadgeAnchor", GOP().SetLocalScale({kLevelBadgeScale, kLevelBadgeScale, 0})));
  if (army) badge->Add(CommanderLevelBadgeView::CreateElement(army->level));

  // True from before the animation starts until after it has ended. In that time the bars are
  // bound without any values, because a rendering in between would otherwise hide the back bar or
  // jump to the final health. The flag keeps this up even if the entry in `HealthBackData`
  // disappears meanwhile.
  const bool isHealthAnimated = m_animationStarted || FindHealthBack();
  root->Add(Bind("HealthBack", isHealthAnimated ? GOP() : GOP().SetIsRendering(false)));
  root->Add(isHealthAnimated ? Bind("Health") : BindHealth(**continentContext, army.get(), /*isShown=*/true));
  return root;
}

// ---- Health that the player gets back

const WorldShared::RallyHealthBackInfo* GroupParticipantStatusView::FindHealthBack() const {
  // Null for an empty slot, and for an army that gets nothing back.
  return props->entity ? engine::FindByKey(rally->HealthBackData, props->entity->eid) : nullptr;
}

// Moves the bar evenly from one value to the other: from 0.4 to 0.8 it stands at 0.6 at half
// progress. The bar is checked at each step, since it may be destroyed while the routine is
// running.
static engine::Routine FillUp(engine::Ref<ProgressBar> bar, float from, float to) {
  constexpr float kSeconds = 0.75f;
  co_await LerpEnumerator::GetLerpEnumerator(kSeconds, [bar, from, to](float progress) {
    if (bar) bar->SetValue(glm::mix(from, to, progress));
  });
}

// First the bar in the background shows the health after the gain, then the actual health bar follows.
static engine::Routine AnimateHealthBack(engine::Ref<ProgressBar> health, engine::Ref<ProgressBar> healthBack,
                                         float from, float to) {
  // The steps run one after another and take 3.25 seconds in all: 1.5 of waiting, 0.75 for the
  // back bar, a pause of 0.25 and 0.75 for the front bar. The back bar stays at the new value
  // while the front one catches up.
  co_await engine::Seconds(1.5f);
  co_await FillUp(healthBack, from, to);
  co_await engine::Seconds(0.25f);
  co_await FillUp(health, from, to);
}

void GroupParticipantStatusView::MaybeAnimate() {
  // Once started, the animation isn't started again, however often this is called. If a bar is
  // still missing, the method returns before setting the flag, so a later call can try again.
  const auto* info = m_animationStarted ? nullptr : FindHealthBack();
  if (!info || !healthBar || !healthBackBar) return;
  m_animationStarted = true;
  engine::log::Info("info.healthBackId: {}", info->healthBackId);
  for (ProgressBar* bar : {healthBar.Get(), healthBackBar.Get()}) {
    // Render has left visibility and value alone, so both bars are shown here and set to the
    // health before the gain.
    bar->Owner().Get<toolkit::Widget>()->SetRendering(true);
    bar->SetValue(info->healthFrom);
  }
  // The animation pauses while the card is inactive, so that the player doesn't miss it.
  Hux::Coroutines::Run(healthBar, AnimateHealthBack(healthBar, healthBackBar, info->healthFrom, info->healthTo));
}

// ---- Computer-controlled armies

ElementPtr GroupParticipantNPCStatusView::CreateElement(const ClientContinentContext& context, std::string id,
                                                        GroupParticipantProperties props) {
  // Entity and state are copied first, because `props` is moved into the prefab below and must not
  // be read after that.
  const auto army = props.entity;
  const ParticipantState state = props.participantState;
  auto card = ViewContext::Prefab(std::move(id), "UI/SharedComponents/WorldDetails/GroupParticipantNPCStatusCard",
                                  std::move(props));
  const auto bind = [&](const char* part, ReactiveViewLayer::GameObjectProperties properties) {
    card->Add(ViewContext::Bind(part, std::move(properties)));
  };
  // An army that is out shows the KO icon instead of its health bar.
  card->Add(BindHealth(context, army.get(), !ParticipantStateManager::IsOut(state)));
  bind("KOIcon", ViewContext::GOP().SetIsRendering(ParticipantStateManager::IsOut(state)));
  bind("CombatIcon", ViewContext::GOP().SetIsRendering(state == ParticipantState::Fighting));
  auto picture = ViewContext::GOP().SetIsRendering(army != nullptr);
  // For computer-controlled armies, `allianceTag` is the path of the picture.
  if (army) picture.SetTexturePath(army->allianceTag);
  bind("Texture", std::move(picture));
  return card;
}

ElementPtr GroupParticipantListEntryView::CreateElement(const ClientContinentContext& context, std::string id,
                                                        GroupParticipantProperties props) {
  // Everything needed from `props` is read before it is moved into the row.
  const auto army = props.entity;
  const bool isOut = ParticipantStateManager::IsOut(props.participantState);
  const CommanderConfig* config = army ? WorldRulesFacade::Instance().GetCommanderConfig(army->configId) : nullptr;
  auto row = ViewContext::Prefab(std::move(id), "UI/SharedComponents/WorldDetails/GroupParticipantListEntryWidget",
                                 std::move(props));
  auto icon = row->Add(ViewContext::Bind("HeroIconContainer"));
  row->Add(ViewContext::Bind("KOIcon", ViewContext::GOP().SetIsRendering(isOut)));
  if (config) row->Add(ViewContext::Bind("NameLabel", ViewContext::GOP().SetLabelText(config->FlavorName())));
  // Icon and power are read from the army, so the row ends here without one. The name is missing
  // as well then, because `config` is null.
  if (!army) return row;
  icon->Add(HeroIconView::Element("HeroIcon", army->configId, army->level,
                                  ParticipantStateManager::GetEntityHealth(context, *army)));
  // The power is worked out with regard to the faction of the local player.
  const auto power = WorldShared::ArmyPowerUtils::GetArmyPower(context, *army, LocalPlayerUtils::EntityFaction());
  row->Add(ViewContext::Bind("PowerLabel", ViewContext::GOP().SetLabelText(std::to_string(power))));
  return row;
}
