#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "client/core/runtime/Coroutines.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/progression/campaign/map/CampaignNodeLocations.h"
#include "client/ui/kit/CTAButton.h"
#include "client/ui/kit/NoxPopup.h"
#include "engine/render/Camera.h"
#include "toolkit/scroll/ScrollView.h"

class CampaignBackground;
class CampaignChapters;
class CampaignColumns;
class CampaignMastery;
class CampaignNodeView;
class CampaignRewards;
class CharacterBox;
struct OnBackgroundSet;

// The map of the campaign. First it shows everything new, one after the other: stars that were won, the end of a
// chapter, the next battle, and what a character says about it. Then the player can look around and start battles.
class CampaignPopup : public NoxPopup {
 public:
  struct InitInfo {
    Hux::Action<bool> cb;    // called when the player leaves; true: for a battle
    std::string nid;         // what to point at: a node, or kCollect for the button
    std::string sourceMode;  // the previous mode
  };
  struct OnReady {  // an action: the map is ready to be seen
    engine::Ref<engine::Camera> ScreenShotCamera;
  };
  enum class VisualState : std::int32_t {
    Idle,  // all other states ignore taps on nodes, chapters and the store
    GetPending,
    PanToPending,
    UpdatePrePending,
    UpdatePostPending,
    UpdateCombatLost,
    PanToCurrent,
    PanToHighlight,
    PanToSelected,
    TransitioningToCombat,
    CombatStarted,
    PanToChapter,
    ShowBox,
    ShowBoxDelayed,
    UpdateBox,
    ShowChapterEnd,
    UpdateChapterEnd,
    UpdateChapterEndInitial,
    ShowNextChapterStart,
    UpdateNextChapterStart,
    TransitioningOut,
  };
  static constexpr const char* NAME = "CampaignPopup";
  static constexpr std::string_view kCollect = "Collect";

  static Hux::WindowInfoPtr Open(const Hux::Action<bool>& cb, const std::string& highlightNid,
                                 std::string_view sourceMode);
  static CampaignPopup* Instance();           // null while it is not open
  bool IsReady() const { return m_isReady; }  // whether OnReady was dispatched
  engine::Camera* GetScreenShotCamera() const { return ScreenShotCamera.Get(); }
  static toolkit::Widget* CloseButton();  // returns the button in the header that the map and popups share, or null

  VisualState State() const { return m_visualState; }
  void SetState(VisualState state) { m_visualState = state; }

  // ---- For the strip of chapters
  bool OnChapterClicked(const std::string& cid);  // moves the map to the chapter; false: the map is busy

  // ---- For the nodes
  const std::string& SelectedNid() const { return m_currentSelected; }    // empty: none
  const std::string& PanDestination() const { return m_panDestination; }  // empty: the map does not move by itself
  bool ComesFromBattle() const;                                           // false once the map has moved to new stars
  void OnNodeClicked(engine::SceneObject* node);                          // the object's name is the node's ID
  void OpenInfo(engine::SceneObject* node, const CampaignConfig& config);
  void NodeCTAClicked(CampaignManager::NodeState state, const CampaignConfig& config);

  void SetupWindow() override;
  void TeardownWindow() override;
  void OnBackClicked() override;
  void HandleBroadcastEvent(const std::string& eventName, const engine::Value& parameter) override;

  static void describe(auto& type) {
    using Popup = CampaignPopup;
    Fields<&Popup::ScrollView, &Popup::Columns, &Popup::CampaignBackground, &Popup::CampaignChapters,
           &Popup::CampaignMastery, &Popup::ScreenShotCamera, &Popup::InfoButton, &Popup::ButtonContainer,
           &Popup::CTAButtonContainer, &Popup::CTAShopButton, &Popup::CollectAllRoot, &Popup::CollectAllAmount,
           &Popup::CollectAligner, &Popup::BoxRoot, &Popup::GoHomeRootLeft, &Popup::GoHomeRootRight, &Popup::Blocker>(
        type);
  }

 protected:
  void OnUpdate() override;

 private:
  template <class T>
  using Ref = engine::Ref<T>;
  using SceneObject = engine::SceneObject;

