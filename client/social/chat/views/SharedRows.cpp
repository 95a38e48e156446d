// Rows for what alliance members share: hexes, replays, and offers of friendly battles.
#include "client/combat/hud/CombatUIWindow.h"
#include "client/combat/session/CombatManager.h"
#include "client/combat/session/CombatReplay.h"
#include "client/core/data/Dot.h"
#include "client/core/data/JSON.h"
#include "client/core/runtime/Version.h"
#include "client/core/text/Localizer.h"
#include "client/fx/AudioClick.h"
#include "client/fx/FloatingTextManager.h"
#include "client/kernel/WylLogger.h"
#include "client/modes-extra/ave/rules/AvEUtils.h"
#include "client/modes/ave/AvEModeInitData.h"
#include "client/modes/GameModeCog.h"
#include "client/modes/world/WorldModeInitData.h"
#include "client/rules/world/ContinentUtils.h"
#include "client/sdk/hub/Hub.h"
#include "client/sdk/social/Alliance.h"
#include "client/session/FeatureKillManager.h"
#include "client/social/AllianceUtils.h"
#include "client/social/chat/ChatPopup.h"
#include "client/social/chat/ChatUtils.h"
#include "client/social/chat/FriendlyBattlesManager.h"
#include "client/social/chat/views/ChatRows.h"
#include "client/social/chat/views/FriendlyBattlesControllerView.h"
#include "client/social/chat/views/MessageRow.h"
#include "client/social/PlayerNameUtils.h"
#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/UIUtils.h"
#include "client/ui/view/ViewStateTracker.h"
#include "client/ui/widgets/UITextureRef.h"
#include "client/ui/window/WindowManager.h"
#include "client/world/camera/WorldCameraActions.h"
#include "client/world/data/WorldManager.h"
#include "engine/core/Find.h"
#include "engine/core/Text.h"
#include "toolkit/controls/Button.h"

using engine::Json;
using Hux::Dot;
using Hux::Localizer;
using ReactiveViewLayer::Dispatcher;
using ReactiveViewLayer::ViewStateTracker;
using WylCommon::WylLogger;
using WylGameplay::GameModeCog;

namespace SocialActivity {
namespace {

// Returns "" for somebody who has left the alliance.
std::string MemberName(std::int64_t uid) {
  // The alliance itself may be missing too, and that also gives an empty name.
  const auto alliance = AllianceUtils::GetLocalAlliance();
  const auto* member = alliance ? AllianceUtils::GetMember(*alliance, uid) : nullptr;
  return member ? PlayerNameUtils::UIFormat(member->name) : "";
}

std::string Headline(const std::string& name) {
  // An empty name gives an empty headline instead of a sentence with a gap in it.
  return name.empty() ? "" : Localizer::Substitute("ID_MEMBER_SHARED_HEX", "name", name);
}

// ---- Shared hexes

// A hex of a map, with a button that leads there.
class SharedHexRow : public MessageRow {
 public:
  void ComponentDidMount() override {
    MessageRow::ComponentDidMount();
    // ReadHex sets the flag during Render, so a subclass must call it there before the row is
    // mounted. Reporting here logs the error once and not with each render.
    if (!hasHexPos) WylLogger::GetLogger<SharedHexRow>().Error("Share Hex Msg doesn't have hexPos");
  }

