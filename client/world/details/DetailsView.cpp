/*
 * Draws a card with one or two panels and keeps its labels in step with the clock. Render hangs a
 * DetailsContentView and the optional buttons on named anchors of the prefab. Once mounted, and
 * again after each update of the properties, the card is resized to its number of panels and its
 * labels are filled. From then on every tick asks `getLabelProperties` for new texts, which
 * changes the labels directly and needs no rendering.
 */
#include "client/world/details/DetailsView.h"

#include "client/fx/AudioClick.h"
#include "client/session/NoxTimeManager.h"
#include "client/ui/kit/UIUtils.h"
#include "engine/core/Log.h"

using ReactiveViewLayer::ElementPtr;
using ReactiveViewLayer::ViewContext;
using Alignment = toolkit::Label::Alignment;

ElementPtr DetailsView::Render() {
  ElementPtr root = GetComponentRoot();
  ElementPtr card = root->Add(Prefab("DetailsWidget", kDetailWidgetPrefab));
  // The Child members of the class refer to these parts by the same names, so both lists must be
  // changed together.
  for (const char* part : {"Background", "Label1", "Label2", "BottomLabel1", "BottomLabel2"}) card->Add(Bind(part));
  if (props->panels.size() == 1) {
    AddPanel(*card, "Center", props->panels[0], Alignment::Center);
  } else if (props->panels.size() == 2) {
    card->Add(Bind("DoubleContentAnchorCenter"))->Add(Prefab("VSContent", kCenterContentPrefab));
    AddPanel(*card, "Left", props->panels[0], Alignment::Left);
    AddPanel(*card, "Right", props->panels[1], Alignment::Right);
  } else {
    // Any other number of panels is logged; the card then has no content, but still gets its
    // center button.
    engine::log::Error("Unsupport DetailPanelProperties panel count={}", props->panels.size());
  }
  AddButton(*card, "Center", props->centerButtonData);
  return root;
}

void DetailsView::AddPanel(ReactiveViewLayer::ViewElement& card, const std::string& slot,
                           const ContentProperties& content, Alignment alignment) {
  DetailsContentViewProperties side;
  side.alignment = alignment;
  side.contentProps = content;
  card.Add(Bind("ContentAnchor" + slot))->Add(Element<DetailsContentView>("ContentView" + slot, std::move(side)));
  // A single panel uses the slot "Center", whose button anchor belongs to `centerButtonData`. Its
  // own button is therefore left out, or two buttons would share one anchor.
  if (props->panels.size() > 1) AddButton(card, slot, content.buttonData);
}

void DetailsView::AddButton(ReactiveViewLayer::ViewElement& card, const std::string& slot,
                            const std::optional<CTAButtonView::Properties>& button) {
  if (button) card.Add(Bind("ButtonAnchor" + slot))->Add(CTAButtonView::Element("CTAButton", *button));
}

void DetailsView::ComponentDidMount() {
  Listen(NoxTimeManager::Instance().OnHuxTick, &DetailsView::OncePerSecond);
  UpdateFromProps();
}

void DetailsView::UpdateFromProps() {
  // One panel gives a width of 400, the two sides of a battle 800. The anchors of the children are
  // brought up to date afterwards, since they depend on the new width.
  parent->SetWidth(kSinglePanelWidget * static_cast<int>(props->panels.size()));
  UIUtils::ResetAndUpdateAnchorsInChildren(*parent);
  // A card with one panel has no labels, even if it was given a function for them.
  const bool hasLabels = props->getLabelProperties && props->panels.size() > 1;
  for (toolkit::Label* label : {label1.Get(), label2.Get(), bottomLabel1.Get(), bottomLabel2.Get()}) {
    label->SetEnabled(hasLabels);
  }
  // Fills the labels at once, so that they don't show old texts until the next tick.
  OncePerSecond();
}

void DetailsView::OncePerSecond() {
  if (!props->getLabelProperties) return;
  const LabelProperties labels = props->getLabelProperties();
  label1->SetText(labels.label1);
  label2->SetText(labels.label2);
  bottomLabel1->SetText(labels.labelBottom1);
  bottomLabel2->SetText(labels.labelBottom2);
}

// ---- One side

ElementPtr DetailsContentView::Render() {
  const DetailsContent& content = props->contentProps;
  ElementPtr root = GetComponentRoot();
  ElementPtr panel = root->Add(Prefab("DetailsContentWidget", kDetailContentWidgetPrefab));
  panel->Add(Bind("Header", GOP().SetOnClick(this, &DetailsContentView::OnHeaderClicked)));
  panel->Add(Bind("ActionLabel", GOP().SetLabelText(content.title).SetLabelTextAlignment(props->alignment)));
  panel->Add(Bind("NameLabel", GOP().SetLabelText(content.subtitle).SetLabelTextAlignment(props->alignment)));
  const auto put = [&panel](const char* anchor, const ElementPtr& element) {
    // Anchors without content are not bound at all.
    if (element) panel->Add(Bind(anchor))->Add(element);
  };
  put("TopAnchor", content.contentTop);
  put("CenterAnchor", content.contentCenter);
  put("BottomAnchor", content.contentBottom);
  put("FullAnchor", content.contentFull);
  return root;
}

void DetailsContentView::OnHeaderClicked() {
  // Without a handler the click does nothing, and makes no sound either.
  if (!props->contentProps.onHeaderClicked) return;
  AudioClick::Play();
  props->contentProps.onHeaderClicked();
}

// ---- Stat cards

ElementPtr StatCardView::CreateElement(std::string id, const Properties& props) {
  ElementPtr card = ViewContext::Prefab(std::move(id), kPrefab);
  card->Add(ViewContext::Bind("Description", ViewContext::GOP().SetLabelText(props.description)));
  card->Add(ViewContext::Bind("Value", ViewContext::GOP().SetLabelText(props.value)));
  return card;
}
