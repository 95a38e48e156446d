/*
 * Builds a zip archive in a libzip memory source and copies the result out. The loop only
 * registers the entries; zip_close compresses and writes them, after which the source holds the
 * finished archive.
 */
#include "engine/assets/Zip.h"

#include <zip.h>

#include <memory>
#include <stdexcept>

namespace engine {

Bytes Zip(const std::vector<std::pair<std::string, std::string>>& entries, bool compressed) {
  const std::unique_ptr<zip_source_t, decltype(&zip_source_free)> memory(
      zip_source_buffer_create(nullptr, 0, 0, nullptr), zip_source_free);
  zip_source_keep(memory.get());  // closing the archive releases it, but it is still read below
  std::unique_ptr<zip_t, decltype(&zip_discard)> archive(zip_open_from_source(memory.get(), ZIP_TRUNCATE, nullptr),
                                                         zip_discard);
  for (const auto& [name, text] : entries) {
    // Refers to `text` without copying it, so `entries` must stay unchanged until zip_close has
    // read it.
    zip_source_t* source = zip_source_buffer(archive.get(), text.data(), text.size(), 0);
    const auto index = zip_file_add(archive.get(), name.c_str(), source, 0);
    if (index < 0) {
      // libzip takes over the source only if adding succeeds. It fails for a repeated name, for
      // example.
      zip_source_free(source);
      throw std::runtime_error(name + ": " + zip_strerror(archive.get()));
    }
    if (!compressed) zip_set_file_compression(archive.get(), static_cast<zip_uint64_t>(index), ZIP_CM_STORE, 0);
  }
  // If this fails, the archive still exists, and its unique_ptr discards it.
  if (zip_close(archive.get()) != 0) throw std::runtime_error(zip_strerror(archive.get()));
  (void)archive.release();  // zip_close has already freed it
  zip_stat_t info;
  zip_source_stat(memory.get(), &info);
  Bytes bytes(info.size);
  zip_source_open(memory.get());
  zip_source_read(memory.get(), bytes.data(), bytes.size());
  zip_source_close(memory.get());
  return bytes;
}

}  // namespace engine
