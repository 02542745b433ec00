// Simulates a full disk. While an object of this class exists, the program can't write files beyond a given
// size.
#pragma once

#include <sys/resource.h>

#include <csignal>

namespace core {

class FullDisk {
 public:
  explicit FullDisk(rlim_t bytes = 0) : _handler(std::signal(SIGXFSZ, SIG_IGN)) {
    getrlimit(RLIMIT_FSIZE, &_before);
    const rlimit limit{bytes, _before.rlim_max};
    setrlimit(RLIMIT_FSIZE, &limit);
  }
  ~FullDisk() {
    setrlimit(RLIMIT_FSIZE, &_before);
    std::signal(SIGXFSZ, _handler);
  }
  FullDisk(const FullDisk&) = delete;

 private:
  void (*_handler)(int);
  rlimit _before{};
};

}  // namespace core
