// What members of an alliance show each other: places and battles, and battles that they offer.
#include "client/combat/session/CombatManager.h"
#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/core/runtime/Version.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/fx/FloatingTextManager.h"
#include "client/modes/GameModeCog.h"
#include "client/modes/world/WorldModeInitData.h"
#include "client/rules/world/ContinentUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/Alliance.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/ChatUtils.h"
#include "client/social/chat/FriendlyBattlesManager.h"
#include "client/social/chat/views/ChatRows.h"
#include "client/social/chat/views/FriendlyBattlesControllerView.h"
#include "client/social/chat/views/MessageRow.h"
#include "client/social/PlayerNameUtils.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/ui/widgets/UITextureRef.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/camera/WorldCameraActions.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Text.h"
#include "toolkit/controls/Button.h"

using engine::Json;
using Hux::Dot;
using Hux::Localizer;
using WylGameplay::GameModeCog;

namespace SocialActivity {
namespace {

// "" for who is no member any more.
std::string MemberName(std::int64_t uid) {
  const auto alliance = AllianceUtils::GetLocalAlliance();
  const auto* member = alliance ? AllianceUtils::GetMember(*alliance, uid) : nullptr;
  return member ? PlayerNameUtils::UIFormat(member->name) : "";
}

void Watch(const std::string& battleId, Hux::Action<const Json&> onFetched) {
  if (FeatureKillManager::IsFeatureDisabled(FeatureKillManager::COMBAT_REPLAYS)) return FeatureKillManager::DisabledUI();
  if (battleId.empty()) return FloatingTextManager::SpawnTextUI("ID_UI_REPLAY_FAIL");
  AudioClick::Play();
  Hux::Zentro::Hub::Find<CombatManager>()->FetchCombatReplay(battleId, std::move(onFetched));
}

// Whether it begins. It does so already when the player has tapped twice.
bool Begin(const Json& replay) {
  if (GameModeCog::GetInstance()->IsTransitioning()) return true;
  if (!replay.IsNull() && Hux::Zentro::Hub::Find<CombatManager>()->StartReplay(replay.ToText())) return true;
  FloatingTextManager::SpawnTextUI("ID_UI_REPLAY_FAIL");
  return false;
}

// ---- A place on the map

class ShareCoordsMessageView : public MessageRow {
 public:
  ElementPtr Render() override {
    const Json& data = Item().attributes["data"];
    const auto q = engine::TextToInteger(Dot::String("hexPos.q", data)), r = engine::TextToInteger(Dot::String("hexPos.r", data));
    if (q && r) hexPos = {*q, *r};
    const auto map = WorldManager::PrimaryContinentContext();
    const bool isKnown = q && r && (!map || WorldShared::ContinentUtils::IsValidPos(*map, hexPos));
    const std::string name = MemberName(Dot::Long("sender", data));
    auto root = GetComponentRoot();
    auto row = root->Add(Prefab("ShareCoordsMessageView", "UI/SharedComponents/Chat/ShareCoordsMessageWidget", GOP(),
                                Flags::PooledUI));
    row->Add(Bind("PlayerNameLabel",
                  GOP().SetLabelText(name.empty() ? "" : Localizer::Substitute("ID_MEMBER_SHARED_HEX", "name", name))));
    row->Add(Bind("TargetLabel", GOP().SetLabelText(isKnown ? ChatUtils::ParseDisplayStringFromShareHexData(data) : "")));
    row->Add(Bind("CoordsLabel",
                  GOP().SetLabelText(isKnown ? Localizer::Substitute("ID_CHAT_HEX_POS", "coordinates", hexPos.ToString())
                                             : "Failed to share hexPos")));
    row->Add(Bind("MessageTime", GOP().SetLabelText(ChatUtils::GetRelativeTimestamp(Item().ts))));
    row->Add(Bind("GoButton", GOP().SetActive(isKnown).SetOnClick(this, &ShareCoordsMessageView::OnGo)));
    return root;
  }

