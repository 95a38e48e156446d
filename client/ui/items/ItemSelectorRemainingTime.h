#pragma once

#include <string>

#include "client/core/runtime/Action.h"
#include "client/ui/items/ItemSelectorHeader.h"
#include "toolkit/layout/Grid.h"
#include "toolkit/text/Label.h"

// Shows the remaining time of something paid for, such as a rented army slot, with an optional second line.
class ItemSelectorRemainingTime : public ItemSelectorHeader {
 public:
  struct RemainingTime {
    std::string Title;
    std::string MainTime, MainTimeDesc;
    std::string AltTime, AltTimeDesc;  // without AltTime, there is no second line
  };
  using OnRemainingTime = Hux::Function<bool, RemainingTime&>;  // fills in what to show; false: shows "Not active"

  static engine::SceneObject* GetPrefab();
  void InitUI(const std::string& title, const std::string& infoTitle, const std::string& info,
              const OnRemainingTime& onRemainingTime);

  // A line of the header: a description and a time.
  struct Entry {
    engine::Ref<engine::SceneObject> Root;
    engine::Ref<toolkit::Label> Desc, Time;

    static void describe(auto& type) { Fields<&Entry::Root, &Entry::Desc, &Entry::Time>(type); }
  };

  static void describe(auto& type) {
    Fields<&ItemSelectorRemainingTime::Title, &ItemSelectorRemainingTime::Grid, &ItemSelectorRemainingTime::Main,
           &ItemSelectorRemainingTime::Alt>(type);
  }

 protected:
  void Populate() override;
  void Show(bool isActive, RemainingTime& time);

  engine::Ref<toolkit::Label> Title;
  engine::Ref<toolkit::Grid> Grid;
  Entry Main, Alt;

 private:
  OnRemainingTime m_onRemainingTime;
  RemainingTime m_remainingTime;
};
