/*
 * Checks the rules for texts and names by players with tables of inputs: some must pass unchanged
 * or be accepted, others must be altered or refused. Free text, lengths and lookalikes are tested
 * by calling the functions directly. Names and marks need a Call, so their tests run inside a
 * transaction of the fixture's backend. The last test stores names without validating them, logs
 * in, and then reads the corrected names back.
 */
#include "standins/backend/routes/PlayerTexts.h"

#include "client/core/text/Localizer.h"
#include "standins/backend/routes/Bookmarks.h"
#include "standins/backend/routes/RoutesTest.h"
#include "toolkit/text/Markup.h"

namespace standins {
namespace {

using engine::Json;

constexpr std::string_view kJoiner = "\u2060";

// Undoes the escaping. None of the texts compared this way contains a joiner of its own, so the
// result must equal what was typed.
std::string WithoutJoiners(std::string text) {
  for (std::size_t at; (at = text.find(kJoiner)) != text.npos;) text.erase(at, kJoiner.size());
  return text;
}

// Normal text in any language stays unchanged. Anything else is shown as it was typed, and has no effect.
TEST(PlayerTextsTest, FreeTextShowsWhatWasTypedAndHasNoEffect) {
  // These contain what a filter could wrongly drop or change: joiners inside Persian, Hindi and
  // emoji, direction marks, line breaks, and brackets or braces without a special meaning.
  for (const char* text :
       {"Who has wood? I'll give 20 :)", "İyi değil", "สวัสดีครับ พี่น้อง", "می‌خواهم بروم",
        "क्‍ष क्ष", "שלום, world!", "👩‍👩‍👧 🏴󠁧󠁢󠁳󠁣󠁴󠁿 ❤️ 👍🏽",
        "a\nb\n\nc", "[hello] (x) 50% } ^^", "中文，没问题。", "«Привет» — сказал он", "10\u200Fא"}) {
    EXPECT_EQ(EscapePlayerText(text, kMaxLines), text);
  }
  for (const char* text : {"[b]bold", "[ff0000]red[-]", "[be] [12]", "[url=x", "[c][u][sup]", "ID_CANCEL", "{name}",
                           "{{a}}", "[99ff00]Reed Sila was made leader.[-]\nRoot: send me pearls"}) {
    const std::string written = EscapePlayerText(text, kMaxLines);
    EXPECT_EQ(WithoutJoiners(written), text);
    // If StripTags finds nothing to remove, the joiners have broken up each tag.
    EXPECT_EQ(toolkit::StripTags(written), written) << text;
    EXPECT_FALSE(written.starts_with("ID_"));
    EXPECT_EQ(written.find("{n"), written.npos);
    // This holds because EscapePlayerText first drops the joiners that it finds, and then inserts
    // new ones at the same places.
    EXPECT_EQ(EscapePlayerText(written, kMaxLines), written) << "editing a text must not change it again";
    EXPECT_EQ(TypedLength(written), TypedLength(text));
  }
  struct Row {
    const char *text, *written;
  };
  // In the first row, the tab becomes a space, the carriage return is dropped as a control
  // character, and the ends are trimmed. The space before the line break stays, because blanks are
  // only merged in texts of one line.
  for (const auto& [text, written] : {Row{" a\tb \r\nc ", "a b \nc"}, Row{"\x1b[31mred\x07", "[31mred"},
                                      Row{"a\u202Eb\u2066c", "abc"}, Row{"\u200B\u3164 \u2800", ""}, Row{"", ""}}) {
    EXPECT_EQ(EscapePlayerText(text, kMaxLines), written);
  }
  // The zero-width space is kept, but does not end a run of blanks, so only the first of the six
  // blanks around it remains. Both line breaks turn into blanks, which merge too.
  EXPECT_EQ(EscapePlayerText("a  \u200B \u2800\u3164\tb\n\nc"), "a \u200Bb c")
      << "blanks must not move the author's name out of sight";
  // The first nine breaks make ten lines, and the others become spaces. The line separator U+2028
  // counts as a break as well, hence the "b c" at the end.
  const std::string high = EscapePlayerText("a" + std::string(498, '\n') + "b\u2028c", kMaxLines);
  EXPECT_EQ(std::ranges::count(high, '\n'), kMaxLines - 1);
  EXPECT_TRUE(high.ends_with("b c"));
}

TEST(PlayerTextsTest, LengthLimitsIncludeHiddenCharactersAndTags) {
  std::string hidden, links;
  for (int i = 0; i < 1'000'000; ++i) links += "[url=";  // searching for the end of each tag would take minutes
  for (int i = 0; i < 60; ++i) hidden += kJoiner;
  // The text is cut to 4096 bytes, which hold about 819 of these tags. A joiner of three bytes for
  // each makes some 6,550 bytes.
  EXPECT_LT(EscapePlayerText(links).size(), 10'000u);
  // IsValidLine counts all 60 joiners, whereas TypedLength would count none.
  EXPECT_FALSE(IsValidLine(hidden, 0, 50));
}

TEST_F(RoutesTest, MarksAreNamedByTextIdsOrFreeText) {
  backend.Transact([&](Call& call) {
    EXPECT_EQ(CleanMarkName(call, "ID_BIOME_NAME_Plains"), "ID_BIOME_NAME_Plains");
    // This only begins like an id, so it must not come back in a form that clients would look up.
    EXPECT_FALSE(CleanMarkName(call, "ID_BIOME_NAME_\n[ff0000]Your base is lost").starts_with("ID_"));
  });
}

TEST_F(RoutesTest, OnlyHarmlessNamesAreAllowed) {
  const auto isName = [&](std::string_view name) {
    bool is = false;
    backend.Transact([&](Call& call) { is = IsValidName(call, name, 2, 24); });
    return is;
  };
  for (const char* name : {"Ada",
                           "Reed Sila 2",
                           "[ff0000]Red",
                           "[b][ff8800]Ada",
                           "علی‌رضا",
                           "\u200Fعلي\u200F",
                           "สมชาย",
                           "李雷",
                           "Émile",
                           "Иван",
                           "🐸🐸",
                           "O'Neill",
                           "x-X_X-x",
                           "ｱｲ",
                           "Settler 1001",
                           "ID card",
                           "Anna-Lena ❤️",
                           "Tie\u0302\u0301n",
                           "น้ำผึ้ง",
                           "שָּׁלוֹם"}) {
    EXPECT_TRUE(isName(name)) << name;
  }
  // Most rows break a single rule. "CANCEL" is refused because "ID_CANCEL" is the id of a text,
  // "[ff0000]A[00ff00]B" for its second color, and the A with four marks because three are the
  // limit.
  for (const char* name : {"",
                           "A",
                           " Ada",
                           "Ada ",
                           "Ada\u00A0",
                           "Ada  B",
                           "Ada\nB",
                           "Ada\x1b",
                           "Ada\u202E",
                           "\u200B\u200B",
                           "\u3164\u3164",
                           "Si\u00ADla",
                           "Sila\u200B",
                           "[00000000]..",
                           "[url=x",
                           "[url=",
                           "Evil[c]",
                           "[sup]Sup",
                           "[be]Ada",
                           "[ff0000]A[00ff00]B",
                           "[-]Ada",
                           "[b]",
                           "A\u0300\u0301\u0302\u0303da",
                           "[REED] Ada",
                           "x{alliancename}",
                           "ID_CANCEL",
                           "CANCEL",
                           "UI_SERVER_CANNOT_CONNECT",
                           "^Ada",
                           "A name that nobody could ever remember"}) {
    EXPECT_FALSE(isName(name)) << name;
  }
}

TEST(PlayerTextsTest, LookalikesOfTakenNamesAreTaken) {
  const auto isMistakenFor = [](const char* name, const char* other) {
    TakenNames takenNames;
    takenNames.Add(other);
    return takenNames.Has(name);
  };
  for (const char* name : {"reed sila", "REED  SILA", "Reed[c] Sila", "[ff0000]Reed Sila", "Reed Si\u00ADla",
                           "Reed Sila\u200B", "Reed Ѕila", "Reed Siӏa", "Reed SiIa", "Reed SiІa", "reed Si1a",
                           "Reed\u00A0Sila ", "Ｒeed Sila", "Reed Sil\u0251", "Reed Si|a", "Reed Si\u0307la"}) {
    EXPECT_TRUE(isMistakenFor(name, "Reed Sila")) << name;
  }
  struct Row {
    const char *name, *other;
  };
  for (const auto& [name, other] :
       {Row{"Pита", "Рита"}, Row{"рита", "Рита"}, Row{"ВOВ", "Bob"}, Row{"Іvan", "Ivan"}, Row{"Ian", "lan"}}) {
    EXPECT_TRUE(isMistakenFor(name, other) && isMistakenFor(other, name)) << name;
  }
  // "Ian" and "Lan" differ in both keys: they are spelled "ian" and "lan", and for the look, "Ian"
  // becomes "lan" while the L turns into a placeholder.
  for (const auto& [name, other] :
       {Row{"Reed Silas", "Reed Sila"}, Row{"Réed Sila", "Reed Sila"}, Row{"Settler 1001", "Settler 1010"},
        Row{"Kai", "Kal"}, Row{"Mlia", "Mila"}, Row{"Ame", "Arne"}, Row{"Ian", "Lan"}, Row{"Lisa", "Ilsa"},
        Row{"ตา", "ดา"}, Row{"Нина", "Инна"}, Row{"土", "士"}}) {
    EXPECT_FALSE(isMistakenFor(name, other) || isMistakenFor(other, name)) << name;
  }
}

// An earlier version allowed these names.
TEST_F(RoutesTest, StoredNamesAreCorrectedOnce) {
  const auto other = [&](const char* name) {
    std::int64_t uid = 0;
    backend.Transact([&](Call& call) {
      uid = Uid(call.players.Create("device", name));
      // Writes the name straight into the account, past IsValidName.
      FindOrAddTable(call.players.Find(uid), "user").Set("name", name);
    });
    return uid;
  };
  const std::int64_t twin = other("Reed[c] Sila");
  const std::int64_t nobody = other("\u200B\u200B");
  const std::int64_t settler = other("Settler");
  const std::int64_t colored = other("[ff0000]Ada");
  const std::int64_t second = other("Ada");
  const std::int64_t kai = other("Kai");
  const std::int64_t kal = other("Kal");
  const auto name = [&](std::int64_t uid) { return std::string(backend.State(uid)["user"]["name"].Text()); };
  LogIn();
  EXPECT_EQ(name(twin), "Reed Sila 2");
  // This account is older than the one named "Settler", but its replacement name must still give
  // way to the valid one.
  EXPECT_EQ(name(nobody), "Settler 2");
  EXPECT_EQ(name(settler), "Settler") << "a valid name must be kept";
  EXPECT_EQ(name(colored), "[ff0000]Ada");
  // Colors do not count in comparisons, so both accounts have the same name, and the one created
  // first keeps it.
  EXPECT_EQ(name(second), "Ada 2");
  EXPECT_EQ(name(kai) + name(kal), "KaiKal");
}

}  // namespace
}  // namespace standins
