/*
 * Shows a window with a scrolling column of buttons and reports the chosen id. Open passes the
 * entries and the callback on as props, Render makes one button for each entry, and a tap travels
 * from the entry view through OnEntrySelected to the caller. Closing the window unmounts the
 * dialog, which calls the callback once more: choosing "de" yields "de" and then "".
 */
#include "client/ui/kit/SelectFromListModal.h"

#include "client/fx/AudioClick.h"
#include "client/ui/kit/LayoutContainerComponent.h"
#include "client/ui/kit/ReactModal.h"

using ReactiveViewLayer::ElementPtr;

void SelectFromListModal::Open(const std::string& title, const std::string& subtitle,
                               std::vector<std::pair<std::string, std::string>> data,
                               const Hux::Action<const std::string&>& onClose) {
  ReactModal::Open<SelectFromListModal>(title, subtitle, kLayoutPrefab, {.data = std::move(data), .onClose = onClose});
}

ElementPtr SelectFromListModal::Render() {
  ElementPtr root = GetComponentRoot();
  const ElementPtr scroller =
      root->Add(Bind("GridContainer"))
          ->Add(Element<SimpleScrollViewComponent>("ScrollViewComponent",
                                                   {.contentID = "SelectFromListWidgetScroller", .softness = {0, 15}}));
  const ElementPtr column =
      scroller->Add(LayoutContainerComponent::Element("LayoutContainer", toolkit::Cells::Arrangement::Vertical));
  for (const auto& [id, label] : props->data) {
    // ComponentDidMount computes the scroll distance from this fixed height, so both must use the
    // same constant.
    column->Add(LayoutComponent::Element("Layout" + id, kButtonHeight))
        ->Add(Element<SelectFromListEntryView>(
            id, SelectFromListEntryView::kLayoutPrefab,
            {.id = id, .label = label, .cb = {this, &SelectFromListModal::OnEntrySelected}}));
  }
  return root;
}

void SelectFromListModal::ComponentDidMount() {
  constexpr int kMaxVisibleEntries = 6;
  constexpr float kSpringStrength = 8;
  // Converted to int before subtracting, so that a short list gives a negative number instead of
  // wrapping around. With 10 entries, 4 are hidden and the target is -4 * 64 / 2 = -128.
  const auto hiddenCount = static_cast<int>(props->data.size()) - kMaxVisibleEntries;
  // A column that is too long for the dialog is centered: scroll up to its first entry.
  if (hiddenCount > 0) scrollViewComp->ScrollTo(static_cast<float>(-hiddenCount * kButtonHeight) / 2, kSpringStrength);
}

void SelectFromListModal::OnEntrySelected(const std::string& id) {
  // Copied first because the callback may destroy this dialog; afterwards only the local copy is
  // used.
  const engine::Ref<Hux::Window> host = *window;
  if (props->onClose) props->onClose(id);
  if (host) host->CloseWindow();
}

void SelectFromListModal::ComponentWillUnmount() {
  if (props->onClose) props->onClose({});
}

ElementPtr SelectFromListEntryView::Render() {
  ElementPtr root = GetComponentRoot();
  root->Add(Bind("Label", GOP().SetLabelText(props->label).SetOnClick(this, &SelectFromListEntryView::OnSelected)));
  return root;
}

void SelectFromListEntryView::OnSelected() {
  if (!props->cb) return;
  AudioClick::Play();
  // A copy keeps the callback alive during the call, even if the call removes this entry and its
  // props.
  const auto cb = props->cb;
  cb(props->id);
}
