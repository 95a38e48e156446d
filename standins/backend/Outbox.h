#pragma once

#include <condition_variable>
#include <cstddef>
#include <deque>
#include <mutex>
#include <string>
#include <thread>

#include "standins/backend/ServerWebSocket.h"

namespace standins {

// Sends messages to one client in order, on a thread of its own, so that nobody has to wait for a slow client.
class Outbox {
 public:
  explicit Outbox(ServerWebSocket& socket);
  ~Outbox();  // closes the socket
  Outbox(const Outbox&) = delete;
  Outbox& operator=(const Outbox&) = delete;

  void Post(std::string header, std::string text);  // sends two fragments, or only `text` if `header` is empty
  void Close();                                     // closes the socket after everything posted has been sent
  void Drop() { socket_.Close(); }

 private:
  struct Message {
    std::string header, text;
  };
  void Run();

  ServerWebSocket& socket_;
  std::mutex mutex_;
  std::condition_variable changed_;
  std::deque<Message> messages_;
  std::size_t size_ = 0;  // total size of the texts in messages_
  bool isClosing_ = false;
  std::thread thread_;
};

}  // namespace standins
