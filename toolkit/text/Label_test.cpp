/*
 * Draws labels in a test panel and checks the geometry, sizes and texts that result. Glyphs are
 * identified by their position in the glyph texture: a character drawn twice at the same size has
 * one position, so an expected order can be spelled with glyphs from one-character labels. SetText
 * takes effect without a frame; frames are run only where allocations and the reuse of glyph space
 * are tested. The last test has no label and measures with a font whose file is missing.
 */
#include "toolkit/text/Label.h"

#include <gtest/gtest.h>

#include <span>

#include "engine/assets/ContentTest.h"
#include "engine/core/CountAllocations.h"
#include "engine/core/Text.h"
#include "toolkit/core/WidgetTest.h"

namespace toolkit {
namespace {

struct LabelTest : WidgetTest {
  // The hooks are global, so one set by a test would change the labels of later tests.
  ~LabelTest() override { textHooks = {}; }

  Label* MakeLabel(std::string_view text, Vector2 size = {400, 60},
                   Label::Overflow overflow = Label::Overflow::ShrinkContent) {
    auto* label = Make<Label>("Label", {0, 0}, size);
    label->SetOverflow(overflow);
    label->SetText(text);
    return label;
  }
  // Returns the texture positions of the drawn glyphs, from left to right.
  static std::vector<Vector2> GlyphsOf(Label& label) {
    Geometry geometry;
    label.Fill(geometry);
    std::vector<Vector2> glyphs;
    // Each quad has four coordinates, one for each corner, and the first is enough to identify its
    // glyph.
    for (std::size_t i = 0; i < geometry.uvs.size(); i += 4) glyphs.push_back(geometry.uvs[i]);
    return glyphs;
  }
  std::vector<Vector2> GlyphsOf(std::string_view text) { return GlyphsOf(*MakeLabel(text)); }
};

TEST_F(LabelTest, HasGlyphsForEveryLanguage) {
  TextMeasurer& measurer = TextMeasurer::Shared();
  // GlyphWidth uses the font and size in the shared measurer, so a label must load them first.
  MakeLabel("x")->LoadSettings(measurer);
  for (const char32_t character : U"AéЖعกあ漢한अ★") {
    if (character == 0) break;
    EXPECT_GT(measurer.GlyphWidth(character), 2) << std::hex << std::uint32_t(character);
  }
  EXPECT_EQ(measurer.GlyphWidth(0x10FFFD), 0);
  EXPECT_LT(measurer.GlyphWidth('V', 'A'), measurer.GlyphWidth('V'));  // kerning
}

TEST_F(LabelTest, OrdersEachScriptByItsDirection) {
  const Vector2 alef = GlyphsOf("א").front();
  const Vector2 bet = GlyphsOf("ב").front();
  const Vector2 a = GlyphsOf("A").front();
  EXPECT_EQ(GlyphsOf("Aאב"), (std::vector{a, bet, alef}));
  // The text starts in Hebrew, so the A, read first in the second line, is drawn last, at its
  // right end.
  EXPECT_EQ(GlyphsOf("בא\nAב"), (std::vector{alef, bet, bet, a}));  // one direction for all lines
  EXPECT_EQ(GlyphsOf("سلام").size(), 3u);                           // lam and alef join
  Label* visual = MakeLabel("");
  textHooks.wrap = [](std::string_view text, const WrapOptions&, WrappedText& result) {
    result.text = text;
    result.isVisual = true;
  };
  visual->SetText("Aאב");
  // Text marked as visual is drawn as stored, so alef stays left of bet.
  EXPECT_EQ(GlyphsOf(*visual), (std::vector{a, alef, bet}));
}

TEST_F(LabelTest, LinesStartOnTheSideWhereReadingStarts) {
  const auto sidesOfLastLine = [&](std::string_view text) {
    Label* label = MakeLabel(text);
    label->SetAlignment(Label::Alignment::Left);
    Geometry geometry;
    label->Fill(geometry);
    const auto xOf = [](const Vector3& corner) { return corner.x; };
    const auto last = std::span(geometry.vertices).last(4);  // the only character of the last line
    // The gaps from the last line to the right and to the left edge of the whole text.
    return std::pair(std::ranges::max(geometry.vertices, {}, xOf).x - std::ranges::max(last, {}, xOf).x,
                     std::ranges::min(last, {}, xOf).x - std::ranges::min(geometry.vertices, {}, xOf).x);
  };
  EXPECT_LT(sidesOfLastLine("aaaaaaaa\na").second, 3);
  // The alignment is still Left, but the line must touch the right edge.
  EXPECT_LT(sidesOfLastLine("אאאאאאאא\nא").first, 3);
}

TEST_F(LabelTest, MarksOnACharacterAreLimited) {
  std::string pile = "a";
  for (int i = 0; i < 1000; ++i) pile += "\u0301";
  EXPECT_LT(GlyphsOf(pile + "b").size(), 20u) << "a character with 1000 marks must keep only a few";
  EXPECT_EQ(GlyphsOf(pile + "b").back(), GlyphsOf("b").front());
}

TEST_F(LabelTest, DrawsMarkupAndShowsInvalidTagsAsText) {
  Label* label = MakeLabel("[ff0000]a[-][c]b[/c][u]cd[/u][x]");
  label->SetColor({0, 1, 1, 1});
  Geometry geometry;
  label->Fill(geometry);
  ASSERT_EQ(geometry.colors.size(), 4u * 8);  // seven characters and one underline
  // Red times the label's 0, 1, 1 is black; the b ignores that color, and the c has no other.
  EXPECT_EQ(geometry.colors[0], (Color{0, 0, 0, 1}));
  EXPECT_EQ(geometry.colors[4], (Color{1, 1, 1, 1}));
  EXPECT_EQ(geometry.colors[8], (Color{0, 1, 1, 1}));
}

TEST_F(LabelTest, ShowsSymbolsInsteadOfCharacters) {
  auto* font = panel->Owner().Add<BitmapFont>();
  font->dynamicFont = TrueTypeFont::Default();
  font->symbols = {{":)", engine::Texture::White()}, {":", engine::Texture::Black()}};
  Label* label = MakeLabel("a:)b");
  const float width = label->PrintedSize().x;
  EXPECT_EQ(GlyphsOf(*label).size(), 4u);
  label->SetBitmapFont(font);
  // Both symbols match at the colon. Had the shorter one won, the parenthesis would remain as a
  // fourth glyph.
  EXPECT_EQ(GlyphsOf(*label).size(), 3u);
  TextMeasurer& measurer = TextMeasurer::Shared();
  const TextSymbol symbol = measurer.SymbolAt("a:)b", 1);
  EXPECT_EQ(symbol.length, 2u);
  EXPECT_EQ(symbol.advance * measurer.FontScale(), static_cast<float>(label->FontSize()));
  EXPECT_NEAR(label->PrintedSize().x, width - measurer.GlyphWidth(':') - measurer.GlyphWidth(')') + label->FontSize(),
              1);
}

TEST_F(LabelTest, ShrinksTextUntilItFits) {
  Label* label = MakeLabel("This is far too long for so little room", {200, 30});
  EXPECT_LT(label->FinalFontSize(), label->FontSize());
  EXPECT_LE(label->PrintedSize().x, 200);
  // Over 150 of the 200 units stay in use, so the text shrank no more than needed.
  EXPECT_GT(label->PrintedSize().x, 150);
  label->SetWidth(600);
  EXPECT_EQ(label->FinalFontSize(), label->FontSize());
}

TEST_F(LabelTest, TakesTheSizeOfItsTextAtOnce) {
  Label* label = MakeLabel("One", {10, 10}, Label::Overflow::ResizeFreely);
  const int width = label->Width();
  const int height = label->Height();
  int changes = 0;
  label->onChange = [&] { ++changes; };
  label->SetText("One and two\nand three");
  EXPECT_GT(label->Width(), 2 * width);
  EXPECT_EQ(label->Height(), 2 * height);
  // Width and height both change, but with a single notification.
  EXPECT_EQ(changes, 1);
}

TEST_F(LabelTest, ShowsTheTextOfAnIdentifier) {
  textHooks.localize = [](std::string_view id) { return id == "ID_OK" ? std::string("Fertig") : std::string(id); };
  EXPECT_EQ(MakeLabel("ID_OK")->Text(), "Fertig");
  Label* plain = MakeLabel("");
  plain->mEnableLocalization = false;
  plain->SetText("ID_OK");
  EXPECT_EQ(plain->Text(), "ID_OK");
  auto* capitals = panel->Owner().Add<BitmapFont>();
  capitals->isUpperCaseOnly = true;
  Label* loud = MakeLabel("");
  loud->SetBitmapFont(capitals);
  loud->SetText("ID_OK");
  // The identifier is already in capitals, so this proves that the translation is converted.
  EXPECT_EQ(loud->Text(), "FERTIG");
}

TEST_F(LabelTest, DrawsEffectsBehindTheText) {
  Label* label = MakeLabel("ab");
  label->SetEffectColor({1, 0, 0, 0.5f});
  const auto count = [&](Label::Effect effect) {
    label->SetEffect(effect);
    Geometry geometry;
    label->Fill(geometry);
    EXPECT_EQ(geometry.colors.back(), Color());
    EXPECT_TRUE(effect == Label::Effect::None || geometry.colors.front() == label->EffectColor());
    // Two characters have eight vertices, so this counts the copies of the text: itself and one,
    // four or eight for the effect.
    return geometry.vertices.size() / 8;
  };
  EXPECT_EQ(count(Label::Effect::None), 1u);
  EXPECT_EQ(count(Label::Effect::Shadow), 2u);
  EXPECT_EQ(count(Label::Effect::Outline), 5u);
  EXPECT_EQ(count(Label::Effect::Outline8), 9u);
}

TEST_F(LabelTest, CountdownAllocatesNothing) {
  Label* label = MakeLabel("00:00:00");
  game.RunFrames(2);
  Geometry geometry;
  const auto show = [&](int second) {
    char text[] = "00:00:00";
    text[7] = static_cast<char>('0' + second % 10);
    text[6] = static_cast<char>('0' + second / 10);
    label->SetText(text);
    geometry.Clear();
    label->Fill(geometry);
  };
  const auto showAll = [&] {
    for (int second = 0; second < 60; ++second) show(second);
  };
  // The first pass may allocate, as glyphs are drawn and buffers grow. Repeating the same texts
  // must then need no new memory.
  showAll();
  EXPECT_EQ(engine::CountAllocations(showAll), 0);
}

TEST_F(LabelTest, GlyphsAreRestoredAfterTheirSpaceWasReused) {
  Label* first = MakeLabel("Still here");
  game.RunFrames(2);
  const std::vector<Vector2> before = GlyphsOf(*first);
  Label* greedy = MakeLabel("", {1300, 700});
  std::string text;
  for (char32_t character = 0x4E00; character < 0x4E00 + 60; ++character) engine::AppendCharacter(text, character);
  greedy->SetText(text);
  // On one line, the text needs about 2400 units even at size 40. ShrinkContent would bring every
  // size down to the same one that fits 1300, and few new glyphs would be drawn.
  greedy->SetOverflow(Label::Overflow::ClampContent);
  // 3000 glyphs, 60 in each of 50 sizes, crowd those of the first label out of the texture.
  for (int size = 40; size < 90; ++size) {
    greedy->SetFontSize(size);
    game.RunFrames(1);
  }
  // The label must have fetched new positions, the same as a fresh label gets.
  EXPECT_NE(GlyphsOf(*first), before);
  EXPECT_EQ(GlyphsOf(*first), GlyphsOf("Still here"));
}

struct FontFileTest : engine::ContentTest {};

TEST_F(FontFileTest, MissingFileShowsBoxesAndIsLoggedOnce) {
  Write("fonts/Text.json", R"({ "regular": "nowhere/Absent.ttf" })");
  TextMeasurer measurer;
  measurer.font = engine::resources::Load<TrueTypeFont>("Text");
  EXPECT_GT(measurer.PrintedSize("abc").x, 3 * 5);
  // A second text, so that a repeated failure would show in the log.
  EXPECT_GT(measurer.PrintedSize("abcdef").x, 3 * 10);
  EXPECT_EQ(log.TakeText(), "font /usr/share/fonts/nowhere/Absent.ttf not found\n");
}

}  // namespace
}  // namespace toolkit
