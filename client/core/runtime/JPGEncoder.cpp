/*
 * Compresses a texture to JPEG in memory with libjpeg. The constructor does all the work: it
 * samples the texture row by row at the scaled size, feeds the rows to the encoder and copies the
 * finished file into byteout. Errors of the library become exceptions.
 */
#include "client/core/runtime/JPGEncoder.h"

#include <jpeglib.h>

#include <cmath>
#include <cstdio>
#include <stdexcept>

#include "engine/render/Texture.h"

namespace Hux {
namespace {

// Returns the scale of the standard quantization tables, in percent.
int QualityScale(float quality) {
  // Zero and less count as 1, and more than 100 counts as 100. Quality 25 gives 200 percent, 75
  // gives 50, and 100 gives 0.
  quality = quality <= 0 ? 1 : std::min(quality, 100.0f);
  return static_cast<int>(quality < 50 ? 5000 / quality : 200 - 2 * quality);
}

std::vector<JSAMPLE> SampleRow(const engine::Texture& texture, int width, int height, int y) {
  std::vector<JSAMPLE> row;
  row.reserve(static_cast<std::size_t>(width) * 3);
  // Samples at pixel centers: at a width of 5, the first pixel is read at 0.5 / 5 = 0.1.
  const float v = (static_cast<float>(y) + 0.5f) / static_cast<float>(height);
  for (int x = 0; x < width; ++x) {
    const engine::Pixel pixel(texture.Sample((static_cast<float>(x) + 0.5f) / static_cast<float>(width), v));
    row.insert(row.end(), {pixel.r, pixel.g, pixel.b});
  }
  return row;
}

// Replaces the library's own handler, which would exit the program. The library requires that this
// function does not return.
[[noreturn]] void Fail(j_common_ptr encoder) {
  char message[JMSG_LENGTH_MAX];
  encoder->err->format_message(encoder, message);
  throw std::runtime_error(message);
}

}  // namespace

JPGEncoder::JPGEncoder(const engine::Texture& texture, float quality, float scale) {
  const int width = static_cast<int>(std::nearbyint(static_cast<float>(texture.Width()) * scale));
  const int height = static_cast<int>(std::nearbyint(static_cast<float>(texture.Height()) * scale));

  jpeg_error_mgr errors{};
  jpeg_compress_struct encoder{};
  encoder.err = jpeg_std_error(&errors);
  errors.error_exit = Fail;
  jpeg_create_compress(&encoder);
  unsigned char* file = nullptr;
  unsigned long size = 0;
  // A shared_ptr runs its deleter even for a null pointer, so this cleans up on return and on an
  // exception alike. It must come after the variables it refers to.
  const std::shared_ptr<void> end(nullptr, [&](void*) {
    jpeg_destroy_compress(&encoder);
    std::free(file);
  });
  jpeg_mem_dest(&encoder, &file, &size);

  encoder.image_width = static_cast<JDIMENSION>(width);
  encoder.image_height = static_cast<JDIMENSION>(height);
  encoder.input_components = 3;
  encoder.in_color_space = JCS_RGB;
  // Reads in_color_space and resets the component settings, so the color space must be set before
  // it and the sampling factors after it.
  jpeg_set_defaults(&encoder);
  jpeg_set_linear_quality(&encoder, QualityScale(quality), TRUE);
  encoder.comp_info[0].h_samp_factor = encoder.comp_info[0].v_samp_factor = 1;  // no chroma subsampling

  jpeg_start_compress(&encoder, TRUE);
  for (int y = height - 1; y >= 0; --y) {  // the first row of a texture is the lowest
    std::vector<JSAMPLE> row = SampleRow(texture, width, height, y);
    JSAMPROW start = row.data();
    jpeg_write_scanlines(&encoder, &start, 1);
  }
  jpeg_finish_compress(&encoder);
  // The address and size of the file are final only after jpeg_finish_compress.
  byteout.assign(file, file + size);
}

}  // namespace Hux
