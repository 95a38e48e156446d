/*
 * Checks cost buttons from the choice of their type to their label, visible parts and reaction to
 * taps. The fixture installs a small set of rules and a parent object, and the tests mostly build
 * InitData from an item id, let CostItemFactory create the button under that parent and then
 * inspect its child objects by name. The last test goes through ItemView instead, to see that a
 * rendered card follows changed properties.
 */
#include "client/ui/items/CostButton.h"

#include "client/rules/data/BuildingRows.h"
#include "client/rules/data/DataForTest.h"
#include "client/ui/items/CostItemFactory.h"
#include "client/ui/items/ItemView.h"
#include "client/ui/kit/KitTest.h"
#include "client/ui/widgets/UIUtils.h"

namespace {

using Style = CostButton::LabelStyle;
using Type = CostButton::ResourceType;
using ReactiveViewLayer::ViewContext;

struct CostButtonTest : KitTest {
  static const Item* ItemOf(std::string_view id) { return WorldRulesFacade::Instance().GetItemConfig(id); }
  // Looks the item up in the rules below, so an unknown id leaves data.item without a config.
  // Fields not set here keep their defaults.
  static CostButton::InitData DataOf(std::string_view item, Style style = Style::None) {
    CostButton::InitData data;
    data.item = ItemOf(item);
    data.labelStyle = style;
    return data;
  }
  // Dereferences the search result, so it may be used only on buttons whose template has a
  // CountLabel.
  static const toolkit::Label& LabelOf(const CostButton& button) {
    return *Hux::Util::FindComponent<toolkit::Label>(&button.Owner(), "CountLabel");
  }
  // A part that does not exist counts as not seen, just like an inactive one. A negative check
  // therefore also passes if the part's name is misspelled.
  static bool IsSeen(const CostButton& button, const char* part) {
    const auto* object = Hux::Util::GetObjectExactMatch(&button.Owner(), part);
    return object && object->IsActiveInHierarchy();
  }

  // The ids are picked to reach different branches. There is no item bow or scout, only shrd_bow
  // and shrd_scout, so the lookup with the prefix is needed; hall_00 can be found by id or by its
  // type Hall; xp is known only as a displayable resource; plank has no rank in sortingRubric.
  const DataForTest rules{
      {"Items.json", R"({
        "sc": {"id": "sc"}, "wood": {"id": "wood", "type": 1, "rarity": 4}, "plank": {"id": "plank", "type": 2},
        "shrd_bow": {"id": "shrd_bow", "type": 6, "rarity": 3}, "shrd_scout": {"id": "shrd_scout", "type": 6},
        "hour": {"id": "hour", "type": 5}, "drum": {"id": "drum", "type": 5},
        "crate": {"id": "crate", "type": 2, "isPack": true, "packRedeemers": [{"type": "inv", "data": "wood"}]}})"},
      {"Consumables.json", R"({"hour": {"id": "hour", "valueDisplay": "TIME", "dataValue": 3600},
                               "drum": {"id": "drum", "tags": "troop|fast"}})"},
      {"UnitConfigs.json", R"({"bow": {"id": "bow"}})"},
      {"Commanders.json", R"({"scout": {"id": "scout"}})"},
      {"BuildingConfigs.json", R"({"hall_00": {"id": "hall_00", "BuildingType": "Hall", "Faction": "Tehlani"}})"},
      {"DisplayableResources.json", R"({"xp": {"id": "xp", "spriteName": "icn_xp"}})"},
      {"lootSteal.json", R"({"sortingRubric": {"sc": 1, "wood": 2}})"}};
  // Declared after rules, so the rules are in place before the parent is created.
  engine::SceneObject& parent = *Create("Parent");
};

TEST_F(CostButtonTest, DerivesTypeFromAnyKindOfData) {
  // Wraps an id in a reward line. The line needs a name because DetermineDisplayType takes it by
  // reference and fills in what it finds.
  const auto typeOfLine = [](const char* type, const char* data) {
    CostButton::InitData line(RedeemerObject{.type = type, .data = data, .quantity = 1}, Style::Reward);
    return CostItemFactory::DetermineDisplayType(line);
  };
  // For example, scout is no item, but shrd_scout is; with a commander config and no unit config
  // of that name it becomes a CommanderShard. xp matches no item, shard, building or buff, and
  // ends as Other because its displayable good has a sprite.
  for (const auto& [id, type] : std::initializer_list<std::pair<const char*, Type>>{{"wood", Type::Material},
                                                                                    {"sc", Type::Processed},
                                                                                    {"hour", Type::Consumable},
                                                                                    {"drum", Type::ConsumableTroop},
                                                                                    {"shrd_bow", Type::UnitShard},
                                                                                    {"bow", Type::UnitShard},
                                                                                    {"scout", Type::CommanderShard},
                                                                                    {"hall_00", Type::Building},
                                                                                    {"Hall", Type::Building},
                                                                                    {"xp", Type::Other}}) {
    EXPECT_EQ(typeOfLine("inv", id), type) << id;
  }
  // The type "uu" decides before the id is looked up, so even an unknown id is a UnitShard.
  EXPECT_EQ(typeOfLine("uu", "nobody"), Type::UnitShard);

  CostButton::InitData icon;
  CostButton::InitData preset = DataOf("wood");
  icon.customSpriteOverride = "icn_xp";
  EXPECT_EQ(CostItemFactory::DetermineDisplayType(icon), Type::Other);
  // A preset type wins over the item, which on its own would make this button a Material.
  preset.resourceType = Type::Currency;
  CostButton* button = CostItemFactory::AddCostItem(parent, preset);
  EXPECT_FALSE(IsSeen(*button, "Background"));
}