 protected:
  // Reads the hex from the message. Returns whether it is on the map.
  bool ReadHex(const Json& pos) {
    const auto q = engine::TextToInteger(Dot::String("q", pos));
    const auto r = engine::TextToInteger(Dot::String("r", pos));
    // Both parts must be whole numbers. If either fails, hexPos keeps its former value, so the
    // flag has to be tested before the hex is used.
    hasHexPos = q && r;
    if (hasHexPos) hexPos = {*q, *r};
    return hasHexPos && IsOnMap(hexPos);
  }
  ElementPtr RenderHex(const char* id, const char* asset, const std::string& headline, std::string_view name) {
    // Asks IsOnMap again instead of taking ReadHex's result, so subclasses need not pass it on.
    // They must have called ReadHex in the same render.
    const bool isKnown = hasHexPos && IsOnMap(hexPos);
    auto root = GetComponentRoot();
    auto row = root->Add(Prefab(id, asset, GOP(), Flags::PooledUI));
    row->Add(Bind("PlayerNameLabel", GOP().SetLabelText(headline)));
    row->Add(Bind("TargetLabel", GOP().SetLabelText(name)));
    // There are three outcomes: unreadable coordinates keep this text, a readable hex off the map
    // gets the "no such place" text, and a hex on the map shows its coordinates.
    std::string coordinates = "ID_CHAT_SHARE_HEX_FAILED";
    if (isKnown) {
      coordinates = Localizer::Substitute("ID_CHAT_HEX_POS", "coordinates", hexPos.ToString());
    } else if (hasHexPos) {
      coordinates = "ID_CHAT_NO_SUCH_PLACE";
    }
    row->Add(Bind("CoordsLabel", GOP().SetLabelText(coordinates)));
    row->Add(Bind("MessageTime", GOP().SetLabelText(ChatUtils::GetRelativeTimestamp(Item().ts))));
    // Hidden unless the hex is readable and on the map, so OnGo can use hexPos without checking it
    // again.
    row->Add(Bind("GoButton", GOP().SetActive(isKnown).SetOnClick(this, &SharedHexRow::OnGo)));
    return root;
  }

 private:
  // Called only with coordinates that could be read. A subclass whose map has no bounds to check
  // can return true.
  virtual bool IsOnMap(HexPos hex) const = 0;
  virtual bool IsMapOpen() const = 0;  // whether the player is looking at the hex's map
  // Called only while IsMapOpen returns true; otherwise OnGo uses GoTo.
  virtual void CenterOn(HexPos hex) const = 0;
  virtual void GoTo(HexPos hex) const = 0;  // opens the map, centered on `hex`

  void OnGo() {
    AudioClick::Play();
    // On the right map the camera moves and the chat closes to reveal it. Otherwise GoTo takes
    // over, and the chat popup isn't closed here.
    if (!IsMapOpen()) return GoTo(hexPos);
    CenterOn(hexPos);
    Hux::WindowManager::Instance()->Close(QueltWindowLayer::Popup(), ChatPopup::NAME);
  }

  // Meaningful only while hasHexPos is true.
  HexPos hexPos;
  bool hasHexPos = false;
};

class ShareCoordsMessageView : public SharedHexRow {
 public:
  ElementPtr Render() override {
    const Json& data = Item().attributes["data"];
    // Reads the hex before RenderHex uses it. The result also decides the target's name, which
    // stays blank for a hex that is not on the map.
    const bool isKnown = ReadHex(data["hexPos"]);
    return RenderHex("ShareCoordsMessageView", "UI/SharedComponents/Chat/ShareCoordsMessageWidget",
                     Headline(MemberName(Dot::Long("sender", data))),
                     isKnown ? ChatUtils::ParseDisplayStringFromShareHexData(data) : "");
  }

 private:
  bool IsOnMap(HexPos hex) const override {
    const auto map = WorldManager::PrimaryContinentContext();
    // Without a continent there is nothing to check against, so the hex is accepted. Returning
    // false instead would tell the player that the place doesn't exist.
    return !map || WorldShared::ContinentUtils::IsValidPos(*map, hex);
  }
  bool IsMapOpen() const override { return ViewStateTracker::Instance()->AtWorld(); }
  void CenterOn(HexPos hex) const override { Dispatcher::Dispatch(CenterOnHex{hex}); }
  void GoTo(HexPos hex) const override {
    // The hex travels with the transition, because there is no open map yet that could handle a
    // CenterOnHex.
    GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_WORLD, WorldModeInitData::At(hex));
  }
};
const ChatRow sharedHex("alliance-shareHex", &ChatRow::CreateRow<ShareCoordsMessageView>, 110);

// An island that was shared with the squad, by a member or automatically.
class ShareAvECoordsMessageView : public SharedHexRow {
 public:
  ElementPtr Render() override {
    const Json& attributes = Item().attributes;
    // The result can be ignored, because IsOnMap accepts every hex here. RenderHex looks at
    // hasHexPos by itself.
    ReadHex(attributes["data"]["pos"]);
    // An unknown node type gives a null pointer and a blank label. The missing entry is logged on
    // mounting.
    const auto* name = engine::FindByKey(AvEUtils::nodeLabelLookup, NodeType());
    return RenderHex("ShareAvECoordsMessageView", "UI/SharedComponents/Chat/ShareAvECoordsMessageWidget",
                     Headline(PlayerNameUtils::UIFormat(Dot::String("senderName", attributes))), name ? *name : "");
  }
  void ComponentDidMount() override {
    // The base class reports a missing position, and the check below adds a missing label. A
    // message without a node type is not reported.
    SharedHexRow::ComponentDidMount();
    const std::string type = NodeType();
    if (!type.empty() && !AvEUtils::nodeLabelLookup.contains(type)) {
      Log().Error("No Loc key available for nodeType= {0}", type);
    }
  }

