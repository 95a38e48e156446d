#include "engine/assets/Zip.h"

#include <zip.h>

#include <stdexcept>

namespace engine {

Bytes Zip(const std::vector<std::pair<std::string, std::string>>& entries, bool compressed) {
  zip_source_t* memory = zip_source_buffer_create(nullptr, 0, 0, nullptr);
  zip_source_keep(memory);
  zip_t* archive = zip_open_from_source(memory, ZIP_TRUNCATE, nullptr);
  for (const auto& [name, text] : entries) {
    const auto place = zip_file_add(archive, name.c_str(), zip_source_buffer(archive, text.data(), text.size(), 0), 0);
    if (place < 0) throw std::runtime_error(zip_strerror(archive));
    if (!compressed) zip_set_file_compression(archive, static_cast<zip_uint64_t>(place), ZIP_CM_STORE, 0);
  }
  if (zip_close(archive) != 0) throw std::runtime_error(zip_strerror(archive));
  zip_stat_t facts;
  zip_source_stat(memory, &facts);
  Bytes bytes(facts.size);
  zip_source_open(memory);
  zip_source_read(memory, bytes.data(), bytes.size());
  zip_source_close(memory);
  zip_source_free(memory);
  return bytes;
}

}  // namespace engine
