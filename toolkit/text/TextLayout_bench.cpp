// Measures the layout of a paragraph, and how much of that is due to shaping.

#include <benchmark/benchmark.h>
#include <hb.h>

#include "engine/scene/World.h"
#include "toolkit/text/TextLayout.h"
#include "toolkit/text/TrueTypeFont.h"

namespace toolkit {
namespace {

// ASCII only, which BM_Measuring relies on, and already broken into lines, as LayOut requires.
constexpr std::string_view kParagraph =
    "Our scouts have returned from the northern coast. They saw smoke above the old harbour,\n"
    "and at least forty ships that did not carry a flag we know. If we leave at dawn, with\n"
    "1,250 soldiers and enough grain for three weeks, we can reach the pass before the snow\n"
    "does. Every commander who can ride is asked to come to the hall tonight; bring maps.";

// The reference for BM_Layout: shapes the same text with one face, line feeds included, and does
// nothing else.
void BM_Shaping(benchmark::State& state) {
  const engine::World world;
  FontFace* face = TrueTypeFont::Default()->FaceFor('a', /*isBold=*/false);
  hb_buffer_t* buffer = hb_buffer_create();
  for (auto _ : state) {
    hb_buffer_clear_contents(buffer);
    hb_buffer_add_utf8(buffer, kParagraph.data(), static_cast<int>(kParagraph.size()), 0, -1);
    // Clearing also removes the direction and script, which shaping needs, so they are guessed
    // again in each round.
    hb_buffer_guess_segment_properties(buffer);
    hb_shape(face->Shaper(), buffer, nullptr, 0);
    benchmark::DoNotOptimize(hb_buffer_get_glyph_positions(buffer, nullptr));
  }
  hb_buffer_destroy(buffer);
}
BENCHMARK(BM_Shaping);

void BM_Layout(benchmark::State& state) {
  const engine::World world;
  TextMeasurer measurer;
  measurer.font = TrueTypeFont::Default();
  // Shared by all rounds, so that memory it has once taken can be reused.
  TextLayout layout;
  for (auto _ : state) layout.LayOut(kParagraph, measurer);
}
BENCHMARK(BM_Layout);

void BM_Printing(benchmark::State& state) {
  const engine::World world;
  // Nothing is kept between rounds that lost glyphs could spoil.
  struct : GlyphAtlas::User {
    void OnGlyphsLost() override {}
  } user;
  TextMeasurer measurer;
  measurer.font = TrueTypeFont::Default();
  TextLayout layout;
  // Laid out once, before the loop, so that only printing is measured.
  layout.LayOut(kParagraph, measurer);
  Geometry geometry;
  for (auto _ : state) {
    // Without this, the quads of all rounds would pile up.
    geometry.Clear();
    layout.Print({}, geometry, user);
  }
}
BENCHMARK(BM_Printing);

// Measures characters one by one, as is needed for breaking text into lines.
void BM_Measuring(benchmark::State& state) {
  const engine::World world;
  TextMeasurer measurer;
  measurer.font = TrueTypeFont::Default();
  for (auto _ : state) {
    char32_t previous = 0;
    float width = 0;
    for (const char character : kParagraph) {
      // Each byte is one character here, and the cast keeps it from being negative. The first one
      // has no predecessor and thus no kerning.
      width += measurer.GlyphWidth(static_cast<unsigned char>(character), previous);
      previous = static_cast<unsigned char>(character);
    }
    benchmark::DoNotOptimize(width);
  }
}
BENCHMARK(BM_Measuring);

}  // namespace
}  // namespace toolkit
