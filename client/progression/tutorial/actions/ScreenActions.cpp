// Tutorial actions for screens, the HUD and the chat.

#include "client/core/text/Localizer.h"
#include "client/progression/tutorial/actions/StepTable.h"
#include "client/progression/tutorial/rules/NUEUtils.h"
#include "client/progression/tutorial/store/NUEStore.h"
#include "client/rules/data/RedeemerObject.h"
#include "client/session/PlayerProfileManager.h"
#include "client/social/chat/ChatActions.h"
#include "client/social/chat/ChatPopup.h"
#include "client/store/GachaModal.h"
#include "client/ui/hud/MenuStore.h"
#include "client/ui/hud/ToasterManager.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/kit/UIUtils.h"
#include "engine/core/Enum.h"
#include "engine/core/RecordReader.h"
#include "engine/scene/World.h"
#include "toolkit/scroll/DragScroll.h"
#include "toolkit/scroll/ScrollView.h"

using ReactiveViewLayer::Dispatcher;

// Throws if the enumeration has no member of that name, so that the whole action is skipped.
template <class E>
static E ParseMember(const std::string& name) {
  const auto member = engine::ParseEnum<E>(name);
  if (!member) throw engine::RecordError("\"" + name + "\" is not a valid " + std::string(engine::TypeName<E>()));
  return *member;
}

static void OpenUI(const StepCall& call) {
  // The first part names the screen and the rest become its parameters: "Store|Items" calls
  // HandleOpenUI with "Store" and {"Items"}. The table's minimum of one part keeps `begin() + 1`
  // within the vector.
  HandleOpenUI(call.store, call.Text(), {call.parts.begin() + 1, call.parts.end()});
}

static void QueueToast(const StepCall& call) {
  ToasterManager::Toast(Hux::Localizer::GetString(call.value), AlertStyle::Good);
}

static void ShowHUDCurrency(const StepCall& call) {
  const auto progress = call.store.GetState()->nueData;
  // Combines the new flag with those that follow from the progress, so that showing one more
  // currency doesn't take the others away. An unknown name throws before anything is dispatched.
  Dispatcher::Dispatch(
      SetNUECurrencyFlags{ParseMember<HUDCurrencyFlags>(call.value) | NUEUtils::GetHUDCurrencyFlags(progress.get())});
}

static void SetMiniChatMode(const StepCall& call) {
  // Parses first, so that an unknown name changes neither the profile nor the chat. The channel is
  // optional: "ALLIANCE" alone changes the mode and selects no channel.
  const auto mode = ParseMember<SocialActivity::ModeType>(call.Text());
  PlayerProfileManager::SetMiniChatState(mode);
  PlayerProfileManager::Save();
  Dispatcher::Dispatch(SocialActivity::SelectMiniChatModeAction{mode});
  if (!call.Text(1).empty()) Dispatcher::Dispatch(SocialActivity::SelectChannelAction{call.Text(1)});
}

static void CenterScrollViewOnGO(const StepCall& call) {
  const engine::SceneObject* target = engine::World::Instance().Find(call.value);
  // The target has to carry a DragScroll itself; the list is then looked up among its parents. If
  // either is missing, or the object isn't in the scene, nothing moves.
  auto* list = target && target->Get<toolkit::DragScroll>() ? target->GetInParents<toolkit::ScrollView>() : nullptr;
  if (list) UIUtils::MoveScrollToTarget(*target, *list);
}

static void SpawnWMCombatRewards(const StepCall& call) {
  GachaModal::ShowRewards(RedeemerObject::FromRedeemerString(call.value), "ID_RECEIVED_REWARDS", "");
}

// The numbers are the least and the most parts of a value. The array is static because the
// returned span doesn't own it, and the map of all actions keeps pointers to its entries.
StepTable ScreenActions() {
  static const StepAction actions[] = {
      {"OpenUI", 1, StepAction::kUnlimited, OpenUI},
      {"CloseAllPopups", 0, 0, [](const StepCall&) { NoxPopup::CloseAllPopups(); }},
      {"QueueToast", 1, 1, QueueToast},
      {"ShowHUDCurrency", 1, 1, ShowHUDCurrency},
      {"SetMiniChatMode", 1, 2, SetMiniChatMode},
      {"OpenChatAtDefault", 0, 0, [](const StepCall&) { ChatPopup::OpenAtAllianceDefault(); }},
      {"CenterScrollViewOnGO", 1, 1, CenterScrollViewOnGO},
      {"SpawnWMCombatRewards", 1, 1, SpawnWMCombatRewards},
  };
  return actions;
}
