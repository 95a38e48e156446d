#pragma once

#include <condition_variable>
#include <deque>
#include <mutex>
#include <string>
#include <thread>

#include "standins/backend/MessageSocket.h"

namespace standins {

// Messages on their way to one client, in order. Nobody waits for a client that reads slowly.
class Outbox {
 public:
  explicit Outbox(MessageSocket& socket);
  ~Outbox();  // closes the socket
  Outbox(const Outbox&) = delete;
  Outbox& operator=(const Outbox&) = delete;

  void Post(std::string header, std::string text);  // in two fragments, or in one piece without a header
  void Close();  // once all that was posted is out
  void Drop() { socket_.Close(); }

 private:
  struct Message {
    std::string header, text;
  };
  void Run();

  MessageSocket& socket_;
  std::mutex mutex_;
  std::condition_variable changed_;
  std::deque<Message> messages_;
  std::size_t size_ = 0;  // of their texts
  bool isClosing_ = false;
  std::thread thread_;
};

}  // namespace standins