// Pairs a style and its numbers with the expected text and label color. The color column is that
// of the label itself: a wood requirement of 4/5 has red markup inside the text, yet its label
// stays normal.
TEST_F(CostButtonTest, LabelDependsOnStyle) {
  const engine::Color normal = CostButton::NormalColor();
  const engine::Color bad = CostButton::BadColor();
  const std::string green = StyleGuide::ColorToHex(CostButton::GoodColor());
  const std::string red = StyleGuide::ColorToHex(bad);
  struct Case {
    const char* item;
    Style style;
    int number, denominator;
    std::string text;
    engine::Color color;
  };
  // The first row spells out Case because the type of the list is deduced from it. The wood rows
  // go through GetAmountText, except for PlainNumber, and the sc rows through GetCurrencyText. A
  // denominator of -1 marks styles that do not use it. Abbreviation cuts digits off instead of
  // rounding, so 1999 becomes 1.9K.
  for (const Case& it : {Case{"wood", Style::Requirement, 5, 5, "[c][" + green + "]5[-][/c]/5", normal},
                         {"wood", Style::Requirement, 4, 5, "[c][" + red + "]4[-][/c]/5", normal},
                         {"wood", Style::Requirement, 12500, 25000, "[c][" + red + "]12.5K[-][/c]\n/25K", normal},
                         {"wood", Style::PlainNumber, 1999, -1, "1,999", normal},
                         {"wood", Style::Reward, 1999, -1, "1.9K", normal},
                         {"wood", Style::Missing, 2, 9, "7", bad},
                         {"wood", Style::Missing, 2, 0, "2", bad},
                         {"wood", Style::Gain_Capped, 2, 9, "2/9", normal},
                         {"sc", Style::Requirement, 4, 5, "5", bad},  // the price alone
                         {"sc", Style::Requirement, 5, 5, "5", bad},
                         {"sc", Style::Requirement, 6, 5, "5", normal},
                         {"sc", Style::Missing, 2, 0, "0", bad},
                         {"sc", Style::Gain_Capped, 2, 9, "+2", normal}}) {
    CostButton::InitData data = DataOf(it.item, it.style);
    data.number = it.number;
    data.denominator = it.denominator;
    // The buttons pile up under the same parent, so the label is searched from the new button and
    // not from the parent.
    const CostButton* button = CostItemFactory::AddCostItem(parent, data);
    EXPECT_EQ(LabelOf(*button).Text(), it.text);
    EXPECT_EQ(LabelOf(*button).GetColor(), it.color) << it.text;
  }
}

