// For benchmarks in which the main thread waits for others, as every frame does under the stepped clock.
#pragma once

#include <ctime>

namespace test {

// The processor time of the calling thread.
inline double ThreadSeconds() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

}  // namespace test