  // ---- Around the map
  void MakeButtons();
  void UpdateCollectAll();
  void UpdateCanBuyTrialShopItems();
  void UpdateGoHome();
  void SignalReady();
  void HandleBackgroundSet(const OnBackgroundSet&);
  void OnCollectAll();
  void OnStore();
  void OnInfo(SceneObject*);
  void OnGoHomeClicked(SceneObject*) { m_visualState = VisualState::PanToCurrent; }
  void OnDragStart();
  void OnDragEnd() { m_activelyScrolling = false; }

  // ---- Windows above the map
  void ToggleBlock(bool visual, bool input);
  void OnStackChanged(const Hux::WindowLayer*);
  void WindowsClosed();

  // ---- Automatic steps, in CampaignPopupStates.cpp
  void Step();
  bool CountDownTimeout();  // returns true once m_pendingTimeout is over
  CampaignNodeView* MoveTo(const std::string& nid, bool instant = false);
  void PanToNid(const std::string& nid, bool instant);
  bool EndPan();
  void FinaliseAfterPan();
  void SetChapterToScrollNode();
  void SetIdleState();
  void AddPointer(SceneObject& target, const engine::Vector3& position, float angle) const;

  void GetPending();
  void PanToPending();
  void UpdatePrePending();
  void BeginStars();
  void CountStars();
  void EndPending();
  void UpdatePostPending();
  void UpdateCombatLost();
  std::string GetNIDForSelecting() const;
  void PanToCurrent();
  void PanToHighlight();
  void PanToSelected();
  void PanToChapter();
  void ShowBox();
  void ShowChapterEnd();
  void UpdateChapterEnd();
  void ShowNextChapterStart();
  void UpdateNextChapterStart();

  // ---- The selected node, in CampaignPopupSelection.cpp
  void SelectNode(const std::string& nid);  // empty: none
  void ShowTitle();
  void SetSelectedFor(const CampaignNodeView& node);
  void StartBattle(const CampaignConfig& config);
  void OnBoxClosed();

  Ref<toolkit::ScrollView> ScrollView;
  Ref<CampaignColumns> Columns;
  Ref<::CampaignBackground> CampaignBackground;
  Ref<::CampaignChapters> CampaignChapters;
  Ref<::CampaignMastery> CampaignMastery;
  Ref<engine::Camera> ScreenShotCamera;  // captures the map for the turning page
  Ref<SceneObject> InfoButton, CollectAllRoot, BoxRoot, GoHomeRootLeft, GoHomeRootRight, Blocker;
  Ref<toolkit::Widget> ButtonContainer, CTAButtonContainer, CTAShopButton;
  Ref<toolkit::Label> CollectAllAmount;
  Ref<Hux::AlignUIElements> CollectAligner;
  Ref<CTAButton> CollectAllButton, ShopButton;
  Ref<CampaignRewards> m_rewards;
  Ref<CharacterBox> m_characterBox;

  InitInfo m_initInfo;
  std::optional<CampaignNodeLocations> m_nodeLocations;
  VisualState m_visualState = VisualState::UpdateChapterEndInitial;
  std::string m_currentSelected, m_selectedBeforeBattle;
  std::string m_pending, m_lastPending;  // node or chapter that the state is about
  float m_pendingTimeout = 0;            // seconds left to wait
  bool m_isReady = false, m_inputBlocked = false, m_activelyScrolling = false, m_showShopNotificationJewel = false;
  Hux::Coroutines::Handle m_timeoutHandle;
  int m_boxQueueId = 0;  // ID of the pause that holds back other popups while a character speaks

  // ---- Moving the map
  std::string m_panDestination;     // a node
  std::int64_t m_arrivalFrame = 0;  // frame in which the map arrived; 0: not yet
  std::string m_arrivedNid;         // node where the map has just arrived; set for one frame
  int m_failedPans = 0;             // failed attempts to find the node after arrival

  // ---- Counting new stars
  struct Stars {
    int oldCount = 0, newCount = 0;
    int current = 0;  // stars that have started to appear
    float duration = 0, secondsLeft = 0;
  };
  std::optional<Stars> m_stars;  // new stars of the node m_pending

  std::int64_t m_pendingMasteryStartValue = -1;  // token count in the HUD until new tokens fly there; -1: actual count
};
