#pragma once

#include <memory>
#include <string>
#include <vector>

#include "client/economy/tradingpost/PostBoat.h"
#include "client/rules/economy/TradingPostData.h"
#include "client/ui/kit/NoxPopup.h"
#include "engine/anim/Curve.h"
#include "toolkit/layout/Stack.h"

class TradingPostBoatRow;
struct BaseData;

// The window of the trading post: the boats on the left, and beside them the orders of the selected one. The camera
// stays close to the post while the window is open.
class TradingPostPopup2 : public NoxPopup {
 public:
  using Building = std::shared_ptr<BuildingData>;
  struct InitInfo {
    Building buildingData;
    Hux::Action<> onUiReady;  // called when the opening animation is over
  };
  static constexpr bool Ready = true;  // a tap on the post opens this window instead of TradingPostPopup

  static Hux::WindowInfoPtr Open(const Building& building, const Hux::Action<>& onUiReady = {});

  void SetupWindow() override;
  void TeardownWindow() override;
  void SetFirstSelectable() { TrySelect(-1); }

  // ---- Called by the rows with the selected boat's orders
  void QueueXpReward(int boatIndex, int count, const engine::Vector3& worldPos);
  void RequirementProgressChange(bool hasLeft);  // shows a delivery; `hasLeft`: it was the last one, so the boat leaves

  static void describe(auto& type) {
    Fields<&TradingPostPopup2::ReqContainer, &TradingPostPopup2::BoatRowTemplate, &TradingPostPopup2::ReqRowTemplate,
           &TradingPostPopup2::BoatRowsGrid, &TradingPostPopup2::BoatReqsGrid, &TradingPostPopup2::RefreshButton,
           &TradingPostPopup2::IntroReqMotionCurve>(type);
    type.method("SetFirstSelectable", &TradingPostPopup2::SetFirstSelectable);
  }

 protected:
  void OnUpdate() override;

 private:
  template <class T>
  using Ref = engine::Ref<T>;

  void AnimateBoatRows();
  void Populate();
  engine::Routine NotifyWhenReady();

  // ---- The chosen boat
  void TrySelect(int index);  // selects the first available boat if `index` is -1 or cannot be selected
  int GetFirstSelectable() const;
  TradingPostBoatRow* SelectedRow() const;  // null: none is selected
  void MakeReqRows();
  void AnimateReqContainer();

  // ---- Events
  void OnSelect(int index);
  void OnClickRefresh(engine::SceneObject*);
  void ShowSentAway(int boat);  // shows that the boat was sent away to get other orders
  void OnHCDeficit();
  void OnRedeem();
  engine::Routine SelectAfterRedeem();
  void OnBoatReady();
  void OnBuildingFinalized(const Building&);
  void OnBaseUpdated(const std::shared_ptr<BaseData>& base);

  InitInfo m_initInfo;
  PostBoat m_selected;  // index -1: none
  std::vector<Ref<TradingPostBoatRow>> m_boatRows;
  std::vector<TradingPostOrderData> m_orders;  // orders that are currently shown
  engine::Vector3 m_reqContainerStartPos{0};
  bool m_firstReqRowAnim = true;
  bool m_isStale = false;  // the base has changed since the last refresh
  engine::RoutineHandle m_redeeming;

  Ref<toolkit::Widget> ReqContainer;
  Ref<engine::SceneObject> RefreshButton;
  engine::Held<engine::SceneObject> BoatRowTemplate, ReqRowTemplate;
  Ref<toolkit::Stack> BoatRowsGrid, BoatReqsGrid;
  engine::Curve IntroReqMotionCurve;
};
