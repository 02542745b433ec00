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

// Replaces the C library's function in the whole program. Safe writing creates a temporary file first and
// then calls rename(), so this function notices each file that the game replaces.
extern "C" int rename(const char* from, const char* to) noexcept {
  const int result = renameat(AT_FDCWD, from, AT_FDCWD, to);
  if (result == 0 && std::this_thread::get_id() == year::mainThread && year::fileReplaced)
    year::fileReplaced();
  return result;
}
