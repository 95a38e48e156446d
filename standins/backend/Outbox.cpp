#include "standins/backend/Outbox.h"

#include "engine/core/Thread.h"

namespace standins {

Outbox::Outbox(ServerWebSocket& socket) : socket_(socket), thread_(engine::StartThread("outbox", [this] { Run(); })) {}

Outbox::~Outbox() {
  socket_.Close();
  Close();
  thread_.join();
}

void Outbox::Post(std::string header, std::string text) {
  constexpr std::size_t kMaxWaiting = 64 << 20;
  const std::lock_guard lock(mutex_);
  size_ += text.size();
  if (size_ > kMaxWaiting) return socket_.Close();
  messages_.push_back({std::move(header), std::move(text)});
  changed_.notify_one();
}

void Outbox::Close() {
  const std::lock_guard lock(mutex_);
  isClosing_ = true;
  changed_.notify_one();
}

void Outbox::Run() {
  std::unique_lock lock(mutex_);
  while (true) {
    changed_.wait(lock, [this] { return isClosing_ || !messages_.empty(); });
    if (messages_.empty()) return socket_.Close();
    const Message message = std::move(messages_.front());
    messages_.pop_front();
    size_ -= message.text.size();
    lock.unlock();
    const bool isOut =
        message.header.empty() ? socket_.Send({message.text}) : socket_.Send({message.header, message.text});
    if (!isOut) return;
    lock.lock();
  }
}

}  // namespace standins