 private:
  static WylLogger& Log() { return WylLogger::GetLogger<ShareAvECoordsMessageView>(); }
  std::string NodeType() const { return Dot::String("nt", Item().attributes["data"]); }
  // Nothing is checked against a map, so a readable position is always shown with its button, and
  // the "no such place" text can't appear in this row.
  bool IsOnMap(HexPos) const override { return true; }
  // False while the player visits another squad, because the map then shows that squad's islands.
  bool IsMapOpen() const override { return ViewStateTracker::Instance()->AtAvE() && AvEUtils::GetActiveParticipant(); }
  // Uses its own event type, so that the island map moves and not the world map.
  void CenterOn(HexPos hex) const override { Dispatcher::Dispatch(CenterOnAvEHex{hex}); }
  void GoTo(HexPos hex) const override {
    // Three things must hold before the mode changes: there is local run data, the local player
    // takes part in an instance of it, and no transition is under way. The first two failures are
    // logged, while the third is normal and stays silent.
    const auto run = AvEUtils::GetRelevantLocalData().aveData;
    if (!run) return Log().Error("No AvE Relevant Local Data with ave data found. localAvEData was null");
    const std::string instance = AvEUtils::GetInstanceIdWithLocalParticipant(*run);
    if (instance.empty()) return Log().Error("No local AvE Participant found. instanceID was null");
    if (GameModeCog::IsTransitioning()) return;  // after a double tap, the map is already opening
    // The data is built now and stored in the callback, which then needs neither this row nor the
    // run. The hex is passed on as its hash code in text form.
    CombatUIWindow::ConfirmLeaving([data = AvEModeInitData{instance, std::to_string(hex.GetHashCode())}] {
      GameModeCog::GetInstance()->TransitionTo(GameModeCog::MODE_AVE, data);
    });
  }
};
// All three events carry the position and node type in the same places, so one view can draw them.
const ChatRow sharedIslands[] = {{"ave-shareHex", &ChatRow::CreateRow<ShareAvECoordsMessageView>, 110},
                                 {"ave-autoShareHex", &ChatRow::CreateRow<ShareAvECoordsMessageView>, 110},
                                 {"ave-nodeDefeated", &ChatRow::CreateRow<ShareAvECoordsMessageView>, 110}};

// ---- Shared replays

class ShareCombatMessageView : public MessageRow {
 public:
  ElementPtr Render() override {
    const Json& data = Item().attributes["data"];
    // The battle's data is JSON text inside the message's JSON and needs a parse of its own.
    // ShowBattle and OnWatch read the result later, so it is kept in a field.
    shareData = Hux::JSON::Parse(Dot::String("blob", data));
    // The versions must be equal as text: a replay from "1.2.0" doesn't match a client at "1.2.1".
    versionMatches = Dot::String("v", data) == Hux::Version::GetVersion();
    const std::string name = MemberName(Dot::Long("sender", data));
    auto root = GetComponentRoot();
    auto row = root->Add(Prefab("ShareCombatMessageWidget", "UI/SharedComponents/Chat/ShareCombatMessageWidget", GOP(),
                                Flags::PooledUI));
    // A sender who is no longer a member has no name, so a sentence without one is used.
    row->Add(Bind("PlayerNameLabel",
                  GOP().SetLabelText(name.empty() ? Localizer::GetString("ID_CHAT_SHARED_COMBAT_NO_SENDER")
                                                  : Localizer::Substitute("ID_CHAT_SHARED_COMBAT", "player", name))));
    row->Add(Bind("Description", GOP().SetLabelText(Dot::String("cd", data))));
    row->Add(Bind("MessageTime", GOP().SetLabelText(ChatUtils::GetRelativeTimestamp(Item().ts))));
    // Only binds the widgets. ShowBattle fills in portraits and levels after mounting and after
    // updates, because it works on the widgets themselves.
    auto firstIcon = row->Add(Bind("Icon1"));
    auto secondIcon = row->Add(Bind("Icon2"));
    firstIcon->Add(Bind("Icon1Texture"));
    firstIcon->Add(Bind("Icon1Lbl"));
    secondIcon->Add(Bind("Icon2Texture"));
    secondIcon->Add(Bind("Icon2Lbl"));
    // Hidden if the data is missing or a replay has failed to load. A version mismatch doesn't
    // hide it, so that a tap can explain the problem.
    row->Add(
        Bind("GoButton",
             GOP().SetActive(!shareData.IsNull() && !hasFailed).SetOnClick(this, &ShareCombatMessageView::OnWatch)));
    return root;
  }

