/*
 * Builds a page of switches from a list of PrefItems and keeps their state in initInfo.prefs until
 * the page closes. Each item gets a row whose taps go to OnClick or OnExpand. Those keep a group's
 * header and its members in step through Set, which also plays the animation. Nothing is stored
 * while the page is open: TeardownWindow compares the switches with the stored preferences and
 * writes the differences.
 */
#include "client/session/settings/SettingsPopup.h"

#include <algorithm>

#include "client/assets/BundleManager.h"
#include "client/core/runtime/Util.h"
#include "client/fx/AudioClick.h"
#include "client/session/FeatureKillManager.h"
#include "client/session/PlayerProfileManager.h"
#include "client/session/settings/SettingsUtils.h"
#include "client/ui/view/Dispatcher.h"
#include "engine/core/SetIfChanged.h"
#include "toolkit/input/Listener.h"
#include "toolkit/motion/Tween.h"
#include "toolkit/text/Label.h"

REGISTER_CLASS(SettingsPopup, NoxPopup);

using engine::SceneObject;

void SettingsPopup::Open(const std::string& title, std::vector<PrefItem> prefs) {
  Show<SettingsPopup>(InitInfo{title, std::move(prefs)}, "." + title);
}

void SettingsPopup::SetupWindow() {
  initInfo = InitData<InitInfo>();
  SetHudState(HUDVisibilityFlags::Minimal, HUDCurrencyFlags::Minimal, initInfo.title);
  NoxPopup::SetupWindow();
  // The rows' tap handlers keep references to these elements, so the vector must not be resized or
  // replaced once the rows exist.
  for (PrefItem& item : initInfo.prefs) AddSettingsItem(item);
}

void SettingsPopup::TeardownWindow() {
  NoxPopup::TeardownWindow();
  bool isChanged = false;
  for (const PrefItem& item : initInfo.prefs) {
    // Compares with the stored value instead of counting taps, so a switch that was turned off and
    // on again causes no write.
    if (PlayerProfileManager::GetPreference(item.pref, item.defaultValue) == item.displayValue) continue;
    PlayerProfileManager::SetPreference(item.pref, item.displayValue);
    isChanged = true;
  }
  if (!isChanged) return;
  // All values are written before the dispatch, so handlers that read the preferences see the
  // complete new state. A page with several changes saves and dispatches once.
  PlayerProfileManager::Save();
  ReactiveViewLayer::Dispatcher::Dispatch(SettingsUtils::SettingsChanged());
}

// ---- Rows: created once, and inactive while their group is collapsed

