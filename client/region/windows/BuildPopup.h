#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "client/region/windows/BuildingCard.h"
#include "client/session/LocalPlayerUtils.h"
#include "client/ui/kit/NoxPopup.h"
#include "client/ui/view/ViewStateTracker.h"
#include "toolkit/scroll/ScrollView.h"

// The menu of buildings that the player can build. The player then places the chosen building in the home base.
class BuildPopup : public NoxPopup {
 public:
  // Opens the menu, or returns null while a building is being placed. The first callback is called once the first card
  // has stopped moving, the second once the whole first page has.
  static Hux::WindowInfoPtr Open(const Hux::Action<>& onFirstCardRestingCb = {},
                                 const Hux::Action<>& onFirstPageRestingCb = {});
  static BuildPopup* Instance();  // null while it is closed

  static std::vector<const BuildingConfig*> GetBuildOptions();  // the menu's buildings, in display order
  // Removes the buildings that the menu does not offer.
  static void removeUnwantedBuildOptions(std::vector<const BuildingConfig*>& buildOptions);
  // Compares two buildings for the order in the menu; negative if b1 comes first. The order is not transitive.
  static int UnlockStatusSort(const BuildingConfig& b1, const BuildingConfig& b2);

  // Returns why the player cannot place the building; empty if nothing is missing except goods or builders.
  static std::string ObstacleText(const BuildingConfig& config, LocalPlayerUtils::BuildCheck check);

  // Scrolls to the card of a building, points an arrow at it and returns the arrow's key. The key is empty if there is
  // no such card. It is also empty while cards are still moving in; the arrow then appears once they have arrived.
  std::string CalloutOption(std::string_view buildingConfigId, float duration, std::string_view iconPath = {});

  void ExitTimeOfDayOverride();  // ends the override of the time of day; later calls do nothing
  void HandleOnReposition() { ScrollView->ResetPosition(); }

  void WindowReEntry() override;
  void SetupWindow() override;
  void OnIntroTransitionBegin() override;
  void TeardownWindow() override;

  static void describe(auto& type) {
    Fields<&BuildPopup::ScrollViewPanel, &BuildPopup::ScrollView, &BuildPopup::FilterButtons,
           &BuildPopup::FilterOpenPos, &BuildPopup::FilterClosedPos, &BuildPopup::OutroInputBlocker,
           &BuildPopup::CardContainer, &BuildPopup::BuildCardPrefab, &BuildPopup::blankCard, &BuildPopup::noneLabel>(
        type);
    type.method("HandleOnReposition", &BuildPopup::HandleOnReposition);
    type.method("OnClickFilter1", &BuildPopup::OnClickFilter1);
    type.method("OnClickFilter2", &BuildPopup::OnClickFilter2);
    type.method("OnClickFilter3", &BuildPopup::OnClickFilter3);
  }

 private:
  template <class T>
  using Ref = engine::Ref<T>;
  struct InitInfo;
  static constexpr int maxCards = 6;  // number of cards that are loaded immediately and move in one after the other

  void InitCards();
  BuildingCard* FindCard(std::string_view buildingConfigId) const;
  void OnDragStarted();

  // ---- Tabs: all, unlocked and locked buildings
  void OnClickFilter1() { Filter(0); }
  void OnClickFilter2() { Filter(1); }
  void OnClickFilter3() { Filter(2); }
  void Filter(int tab);
  void ApplyFilter();
  void PlaceCards();
  void Reposition();

  void IntroCards(float delay);
  engine::Routine NotifyCardsArrived();
  std::string PointAt(const BuildingCard& card, float duration, std::string_view iconPath = {});

  void HandleClickBuildOption(BuildingCard* card);
  void OpenDeficit(BuildingCard& card);
  void OnFindDeficit(CostButton* button);

  void DoOutro(BuildingCard& card);
  engine::Routine OutroCor();
  void OutroCards();

  Ref<engine::SceneObject> ScrollViewPanel, FilterButtons, OutroInputBlocker, CardContainer, BuildCardPrefab;
  Ref<toolkit::ScrollView> ScrollView;
  Ref<toolkit::Widget> blankCard;  // fills the rest of the row
  Ref<toolkit::Label> noneLabel;
  engine::Vector3 FilterOpenPos{0}, FilterClosedPos{0};

  std::vector<Ref<BuildingCard>> BuildOptions, FilteredBuildOptions;  // in the order of the menu
  ReactiveViewLayer::ViewStateTracker::State m_viewState;
  std::string m_pointerKey, m_BuildingToPointTo;
  bool m_IntroComplete = false;  // the first page of cards has stopped moving
  bool m_dragStarted = false;
  bool m_hasExitedTimeOfDay = false;
  bool m_doingOutro = false;  // a building was chosen
  Ref<BuildingCard> m_selectedButton;
  const BuildingConfig* m_selectedBuilding = nullptr;
  engine::Vector2 m_touchPos{0};
  bool m_buyMissing = false;  // missing goods are bought with premium currency
};