// The InitData constructor clamps the quantity of a line to 32 bits, and it turns Reward into
// Gain_Capped when the line's context carries a denominator.
TEST_F(CostButtonTest, RewardWithDenominatorIsCappedGain) {
  RedeemerObject line{.type = "inv", .data = "wood", .quantity = 3'000'000'000};
  EXPECT_EQ(CostButton::InitData(line, Style::Reward).number, 2147483647);
  // Has to be set before data is constructed, as the constructor is what reads the context.
  line.context.Set("denominator", 7);
  const CostButton::InitData data(line, Style::Reward);
  EXPECT_EQ(data.labelStyle, Style::Gain_Capped);
  EXPECT_EQ(data.denominator, 7);
}

TEST_F(CostButtonTest, CardShowsPartsThatFitItsGood) {
  CostButton::InitData claimed = DataOf("wood");
  claimed.showAsClaimed = true;
  CostButton* wood = CostItemFactory::AddCostItem(parent, claimed);
  // A claimed card swaps the normal icon for the grey one and adds the check mark.
  EXPECT_TRUE(IsSeen(*wood, "CheckMark") && IsSeen(*wood, "CostIconGrey") && !IsSeen(*wood, "CostIcon"));
  EXPECT_TRUE(wood->IsRarityBorderVisible());

  const CostButton* hour = CostItemFactory::AddCostItem(parent, DataOf("hour"));
  EXPECT_TRUE(IsSeen(*hour, "CostIcon") && !IsSeen(*hour, "CostIconMasked"));
  // The tag "troop" in the rules makes drum a ConsumableTroop, which uses the masked icon and the
  // vignette; hour has no such tag.
  const CostButton* drum = CostItemFactory::AddCostItem(parent, DataOf("drum"));
  EXPECT_TRUE(!IsSeen(*drum, "CostIcon") && IsSeen(*drum, "CostIconMasked") && IsSeen(*drum, "TroopVignette"));

  // Without data the button gets type None and the template for all types, and the level
  // requirement is filled in afterwards.
  CostButton* level = CostItemFactory::AddCostItem(parent, {});
  level->InitializePlayerLevelRequirement(4);
  EXPECT_EQ(LabelOf(*level).Text(), "Player level 4");
  EXPECT_EQ(LabelOf(*level).GetColor(), CostButton::BadColor());
  // The prefix "+" appears only for positive values. For 0 the indicator is hidden, yet its label
  // still reads "-", so visibility and text are checked separately.
  for (const auto& [have, text] : {std::pair{3, "+3"}, {-3, "-"}, {0, "-"}}) {
    level->SetLevelIndicator(have, 0, {}, "+");
    EXPECT_EQ(IsSeen(*level, "LevelIndicator"), have != 0);
    EXPECT_EQ(Hux::UIUtils::GetLabelContents(&level->Owner(), "LevelIndicator"), text);
  }
}

TEST_F(CostButtonTest, TapExplainsGoodIfEnabled) {
  CostButton* button = CostItemFactory::AddCostItem(parent, DataOf("crate"), /*useGoTo=*/true);
  EXPECT_TRUE(button->OnClickOverride());  // shows the contents
  // Initializes the same button again with another good, which must replace what the crate left
  // behind. For wood the tap is not handled by OnClickOverride, but a target to go to is set.
  button->Factory_Initialize(Type::Material, DataOf("wood"), /*useGoTo=*/true, /*hideCTA=*/false,
                             /*usingHeavyPrefab=*/false);
  EXPECT_FALSE(button->OnClickOverride());
  EXPECT_EQ(button->m_gotoType + " " + button->m_gotoItem, "Collect wood");
  int taps = 0;
  button->SetOnClickOverride([&] { ++taps; });
  TapOn(parent);
  EXPECT_EQ(taps, 1);

  // Initializing with useGoTo off removes the hint overlay and also stops the override from being
  // called, so the count stays at 1.
  button->Factory_Initialize(Type::Material, DataOf("wood"), /*useGoTo=*/false, /*hideCTA=*/false,
                             /*usingHeavyPrefab=*/false);
  EXPECT_FALSE(button->itemHintOverlay);
  TapOn(parent);
  EXPECT_EQ(taps, 1);
}

// sc has rank 1 and wood rank 2, so wood compared with sc gives 1. plank has no rank and gives -1
// against sc.
TEST_F(CostButtonTest, StealableGoodsAreSortedByRank) {
  const RedeemerObject sc{.data = "sc"}, wood{.data = "wood"}, plank{.data = "plank"};
  EXPECT_EQ(CostButton::StealableGoodSort(plank, sc), -1);
  EXPECT_EQ(CostButton::StealableGoodSort(wood, sc), 1);
}

TEST_F(CostButtonTest, ViewCanReplaceGoodAndReceiveTaps) {
  // Renders an ItemView named "Item" under the parent, runs some frames so that the view can take
  // effect, and then looks up the button afresh.
  const auto show = [&](const char* item, ItemView::Properties::Selected onSelected = {}) {
    ViewContext::RenderHierarchy(
        ViewContext::Element<ItemView>("Item", {.initData = DataOf(item), .OverrideOnSelected = std::move(onSelected)}),
        &parent);
    game.RunFrames(4);
    return Hux::Util::FindComponent<CostButton>(&parent);
  };
  const CostButton* card = show("wood");
  ASSERT_TRUE(card);
  EXPECT_TRUE(card->itemHintOverlay);
  std::string selected;
  // The pointer is taken again, so the test does not rely on the first button surviving the second
  // render. selected is captured by reference and must outlive the tap below.
  card = show("plank", [&](const ItemView::Properties& props) { selected = props.initData.item->id; });
  EXPECT_EQ(card->initData().item->id, "plank");
  // With a callback the card has no hint overlay, and the tap goes to the callback with the
  // current properties.
  EXPECT_FALSE(card->itemHintOverlay);
  TapOn(parent);
  EXPECT_EQ(selected, "plank");
}

}  // namespace
