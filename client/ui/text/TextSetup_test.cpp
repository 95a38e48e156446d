/*
 * Runs the real text setup in a headless game and switches from English to Japanese while labels
 * exist. Both the shape of a glyph and the translation of a text id must follow, without the
 * labels being touched.
 */
#include "client/ui/text/TextSetup.h"

#include <gtest/gtest.h>

#include "client/core/text/Localizer.h"
#include "client/ui/text/FontLocalizer.h"
#include "engine/app/Driver.h"
#include "engine/assets/Resources.h"
#include "toolkit/text/Label.h"

namespace Hux {
namespace {

TEST(TextSetupTest, LabelsFollowTheLanguage) {
  engine::Headless game;
  SetUpTexts(Language::English);
  const auto make = [](std::string_view text) {
    auto* label = engine::SceneObject::Create("Label")->Add<toolkit::Label>();
    label->SetCustomFont(engine::resources::Load<engine::SceneObject>("UI/Fonts/Text")->Get<FontLocalizer>());
    label->SetDimensions(400, 60);
    label->SetText(text);
    return label;
  };
  const auto glyphOf = [](toolkit::Label& label) {
    toolkit::Geometry drawn;
    label.Fill(drawn);
    // The first texture coordinate tells which glyph the font drew.
    return drawn.uvs.at(0);
  };
  toolkit::Label* sign = make("直");  // has a different shape in Japanese
  const engine::Vector2 chinese = glyphOf(*sign);
  // With no texts loaded, the next label can only show its id.
  Localizer::Clear();
  toolkit::Label* early = make("ID_UI_OK");
  EXPECT_EQ(early->Text(), "ID_UI_OK");

  Localizer::LoadAllFromResources(Language::Japanese, /*loadCommon=*/true);
  EXPECT_NE(glyphOf(*sign), chinese);
  EXPECT_EQ(early->Text(), Localizer::GetString("ID_UI_OK"));
  // Rules out that GetString merely returned the id, which would satisfy the line above.
  EXPECT_NE(early->Text(), "ID_UI_OK");
  Localizer::SetCurrentLanguage(Language::Unknown);
  Localizer::Clear();
}

}  // namespace
}  // namespace Hux