 private:
  void OnGo() {
    AudioClick::Play();
    if (!ReactiveViewLayer::ViewStateTracker::Instance()->AtWorld()) {
      return GameModeCog::GetInstance()->TransitionTo(
          GameModeCog::MODE_WORLD, WorldModeInitData{.param1 = "hex", .param2 = std::to_string(hexPos.GetHashCode())});
    }
    ReactiveViewLayer::Dispatcher::Dispatch(CenterOnHex{hexPos});
    Hux::WindowManager::Instance()->Close(QueltWindowLayer::Popup(), "ChatPopup");
  }

  HexPos hexPos;
};
const ChatRow sharedPlace("alliance-shareHex", &ChatRow::Of<ShareCoordsMessageView>, 110);

// ---- A battle that is over

class ShareCombatMessageView : public MessageRow {
 public:
  ElementPtr Render() override {
    const Json& data = Item().attributes["data"];
    shareData = Hux::JSON::Parse(Dot::String("blob", data));
    versionMatches = Dot::String("v", data) == Hux::Version::GetVersion();
    const std::string name = MemberName(Dot::Long("sender", data));
    auto root = GetComponentRoot();
    auto row = root->Add(Prefab("ShareCombatMessageWidget", "UI/SharedComponents/Chat/ShareCombatMessageWidget", GOP(),
                                Flags::PooledUI));
    row->Add(Bind("PlayerNameLabel",
                  GOP().SetLabelText(name.empty() ? Localizer::GetString("ID_CHAT_SHARED_COMBAT_NO_SENDER")
                                                  : Localizer::Substitute("ID_CHAT_SHARED_COMBAT", "player", name))));
    row->Add(Bind("Description", GOP().SetLabelText(Dot::String("cd", data))));
    row->Add(Bind("MessageTime", GOP().SetLabelText(ChatUtils::GetRelativeTimestamp(Item().ts))));
    auto mine = row->Add(Bind("Icon1")), theirs = row->Add(Bind("Icon2"));
    mine->Add(Bind("Icon1Texture"));
    mine->Add(Bind("Icon1Lbl"));
    theirs->Add(Bind("Icon2Texture"));
    theirs->Add(Bind("Icon2Lbl"));
    row->Add(Bind("GoButton", GOP().SetActive(!shareData.IsNull() && !hasFailed)
                                  .SetOnClick(this, &ShareCombatMessageView::OnWatch)));
    return root;
  }

  void ComponentDidMount() override {
    MessageRow::ComponentDidMount();
    ShowBattle();
  }
  void ComponentDidUpdate() override {
    MessageRow::ComponentDidUpdate();
    ShowBattle();
  }
  void ComponentWillUpdate(const Properties& newProps) override { hasFailed &= newProps.message == props->message; }

 private:
  void ShowBattle() {
    const auto show = [&](const char* commander, const char* level, Hux::UITextureRef& icon, toolkit::Label& label) {
      UIUtils::SetCommanderPortrait(Dot::String(commander, shareData), Dot::Integer(level, shareData), icon, label);
    };
    show("myCommanderId", "myCommanderLevel", *icon1, *icon1Lbl);
    show("theirCommanderId", "theirCommanderLevel", *icon2, *icon2Lbl);
    button->SetSprite(toolkit::Button::State::Normal,
                      versionMatches ? "ui_01_secondaryButtonNormal_01" : "ui_01_primaryButtonDisabled_01");
  }
  void OnWatch() {
    if (!versionMatches && !FeatureKillManager::IsFeatureDisabled(FeatureKillManager::COMBAT_REPLAYS)) {
      return FloatingTextManager::SpawnTextUI("ID_COMBAT_REPLAY_VERSION_MISMATCH");
    }
    Watch(Dot::String("battleId", shareData), {this, &ShareCombatMessageView::OnFetched});
  }
  void OnFetched(const Json& replay) {
    hasFailed = !Begin(replay);
    if (hasFailed) Renew();
  }

