#include "engine/assets/WebTransfer.h"

#include <filesystem>
#include <stdexcept>

namespace engine {

constexpr std::size_t kLargestInMemory = 1u << 30;

static std::string PartOf(const std::string& file) { return file + ".part"; }

void WebTransfer::Take(BytesView bytes) {
  if (call.file.empty() || code >= 400) {
    if (body.size() + bytes.size() > kLargestInMemory) throw std::length_error("the answer is too large for memory");
    body.insert(body.end(), bytes.begin(), bytes.end());
    return;
  }
  if (!file_) file_ = std::make_unique<FileStream>(FileStream::Create(PartOf(call.file)));
  file_->Write(bytes);
}

void WebTransfer::Finish(std::string networkError) {
  if (!call.file.empty() && networkError.empty() && code < 400) {
    try {
      KeepFile();
    } catch (const std::exception& fault) {
      networkError = fault.what();
    }
  }
  if (std::exchange(file_, nullptr)) {
    std::error_code absent;
    std::filesystem::remove(PartOf(call.file), absent);
  }
  isNetworkError = !networkError.empty();
  error = isNetworkError || code < 400 ? std::move(networkError) : status;
  isDone = true;
  isDone.notify_all();
}

void WebTransfer::KeepFile() {
  Take({});  // an empty answer makes a file too
  file_->Close();
  std::filesystem::rename(PartOf(call.file), call.file);
}

}  // namespace engine