  void ComponentDidMount() override {
    MessageRow::ComponentDidMount();
    // shareData was filled by the render that came before mounting.
    if (shareData.IsNull()) {
      WylLogger::GetLogger<ShareCombatMessageView>().Error("Share Combat Msg doesn't have data");
    }
    ShowBattle();
  }
  void ComponentDidUpdate() override {
    MessageRow::ComponentDidUpdate();
    // Repeated after each update, since the row may now show another message and its portraits are
    // not part of the rendered properties.
    ShowBattle();
  }
  // Forgets a failure when the row gets another message; otherwise that message's button would
  // stay hidden as well.
  void ComponentWillUpdate(const Properties& newProps) override { hasFailed &= newProps.message == props->message; }

 private:
  void ShowBattle() {
    const auto show = [&](const char* commander, const char* level, Hux::UITextureRef& icon, toolkit::Label& label) {
      UIUtils::SetCommanderPortrait(Dot::String(commander, shareData), Dot::Integer(level, shareData), icon, label);
    };
    show("myCommanderId", "myCommanderLevel", *icon1, *icon1Lbl);
    show("theirCommanderId", "theirCommanderLevel", *icon2, *icon2Lbl);
    // Changes only the look. The button can still be tapped, and OnWatch then tells the player
    // about the version.
    button->SetSprite(toolkit::Button::State::Normal,
                      versionMatches ? CTAButton::secondaryButtonNormal : CTAButton::buttonDisabled);
  }
  void OnWatch() {
    // With replays switched off as a feature, the text about versions is skipped and WatchReplay
    // is called whatever the version.
    if (!versionMatches && !FeatureKillManager::IsFeatureDisabled(FeatureKillManager::COMBAT_REPLAYS)) {
      return FloatingTextManager::SpawnTextUI("ID_COMBAT_REPLAY_VERSION_MISMATCH");
    }
    WatchReplay(Dot::String("battleId", shareData), this, {this, &ShareCombatMessageView::OnFailed});
  }
  void OnFailed() {
    // The new render hides the button, so the same replay can't be tried again from this row until
    // it shows another message.
    hasFailed = true;
    Rerender();
  }

