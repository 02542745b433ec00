// Measures processor time for benchmarks. With the simulated clock, the main thread waits for other threads
// in each frame, and processor time doesn't include this waiting.
#pragma once

#include <ctime>

namespace test {

// Returns the processor time of the calling thread in seconds.
inline double ThreadSeconds() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) / 1e9;
}

}  // namespace test