void SettingsPopup::AddSettingsItem(PrefItem& item) {
  // Must come before the early return below. TeardownWindow also visits items without a row, and
  // would otherwise store their initial false as a change.
  item.displayValue = PlayerProfileManager::GetPreference(item.pref, item.defaultValue);
  const bool isConnection = item.group == "connection";
  if (isConnection && FeatureKillManager::IsFeatureHidden(FeatureKillManager::SETTINGS_CONNECTION_STATUS)) return;
  SceneObject* row = Hux::Util::AddChild(
      grid.Get(),
      BundleManager::Load(item.header ? "UI/SharedComponents/SettingsItem" : "UI/SharedComponents/SettingsSubItem"));
  item.row = row;
  row->SetName(item.pref);
  row->SetActive(item.header);
  row->GetInChildren<toolkit::Label>(engine::Inactive::Included)->SetText("ID_" + item.pref);

  SceneObject* radio = row->Find("Radio");
  SceneObject* tree = row->Find("TreeButton");
  // A header can unfold only if its group has another, non-header item. A lone header such as
  // 60_FPS in the group "picture" gets no tree button.
  const bool canUnfold =
      item.header && !isConnection && std::ranges::any_of(initInfo.prefs, [&](const PrefItem& other) {
        return !other.header && other.group == item.group;
      });
  if (tree) tree->SetActive(canUnfold);
  radio->SetActive(!isConnection);
  // The connection row has no switch. It shows the measured quality near the radio's place and
  // returns before any tap handler is attached.
  if (isConnection) {
    SceneObject* quality = Hux::Util::AddChild(row, BundleManager::Load("UI/SharedComponents/SettingsConnectionItem"));
    quality->SetLocalPosition(radio->LocalPosition() - engine::Vector3(15, 0, 0));
    return;
  }
  const auto callWithItem = [this, &item](auto method) {
    // The handler tests self before it uses item, because item lives inside the popup's own
    // initInfo.
    return AudioClick::Add([self = engine::Ref<SettingsPopup>(this), &item, method](SceneObject*) {
      if (self) (self.Get()->*method)(item);
    });
  };
  toolkit::Listener::Get(*radio).onClick = callWithItem(&SettingsPopup::OnClick);
  if (canUnfold) toolkit::Listener::Get(*tree).onClick = callWithItem(&SettingsPopup::OnExpand);
  // A switch that starts on jumps straight to the end of its tweens, without animating. Inactive
  // children are included because rows below a header are still inactive here.
  if (!item.displayValue) return;
  std::vector<toolkit::Tween*> tweens;
  row->GetAllInChildren(tweens, engine::Inactive::Included);
  for (toolkit::Tween* tween : tweens) {
    tween->SetFactor(1);
    tween->Sample(1);
  }
}

void SettingsPopup::Set(PrefItem& item, bool value) {
  // An unchanged value returns early, so running tweens are not restarted. An item without a row
  // still takes the new value and only skips the animation.
  if (!engine::SetIfChanged(item.displayValue, value) || !item.row) return;
  std::vector<toolkit::Tween*> tweens;
  item.row->GetAllInChildren(tweens, engine::Inactive::Included);
  for (toolkit::Tween* tween : tweens) {
    if (value) {
      tween->PlayForward();
    } else {
      tween->PlayReverse();
    }
  }
}

void SettingsPopup::OnClick(PrefItem& item) {
  Set(item, !item.displayValue);
  if (item.header) {
    ToggleGroup(item.group, item.displayValue);
  } else {
    MaybeToggleHeader(item.group, item.displayValue);
  }
}

void SettingsPopup::ToggleGroup(std::string_view group, bool value) {
  for (PrefItem& item : initInfo.prefs) {
    // This also matches the header that was tapped, but it already has the value, so Set does
    // nothing for it.
    if (item.group == group) Set(item, value);
  }
}

// Turns the group's header on if any switch of the group is on, and off if none is.
void SettingsPopup::MaybeToggleHeader(std::string_view group, bool value) {
  PrefItem* header = nullptr;
  bool isAnyOn = false;
  for (PrefItem& item : initInfo.prefs) {
    if (item.group != group) continue;
    if (item.header) header = &item;
    isAnyOn |= !item.header && item.displayValue;
  }
  // If music goes off while effects stay on, isAnyOn is true and value is false, so the header
  // stays on. Once effects go off too, both are false and the header follows.
  if (header && isAnyOn == value) Set(*header, value);
}

void SettingsPopup::OnExpand(const PrefItem& tapped) {
  // Read before the loop, because tapped is itself an element of prefs and its show flag is
  // overwritten there.
  const bool show = !tapped.show;
  for (PrefItem& item : initInfo.prefs) {
    if (item.group != tapped.group) continue;
    item.show = show;
    if (!item.row) continue;
    if (!item.header) {
      item.row->SetActive(show);
    } else if (SceneObject* arrow = item.row->Find("TreeButton/Plus")) {
      arrow->SetLocalRotation(engine::FromEuler({0, 0, show ? -90 : 0}));
    }
  }
  // Collapsing a group shortens the list, which can leave the view scrolled beyond its new end.
  scrollView->RestrictWithinBounds(/*instant=*/false);
}
