// make_atlas DRAWINGS CONTENT: packs the SVG files of a folder into one texture. It writes the texture and the template
// of its atlas to the folder CONTENT, and also the drawings that are needed as separate textures. content/README.md
// describes the drawings and their atlas.json.

#include <fmt/format.h>
#include <fnmatch.h>
#include <librsvg/rsvg.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/core/AtomicFile.h"
#include "engine/core/Json.h"
#include "engine/render/Picture.h"

namespace {

using namespace engine;
namespace fs = std::filesystem;

constexpr int kPixelsPerUnit = 2;  // units of the user interface
constexpr int kMargin = 2;  // the edge of each sprite is repeated around it, so that its neighbors do not bleed into it

// Field order matters: DrawAll fills the first two by position, and Pack unpacks all four. The
// position stays 0, 0 until Pack sets it.
struct Sprite {
  std::string name;
  Picture picture;
  int x = 0, y = 0;  // in the atlas, from its upper left corner
};

// The function is a template argument, so the deleter has no state and adds nothing to the size of
// the unique_ptr.
template <class T, void (*kFree)(T*)>
struct Deleter {
  void operator()(T* object) const { kFree(object); }
};
using Surface = std::unique_ptr<cairo_surface_t, Deleter<cairo_surface_t, cairo_surface_destroy>>;
using DrawingContext = std::unique_ptr<cairo_t, Deleter<cairo_t, cairo_destroy>>;

// Takes ownership of the error. Its text is copied before g_error_free releases it.
[[noreturn]] void Fail(GError* error) {
  const std::string message = error->message;
  g_error_free(error);
  throw std::runtime_error(message);
}

// Returns a pixel with straight alpha, as textures need it. The drawing library premultiplies colors by their alpha.
Pixel Unpremultiply(std::uint32_t argb) {
  const std::uint32_t alpha = argb >> 24;
  const auto channel = [&](int shift) {
    // Adding alpha / 2 rounds to the nearest value: 64 at alpha 128 becomes (64 * 255 + 64) / 128
    // = 128. Alpha 0 must not reach the division, and the limit of 255 keeps the result within a
    // byte.
    return static_cast<std::uint8_t>(alpha ? std::min(((argb >> shift & 255) * 255 + alpha / 2) / alpha, 255u) : 0);
  };
  return {channel(16), channel(8), channel(0), static_cast<std::uint8_t>(alpha)};
}

// Renders one drawing at kPixelsPerUnit times its own size, so that 24 by 16 units become 48 by 32
// pixels. Errors do not name the file; DrawAll adds that.
Picture Draw(const fs::path& file) {
  GError* error = nullptr;
  // g_object_unref takes a void pointer, so the handle is owned as one and cast back for the calls
  // of librsvg.
  const std::unique_ptr<void, void (*)(void*)> drawing(rsvg_handle_new_from_file(file.c_str(), &error), g_object_unref);
  if (!drawing) Fail(error);
  auto* handle = static_cast<RsvgHandle*>(drawing.get());

  double width = 0, height = 0;
  // Whole sizes make the conversion to int below exact.
  const auto isValidSize = [](double size) { return size >= 1 && size <= 2048 && size == std::floor(size); };
  if (!rsvg_handle_get_intrinsic_size_in_pixels(handle, &width, &height) || !isValidSize(width) ||
      !isValidSize(height)) {
    throw std::runtime_error("its width and height must be whole numbers up to 2048");
  }
  Picture picture(static_cast<int>(width) * kPixelsPerUnit, static_cast<int>(height) * kPixelsPerUnit);
  const Surface surface(cairo_image_surface_create(CAIRO_FORMAT_ARGB32, picture.width, picture.height));
  const DrawingContext context(cairo_create(surface.get()));
  const RsvgRectangle viewport{0, 0, static_cast<double>(picture.width), static_cast<double>(picture.height)};
  if (!rsvg_handle_render_document(handle, context.get(), &viewport, &error)) Fail(error);

  // Cairo may still hold back drawing operations, so it requires a flush before its pixels are
  // read directly.
  cairo_surface_flush(surface.get());
  const unsigned char* rows = cairo_image_surface_get_data(surface.get());
  // Rows can be padded, so their distance in bytes must come from cairo and not from the width.
  const int stride = cairo_image_surface_get_stride(surface.get());
  for (int y = 0; y < picture.height; ++y) {
    const auto* row = reinterpret_cast<const std::uint32_t*>(rows + y * stride);
    // Cairo stores the top row first, but y in a Picture counts from the bottom: at a height of
    // 32, row 0 goes to y = 31.
    for (int x = 0; x < picture.width; ++x) picture.At(x, picture.height - 1 - y) = Unpremultiply(row[x]);
  }
  return picture;
}

// Gives invisible pixels the color of the nearest visible one. Otherwise, filtering would mix black into the edges.
void SpreadColors(Picture& picture) {
  constexpr int kMinAlpha = 32;  // the colors of fainter pixels are too imprecise
  // Marks the pixels that have a usable color from the start or have received one. This keeps an
  // index from entering the queue twice, so the search ends.
  std::vector<char> hasColor(picture.pixels.size());
  std::vector<int> pending;
  for (int index = 0; index < static_cast<int>(hasColor.size()); ++index) {
    hasColor[index] = picture.pixels[index].a >= kMinAlpha;
    if (hasColor[index]) pending.push_back(index);
  }
  // A breadth-first search from all visible pixels at once. The queue grows while it is read, so
  // pixels are reached in order of their distance in horizontal and vertical steps, and the first
  // color to arrive is from a nearest pixel. Without any visible pixel, the picture stays as it
  // is.
  for (std::size_t i = 0; i < pending.size(); ++i) {
    const int from = pending[i], x = from % picture.width, y = from / picture.width;
    const auto spread = [&](int toX, int toY) {
      if (toX < 0 || toY < 0 || toX >= picture.width || toY >= picture.height) return;
      const int to = toY * picture.width + toX;
      if (hasColor[to]) return;
      hasColor[to] = true;
      const Pixel& color = picture.pixels[from];
      // Alpha is kept, so the shape of the drawing does not grow.
      picture.pixels[to] = {color.r, color.g, color.b, picture.pixels[to].a};
      pending.push_back(to);
    };
    spread(x - 1, y);
    spread(x + 1, y);
    spread(x, y - 1);
    spread(x, y + 1);
  }
}

// Draws the SVG files directly in the folder; subfolders are not searched. The result is sorted by
// name, which the binary search in MakeAtlas needs and which makes it independent of the order of
// the directory listing.
std::vector<Sprite> DrawAll(const fs::path& folder) {
  std::vector<Sprite> sprites;
  for (const auto& entry : fs::directory_iterator(folder)) {
    if (entry.path().extension() != ".svg") continue;
    try {
      sprites.push_back({entry.path().stem(), Draw(entry.path())});
    } catch (const std::exception& error) {
      throw std::runtime_error(entry.path().filename().string() + ": " + error.what());
    }
    SpreadColors(sprites.back().picture);
  }
  std::ranges::sort(sprites, {}, &Sprite::name);
  return sprites;
}

// Places the sprites in rows, the highest first, in a texture about as wide as it is high.
Picture Pack(std::vector<Sprite>& sprites) {
  // Only pointers are sorted by height, because the sprites themselves must stay in order of their
  // names.
  std::vector<Sprite*> spritesByHeight;
  double area = 0;
  // Doubles until the widest sprite fits with its margins, and then until a square of this width
  // has the area of all sprites. Ten sprites of 60 by 60 take 64 by 64 each, 40960 in all: 128 *
  // 128 is too little, so the width becomes 256.
  int width = 64;
  for (Sprite& sprite : sprites) {
    spritesByHeight.push_back(&sprite);
    area += (sprite.picture.width + 2.0 * kMargin) * (sprite.picture.height + 2 * kMargin);
    while (width < sprite.picture.width + 2 * kMargin) width *= 2;
  }
  while (width * static_cast<double>(width) < area) width *= 2;
  // Stable, so that sprites of equal height stay in order of their names.
  std::ranges::stable_sort(spritesByHeight, std::ranges::greater(),
                           [](const Sprite* sprite) { return sprite->picture.height; });

  int x = 0, top = 0, bottom = 0;
  for (Sprite* sprite : spritesByHeight) {
    const int spriteWidth = sprite->picture.width + 2 * kMargin, spriteHeight = sprite->picture.height + 2 * kMargin;
    // Starts a new row below the highest sprite of the current one. At a width of 128, sprites of
    // 60 pixels take 64 each: two get x = 2 and x = 66, and the third moves down and gets x = 2
    // again.
    if (x + spriteWidth > width) {
      x = 0;
      top = bottom;
    }
    sprite->x = x + kMargin;
    sprite->y = top + kMargin;
    x += spriteWidth;
    bottom = std::max(bottom, top + spriteHeight);
  }

  // Rounds the height up to a multiple of 4, such as 70 to 72.
  Picture atlas(width, (bottom + 3) / 4 * 4);
  std::ranges::fill(atlas.pixels, Pixel(0, 0, 0, 0));
  for (const auto& [name, picture, left, top] : sprites) {
    // Converts from the top to rows from the bottom. In an atlas 128 high, a sprite at 2 with
    // height 60 starts at row 66 and ends at row 125.
    const int firstRow = atlas.height - top - picture.height;
    for (int y = -kMargin; y < picture.height + kMargin; ++y) {
      for (int x = -kMargin; x < picture.width + kMargin; ++x) {
        // Clamping makes x = -2 and x = -1 read column 0, and likewise on the other sides, which
        // fills the margin including its corners.
        atlas.At(left + x, firstRow + y) =
            picture.At(std::clamp(x, 0, picture.width - 1), std::clamp(y, 0, picture.height - 1));
      }
    }
  }
  return atlas;
}

// Returns the value of the last pattern that matches the name.
Json FindByPattern(const Json& patterns, const std::string& name) {
  // Stays null if no pattern matches, which MakeRecord takes as having no borders.
  Json found;
  for (const auto& [pattern, value] : patterns.Members()) {
    if (fnmatch(std::string(pattern).c_str(), name.c_str(), 0) == 0) found = value;
  }
  return found;
}

// Turns the positions of cuts through a sprite, in units, into slices. The part before the first cut keeps its size,
// the next part stretches, and so on in turn.
Json MakeSlices(const Json& cuts, int size) {
  const auto slice = [](std::size_t index, double start) {
    return Json::Table({{"style", index % 2 ? "Stretched" : "Fixed"}, {"startPos", start}});
  };
  Json slices = Json::List({slice(0, 0)});
  for (const Json& cut : cuts.Items()) {
    // Turns units into a fraction of the sprite. For 64 pixels, cuts at 8 and 24 give 0.25 and
    // 0.75, so the slices are Fixed from 0, Stretched from 0.25 and Fixed from 0.75.
    slices.Append(slice(slices.Size(), cut.Number() * kPixelsPerUnit / size));
  }
  slices.Append(slice(0, 1));  // the end
  return slices;
}

// The name can be an alias, but borders and slices are looked up by the name of the drawing, so
// that all its aliases share them.
Json MakeRecord(const Sprite& sprite, std::string_view name, const Json& settings) {
  Json record = Json::Table({{"name", name},
                             {"x", sprite.x},
                             {"y", sprite.y},
                             {"width", sprite.picture.width},
                             {"height", sprite.picture.height}});
  if (const Json border = FindByPattern(settings["borders"], sprite.name); !border.IsNull()) {
    constexpr const char* kSides[] = {"borderLeft", "borderRight", "borderTop", "borderBottom"};
    for (std::size_t side = 0; side < 4; ++side) {
      // A list gives left, right, top and bottom in this order; a single number applies to all
      // four sides.
      record.Set(kSides[side], (border.IsList() ? border[side] : border).Integer() * kPixelsPerUnit);
    }
  }
  if (const Json& cuts = settings["slices"][sprite.name]; !cuts.IsNull()) {
    record.Set("slicedSpriteData", Json::Table({{"columns", MakeSlices(cuts["columns"], sprite.picture.width)},
                                                {"rows", MakeSlices(cuts["rows"], sprite.picture.height)}}));
  }
  return record;
}

void MakeAtlas(const fs::path& drawings, const fs::path& content) {
  const ParsedJson settings = ReadJson(AsText(ReadFile(drawings / "atlas.json")));
  if (!settings.error.empty()) throw std::runtime_error("atlas.json: " + settings.error);

  std::vector<Sprite> sprites = DrawAll(drawings);
  const std::string address = "Atlases/" + drawings.filename().string();
  // Pack also sets the positions of the sprites, so it must run before MakeRecord reads them.
  WriteFile(content / "textures" / (address + ".png"), EncodePng(Pack(sprites)));

  const Json& aliases = settings.value["alike"];
  for (const auto& [drawing, names] : aliases.Members()) {
    // The loop below looks up aliases by sprite, so without this check an entry for a missing
    // drawing would be ignored silently.
    if (!std::ranges::binary_search(sprites, drawing, {}, &Sprite::name)) {
      throw std::runtime_error(fmt::format("atlas.json: {}.svg is missing", drawing));
    }
  }
  Json records = Json::List();
  for (const Sprite& sprite : sprites) {
    const Bytes file = EncodePng(sprite.picture);
    const auto add = [&](std::string_view name) {
      records.Append(MakeRecord(sprite, name, settings.value));
      const std::string_view folder = settings.value["textures"].Text();
      if (!folder.empty()) WriteFile(content / "textures" / folder / fmt::format("{}.png", name), file);
    };
    add(sprite.name);
    for (const Json& name : aliases[sprite.name].Items()) add(name.Text());
  }
  // The size of a pixel in units, here 0.5, is the inverse of the scale used for drawing.
  const Json atlas = Json::Table(
      {{"Atlas", Json::Table({{"pixelSize", 1.0 / kPixelsPerUnit}, {"texture", address}, {"sprites", records}})}});
  WriteFile(content / "templates" / (address + ".json"), AsBytes(atlas.ToText()));
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 3) {
    std::fputs("make_atlas DRAWINGS CONTENT\n", stderr);
    return 2;
  }
  try {
    MakeAtlas(arguments[1], arguments[2]);
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s: %s\n", arguments[1], error.what());
    return 1;
  }
}
