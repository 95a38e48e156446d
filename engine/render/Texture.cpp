/*
 * Holds a picture in memory and the GL texture made from it. Changes to pixels only alter the
 * picture and widen a range of changed rows; Apply then requests an upload, which GlName carries
 * out if there is a device. Upload sends just the changed rows, or everything if the GL texture is
 * new, and frees the picture if it need not stay readable. Changes of wrap or filter are likewise
 * only noted, and take effect when the GL name is next requested.
 */
#include "engine/render/Texture.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <span>
#include <stdexcept>

#include "engine/assets/Resources.h"
#include "engine/core/Class.h"
#include "engine/core/Log.h"
#include "engine/render/DrawStatistics.h"
#include "engine/render/QualitySettings.h"
#include "engine/render/RenderTexture.h"

namespace engine {

REGISTER_CLASS(Texture, Asset);

namespace {

// Initializing this constant is what registers the decoder.
const bool arePicturesDecoded =
    resources::AddDecoder<Texture>("textures", [](const AssetFile& file) { return DecodePicture(file.bytes); });

Texture* MakeBuiltIn(const char* name, const Color& color) {
  auto* texture = MakeAsset<Texture>(1, 1, Texture::Format::RGBA32, /*hasMipLevels=*/false);
  texture->SetName(name);
  texture->keep = true;
  texture->SetPixel(0, 0, color);
  texture->Apply();
  return texture;
}

Texture::Format FormatFor(const Picture& picture) {
  const bool isOpaque = std::ranges::all_of(picture.pixels, [](const Pixel& pixel) { return pixel.a == 255; });
  return isOpaque ? Texture::Format::RGB24 : Texture::Format::RGBA32;
}

// The second % is for negative positions, whose remainder is negative or zero: for size 4, -1
// becomes (-1 + 4) % 4 = 3. The size must not be 0.
int Wrapped(int at, int size, Texture::Wrap wrap) {
  return wrap == Texture::Wrap::Clamp ? std::clamp(at, 0, size - 1) : (at % size + size) % size;
}

}  // namespace

Texture::Texture(int width, int height, Format format, bool hasMipLevels)
    : picture_(std::max(width, 1), std::max(height, 1)), format_(format), hasMipLevels_(hasMipLevels) {}

// The format is taken from picture_, as the parameter has been moved from. This needs picture_ to
// be declared before format_.
Texture::Texture(Picture picture) : picture_(std::move(picture)), format_(FormatFor(picture_)), hasMipLevels_(true) {}

Texture::Texture(SizeOnly, int width, int height) { SetSize(width, height); }

void Texture::SetSize(int width, int height) {
  picture_.width = width;
  picture_.height = height;
}

Texture* Texture::White() {
  static Texture* const white = MakeBuiltIn("White", {1, 1, 1, 1});
  return white;
}
Texture* Texture::Black() {
  static Texture* const black = MakeBuiltIn("Black", {0, 0, 0, 1});
  return black;
}

void Texture::SetWrap(Wrap wrap) {
  wrap_ = wrap;
  isSamplingChanged_ = true;
}
void Texture::SetFilter(Filter filter) {
  filter_ = filter;
  isSamplingChanged_ = true;
}

Color Texture::GetPixel(int x, int y) const {
  if (!IsReadable()) return {};
  return picture_.At(Wrapped(x, Width(), wrap_), Wrapped(y, Height(), wrap_)).ToColor();
}

// Always blends four pixels, whatever the filter is. Pixel centers lie at halves, hence the -0.5:
// with width 4, u = 0.5 gives x = 1.5, an equal mix of pixels 1 and 2. At the border, left can be
// -1, which GetPixel wraps or clamps.
Color Texture::Sample(float u, float v) const {
  const float x = u * static_cast<float>(Width()) - 0.5f;
  const float y = v * static_cast<float>(Height()) - 0.5f;
  const int left = static_cast<int>(std::floor(x));
  const int bottom = static_cast<int>(std::floor(y));
  const float right = x - std::floor(x), up = y - std::floor(y);
  return Lerp(Lerp(GetPixel(left, bottom), GetPixel(left + 1, bottom), right),
              Lerp(GetPixel(left, bottom + 1), GetPixel(left + 1, bottom + 1), right), up);
}

void Texture::SetPixel(int x, int y, const Color& color) {
  if (!IsReadable()) return;
  const int row = Wrapped(y, Height(), wrap_);
  picture_.At(Wrapped(x, Width(), wrap_), row) = Pixel(color);
  ChangeRows(row, 1);
}

void Texture::SetPixels(const Picture& part, int x, int y) {
  if (!IsReadable() || part.pixels.empty()) return;
  // Checked before anything is copied, so a part that does not fit leaves the texture as it was.
  if (x < 0 || y < 0 || x + part.width > Width() || y + part.height > Height()) {
    throw std::invalid_argument("these pixels lie outside the texture");
  }
  for (int row = 0; row < part.height; ++row) std::copy_n(&part.At(0, row), part.width, &picture_.At(x, y + row));
  ChangeRows(y, part.height);
}

void Texture::ReadPixels(const Rect& area, int x, int y) {
  const int width = std::min(static_cast<int>(area.width), Width() - x);
  const int height = std::min(static_cast<int>(area.height), Height() - y);
  if (!IsReadable() || x < 0 || y < 0 || width <= 0 || height <= 0) return;
  if (!RenderTexture::BindActiveToRead()) return;
  // Makes GL step by whole rows of the picture, so that a narrower area lands in the right
  // columns. The setting is global to the GL context and is therefore reset below.
  glPixelStorei(GL_PACK_ROW_LENGTH, Width());
  glReadPixels(static_cast<int>(area.x), static_cast<int>(area.y), width, height, GL_RGBA, GL_UNSIGNED_BYTE,
               &picture_.At(x, y));
  glPixelStorei(GL_PACK_ROW_LENGTH, 0);
  ChangeRows(y, height);
}

// Extends the rows to upload, from firstChanged_ up to but not including endChanged_; equal values
// mean none. It stays a single range: changing rows 2 and 10 gives 2 to 11, including the
// unchanged rows between. In an opaque format it also resets alpha, because the GL texture has an
// alpha channel in any case.
void Texture::ChangeRows(int first, int count) {
  const bool isFirstChange = firstChanged_ == endChanged_;
  firstChanged_ = isFirstChange ? first : std::min(firstChanged_, first);
  endChanged_ = isFirstChange ? first + count : std::max(endChanged_, first + count);
  if (format_ != Format::RGB24) return;
  for (Pixel& pixel : std::span(&picture_.At(0, first), static_cast<std::size_t>(count * Width()))) pixel.a = 255;
}

// With keepReadable false, the pixels are freed by the upload and not here, so without a device
// they stay in memory.
void Texture::Apply(bool keepReadable) {
  if (!IsReadable()) return;
  isReadable_ = keepReadable;
  needsUpload_ = true;
  GlName();
}

bool Texture::Decode(BytesView file) {
  try {
    // If this throws, picture_ has not been assigned yet, and the texture keeps its old content.
    picture_ = DecodePicture(file);
  } catch (const std::exception& error) {
    log::Warning("texture {}: {}", Name(), error.what());
    return false;
  }
  format_ = FormatFor(picture_);
  texture_.Drop();  // the new picture may have another size
  Apply();
  return true;
}

unsigned Texture::GlName() {
  if (!gl::HasDevice()) return 0;
  if (!texture_ || needsUpload_) Upload();
  return GlNameForSampling();
}

void Texture::Upload() {
  const bool isNew = !texture_;
  gl::BindTexture(isNew ? texture_.Make() : texture_.Name());
  if (isNew) {
    SetUpSampling();
    // A new GL texture needs all rows, whatever was changed before. The range also feeds the
    // statistics below.
    firstChanged_ = 0;
    endChanged_ = Height();
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, Width(), Height(), 0, GL_RGBA, GL_UNSIGNED_BYTE, picture_.pixels.data());
  } else if (firstChanged_ < endChanged_) {
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, firstChanged_, Width(), endChanged_ - firstChanged_, GL_RGBA, GL_UNSIGNED_BYTE,
                    &picture_.At(0, firstChanged_));
  }
  render::statistics.bytes += static_cast<std::int64_t>(endChanged_ - firstChanged_) * Width() * 4;
  if (hasMipLevels_) glGenerateMipmap(GL_TEXTURE_2D);
  needsUpload_ = false;
  firstChanged_ = endChanged_ = 0;
  // Swapping with an empty vector releases the memory, while clear() would keep the capacity.
  if (!isReadable_) std::vector<Pixel>().swap(picture_.pixels);
}