  template <class T>
  using Child = ReactiveViewLayer::Child<T>;
  Child<Hux::UITextureRef> icon1{this, "Icon1Texture"}, icon2{this, "Icon2Texture"};
  Child<toolkit::Label> icon1Lbl{this, "Icon1Lbl"}, icon2Lbl{this, "Icon2Lbl"};
  Child<toolkit::Button> button{this, "GoButton"};
  Json shareData;  // a CombatShareData from another client, not validated
  // Set by Render and read by ShowBattle and OnWatch, so both agree with the message on display.
  bool versionMatches = false;
  bool hasFailed = false;  // the replay isn't available
};
const ChatRow sharedBattle("alliance-shareCombat", &ChatRow::CreateRow<ShareCombatMessageView>, 170);

// ---- Friendly battles, from the offer to the replay

class FriendlyBattlesMessageView : public MessageRow {
 public:
  ElementPtr Render() override {
    // The numeric value of ChatFBState picks the text, so the order must follow the enum. A state
    // added there needs a text here, or the index runs past the end.
    constexpr const char* kTexts[] = {"ID_FB_FIGHT", "ID_FB_OBSERVE", "ID_FB_REPLAY"};
    const Json& data = Item().attributes["data"];
    const std::int64_t uid = Dot::Long("cbuid", data);
    const std::string name = MemberName(uid);
    auto root = GetComponentRoot();
    auto row = root->Add(Prefab("FriendlyBattlesMessageWidget", "UI/SharedComponents/Chat/FriendlyBattlesMessageWidget",
                                GOP(), Flags::PooledUI));
    // An ID of 0 leaves the label blank. Another ID without a name belongs to somebody who isn't
    // in the alliance, and gets a text that says so.
    row->Add(
        Bind("InstigatingPlayerNameLabel", GOP().SetLabelText(!name.empty() || uid == 0 ? name : "ID_FB_NO_MEMBER")));
    row->Add(Bind("ChallengingPlayerNameLabel", GOP().SetLabelText("ID_FB_CHALLENGE")));
    row->Add(Bind("MessageTime", GOP().SetLabelText(ChatUtils::GetRelativeTimestamp(Item().ts))));
    row->Add(Bind("GoButton", GOP().SetOnClick(this, &FriendlyBattlesMessageView::OnGo)))
        ->Add(Bind("Text", GOP().SetLabelText(kTexts[static_cast<std::size_t>(State())])));
    return root;
  }

  void ComponentDidMount() override {
    MessageRow::ComponentDidMount();
    // The state lives in the manager and not in the message, so the label of the button changes
    // only through this new render.
    Listen<FriendlyBattlesManager>(&FriendlyBattlesManager::onChanged, &FriendlyBattlesMessageView::Rerender);
  }

 private:
  std::string BattleId() const { return Dot::String("data.fbId", Item().attributes); }
  ChatFBState State() const {
    const auto* battles = Hux::Zentro::Hub::Find<FriendlyBattlesManager>();
    // Without a manager the battle counts as waiting, so the row still renders and offers the
    // fight.
    return battles ? battles->GetBattleState(BattleId()) : ChatFBState::Waiting;
  }
  void OnGo() {
    // Asks for the state at the time of the tap, which may differ from the one that chose the
    // label.
    switch (State()) {
      // Passes no callback for a failure, unlike the row for shared replays, so the button stays
      // visible.
      case ChatFBState::Replay: return WatchReplay(BattleId(), this);
      case ChatFBState::InCombat:
        AudioClick::Play();
        // The battle's ID is copied into the callback, which runs only when the player has agreed
        // to leave. The player joins as an observer.
        return CombatUIWindow::ConfirmLeaving([id = BattleId()] {
          Hux::Zentro::Hub::Find<CombatManager>()->JoinCombat(id, /*observer=*/true, /*positionHash=*/0);
        });
      // Leaves the switch and goes on to the window for the offer. The other two cases return
      // before that.
      case ChatFBState::Waiting: break;
    }
    AudioClick::Play();
    const Json& data = Item().attributes["data"];
    // Hands over the terms of the offer as they stand in the message, with the commander and deck
    // chosen by its maker.
    FriendlyBattlesControllerView::Open(FBData{.fbId = BattleId(),
                                               .cbuid = Dot::Long("cbuid", data),
                                               .cbSelectedCommanderId = Dot::String("cbSelectedCommanderId", data),
                                               .cbSelectedDeckId = Dot::String("cbSelectedDeckId", data),
                                               .chaluid = Dot::Long("chaluid", data)});
  }
};
// Needs no handling of its own for finished battles: the same row turns from an offer into a
// replay as the state changes.
const ChatRow friendlyBattle("chat-friendlyBattle", &ChatRow::CreateRow<FriendlyBattlesMessageView>, 170);

}  // namespace
}  // namespace SocialActivity
