#include "tools/play-year/replaced_files.h"

#include <fcntl.h>

#include <cstdio>
#include <thread>

namespace year {

namespace {
std::function<void()> fileReplaced;
const std::thread::id mainThread = std::this_thread::get_id();
}  // namespace

void OnFileReplaced(std::function<void()> handler) {
  fileReplaced = std::move(handler);
}

}  // namespace year

// Every safe write ends with a call of rename. This definition replaces that of the C library in the whole
// program.
extern "C" int rename(const char* from, const char* to) noexcept {
  const int result = renameat(AT_FDCWD, from, AT_FDCWD, to);
  if (result == 0 && std::this_thread::get_id() == year::mainThread && year::fileReplaced)
    year::fileReplaced();
  return result;
}
