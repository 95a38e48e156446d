/*
 * Checks the image addresses of hints, with and without a content server.
 */
#include "client/core/data/ImageWithDescription.h"

#include <gtest/gtest.h>

#include "client/core/data/Dot.h"

namespace Hux {
namespace {

TEST(ImageWithDescription, FindsItsImageOnTheContentServer) {
  const engine::Json data =
      engine::ReadJson(R"({"hints": [{"img": "a", "s3": true}, {"img": "b", "desc": "text"}, {"s3": true}]})").value;
  const auto hints = Dot::List<ImageWithDescription>("hints", data, "cdn", {});
  // The third hint has neither picture nor text, so the list leaves it out.
  ASSERT_EQ(hints.size(), 2u);
  EXPECT_EQ(hints[0].Image, "cdn/a");
  EXPECT_EQ(hints[1].ToString(), "Image:b Description:text ");
  // Without a server address the name stays bare, although `s3` is true.
  EXPECT_EQ(ImageWithDescription("", data["hints"].Items()[0]).Image, "a");
}

}  // namespace
}  // namespace Hux
