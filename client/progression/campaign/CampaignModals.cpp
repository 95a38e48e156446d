/*
 * Builds three campaign dialogs: the details of a node, the army a node prescribes, and the end of
 * a chapter. Each static Open hands its properties to a modal helper, and Render then turns them,
 * together with rows from the rules, into a tree of elements bound to named parts of a prefab. The
 * node dialog needs a second step after mounting, because its commander is set up on a scene
 * object that Render merely asks for.
 */
#include "client/progression/campaign/CampaignModals.h"

#include "client/army/select/DeckSelectView.h"
#include "client/core/text/Localizer.h"
#include "client/progression/campaign/CampaignManager.h"
#include "client/progression/campaign/CampaignUtils.h"
#include "client/progression/campaign/map/CampaignNodeView.h"
#include "client/rules/data/GameData.h"
#include "client/ui/items/ItemView.h"
#include "client/ui/kit/CTAButtonView.h"
#include "client/ui/kit/QueltWindowLayer.h"
#include "client/ui/kit/ReactModal.h"
#include "client/ui/kit/ReactModalLite.h"
#include "client/ui/view/GridViewComponent.h"
#include "client/ui/window/WindowManager.h"

using Hux::Localizer;
using ReactiveViewLayer::ElementPtr;

// Gives a reference into the rules table, not a copy, so it is good only as long as those rules
// are.
static const CampaignConfig& RowAt(std::string_view nid) {
  return RulesFacade::Instance().rules->CampaignConfig.At(nid);
}

// ---- Node info

void CampaignInfoModalContent::Open(const std::string& title, Properties properties) {
  ReactModal::Open<CampaignInfoModalContent>(title, "", "UI/SharedComponents/CampaignInfoModalContent",
                                             std::move(properties));
}

static ElementPtr MakeDeckView(const std::string& nid, std::vector<UnitIconProperties> units) {
  DeckSelectProperties deck;
  deck.deckName = nid;
  deck.units = std::move(units);
  return ReactiveViewLayer::ViewContext::Element<DeckSelectView>("DeckSelectView", std::move(deck));
}

ElementPtr CampaignInfoModalContent::Render() {
  const CampaignConfig& node = RowAt(props->nid);
  auto root = GetComponentRoot();
  root->Add(Bind("InfoText", GOP().SetLabelText(props->body)));
  // The key "CampaignNode" must match the one the commander child is declared with, since
  // ShowCommander finds the mounted object through it.
  root->Add(Bind("CommanderAnchor"))->Add(Prefab("CampaignNode", "UI/SharedComponents/Campaign/CampaignNode"));
  root->Add(Bind("ArmyPower", GOP().SetLabelText(Localizer::Substitute("ID_CAMPAIGN_INFO_ARMY_POWER", "pow",
                                                                       CampaignManager::GetArmyPower(node)))));
  auto army = root->Add(Bind("DeckAnchor"));
  // A node without a loadout leaves the deck anchor empty.
  if (!node.loadout.empty())
    army->Add(MakeDeckView(node.id, CampaignDeckSelectView::GetUnitGridPropsFromLoadout(node.loadout)));
  root->Add(Bind("RewardsAnchor"))
      ->Add(Element<CampaignMarchBuilderRewardsView>("CampaignMarchBuilderRewardsView",
                                                     {.nid = props->nid, .maxRewards = 3}));
  return root;
}

// Runs from ComponentDidMount, as the commander object does not exist while Render is still
// describing it. The view is kept in m_node so that it lives on after this call.
void CampaignInfoModalContent::ShowCommander() {
  m_node = std::make_shared<CampaignNodeView>(CampaignNodeView::OpenInfo(), CampaignNodeView::Begin());
  m_node->init(*commander->Get<CampaignNode>(), RowAt(props->nid), /*loadPortrait=*/true);
  m_node->initForInfo();
}

// ---- Prescribed army

void CampaignFixedDeckModalContent::Open(const std::string& title, Properties properties) {
  // An empty title falls back to the node's own. This reads properties.nid, so it must come before
  // the properties are moved away.
  const std::string modalTitle = title.empty() ? CampaignManager::Instance()->getTitle(properties.nid) : title;
  ReactModal::Open<CampaignFixedDeckModalContent>(modalTitle, "ID_CAMPAIGN_MARCH_DECK_TITLE",
                                                  "UI/SharedComponents/Campaign/CampaignFixedDeckModalContent",
                                                  std::move(properties));
}

ElementPtr CampaignFixedDeckModalContent::Render() {
  auto root = GetComponentRoot();
  root->Add(Bind("Body", GOP().SetLabelText(props->body.empty() ? "ID_CAMPAIGN_MARCH_DECK_INFO_BODY" : props->body)));
  root->Add(Bind("DeckAnchor"))->Add(MakeDeckView(props->nid, props->units));
  return root;
}

// ---- The end of a chapter

Hux::WindowInfoPtr CampaignChapterEndModalContent::Open(const std::string& cid) {
  return ReactModalLite::Open<CampaignChapterEndModalContent>({.cid = cid}, /*showBG=*/true);
}

ElementPtr CampaignChapterEndModalContent::Render() {
  constexpr int kWidth = 110, kHeight = 110;
  const CampaignChapterConfig& chapter = RulesFacade::Instance().rules->CampaignChapterConfig.At(props->cid);
  // Uses the chapter's own text if the string table has it, otherwise the general one, so a
  // chapter row needs no texts of its own.
  const auto textOr = [](const std::string& text, const char* fallback) {
    return Localizer::HasString(text) ? text : fallback;
  };
  auto root = GetComponentRoot();
  auto end = root->Add(Prefab("ChapterEnd", "UI/SharedComponents/Campaign/CampaignChapterEndModalContent"));
  // The chapter index counts from 0 and players count from 1, so index 0 is shown as chapter 1.
  end->Add(Bind("Title",
                GOP().SetLabelText(Localizer::Substitute(textOr(chapter.EndTitle, "ID_CAMPAIGN_CHAPTER_END_TITLE"),
                                                         "chapter", CampaignUtils::GetChapterIndex(props->cid) + 1))));
  end->Add(Bind("Body", GOP().SetLabelText(textOr(chapter.EndBody, "ID_CAMPAIGN_CHAPTER_END_BODY"))));
  end->Add(Bind("SubTitle", GOP().SetLabelText("ID_CAMPAIGN_CHAPTER_END_SUBTITLE")));
  auto grid = end->Add(Bind("RewardsContainer"))
                  ->Add(Element<ReactiveViewLayer::GridViewComponent>(
                      "GridViewComponent", {.elementWidth = kWidth, .elementHeight = kHeight}));
  // The number of children so far serves as the key, giving "0", "1", "2" and so on, so two equal
  // rewards still get different keys.
  for (const RedeemerObject& reward : RedeemerObject::Flatten(chapter.ChapterRewards)) {
    grid->Add(ItemView::ElementAsReward(std::to_string(grid->Children.size()), reward));
  }
  CTAButtonProperties take;
  take.label1 = "ID_CAMPAIGN_CHAPTER_END_BUTTON";
  take.useContainerBounds = true;
  take.onClick = {this, &CampaignChapterEndModalContent::OnClose};
  end->Add(Bind("ButtonAnchor"))->Add(CTAButtonView::Element("CTAButton", std::move(take)));
  return root;
}

// Closes by position, not by handle: whichever window is on top of the modal layer goes.
void CampaignChapterEndModalContent::OnClose() { Hux::WindowManager::Instance()->CloseTop(QueltWindowLayer::Modal()); }