  template <class T>
  using Child = ReactiveViewLayer::Child<T>;
  Child<Hux::UITextureRef> icon1{this, "Icon1Texture"}, icon2{this, "Icon2Texture"};
  Child<toolkit::Label> icon1Lbl{this, "Icon1Lbl"}, icon2Lbl{this, "Icon2Lbl"};
  Child<toolkit::Button> button{this, "GoButton"};
  Json shareData;  // a CombatShareData, as far as its sender has kept to that
  bool versionMatches = false;
  bool hasFailed = false;  // there is nothing to watch
};
const ChatRow sharedBattle("alliance-shareCombat", &ChatRow::Of<ShareCombatMessageView>, 150);

// ---- A battle among friends, from the offer to the replay

class FriendlyBattlesMessageView : public MessageRow {
 public:
  ElementPtr Render() override {
    constexpr const char* kTexts[] = {"ID_FB_FIGHT", "ID_FB_OBSERVE", "ID_FB_REPLAY"};
    const Json& data = Item().attributes["data"];
    const std::int64_t uid = Dot::Long("cbuid", data);
    const std::string name = MemberName(uid);
    const ChatFBState state = State();
    const bool canGo = uid != 0 && (state != ChatFBState::Waiting || uid != LocalPlayerUtils::uid());
    auto root = GetComponentRoot();
    auto row = root->Add(Prefab("FriendlyBattlesMessageWidget",
                                "UI/SharedComponents/Chat/FriendlyBattlesMessageWidget", GOP(), Flags::PooledUI));
    row->Add(Bind("InstigatingPlayerNameLabel",
                  GOP().SetLabelText(!name.empty() || uid == 0 ? name : "ID_FB_NO_MEMBER")));
    row->Add(Bind("ChallengingPlayerNameLabel", GOP().SetLabelText("ID_FB_CHALLENGE")));
    row->Add(Bind("MessageTime", GOP().SetLabelText(ChatUtils::GetRelativeTimestamp(Item().ts))));
    row->Add(Bind("GoButton", GOP().SetActive(canGo).SetOnClick(this, &FriendlyBattlesMessageView::OnGo)))
        ->Add(Bind("Text", GOP().SetLabelText(kTexts[static_cast<std::size_t>(state)])));
    return root;
  }

  void ComponentDidMount() override {
    MessageRow::ComponentDidMount();
    Listen<FriendlyBattlesManager>(&FriendlyBattlesManager::onChanged, &FriendlyBattlesMessageView::Renew);
  }

 private:
  std::string BattleId() const { return Dot::String("data.fbId", Item().attributes); }
  ChatFBState State() const {
    const auto* battles = Hux::Zentro::Hub::Find<FriendlyBattlesManager>();
    return battles ? battles->StateOf(BattleId()) : ChatFBState::Waiting;
  }
  void OnGo() {
    switch (State()) {
      case ChatFBState::Replay: return Watch(BattleId(), {this, &FriendlyBattlesMessageView::OnFetched});
      case ChatFBState::InCombat:
        AudioClick::Play();
        return Hux::Zentro::Hub::Find<CombatManager>()->JoinCombat(BattleId(), true, 0);
      case ChatFBState::Waiting: break;
    }
    AudioClick::Play();
    const Json& data = Item().attributes["data"];
    FriendlyBattlesControllerView::Open(
        FBData{.fbId = BattleId(),
               .cbuid = Dot::Long("cbuid", data),
               .cbSelectedCommanderId = Dot::String("cbSelectedCommanderId", data),
               .cbSelectedDeckId = Dot::String("cbSelectedDeckId", data)});
  }
  void OnFetched(const Json& replay) { Begin(replay); }
};
const ChatRow friendlyBattle("chat-friendlyBattle", &ChatRow::Of<FriendlyBattlesMessageView>, 110);

}  // namespace
}  // namespace SocialActivity
