#include "tools/play-year/replaced_files.h"

#include <fcntl.h>

#include <cstdio>
#include <thread>

namespace year {

namespace {
std::function<void()> onFileReplaced;
const std::thread::id mainThread = std::this_thread::get_id();
}  // namespace

void SetFileReplacedHandler(std::function<void()> handler) {
  onFileReplaced = std::move(handler);
}

}  // namespace year

// Overrides the C library's function in the whole program. Calls the handler whenever the main thread has
// replaced a file.
extern "C" int rename(const char* from, const char* to) noexcept {
  const int result = renameat(AT_FDCWD, from, AT_FDCWD, to);
  const bool isOnMainThread = std::this_thread::get_id() == year::mainThread;
  if (result == 0 && isOnMainThread && year::onFileReplaced) year::onFileReplaced();
  return result;
}