// The GL texture must exist already; GlName sees to this by uploading first.
unsigned Texture::GlNameForSampling() {
  if (isSamplingChanged_) {
    gl::BindTexture(texture_.Name());
    SetUpSampling();
  }
  return texture_.Name();
}

// Applies to the texture that is currently bound, so callers bind theirs first.
void Texture::SetUpSampling() {
  isSamplingChanged_ = false;
  const GLint wrap = wrap_ == Wrap::Clamp ? GL_CLAMP_TO_EDGE : GL_REPEAT;
  const GLint filter = filter_ == Filter::Point ? GL_NEAREST : GL_LINEAR;
  const GLint minFilter = filter_ == Filter::Point ? GL_NEAREST_MIPMAP_NEAREST : GL_LINEAR_MIPMAP_NEAREST;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, filter);
  // GL treats a texture without smaller levels as incomplete if its filter asks for them, so such
  // a texture gets the plain filter.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, hasMipLevels_ ? minFilter : filter);
  static const bool canBeAnisotropic = epoxy_has_gl_extension("GL_EXT_texture_filter_anisotropic");
  if (!hasMipLevels_ || !canBeAnisotropic) return;
  // The quality setting is read only here, so a change reaches an existing texture when its
  // sampling is next set up.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAX_ANISOTROPY, QualitySettings::Instance().anisotropicTextures ? 8 : 1);
}

}  // namespace engine
