#include "client/core/runtime/Misc.h"

#include <gtest/gtest.h>

#include "client/core/runtime/Version.h"
#include "engine/scene/World.h"

namespace {

struct Mark : engine::Component {};

TEST(Misc, LooksDepthFirstAndBeginsWithTheObject) {
  engine::World world;
  auto* root = engine::SceneObject::Create("Root");
  auto* a = engine::SceneObject::Create("A", root);
  auto* deep = engine::SceneObject::Create("X", a);
  engine::SceneObject::Create("X", root);
  EXPECT_EQ(Misc::GetObjectExactMatch(root, "X"), deep);
  EXPECT_EQ(Misc::GetObjectExactMatch(root, "Root"), root);
  EXPECT_EQ(Misc::GetObject(root, "oo", true), nullptr);
  EXPECT_EQ(Misc::GetObject(root, "oo"), root);
  EXPECT_EQ(Misc::GetObject(nullptr, "X", true), nullptr);

  Mark* mark = Misc::FindOrAdd<Mark>(*deep);
  EXPECT_EQ(Misc::FindInTreeOrAdd<Mark>(*root), mark);
  a->SetActive(false);
  EXPECT_EQ(&Misc::FindInTreeOrAdd<Mark>(*root)->Owner(), root);
}

TEST(Misc, NamesTheCountrysTexts) {
  Hux::Version::SetCountryCodeEditorOverride("PE");
  EXPECT_EQ(Misc::GetLocaleSuffix(), "SP_LATAM");
  Hux::Version::SetCountryCodeEditorOverride("CA");
  EXPECT_EQ(Misc::GetLocaleSuffix(), "ENG");
  Hux::Version::ClearEditorOverrides();
}

}  // namespace
