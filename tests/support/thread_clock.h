// Measures processor time for benchmarks. It doesn't include the time during which the main thread waits for
// other threads. With the simulated clock, the main thread waits for each background job.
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
