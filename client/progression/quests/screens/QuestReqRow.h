/*
 * Declares the row for a single quest requirement and holds its state. Initialize must come first,
 * since it sets the fields and creates the hint that the rendering uses. For newer numbers, a
 * screen calls SetProgress or SetQuestData and then Refresh, because the setters don't redraw. The
 * row's button, a swipe on the hint and a tap on an unexplained hint end in Find, which passes the
 * row to OnClickFind, where a listener can read ReqIndex to tell which requirement was chosen.
 */
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "client/core/runtime/Action.h"
#include "client/rules/data/QuestLog.h"
#include "client/ui/widgets/layout/AlignUIElements.h"
#include "client/ui/widgets/UITextureRef.h"
#include "toolkit/text/Label.h"

class ItemHintOverlay;
struct BuildingConfig;
struct DisplayableGood;

// One requirement of a quest, with the player's progress. The screen that shows the row leads the player to where they
// can meet the requirement:
//
//   row.Initialize("base_wood", 100, "Collect", 0, have, quest, "");
//   row.OnClickFind += {this, &QuestPopup::OnClickFind};
class QuestReqRow : public engine::Component {
 public:
  using QuestRowDelegate = Hux::Action<QuestReqRow*>;
  enum class IconSize { Large, Normal };

  QuestRowDelegate OnClickFind;
  ::QuestData QuestData;  // quest with this requirement

  void Initialize(const std::string& itemId, std::int32_t itemCount, const std::string& type, int reqIndex,
                  std::int32_t countHave, const ::QuestData& qData, const std::string& overrideItemIcon);
  void Refresh();                                            // reads what the player has now
  void SetProgress(std::int32_t have) { countHave = have; }  // shown by the next Refresh
  // Copies the quest. ShowAchievement reads its requirements at the next Refresh.
  void SetQuestData(const ::QuestData& data) { QuestData = data; }
  int ReqIndex() const { return reqIndex; }
  bool IsFulfilled() const { return isFulfilled; }

  void SetIconSizeNormal() { SetIconSize(IconSize::Normal); }
  void SetIconSizeLarge() { SetIconSize(IconSize::Large); }
  void FindItemForQuest(engine::SceneObject*) { Find(); }  // called by a button on the row

  static void describe(auto& type) {
    using Row = QuestReqRow;
    Fields<&Row::icon, &Row::checkMark, &Row::countAligner, &Row::questFindLabel, &Row::questFindAmount,
           &Row::questFindTotal, &Row::bottomLabel>(type);
    type.field("questTypeLabel", &Row::questTypeLabel).ref("Type");
  }

 private:
  template <class T>
  using Ref = engine::Ref<T>;

  void AttachHint();
  void AddHint(const DisplayableGood* good);
  void AddHint(const BuildingConfig* building);

  // ---- Rendering by quest type
  void ShowGoods();
  void ShowCraft();
  void ShowKills();
  void ShowBuilding();
  void ShowBuildingCount();
  void ShowBuildingLevels();
  void ShowUnit();
  void ShowTrades();
  void ShowPurchase();
  void ShowMarches();
  void ShowActivity();
  void ShowCommander();
  void ShowTalent();
  void ShowAchievement();
  void ShowCampaign();
  void ShowNothing();

  void InitDetails(std::string_view typeStr, std::int32_t have, std::int32_t need, std::string_view lbl);
  void UpdateCheckMarkAndFind(bool isFulfilled);
  // Passes the type along, so that a row with both numbers at 0 shows the type's name instead.
  void ShowCounts(std::int32_t have, std::int32_t need) { InitDetails(type, have, need, {}); }
  void EnableFind(bool canFind);
  void ShowCheckMark(bool isShown);
  void SetIconSize(IconSize size);
  void SetIconImage(const std::string& path);
  void ShowIconOf(const DisplayableGood* good);
  void ShowIconOf(const BuildingConfig* building);
  void ShowIconOrOverride(std::string_view goodId);
  const BuildingConfig* getBuildingConfig(std::string_view itemId) const;
  static std::string GetCampaignIcon();
  void OnHintSwipe(const engine::Value&) { Find(); }
  void onClickCampaign();
  void OnClickRequestItem() {}  // a tap on this hint does nothing
  // Stands in for the hint when there is nothing to explain. A tap does nothing once the
  // requirement is met.
  void OnTapUnknown() {
    if (!isFulfilled) Find();
  }
  void Find() {
    if (OnClickFind) OnClickFind(this);
  }

  Ref<Hux::UITextureRef> icon;  // carries the hint
  Ref<toolkit::Widget> checkMark;
  Ref<Hux::AlignUIElements> countAligner;
  Ref<toolkit::Label> questFindLabel, questFindAmount, questFindTotal, questTypeLabel, bottomLabel;
  // Null until AttachHint has run, which is why EnableFind checks it.
  Ref<ItemHintOverlay> itemHintOverlay;

  int reqIndex = 0;
  std::string itemId, type, overrideItemIcon;
  // itemCount is an amount for goods and kills, but a level for units, commanders and talents.
  // countHave is the quest's own counter, which ShowGoods and ShowBuilding ignore in favour of
  // what the player has.
  std::int32_t itemCount = 0, countHave = 0;
  bool isFulfilled = false;
  IconSize m_iconSize = IconSize::Normal;
};
