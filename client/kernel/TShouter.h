#pragma once

#include <algorithm>
#include <cstddef>
#include <vector>

namespace WylCommon {

// A list of listeners ("earlobes"), called in the order in which they attached. A listener that attaches twice is
// called twice. Listeners must detach before they are destroyed; they may do so during a shout. Single-threaded.
template <class T>
class TShouter {
 public:
  void AttachEarlobe(T* ear) { listEarlobes.push_back(ear); }

  void DetachEarlobe(T* ear) {  // removes one attachment, if there is any
    const auto found = std::find(listEarlobes.begin(), listEarlobes.end(), ear);
    if (found == listEarlobes.end()) return;
    if (shouts_ > 0) {
      *found = nullptr;  // not erased, because shouts in progress iterate by index
    } else {
      listEarlobes.erase(found);
    }
  }

  // Calls every listener that was attached when the shout began and still is.
  template <class Call>
  void Shout(Call&& call) {
    const Iteration iteration(*this);
    const std::size_t count = listEarlobes.size();
    for (std::size_t i = 0; i < count; ++i) {
      if (T* ear = listEarlobes[i]) call(*ear);
    }
  }

  // Like Shout, but also calls listeners that attach during the shout.
  template <class Call>
  void ShoutToLatecomersToo(Call&& call) {
    const Iteration iteration(*this);
    for (std::size_t i = 0; i < listEarlobes.size(); ++i) {
      if (T* ear = listEarlobes[i]) call(*ear);
    }
  }

 private:
  struct Iteration {
    explicit Iteration(TShouter& shouter) : shouter(shouter) { ++shouter.shouts_; }
    ~Iteration() {
      if (--shouter.shouts_ == 0) std::erase(shouter.listEarlobes, nullptr);
    }
    TShouter& shouter;
  };

  std::vector<T*> listEarlobes;
  int shouts_ = 0;  // shouts in progress; they can be nested
};

}  // namespace WylCommon
